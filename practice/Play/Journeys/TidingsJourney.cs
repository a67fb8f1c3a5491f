using ZyrMobile.Net;
using ZyrMobile.Practice.Servers;

namespace ZyrMobile.Practice.Play.Journeys;

/// <summary>What a server says unasked. The fields stand here as it sends them, so that nothing depends on how the game reads them.</summary>
public sealed class TidingsJourney : Journey
{
    // Of notices by the extra features: a green alert that also stands among the global lines and the system's.
    static readonly byte[] everywhere = [1, 6, 1];
    const uint NoColor = 99;

    public override string Name => "tidings";
    public override string Shows => "hears a hundred things that a server says unasked, and sees what comes of each";
    public override string Servers => "Guild, Academy, Pack, Passes, News=0, MarketDay=0";

    /// <summary>What only has to be read.</summary>
    static readonly (ushort Opcode, string Shows, object[] Fields)[] lines =
    [
        (ChatSendLock.ServerBlockOpcode, "Hush: 5 s", [Of(5)]),
        (CosProtocol.TooFar, "Stay within 100 steps of your cart.", [Of(1)]),
        (CosProtocol.TooFar, "Stay within 30 steps of the beast.", [Of(2)]),
        (NoticeProtocol.TalkNotice, "The smith waves at you.", ["UIIT_MSG_VALE_SMITH_WAVES"]),
        (NoticeProtocol.GachaAnnounce, "The machine has sung: Heron Sword, 2 of it!", [Names.Objects.FineSword, (ushort)2]),
        (MallProtocol.MirelChange, "You have bought 50 mirel.", [Of(0, 0), 50u]),
        (MallProtocol.MirelChange, "You don't buy the 51 mirel after all.", [Of(1, 0), 51u]),
        (MallProtocol.MirelChange, "You were given 52 mirel.", [Of(2, 0), 52u]),
        (MallProtocol.MirelChange, "You have given 53 mirel away.", [Of(3, 0), 53u]),
        (MallProtocol.MirelChange, "You got 54 points.", [Of(4, 0), 54u]),
        (MallProtocol.MirelChange, "You have spent 55 points.", [Of(5, 0), 55u]),
        (MallProtocol.MirelChange, "The trade has failed.", [Of(255, 0), 0u]),
        (NoticeProtocol.GmPunishment, "You may not speak until 2026-12-24", [Of(0), Noon]),
        (NoticeProtocol.GmPunishment, "You may not trade until 2026-12-24", [Of(1), Noon]),
        (FreePvpProtocol.FlagWorldBar, "The war of the flags begins in ten minutes.", [Of(2)]),
        (FreePvpProtocol.FlagWorldBar, "The war of the flags begins in five minutes.", [Of(13)]),
        (FreePvpProtocol.FlagWorldBar, "The war of the flags begins in a minute.", [Of(14)]),
        (FreePvpProtocol.FlagWorldBar, "The war of the flags has begun.", [Of(4)]),
        (FreePvpProtocol.FlagWorldBar, "The flags come down. It is over.", [Of(9)]),
        (FreePvpProtocol.FlagWorldBar, "Sorrel has our flag.", [Of(255, 9), Names.People.Neighbour]),
        (FreePvpProtocol.FlagWorldBar, "The others have the flag.", [Of(255, 10)]),
        (FreePvpProtocol.FlagWorldBar, "The flag lies in the grass.", [Of(255, 15)]),
        (FreePvpProtocol.FlagWorldBar, "Sorrel has brought the flag home.", [Of(255, 16, 255), Names.People.Neighbour]),
        (FreePvpProtocol.FlagWorldBar, "Your side has won the war of the flags!", [Of(255, 17)]),
        (FreePvpProtocol.FlagWorldBar, "The other side has won the war of the flags.", [Of(255, 22)]),
        (FreePvpProtocol.FlagWorldBar, "Nobody has won the war of the flags.", [Of(255, 23)]),
        (SystemLines.SafeTrade, "Safe trade 1 of 3", [Of(1, 80, 1, 3)]),
        (SystemLines.SafeTrade, "No more safe trades today.", [Of(0, 65)]),
        (SystemLines.AcademyBuffTime, "The blessing that your academy kept is used up.", [Of(7), 1u, 2u]),
        (SystemLines.AcademyBuff, "Yarrow has the academy's blessing.", [Of(0, 1), 0u, 704u, 0u]),
        (SystemLines.AcademyBuff, "The blessing could not be shared.", [Of(2)]),
        (GuildProtocol.DonateResponse, "You have given 30 guild points.", [Of(1), 30u]),
        (LobbyUnity.BillingNotice, "You have 12 points left.", [Of(1, 3), 12u]),
        (WeatherProtocol.EventState, "The snow feast begins.", [1u, Of(1)]),
        (WeatherProtocol.EventState, "The snow feast is over.", [1u, Of(0)]),
        (NpcTravelProtocol.SummonRequestResponse, "This member can't be called.", [Of(2), (ushort)0x1C2B]),
        (NpcTravelProtocol.SummonAnswerResponse, "You need a party for that.", [Of(2), (ushort)0x1C33]),
        // Extra features
        (AlchemyPlusNotice.Opcode, "[Sorrel] has succeeded in augmenting [Heron Sword]'s [5] level.", [Names.People.Neighbour, Of(5), everywhere, NoColor, Sword()]),
        (SoxFoundNotice.Opcode, "[Sorrel] has found a Lv[1] [rare] Heron Sword from Old Bristleback.", [Names.People.Neighbour, Names.Objects.FineSword, Names.Objects.BoarKing, everywhere, NoColor]),
        (OnlinePlayers.Opcode, "Players Online: 812.", [812]),
        (CodeNotification.Opcode, "This skill takes a strength of 55.", ["SKILL_UPGRADE_REQUIRED_STR_ERROR", everywhere, NoColor, Of(1), "55"]),
    ];

    const uint BerserkTimeCode = 0x706874;

    static WorldServices World => WorldSteps.World!.Services;

    // From the lowest bit: years since 2000 (6), month (4), day (5), hour (5), minute (6).
    static uint Noon => 26 | 12 << 6 | 24 << 10 | 12 << 15;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        var complaints = new List<string>();
        Log.Written += Hear;
        try
        {
            await HearAll(player);
        }
        finally
        {
            Log.Written -= Hear;
        }
        if (complaints.Count > 0)
            throw new InvalidOperationException(string.Join("\n", complaints));

        void Hear(LogLevel level, string text, Exception? cause)
        {
            if (level != LogLevel.Info)
                lock (complaints)
                    complaints.Add($"{text} {cause}");
        }
    }

    static async Task HearAll(Player player)
    {
        await player.CloseNews();
        foreach (var (opcode, shows, fields) in lines)
        {
            player.Practice.Servers.Say(opcode, fields);
            await player.See(shows);
        }
        await player.Picture("lines");
        await Asked(player);
        await Changed(player);
        await Counted(player);
        await Pages(player);
        await Quietly(player);
        player.Practice.Servers.Say(ChatProtocol.ClearOrder);
        await player.Miss("All");
        await player.Picture("cleared");
    }

    static async Task Asked(Player player)
    {
        var servers = player.Practice.Servers;
        var (me, her) = (VillageSteps.Me.UniqueId, Neighbour().UniqueId);
        servers.Say(FreePvpProtocol.FlagWorldBar, Of(255, 12));
        await Closed("You are on the list for the war of the flags.");
        servers.Say(AcademyProtocol.MatchJoin, 11u, 12u, 0u, 0u, Of(20, 20), Names.Objects.WomanEast, "Bryony");
        await Closed("Bryony would like to join your academy.");
        servers.Say(ReEnterProtocol.Opcode, Of(1, 0));
        await Closed("would you like to re-enter?");
        servers.Say(ReEnterProtocol.Opcode, Of(2, 1));
        await Closed("by the AFK system.");
        servers.Say(ReEnterProtocol.Opcode, Of(1, 3));
        await Closed("you have reached the maximum re-enter limit");
        servers.Say(CommunityProtocol.FriendInvite, her, me, Names.People.Neighbour);
        await player.See("would like to be your friend.");
        await player.Pause(0.5);
        await player.Tap("Yes");
        await player.Until(() => servers.Agent.Clients[0].Character!.Known.Friends.ContainsKey(Names.People.Neighbour), "they are friends");
        await Closed("are friends from now on.");

        async Task Closed(string question)
        {
            await player.See(question);
            await player.Pause(0.5);
            await player.Press(Key.Escape);
            await player.Miss(question);
        }
    }

    static async Task Changed(Player player)
    {
        var servers = player.Practice.Servers;
        var (me, her, bag) = (VillageSteps.Me, Neighbour(), World.Inventory!);
        await Hear(() => me.RunSpeed == 90, "he is faster", MovementProtocol.SpeedUpdate, me.UniqueId, 30f, 90f);
        await Hear(() => me.RunSpeed == 50, "and as before", MovementProtocol.SpeedUpdate, me.UniqueId, 16f, 50f);
        await Hear(() => me.CastSpeed != 1, "so are his hands", SkillSpeed.Opcode, me.UniqueId, 150f);
        await Hear(() => bag.Size == 77, "his bag has more room", ExpansionProtocol.SizeChanged, Of(1, 77));
        await Hear(() => bag.Get(PracticeServers.SlotWeapon)!.Plus == 7, "his sword is better", ItemPlusProtocol.Opcode, Of(0, PracticeServers.SlotWeapon, 7, 7));
        await Hear(() => ZyrWorld.MyGuild!.Find(Names.People.Neighbour)!.SiegePosition == 4, "she has a post", GuildProtocol.PositionChanged, 0u, Names.People.Neighbour, Of(4));
        await Hear(() => her.JobState == JobSuitRules.Thief, "she works for the league", JobSuitRules.StateUpdate, her.UniqueId, Of(1, JobSuitRules.Thief));
        await Hear(() => her.JobState == JobSuitRules.None, "no more", JobSuitRules.StateUpdate, her.UniqueId, Of(1, JobSuitRules.None));

        await Hear(() => her.Equipment.Contains(Names.Objects.Shield), "she takes a shield", InventoryProtocol.EquipAdded, her.UniqueId, Of(InventoryProtocol.AmmoSlot), Names.Objects.Shield, Of(0));
        await Hear(() => her.StallTitle == "Plums", "she sells plums", StallProtocol.Opened, her.UniqueId, "Plums");
        await Hear(() => her.StallTitle == "Sour plums", "and says how they are", StallProtocol.Renamed, her.UniqueId, "Sour plums");
        await Hear(() => her.StallTitle == null, "nobody wants them", StallProtocol.Closed, her.UniqueId);
        const string trade = "GDR_EXCHANGE_BUTTON_EXCHANGE";
        servers.Say(ExchangeProtocol.Started, her.UniqueId);
        await player.See(trade);
        servers.Say(ExchangeProtocol.Cancelled);
        await player.Miss(trade);

        await Hear(static () => World.Me is { PkPenalty: 300 }, "he is a murderer", StateProtocol.PkPenalty, 300u);
        await Hear(static () => World.Me is { DailyPk: 2 }, "twice today", StateProtocol.PkDaily, Of(2));
        await Hear(static () => World.Me is { TotalPk: 7 }, "and seven times in all", StateProtocol.PkTotal, (ushort)7);
        servers.Say(BerserkRules.VuveLevelUpdate, her.UniqueId, Of(2));
        servers.Say(CombatProtocol.DamageNumber, me.UniqueId, 123u);
        servers.Say(CombatProtocol.Returned, Of(4, 0), me.UniqueId, (ushort)55);
        servers.Say(CombatProtocol.Returned, Of(1), 0u, Of(0), me.UniqueId, Of(2, 77, 0, 0, 88, 0, 0));
        await player.Picture("numbers");

        servers.Say(FreePvpProtocol.StateEnd, me.UniqueId, Of(FreePvpProtocol.KindFreePvp));
        await player.See("The cape stays in the bag.");

        var board = World.Buffs!.Board!;
        var icons = board.Count;
        await Hear(() => board.Count == icons - 1, "the hamper is gone", BoardItems.LinkedRemoved, Names.Objects.Hamper, Names.Objects.Potion);
        await Hear(() => board.Count == icons - 2, "so is the ticket", BoardItems.TicketRemoved, 0u, Names.Objects.FairTicket);
        await Hear(() => board.Count == icons - 1, "there is a new one", BoardItems.TicketAdded2, 0u, 7200u, Names.Objects.FairTicket);
        await Hear(() => board.Count == icons, "and one for the market", ConsignmentProtocol.TicketStart, Names.Objects.FairTicket, 3600u);
        await Hear(() => board.Count == icons + 1, "a blessing that he keeps up on her", BuffProtocol.Traced, Names.Skills.Haste, 9001u, her.UniqueId, Names.People.Neighbour);
        await Hear(() => board.Count == icons + 2, "and the time until bargains", ItemReuseDelays.WarpState, Of(7), 60);
        await Hear(() => board.Count == icons + 3, "and the one until deep places open again", ItemReuseDelays.WarpState, Of(12), 1u, 900);
        await player.Picture("tickets");
        await Hear(() => board.Count == icons + 2, "which ends", ConsignmentProtocol.TicketEnd);

        var gate = VillageSteps.Everybody().Find(static one => one.RefObjId == Names.Objects.GardenGate)!;
        await Hear(() => gate.WallHidden, "the garden is open", SpawnReader.RuntimeStateChange, gate.UniqueId, Of(16, 1));

        async Task Hear(Func<bool> holds, string what, ushort opcode, params object[] fields)
        {
            servers.Say(opcode, fields);
            await player.Until(holds, what);
        }
    }

    /// <summary>Lists that a server shows while something is fought out.</summary>
    static async Task Counted(Player player)
    {
        const byte thief = 2, hunter = 3;

        var servers = player.Practice.Servers;
        foreach (var (show, data) in new[] { (BattleLogPackets.LeagueShow, BattleLogPackets.LeagueData), (BattleLogPackets.TeamShow, BattleLogPackets.TeamData) })
        {
            servers.Say(show, Of(1));
            servers.Say(data, 120u, 95u, Of(2, thief), "Magpie", 40u, Of(hunter), "Thistle", 35u, 4u, Of(hunter), "Rowan", 12u);
            await player.See("Thistle");
            await player.Picture($"fight {show:X4}");
            servers.Say(show, Of(0));
            await player.Miss("Thistle");
        }
        servers.Say(FortressCounterPackets.HeartCounter, Of(2), "Betony", 4000u, "Burdock", 2000u);
        await player.See("4.00k");
        servers.Say(FortressCounterPackets.KillCounter, Of(1), "Betony", "Larks", 4u, 1u, 2u, 2u, 3u, Of(1), "Larks", 9u, 2u, 1u, 9u, 2u, Of(0), 0u, 0u, 0u);
        await player.See("Betony / Larks");
        await player.Picture("siege");

        // Who looks at the shrines for a while sees their points change.
        servers.Say(ReputationProtocol.Answer, Of(0, 1, 12, 21, 6, 0, 12, 28, 20, 30), 1520u, 870u, Of(2, 12, 21, 6, 0, 12, 28, 20, 30), 310u, 640u);
        await player.See("1520pt");
        await player.See("1540pt");
        await player.Picture("shrines");
        await player.Press(Key.Escape);
        await player.Miss("1540pt");
    }

    /// <summary>Web pages, which open in the player's browser: without one, the log has them.</summary>
    static async Task Pages(Player player)
    {
        var opened = "";
        Log.Written += Hear;
        try
        {
            player.Practice.Servers.Say(WebPageProtocol.Opcode, Of(1), "https://hollowbrook.example/fair");
            await player.Until(() => opened.EndsWith("/fair", StringComparison.Ordinal), "the page about the fair opens");
            player.Practice.Servers.Say(WebGuideProtocol.Web, Of(1), 1);
            await player.Until(() => opened.EndsWith("/news", StringComparison.Ordinal), "so does the one with news");
        }
        finally
        {
            Log.Written -= Hear;
        }

        void Hear(LogLevel level, string text, Exception? cause)
        {
            if (text.Contains("https:", StringComparison.Ordinal))
                opened = text;
        }
    }

    /// <summary>What changes little or nothing that shows here.</summary>
    static async Task Quietly(Player player)
    {
        var servers = player.Practice.Servers;
        var (me, her) = (VillageSteps.Me.UniqueId, Neighbour().UniqueId);
        foreach (var (opcode, fields) in new (ushort, object[])[]
        {
            (0x3014, []), (0x3208, []), (WebGuideProtocol.ClientReset, []),
            (CelestialProtocol.Clock, [(ushort)3, Of(21, 0)]), (ServerClock.SyncOpcode, [Noon]),
            (MovementNav.PlacedOpcode, [(ushort)Names.Regions.Village, 900f, 0f, 1050f, (ushort)0, her]),
            (ActionProtocol.DropReleased, [her]), (PkRules.GuildFlag, [Of(0), 200u]), (PkRules.GuildFlag, [Of(1), 200u]),
            (InventoryProtocol.SpiritTime, [Of(2, 20), 60u]), (InventoryProtocol.AmmoCount, [(ushort)0]), (HawkProtocol.Attack, [77u, her, (ushort)5]),
            (BoothBuffs.Added, [1u, 0u, Names.Objects.FairTicket]), (BoothBuffs.Removed, [0u, Names.Objects.FairTicket]),
            (BerserkTime.ItemEffect, [0u, Names.Objects.HasteScroll, BerserkTimeCode, 30u, 600]), (BerserkTime.ItemEffectEnd, [0u, Names.Objects.HasteScroll, BerserkTimeCode]),
            (ItemReuseDelays.WarpState, [Of(2, 5), 60]), (ItemReuseDelays.WarpState, [Of(2, 3), 60]), (ConsignmentProtocol.TicketStatus, [Names.Objects.FairTicket, 1800u]),
            (MonsterViewProtocol.Opcode, [(ushort)1, Names.Objects.Wolf]), (EffectMarkProtocol.Opcode, [her, Of(1)]), (EffectMarkProtocol.Opcode, [her, Of(0)]),
            (WebGuideProtocol.Token, ["abcd"]), (ClimateProtocol.Opcode, [Of(25, 1)]), (ClimateProtocol.Opcode, [Of(25, 0)]),
            (NameColorProtocol.GuildList, [1u, 101u, 0xFF3366CCu]), (NameColorProtocol.GuildErase, [101u]), (NameColorProtocol.StallColor, [her, 0xFF3366CCu]),
            (VuveTitleProtocol.Deleted, [Of(1)]), (VuveTitleProtocol.NoConfirm, [Of(1)]), (VuveTitleProtocol.NoConfirm, [Of(0)]),
            (MovementProtocol.AngleUpdate, [her, (ushort)16_000]), (MovementProtocol.AngleUpdate, [me, (ushort)16_000]),
        })
            servers.Say(opcode, fields);
        await player.Pause(2);
        await player.Picture("afterwards");
    }

    static ZyrEntity Neighbour() => VillageSteps.Everybody().Find(static one => one is { DisplayName: Names.People.Neighbour, Model: not null })!;

    static byte[] Of(params byte[] bytes) => bytes;

    static byte[] Sword()
    {
        var packet = new KestravaSecurityApi.Packet(0);
        CharacterRecords.WriteGoods(packet, new(Names.Objects.FineSword, Plus: 5));
        return packet.GetBytes();
    }
}
