/*
 * Runs a practice world: a gateway, an agent server, and a village whose features answer through
 * the agent. The constructor wires it by hand, from switches to accounts, servers and village,
 * then to the subjects, which register their handlers and are afterwards driven by a steady beat.
 * Both servers share one lock, which also guards the loading and the last write of the accounts.
 * Delays, ciphering and the time-out for silent clients come from one shared set of switches.
 * Remember may be called once the object stands; Dispose writes the accounts before it ends the
 * servers.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// The gateway and the agent server of the practice world. Other features add their answers to <see cref="Agent"/>.
/// </summary>
public sealed partial class PracticeServers : IDisposable
{
    public const byte SlotChest = 1, SlotLegs = 4, SlotFeet = 5, SlotWeapon = 6, SlotShield = 7;

    static readonly TimeSpan Beat = TimeSpan.FromSeconds(0.25), Remembering = TimeSpan.FromSeconds(10);

    /// <summary>
    /// Both servers are built with this same lock, and Remember and Dispose take it too. Code that
    /// touches accounts or guilds from another thread has to hold it as well.
    /// </summary>
    readonly Lock world = new();
    readonly Fights fights;
    readonly EnterAnswers enter;
    readonly GuildWarAnswers wars;
    readonly AccountLockAnswers locks = new();
    readonly Aims aims;

    /// <summary>
    /// The order of the statements matters. The switches are set before Accounts receives them, the
    /// village needs the agent server, and a subject that others lean on has to be built before
    /// them.
    /// </summary>
    public PracticeServers(string switches = "")
    {
        Switches.Set(switches);
        Accounts = new(Switches);
        Gateway = new("GatewayServer", world, Strike);
        Agent = new("AgentServer", world, Strike);
        // These are methods and lambdas, not values: each reads the switches when a server calls
        // it, so a switch turned later works without building anything anew.
        Gateway.Lag = Agent.Lag = Lag;
        Gateway.RequestLag = Agent.RequestLag = RequestLag;
        Gateway.Enciphers = Agent.Enciphers = () => !Switches.NoCipher;
        Agent.Repeats = () => Switches.Twice;
        // GatewayAnswers is handed this object half built: Village, Guilds and Subjects are still
        // null, so its constructor and AddTo cannot use them. EnterAnswers below has the Village
        // already, but not yet the Guilds or the Subjects.
        new GatewayAnswers(this).AddTo(Gateway);
        Village = new(Agent);
        (fights, enter) = (new(Village), new(this));
        var neighbour = new Neighbour(Village, Switches);
        var offers = new Offers(Village, neighbour);
        var traps = new Traps(Village, fights);
        var flags = new FlagAnswers(Village, fights, enter);
        var fightAnswers = new FightAnswers(Village, fights, traps, new(Village, fights, neighbour), flags, enter, Switches);
        var duels = new DuelAnswers(Village, fights, neighbour.Person);
        var parties = new PartyAnswers(Village, fights, offers);
        var summons = new SummonAnswers(Village, neighbour, parties, enter);
        var exchanges = new ExchangeAnswers(Village, offers, Switches);
        var doors = new DeepDoors(Village, parties, enter);
        var errands = new QuestAnswers(Village, fights, Switches);
        var caravans = new CaravanAnswers(Village);
        var moves = new MoveAnswers(Village);
        var pets = new PetAnswers(Village, moves, fights);
        // One instance goes to both PackAnswers and RegisterAnswers, so what one of them keeps in
        // it the other finds. It is no subject and gets no beat.
        var chests = new ChestAnswers();
        Stalls = new(Village, neighbour, Switches);
        Guilds = new(Village, neighbour, Switches);
        Fortresses = new(Village, Guilds, fightAnswers, enter, fights, Switches);
        wars = new(Guilds, offers);
        var ring = new RingAnswers(Village, Guilds, enter);
        var deeds = new NeighbourDeeds(Village, neighbour, offers, fightAnswers, duels, parties, summons, wars, Switches);
        // The list holds the very instances that were handed to one another above. A second copy
        // of one would keep its own state and miss what the first was told.
        Subjects =
        [
            // First, since some of its numbers mean something else in the village.
            new LobbyAnswers(this),

            new VillageLife(Village, Switches), neighbour, moves, fights, traps, new Recovery(Village), new Skies(Village, Switches), new News(Village, Switches),
            new MarketAnswers(Village, Switches), new MallAnswers(), new CommunityAnswers(Village, neighbour, Guilds, Accounts), pets, errands,
            Guilds, Fortresses, wars, new GuildFoes(Village, fights, Guilds), new GuildStorageAnswers(Guilds), new GuildKeeperAnswers(Village, Guilds), ring, flags,
            new AcademyAnswers(Village, Switches), new ScrollAnswers(Village, enter, parties), doors, new BoardAnswers(Village, Switches),
            Stalls, new StallNetworkAnswers(Stalls), new MarketDay(Village, Switches, Stalls), new UniqueAnswers(Village, fights, Switches), new RankingAnswers(Village, fights, Switches),
            new PackAnswers(neighbour, Guilds, Switches, new TitleAnswers(Village, fights), new CalendarAnswers(), locks, chests, new RegisterAnswers(Village, enter, chests)),
            caravans, new BotAnswers(Village, Switches),

            enter, fightAnswers, new ActionAnswers(Village, fightAnswers, errands, ring, flags, caravans), new GameMasterAnswers(Village, enter, fights),
            offers, parties, new PartyBoard(Village, neighbour, parties), summons, exchanges, new ChatAnswers(Village, neighbour, deeds, parties, Stalls, Guilds),
            new PingAnswers(Village, parties, Guilds, neighbour, Switches), new InspectAnswers(Village, duels), new GateAnswers(Village, enter, doors, Switches),
            new BagAnswers(this, Village, Stalls, exchanges, fightAnswers), new StoreAnswers(Village, Guilds), new StorageAnswers(), new CubeAnswers(), new EmblemAnswers(Guilds),
            new BodyAnswers(Village), new KeepsakeAnswers(), new GachaAnswers(), new AlchemyAnswers(Village), new StatAnswers(Village), new SkillAnswers(Switches),
            new JobAnswers(Village, fights), new GuideAnswers(), new RoughLife(Village, fights, fightAnswers, parties, Guilds, Stalls, pets, Switches),
        ];
        // Registers in list order, once for each subject. AddTo can do more than add packet
        // handlers: QuestAnswers also subscribes to kills there, so a second call would count each
        // kill twice.
        foreach (var subject in Subjects)
            subject.AddTo(Agent);
        aims = new(Village, parties, Guilds);
        // With GatewaySeconds at 30, a client is hung up at the first check that finds more than
        // 30 seconds since it was last heard, so up to about a second late. Zero turns this off.
        Gateway.Every(TimeSpan.FromSeconds(1), () =>
        {
            if (Switches.GatewaySeconds > 0)
                foreach (var client in Gateway.Clients)
                    if (ServerTime.Seconds - client.HeardAt > Switches.GatewaySeconds)
                        client.HangUp();
        });
        // The beat is set up last, since Live walks through Subjects. While nobody watches the
        // village nothing passes in it, and errands whose time is up stay until the beats count
        // again.
        Agent.Every(Beat, () =>
        {
            if (Village.IsWatched)
                Live();
        });
    }

    public ServerSwitches Switches { get; } = new();
    public PacketServer Gateway { get; }
    public PacketServer Agent { get; }
    internal Accounts Accounts { get; }
    internal Village Village { get; }
    internal StallAnswers Stalls { get; }
    internal GuildAnswers Guilds { get; }
    internal FortressAnswers Fortresses { get; }

    /// <summary>All that there is in the village. Whoever comes is told of it in this order.</summary>
    internal IReadOnlyList<ISubject> Subjects { get; }

    /// <summary>How long the next answer is on its way.</summary>
    public TimeSpan Lag() => TimeSpan.FromMilliseconds(Switches.Delay + Jitter(0));

    /// <summary>
    /// A RequestDelay of zero means no lag at all, even when Jitter is set, whereas Lag adds jitter
    /// to a zero delay. Jitter yields 0 up to and including the switch's value. With seed 0, moment
    /// 0 and a jitter of 50, way 0 gives 0 and way 1 gives 2654435761 / 256 % 51 = 28, so the two
    /// ways differ within one moment.
    /// </summary>
    TimeSpan RequestLag() => Switches.RequestDelay == 0 ? TimeSpan.Zero : TimeSpan.FromMilliseconds(Switches.RequestDelay + Jitter(1));

    // By the moment alone: whoever asks first, a run with the same seed has the same line.
    long Jitter(uint way) => (uint)((Switches.Seed + ServerTime.Moment * 2 + way) * 2_654_435_761) / 256 % (Switches.Jitter + 1u);

    /// <summary>What the gateway asks of clients with older files than this.</summary>
    public PatchUpdate? Update { get; set; }

    /// <summary>Rows that the gateway hands to every client.</summary>
    public Dictionary<string, string> ClientSettings { get; } = new()
    {
        ["SERVER_NAME"] = Names.Account.Server,
        [ChatAdvanced.LinkClick] = "true", // addresses in the chat can be opened
        ["CLIENT_CUSTOM_INSPECT_CHAR_ITEMS"] = "true", // players may look at what others wear
        [OfflineStall.SettingName] = "true", // stalls go on without their owners
        [BrenxSwitches.InventorySort] = "1", // bags and storages have buttons that tidy them
        [BrenxSwitches.InventoryOrder] = "1",
        [BrenxSwitches.StorageSort] = "1",
        [BrenxSwitches.StorageOrder] = "1",
        [BrenxSwitches.GuildStorageSort] = "1",
        [BrenxSwitches.GuildStorageOrder] = "1",
        ["STALLNETWORK_ENABLE"] = "1", // what stalls sell is found from afar
        ["SERVER_STALL_NETWORK_FEE"] = "2",
        ["GUILD_GRANT_NAME_REQUIRED_LEVEL"] = "1",
        [AlchemySettings.PreventTools] = "1",
        [AlchemySettings.ShowConfirmationBox] = "1",
        [AlchemySettings.AutoManufactureTablets] = "1",
        [AlchemySettings.FuseTimeInSeconds] = $"{AlchemyAnswers.FuseSeconds}",
        ["SOCKETS_MINIMUM_REQUIRED_DEGREE"] = "1",
    };

    /// <summary>Keeps the accounts in a file from now on.</summary>
    /// <param name="goOn">Begin with those that it has.</param>
    public void Remember(string file, bool goOn)
    {
        // Guilds have to recall the loaded characters before any handler sees them, so both happen
        // under one hold of the lock.
        lock (world)
            foreach (var character in Accounts.Remember(file, goOn))
                Guilds.Recall(character);
        // Writes every ten seconds from here on. What changed since the last write is kept only if
        // Dispose runs.
        Agent.Every(Remembering, Accounts.Write);
    }

    public void Dispose()
    {
        // The lock is let go before the servers are disposed, so a handler that waits for it can
        // still finish.
        lock (world)
            Accounts.Write();
        Gateway.Dispose();
        Agent.Dispose();
    }

    /// <summary>A moment passes in the world.</summary>
    internal void Live()
    {
        // Subjects act first and the village looks last, so that it sees what all of them did in
        // this beat.
        foreach (var subject in Subjects)
            subject.Live();
        Village.Look();
    }
}
