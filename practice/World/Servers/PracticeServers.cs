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

    readonly Lock world = new();
    readonly Neighbour neighbour;
    readonly Fights fights;
    readonly Traps traps;
    readonly GuildFoes guildFoes;
    readonly GuildWarAnswers wars;
    readonly EnterAnswers enter;
    readonly MoveAnswers moves;
    readonly GateAnswers gates;
    readonly Skies skies;
    readonly News news;
    readonly MarketDay market;
    readonly Recovery recovery;
    readonly PartyAnswers parties;
    readonly ExchangeAnswers exchanges;
    VillageLife? life;

    public PracticeServers(string switches = "")
    {
        Switches.Set(switches);
        Accounts = new(Switches);
        Gateway = new("GatewayServer", world, Strike);
        Agent = new("AgentServer", world, Strike);
        Gateway.Lag = Agent.Lag = Lag;
        Gateway.Enciphers = Agent.Enciphers = () => !Switches.NoCipher;
        Agent.Repeats = () => Switches.Twice;
        new GatewayAnswers(this).AddTo(Gateway);
        new LobbyAnswers(this).AddTo(Agent);
        Village = new(Agent);
        neighbour = new(Village, Switches);
        skies = new(Village, Switches);
        news = new(Village, Switches);
        enter = new(this);
        enter.AddTo(Agent);
        moves = new(Village);
        moves.AddTo(Agent);
        fights = new(Village);
        traps = new(Village, fights);
        recovery = new(Village);
        var bonds = new Bonds(Village, fights);
        // The neighbour is kind, too.
        bonds.Tied += (client, giver, bearer) =>
        {
            if (bearer == neighbour.Person && !neighbour.Refuses)
                Village.After(TimeSpan.FromSeconds(2), client, () => bonds.Favour(bearer, giver));
        };
        var fightAnswers = new FightAnswers(Village, fights, traps, bonds, enter, Switches);
        fightAnswers.AddTo(Agent);
        new GameMasterAnswers(Village, enter, fights).AddTo(Agent);
        neighbour.Duels = new(Village, fights, neighbour.Person);
        Errands = new(Village, fights, Switches);
        Errands.AddTo(Agent);
        Market = new(Village, Switches);
        Market.AddTo(Agent);
        var mall = new MallAnswers();
        mall.AddTo(Agent);
        var offers = new Offers(Village, neighbour);
        offers.AddTo(Agent);
        parties = new(Village, offers);
        parties.AddTo(Agent);
        // Those who share what they learn all learn from what they see fall.
        fights.Slain += (who, beast) =>
        {
            if (parties.Of(who) is { } party && (party.Settings & PartyProtocol.ExpShared) != 0)
                foreach (var member in party.Members)
                    if (member != who && Village.ClientOf(member)?.Sees?.Contains(beast.Id) == true)
                        Lessons.Teach(Village, member, beast);
        };
        Doors = new(Village, parties, enter);
        gates = new(Village, enter, Doors, Switches);
        gates.AddTo(Agent);
        neighbour.Raises = client => offers.AskPlayer(client, neighbour.Person, ResurrectProtocol.QuestionSkill, yes =>
        {
            if (yes && client.Character is { IsDead: true } who)
                fightAnswers.Raise(client, who, who.MostHealth / 2);
        });
        exchanges = new(Village, offers, Switches);
        exchanges.AddTo(Agent);
        Stalls = new(Village, neighbour, Switches);
        Stalls.AddTo(Agent);
        market = new(Village, Switches, Stalls);
        new StallNetworkAnswers(Stalls).AddTo(Agent);
        Guilds = new(Village, neighbour, Switches);
        Guilds.AddTo(Agent);
        var guildStorage = new GuildStorageAnswers(Guilds);
        guildStorage.AddTo(Agent);
        var stores = new StoreAnswers(Village, Guilds);
        stores.AddTo(Agent);
        new GuildKeeperAnswers(Village, Guilds).AddTo(Agent);
        Ring = new(Village, Guilds, enter);
        Ring.AddTo(Agent);
        Flags = new(Village, fights, enter);
        Flags.AddTo(Agent);
        fightAnswers.Camp = Flags.Rise;
        Caravans = new(Village);
        new ActionAnswers(Village, fightAnswers, Errands, Ring, Flags, Caravans).AddTo(Agent);
        Fortresses = new(Village, Guilds, fightAnswers, enter, new(Village, fights), Switches);
        Fortresses.AddTo(Agent);
        Academies = new(Village, Switches);
        Academies.AddTo(Agent);
        guildFoes = new(Village, fights, Guilds);
        wars = new(Guilds);
        wars.AddTo(Agent);
        (neighbour.Declares, offers.Otherwise) = (wars.Offer, wars.Answer);
        Scrolls = new(Village, enter, parties);
        Scrolls.AddTo(Agent);
        Board = new(Village, Switches);
        Board.AddTo(Agent);
        Caravans.AddTo(Agent);
        Pets = new(Village, moves, fights);
        Pets.AddTo(Agent);
        new AlchemyAnswers(Village).AddTo(Agent);
        new BagAnswers(Village, stores, Guilds, guildStorage, Scrolls, new(Village), exchanges, Stalls, Caravans, Pets, mall, Market, fightAnswers, Doors).AddTo(Agent);
        BotAnswers.AddTo(Agent, Village);
        GachaAnswers.AddTo(Agent);
        QuickPlaces.AddTo(Agent);
        new StatAnswers(Village).AddTo(Agent);
        JobAnswers.AddTo(Agent);
        JobAnswers.Pay(fights, Village);
        Pack = new(this, enter);
        Pack.AddTo(Agent, fights);
        GuideAnswers.AddTo(Agent);
        StorageAnswers.AddTo(Agent);
        new SkillAnswers(Switches).AddTo(Agent);
        new InspectAnswers(Village, neighbour.Duels.Change).AddTo(Agent);
        new ChatAnswers(Village, neighbour, Stalls, Guilds).AddTo(Agent);
        new CommunityAnswers(Village, neighbour, Guilds, Accounts.Find).AddTo(Agent);
        new PartyBoard(Village, neighbour, parties).AddTo(Agent);
        new PingAnswers(Village, parties, Guilds, Neighbour, Switches).AddTo(Agent);
        var summons = new SummonAnswers(Village, neighbour, parties, enter);
        summons.AddTo(Agent);
        (neighbour.Parties, neighbour.Summons) = (parties, summons);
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
    internal QuestAnswers Errands { get; }
    internal MarketAnswers Market { get; }
    internal StallAnswers Stalls { get; }
    internal PetAnswers Pets { get; }
    internal GuildAnswers Guilds { get; }
    internal FortressAnswers Fortresses { get; }
    internal RingAnswers Ring { get; }
    internal FlagAnswers Flags { get; }
    internal AcademyAnswers Academies { get; }
    internal ScrollAnswers Scrolls { get; }
    internal DeepDoors Doors { get; }
    internal BoardAnswers Board { get; }
    internal PackAnswers Pack { get; }
    internal CaravanAnswers Caravans { get; }
    internal PracticeCharacter Neighbour => neighbour.Person;

    /// <summary>How long the next answer is on its way.</summary>
    public TimeSpan Lag() => TimeSpan.FromMilliseconds(Switches.Delay + Random.Shared.Next(Switches.Jitter + 1));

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
        lock (world)
            foreach (var character in Accounts.Remember(file, goOn))
                Guilds.Recall(character);
        Agent.Every(Remembering, Accounts.Write);
    }

    public void Dispose()
    {
        lock (world)
            Accounts.Write();
        Gateway.Dispose();
        Agent.Dispose();
    }

    /// <summary>A moment passes in the world. It begins when somebody first comes.</summary>
    internal void Live()
    {
        life ??= new(Village, Switches);
        life.Live();
        moves.Live();
        neighbour.Live();
        skies.Live();
        news.Live();
        market.Live();
        fights.Live();
        traps.Live();
        Ring.Live();
        Flags.Live();
        wars.Live();
        Fortresses.Live();
        guildFoes.Live();
        recovery.Live();
        gates.Live();
        Errands.Live();
        exchanges.Live();
        Stalls.Live();
        Pets.Live();
        Village.Look();
        parties.Live();
        Pack.Live();
    }
}
