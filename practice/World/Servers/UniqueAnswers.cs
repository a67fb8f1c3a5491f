/*
 * Follows beasts of unique rarity from their coming to their death and tells all players. Live has
 * to be called again and again: it finds newcomers in the village and marks their story as living.
 * Wounds add up per beast and player in a table, from which the ranking is made; the death closes
 * the story, sends the final ranking and drops the beast's wounds. Stories are kept one per kind,
 * and Welcome sends them to whoever arrives.
 */
using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>Follows kings among beasts: tells everybody when one comes, who hurts it how much, and who has slain it where.</summary>
sealed class UniqueAnswers(Village village, Fights fights, ServerSwitches switches) : ISubject
{
    const ushort Came = 3077, Died = 3078;
    const uint ShowsEndMs = 10_000;

    /// <summary>
    /// Beasts that Live has already told of, so that each is announced once.
    /// </summary>
    readonly HashSet<Creature> known = [];
    readonly Dictionary<Creature, Dictionary<PracticeCharacter, Blows>> hurt = [];
    readonly List<Story> stories =
    [
        new(Names.Objects.Robber) { Slayer = Names.People.Neighbour, At = ServerTime.UtcNow - TimeSpan.FromMinutes(95), Place = Walk.OnLand(1450, 1085) },
    ];
    /// <summary>
    /// False during the first round of Live: beasts found then go into the history but cause no
    /// notice.
    /// </summary>
    bool begun;

    sealed class Blows
    {
        public uint Damage { get; set; }
        public uint Criticals { get; set; }
    }

    /// <summary>
    /// The latest news of one kind. At is the time of its coming while it lives and of its death
    /// afterwards.
    /// </summary>
    sealed class Story(uint kind)
    {
        public uint Kind => kind;
        public DateTime At { get; set; }
        public string Slayer { get; set; } = "";
        public Position Place { get; set; }
        public bool Lives { get; set; }
    }

    public void AddTo(PacketServer server)
    {
        // The first blow creates the entries, later ones add to them, and the new ranking goes out
        // after each.
        fights.Wounded += (who, beast, damage, critical) =>
        {
            if (!Follows(beast))
                return;
            if (!hurt.TryGetValue(beast, out var all))
                hurt[beast] = all = [];
            if (!all.TryGetValue(who, out var blows))
                all[who] = blows = new();
            blows.Damage += damage;
            blows.Criticals += critical ? 1u : 0;
            TellDamage(beast, DamageCounterProtocol.StateLive, 0);
        };
        fights.Slain += OnSlain;
    }

    /// <summary>Sees who has come since the last time.</summary>
    public void Live()
    {
        foreach (var beast in village.All.OfType<Creature>())
        {
            // Rarity is tested first, so common beasts don't fill the set.
            if (!Follows(beast) || !known.Add(beast))
                continue;
            var story = StoryOf(beast.Body);
            (story.Lives, story.At) = (true, ServerTime.UtcNow);
            Tell(History(UniqueHistoryProtocol.SubSpawned, beast.Body));
            // Those who were always there are no news.
            if (begun)
                Tell(Notice(Came, beast.Body));
        }
        begun = true;
    }

    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        var list = new Packet(UniqueHistoryProtocol.Opcode);
        list.WriteUInt8(UniqueHistoryProtocol.SubList);
        list.WriteUInt32(stories.Count);
        foreach (var story in stories)
        {
            list.WriteUInt32(story.Kind);
            // Sends an age instead of a time: the story that is 95 minutes old at the start gives
            // about 5,700,000.
            list.WriteUInt32((uint)(ServerTime.UtcNow - story.At).TotalMilliseconds);
            list.WriteUInt8(story.Lives ? UniqueHistoryProtocol.StatusAlive : UniqueHistoryProtocol.StatusDead);
            // Written for the living too. Live leaves slayer and place alone, so a beast that came
            // back still shows who slew its kind last.
            WriteEnd(list, story);
        }
        client.Send(list);
    }

    static bool Follows(Creature beast) => beast.Rarity == MonsterRarity.Unique;

    void OnSlain(PracticeCharacter who, Creature beast)
    {
        if (!Follows(beast))
            return;
        // Must come before WriteEnd below, which reads slayer and place from the story.
        var story = StoryOf(beast.Body);
        (story.Lives, story.At, story.Slayer, story.Place) = (false, ServerTime.UtcNow, who.Name, beast.Walk.Place);
        TellDamage(beast, DamageCounterProtocol.StateDead, ShowsEndMs);
        var notice = Notice(Died, beast.Body);
        notice.WriteAscii(who.Name);
        Tell(notice);
        var killed = History(UniqueHistoryProtocol.SubKilled, beast.Body);
        WriteEnd(killed, story);
        Tell(killed);
        var damage = History(UniqueHistoryProtocol.SubDamage, beast.Body);
        var ranks = Ranks(beast);
        damage.WriteUInt8(ranks.Count);
        foreach (var (name, blows) in ranks)
        {
            damage.WriteAscii(name);
            damage.WriteUInt32Array<uint>([blows.Damage, blows.Damage, 0, blows.Criticals]);
        }
        Tell(damage);
        // Comes last, because both TellDamage and the ranks above still read these wounds.
        hurt.Remove(beast);
    }

    /// <summary>
    /// Builds a packet per player, since it ends with the receiver's own row. With the switch off
    /// nothing is sent, but the wounds are still counted for the ranking at death.
    /// </summary>
    void TellDamage(Creature beast, byte state, uint showMs)
    {
        // Only some servers count aloud.
        if (!switches.Pack)
            return;
        var ranks = Ranks(beast);
        foreach (var client in village.Players())
        {
            // Gives -1 for somebody who did no damage or fell below the rows that Ranks keeps.
            var mine = ranks.FindIndex(rank => rank.Name == client.Character!.Name);
            var packet = new Packet(DamageCounterProtocol.Opcode);
            packet.WriteUInt8(state);
            packet.WriteUInt32Array<uint>([beast.Id, beast.Body, showMs]);
            packet.WriteUInt8(ranks.Count);
            foreach (var rank in ranks)
                Write(packet, rank);
            // Ranks count from 1, and 0 says that no row of his own follows: the second in the
            // list has index 1 and gets 2.
            packet.WriteUInt8(mine + 1);
            if (mine >= 0)
                Write(packet, ranks[mine]);
            packet.WriteUInt8(0);
            client.Send(packet);
        }

        static void Write(Packet packet, (string Name, Blows Blows) rank)
        {
            packet.WriteAscii(rank.Name);
            packet.WriteUInt32Array<uint>([rank.Blows.Damage, rank.Blows.Damage]);
            packet.WriteUInt16(0);
            packet.WriteUInt16(rank.Blows.Criticals);
        }
    }

    /// <summary>
    /// Most damage first, cut to MaxRows; empty for a beast that nobody has hurt.
    /// </summary>
    List<(string Name, Blows Blows)> Ranks(Creature beast) =>
        [.. hurt.GetValueOrDefault(beast, []).OrderByDescending(static one => one.Value.Damage).Take(DamageCounterProtocol.MaxRows).Select(static one => (one.Key.Name, one.Value))];

    /// <summary>
    /// Finds the story of a kind or starts one, so callers needn't check for null.
    /// </summary>
    Story StoryOf(uint kind)
    {
        if (stories.Find(story => story.Kind == kind) is { } told)
            return told;
        stories.Add(new(kind));
        return stories[^1];
    }

    /// <summary>
    /// Reaches all players however far away, unlike the village's own Tell, which goes by sight.
    /// </summary>
    void Tell(Packet packet)
    {
        foreach (var client in village.Players())
            client.Send(packet);
    }

    /// <summary>
    /// Returns the packet open for more: a death gets the slayer's name appended before it is sent,
    /// a coming goes out as it is.
    /// </summary>
    static Packet Notice(ushort what, uint kind)
    {
        var packet = new Packet(NoticeProtocol.UniqueNotify);
        packet.WriteUInt16(what);
        packet.WriteUInt32(kind);
        return packet;
    }

    /// <summary>
    /// The common head; what follows depends on the kind of news: nothing for a coming, WriteEnd's
    /// fields for a death, the rows for the damage.
    /// </summary>
    static Packet History(byte what, uint kind)
    {
        var packet = new Packet(UniqueHistoryProtocol.Opcode);
        packet.WriteUInt8(what);
        packet.WriteUInt32(kind);
        return packet;
    }

    static void WriteEnd(Packet packet, Story story)
    {
        packet.WriteAscii(story.Slayer);
        packet.WriteUInt16(story.Place.Region);
        packet.WriteSingleArray<float>([story.Place.X, story.Place.Y, story.Place.Z]);
    }
}
