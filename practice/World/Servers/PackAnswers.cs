/*
 * Plays the part of a server with extra features: Set fills in the settings, AddTo registers the
 * answers to requests, and Welcome sends a player what he should know unasked. The handlers are
 * registered whether the switch is on or not; Welcome and the list of guides look at the switch
 * each time they run. What a player chooses is stored in his Notes as Choices, and Welcome tells
 * it to him again. The extras are further subjects that are registered and welcomed from here.
 */
using System.Text;
using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// A server's extra features, which this one has when its switch is on: settings that clients ask for at the gateway,
/// colours and tags of names, choices that it keeps, and notes about what is new.
/// </summary>
/// <param name="extras">What only such a server has.</param>
sealed class PackAnswers(Neighbour neighbour, GuildAnswers guilds, ServerSwitches switches, params IReadOnlyList<ISubject> extras) : ISubject
{
    const uint Gold = 0xFFFFC84A, Teal = 0xFF66E0D0, Rose = 0xFFFF9FC0;
    /// <summary>
    /// Ends with a slash because the settings below append a word to it.
    /// </summary>
    const string Page = "https://hollowbrook.example/";

    /// <summary>Beside those that every client gets.</summary>
    static readonly Dictionary<string, string> settings = new()
    {
        [BrenxLinks.MenuButtons[0].Setting] = Page,
        [BrenxLinks.MenuButtons[1].Setting] = Page + "friends",
        [BrenxLinks.MenuButtons[2].Setting] = Page + "talk",
        [BrenxLinks.MenuButtons[3].Setting] = "file:///etc/passwd", // no client may open it, or show a button for it
        [BrenxIconGuides.LinkGuides[0].IconSetting] = "1",
        [BrenxIconGuides.LinkGuides[4].IconSetting] = "1",
        [BrenxIconGuides.StallIconSetting] = "1",
        [PatchNotesProtocol.EnableSetting] = "1",
        [PatchNotesProtocol.FirstSpawnSetting] = "1",
        [GameStatusRules.Setting] = "1",
        [BrenxSwitches.PetSort] = "1",
        [BrenxSwitches.PetOrder] = "1",
        [BrenxSwitches.PetMove] = "1",
        ["CHARACTER_NAME_COLOR_PARTY"] = $"{0x8FD0FF}",
        ["COS_NAME_COLOR_DEFAULT"] = $"{0xC8E890}",
        ["USER_INTERFACE_SHOW_UNIQUE_HP_PERCENTAGE"] = "1",
        ["JOB_SHOW_GUILD"] = "1",
        ["TITLE_MANAGER_BUY_ENABLE"] = "1",
        ["TITLE_MANAGER_ENABLE_DELETE_BUTTON"] = "1",
        ["TITLE_MANAGER_BUY_ALLOW_SOLO_TITLE_PURCHASE"] = "1",
        ["USER_INTERFACE_WORLDMAP_SHOW_UNIQUE_DEAD_LOCATIONS"] = "1",
        [BrenxWorldSwitches.ZoomHack] = "1",
        ["ENABLE_ACHIEVEMENTS"] = "1",
        [VivezAdaRules.Setting] = $"{VivezAdaRules.FlagPlayModes}",
        ["ACHIEVEMENTS_ENABLE_PROGRESS_NOTIFICATIONS"] = "1",
        [QuickPartyJoin.Setting] = "1",
        ["PET_FILTER_ENABLE"] = "1",
        ["PET_FILTER_MAX_DEGREE"] = "12",
        [WorldMapPingSettings.PartyKey] = "1",
        [WorldMapPingSettings.GuildKey] = "1",
        [WorldMapPingSettings.AllowMembersKey] = "1",
        [WorldMapPingSettings.CooldownKey] = "10000",
        [PartyMatchMembersProtocol.SpectateSetting] = "1",
        [CalendarProtocol.IconSetting] = "1",
        [ChestProtocol.IconSetting] = "1",
        [RegionViewProtocol.HiddenNameSetting] = "Masked",
        [ChestProtocol.IconOnlyWithItemsSetting] = "1",
        [ChatAdvanced.ItemLink] = "1",
        [ChatAdvanced.LinkClick] = "1",
        ["FORTRESS_WAR_SHOW_KILL_COUNTER_ON_SPAWN"] = "1",
    };

    /// <summary>What somebody has chosen in his extra game settings.</summary>
    sealed class Choices
    {
        /// <summary>By type, number and page, a byte for each.</summary>
        public Dictionary<uint, uint> All { get; init; } = [];
    }

    /// <summary>
    /// One text in two parts, cut in the middle of a sentence. The space at the end of the first
    /// part belongs to it, and the order must stay.
    /// </summary>
    static readonly string[] news =
    [
        "<sml2>The bridge</sml2><br />Carts cross the brook again. Mind the third plank.<br /><br />The market<br />Every stall can be searched from the square, and ",
        "sellers may go home while theirs stay open.<br /><br />Names<br />Whoever led the spring dance wears it before the name.<br /><br />Wolves<br />They keep to the woods at noon. At night they don't.",
    ];

    public void AddTo(PacketServer server)
    {
        // The extras register their handlers even while the switch is off, but they are welcomed
        // only while it is on.
        foreach (var extra in extras)
            extra.AddTo(server);
        // Three bytes make one key: 1, 2 and 3 give 0x010203, which is 66051. The key is read
        // before the value, as the packet has them, and saving the same key again replaces the old
        // value.
        server.OnPlayer(ClientConfigProtocol.SaveOpcode, (_, who, request) =>
            who.Notes.Of<Choices>().All[(uint)(request.ReadUInt8() << 16 | request.ReadUInt8() << 8 | request.ReadUInt8())] = request.ReadUInt32());
        server.OnPlayer(PatchNotesProtocol.Ask, static (client, _, _) =>
        {
            for (var i = 0; i < news.Length; i++)
            {
                // Each part tells its index and how many there are, 0 of 2 and then 1 of 2. Both
                // are single bytes, so there can be at most 255 parts.
                var part = new Packet(PatchNotesProtocol.Part);
                part.WriteUInt8Array([(byte)i, (byte)news.Length]);
                WriteWide(part, "News from Hollowbrook");
                WriteWide(part, news[i]);
                client.Send(part);
            }
        });
        server.OnPlayer(GameStatusRules.PingRequest, static (client, _, _) => client.Send(GameStatusRules.PingAnswer));
        // Accepted without an answer; nothing changes by it.
        server.OnPlayer(ActionWndCommandProtocol.Opcode, static (_, _, _) => { });
        server.OnPlayer(WebGuideProtocol.GuidesAsk, (client, who, _) =>
        {
            var guides = new Packet(WebGuideProtocol.Guides);
            // The second byte is 1 only when the switch is on and his bag holds something for an
            // empty place.
            guides.WriteUInt8Array([WebGuideProtocol.GuidesList, switches.Pack && Unworn(who).Any() ? (byte)1 : (byte)0]);
            // With the switch off the list still goes out, with a count of 0 and no numbers behind
            // it.
            int[] all = switches.Pack ? [TitleTables.WellGuide, TitleTables.PartyGuide] : [];
            guides.WriteUInt16(all.Length);
            guides.WriteInt32Array<int>(all);
            client.Send(guides);
        });
        server.OnPlayer(WebGuideProtocol.AutoEquipClick, static (client, who, _) =>
        {
            // ToList finishes the search before anything moves, because Unworn reads the
            // belongings lazily and Move changes them. A move that is refused sends nothing.
            foreach (var (from, to) in Unworn(who).ToList())
                if (who.Belongings.Move(from, to, 0, out var freed))
                    client.Send(InventoryProtocol.MoveResponse, BagAnswers.Moved(from, to, 0, freed));
            // Sent also when nothing could be put on.
            client.Send(WebGuideProtocol.ClientReset);
        });
        // A draught from the well, once a visit.
        server.OnPlayer(WebGuideProtocol.GuideClick, (client, who, request) =>
        {
            // Other guides do nothing when clicked, and the well doesn't help the dead.
            if (request.ReadUInt32() != TitleTables.WellGuide || who.IsDead)
                return;
            // His health is set first, because the notice reads it from him.
            who.Health = who.MostHealth;
            client.Send(Notices.Health(who));
            // The number of the guide goes out as four bytes, the lowest first, so this form holds
            // only while it is below 256.
            client.Send(WebGuideProtocol.Guides, WebGuideProtocol.GuideRemove, TitleTables.WellGuide, 0, 0, 0);
        });
    }

    /// <summary>What lies in his bag although nothing is worn where it belongs.</summary>
    static IEnumerable<(byte From, byte To)> Unworn(PracticeCharacter who) =>
        from each in who.Belongings.Places
        where each.Key >= InventoryProtocol.FirstBagSlot && each.Value.Type.IsEquipment
        let place = ItemSetTable.EquipSlot(each.Value.Type)
        where place is >= 0 and < InventoryProtocol.FirstBagSlot && !who.Belongings.Places.ContainsKey((byte)place)
        select (each.Key, (byte)place);

    /// <summary>
    /// Writes over what the caller already has under the same key and leaves the other keys alone.
    /// The switch isn't asked here, so that is up to the caller.
    /// </summary>
    public static void Set(IDictionary<string, string> all)
    {
        foreach (var (key, value) in settings)
            all[key] = value;
    }

    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        // Saved choices are told even with the switch off; the rest of the welcome needs it on.
        TellChoices(client, who);
        if (!switches.Pack)
            return;
        var she = neighbour.Person.Id;
        client.Send(Number(NameColorProtocol.NameColor, who.Id, Gold));
        client.Send(Number(NameColorProtocol.NameColor, she, Teal));
        // Number leaves the packet open at its end, so the text of the tag can follow the id and
        // the kind. It has to be written before the packet is sent.
        var tag = Number(NameColorProtocol.NameTag, she, NameColorProtocol.WrittenTag);
        tag.WriteAscii("May Queen");
        client.Send(tag);
        var icons = Number(VuveTitleProtocol.CharIcons, she, TitleTables.Crown);
        icons.WriteUInt32(0);
        client.Send(icons);
        if (switches.Siege)
            RankingAnswers.CountWar(client);
        // Goes by the region where he stands at this moment.
        client.Send(RulesOf(who.Walk.Place.Region));
        // The enemy's guild gets its colour for everybody, his own only if he has one.
        client.Send(Number(NameColorProtocol.GuildSet, GuildWarAnswers.EnemyId, Teal));
        if (guilds.GuildOf(who) is { } guild)
            client.Send(Number(NameColorProtocol.GuildSet, guild.Id, Rose));
        foreach (var extra in extras)
            extra.Welcome(client, who);
    }

    /// <summary>What he has set and saved.</summary>
    static void TellChoices(ServerClient client, PracticeCharacter who)
    {
        var kept = new Packet(ClientConfigProtocol.ListOpcode);
        var chosen = who.Notes.Of<Choices>().All;
        // The count comes first, then three bytes and a value for each choice.
        kept.WriteUInt32(chosen.Count);
        foreach (var (which, value) in chosen)
        {
            // Takes the key apart in the order in which the save request built it: 66051 becomes
            // 1, 2 and 3 again.
            kept.WriteUInt8Array([(byte)(which >> 16), (byte)(which >> 8), (byte)which]);
            kept.WriteUInt32(value);
        }
        client.Send(kept);
    }

    /// <summary>Nobody has a name on the far hill, nothing calls the player there, and no program fights for him.</summary>
    static Packet RulesOf(ushort region)
    {
        // Compares regions, not distances, so the rules hold in the whole region that contains the
        // hill's gate.
        var isHill = region == Walk.OnLand(Names.Gates.HillX, Names.Gates.HillZ).Region;
        var rules = new Packet(RegionViewProtocol.Opcode);
        rules.WriteUInt16(region);
        rules.WriteUInt16(ReverseExtraProtocol.FieldWorld);
        byte on = isHill ? (byte)1 : (byte)0;
        // Ten bytes whose places are fixed. On the hill the second becomes ModeSolo and the
        // seventh and ninth become 1; the others are the same everywhere.
        rules.WriteUInt8Array([0, isHill ? RegionViewProtocol.ModeSolo : RegionViewProtocol.ModeNone, 0, 0, 0, 0, on, RegionViewProtocol.CameraFree, on, 0]);
        return rules;
    }

    /// <summary>
    /// An id and a value of four bytes each. The packet is returned unsent, so a caller may append
    /// more, as Welcome does for the tag and the icons.
    /// </summary>
    static Packet Number(ushort opcode, uint id, uint value)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt32(id);
        packet.WriteUInt32(value);
        return packet;
    }

    static void WriteWide(Packet packet, string text)
    {
        // The length counts characters, not bytes, and each takes two bytes: "News from
        // Hollowbrook" is written as 21, followed by 42 bytes.
        packet.WriteUInt16(text.Length);
        packet.WriteUInt8Array(Encoding.Unicode.GetBytes(text));
    }
}
