using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>
/// The gateway and the agent server of the practice world. Any name and password open an account; what happens to it
/// is kept in memory, unless a file remembers it. Other features add their answers to <see cref="Agent"/>.
/// </summary>
public sealed class PracticeServers : IDisposable
{
    public const byte SlotChest = 1, SlotLegs = 4, SlotFeet = 5, SlotWeapon = 6, SlotShield = 7;

    const int FloodPackets = 1000;

    static readonly TimeSpan Beat = TimeSpan.FromSeconds(0.25), Remembering = TimeSpan.FromSeconds(10);

    readonly Lock world = new();
    readonly Dictionary<string, PracticeAccount> accounts = [];
    readonly Dictionary<uint, PracticeAccount> tokens = [];
    readonly Neighbour neighbour;
    readonly Fights fights;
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
    AccountBook? book;
    uint lastCharacter = 1000;

    public PracticeServers(string switches = "")
    {
        Switches.Set(switches);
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
        recovery = new(Village);
        var bonds = new Bonds(Village, fights);
        // The neighbour is kind, too.
        bonds.Tied += (client, giver, bearer) =>
        {
            if (bearer == neighbour.Person && !neighbour.Refuses)
                Village.After(TimeSpan.FromSeconds(2), client, () => bonds.Favour(bearer, giver));
        };
        var fightAnswers = new FightAnswers(Village, fights, bonds, enter, Switches);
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
                        fights.Teach(member, beast);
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
        var stores = new StoreAnswers(Village, Guilds);
        stores.AddTo(Agent);
        new GuildKeeperAnswers(Village, Guilds).AddTo(Agent);
        Ring = new(Village, fights, Guilds, enter);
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
        new BagAnswers(Village, stores, Guilds, Scrolls, new(Village), exchanges, Stalls, Caravans, Pets, mall, Market, fightAnswers, Doors).AddTo(Agent);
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
        new CommunityAnswers(Village, neighbour, Guilds, Find).AddTo(Agent);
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

    /// <summary>Calls somebody who plays to the other end of a gate.</summary>
    public void Summon(string name, uint gate)
    {
        lock (world)
            if (Agent.Clients.FirstOrDefault(client => client is { Character: { } who, Sees: not null } && who.Name == name) is { Character: { } called } client)
                enter.Send(client, called, gate);
    }

    /// <summary>A hungry wolf, or the boar king himself, comes out of the grass before everybody who plays.</summary>
    /// <param name="kingsHealth">A young king falls sooner.</param>
    public void Ambush(bool byKing = false, uint kingsHealth = 2400)
    {
        const float ahead = 45;
        lock (world)
            foreach (var client in Agent.Clients)
                if (client is { Character: { } who, Sees: not null })
                {
                    var at = Walk.OnMap(who.Walk.Aside(new(ahead, 0)));
                    var beast = new Creature(Village.NewId(), byKing ? Names.Objects.BoarKing : Names.Objects.Wolf)
                    {
                        Health = byKing ? kingsHealth : 60, Rarity = byKing ? (byte)3 : (byte)0, Walk = new(at.X, at.Y) { RunSpeed = 90 },
                    };
                    Village.Add(beast);
                    fights.SetOn(beast, who);
                }
    }

    /// <summary>Everybody who plays is well again, as after a rest.</summary>
    public void Refresh()
    {
        lock (world)
            foreach (var client in Agent.Clients)
                if (client is { Character: { IsDead: false } who, Sees: not null })
                {
                    (who.Health, who.Mana) = (who.MostHealth, who.MostMana);
                    Village.Tell(who, Notices.Health(who));
                    client.Send(Notices.Mana(who));
                }
    }

    /// <summary>Tells everybody who plays something, whatever happens in the village. Fields are as wide as their types; a text has its length before it.</summary>
    public void Say(ushort opcode, params IReadOnlyList<object> fields)
    {
        lock (world)
            foreach (var client in Village.Players())
            {
                var packet = new Packet(opcode);
                foreach (var field in fields)
                    Write(packet, field);
                client.Send(packet);
            }

        static void Write(Packet packet, object field)
        {
            switch (field)
            {
                case byte one: packet.WriteUInt8(one); break;
                case ushort two: packet.WriteUInt16(two); break;
                case uint four: packet.WriteUInt32(four); break;
                case int four: packet.WriteInt32(four); break;
                case ulong eight: packet.WriteUInt64(eight); break;
                case float real: packet.WriteSingle(real); break;
                case string text: packet.WriteAscii(text); break;
                case byte[] bytes: packet.WriteUInt8Array(bytes); break;
                default: throw new ArgumentException($"No packet holds a {field.GetType().Name}");
            }
        }
    }

    /// <summary>Everybody who plays inherits gold.</summary>
    public void Endow(ulong gold)
    {
        lock (world)
            foreach (var client in Village.Players())
            {
                client.Character!.Belongings.Gold += gold;
                client.Send(Notices.Gold(client.Character));
            }
    }

    /// <summary>Everybody who plays falls where he stands.</summary>
    public void StrikeDown()
    {
        lock (world)
            foreach (var client in Agent.Clients)
                if (client is { Character: { IsDead: false } who, Sees: not null })
                    fights.Kill(who);
    }

    /// <summary>A beast falls to somebody, wherever he is: his pets fight on without him.</summary>
    public void Slay(PracticeCharacter who, uint body)
    {
        lock (world)
        {
            var at = Walk.OnMap(who.Walk.Place);
            fights.Slay(new(Village.NewId(), body) { Rarity = 0, Walk = new(at.X, at.Y) }, who);
        }
    }

    /// <summary>The tame wolves of all who play fall.</summary>
    public void StrikeDownPets()
    {
        lock (world)
            foreach (var wolf in Village.All.OfType<TameWolf>())
            {
                wolf.Health = 0;
                Village.Tell(wolf, Notices.Health(wolf, byBlow: true));
            }
    }

    /// <summary>Has another guild declare war on those of all who play.</summary>
    public void DeclareWar()
    {
        lock (world)
            foreach (var client in Agent.Clients)
                neighbour.Declares!(client);
    }

    /// <summary>Keeps the accounts in a file from now on.</summary>
    /// <param name="goOn">Begin with those that it has.</param>
    public void Remember(string file, bool goOn)
    {
        lock (world)
        {
            book = new(file);
            foreach (var account in goOn ? book.Read(() => ++lastCharacter) : [])
            {
                accounts[account.User] = account;
                foreach (var character in account.Characters)
                {
                    character.IsGameMaster = Switches.GameMaster;
                    Guilds.Recall(character);
                }
            }
        }
        Agent.Every(Remembering, WriteBook);
    }

    void WriteBook()
    {
        // A run in which nobody came has nothing to add.
        if (accounts.Count > 0)
            book?.Write(accounts.Values);
    }

    public void Dispose()
    {
        lock (world)
            WriteBook();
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

    internal PracticeAccount AccountOf(string user)
    {
        user = user.ToLowerInvariant();
        if (!accounts.TryGetValue(user, out var account))
            accounts[user] = account = NewAccount(user);
        return account;
    }

    /// <summary>A number that opens the account once at the agent server.</summary>
    internal uint Admit(PracticeAccount account)
    {
        var token = (uint)Random.Shared.Next(1, int.MaxValue);
        tokens[token] = account;
        return token;
    }

    internal PracticeAccount? Redeem(uint token) => tokens.Remove(token, out var account) ? account : null;

    /// <summary>Somebody's character, whether he plays or not.</summary>
    internal PracticeCharacter? Find(string name) =>
        accounts.Values.SelectMany(static account => account.Characters).FirstOrDefault(character => character.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    internal bool IsNameTaken(string name) => Names.People.Have(name) || Find(name) != null;

    /// <param name="hasHorse">Others earn its bridle from the smith.</param>
    internal PracticeCharacter NewCharacter(string name, uint body, byte scale, byte level, uint chest, uint legs, uint feet, uint weapon, bool hasHorse = false)
    {
        var character = new PracticeCharacter(++lastCharacter, name, body)
        {
            Scale = scale,
            Level = level,
            Worn = new[] { (SlotChest, chest), (SlotLegs, legs), (SlotFeet, feet), (SlotWeapon, weapon) }
                .Where(worn => worn.Item2 != 0).ToDictionary(worn => worn.Item1, worn => worn.Item2),
        };
        character.Belongings.Add(new(Names.Objects.Potion, 20));
        character.Belongings.Add(new(Names.Objects.Horn, 5));
        if (Switches.Scrolls)
            foreach (var goods in new Goods[] { new(Names.Objects.ReturnScroll, 5), new(Names.Objects.ReverseScroll, 5), new(Names.Objects.Cape), new(Names.Objects.BodyScroll, 3), new(Names.Objects.Forgetting, 5), new(Names.Objects.Bitters, 5), new(Names.Objects.HearthSpirit), new(Names.Objects.DeepKey, 2) })
                character.Belongings.Add(goods);
        if (Switches.Guild)
            foreach (var scroll in new[] { Names.Objects.Emblem, Names.Objects.EmblemEraser })
                character.Belongings.Add(new(scroll));
        if (Switches.Veterans)
            (character.Level, character.Belongings.Gold) = ((byte)(AcademyProtocol.EstablishLevel + level), 2 * AcademyProtocol.EstablishFee);
        if (Switches.Beginners)
            character.GuidePages = 0;
        character.IsGameMaster = Switches.GameMaster;
        if (Switches.Rage)
            character.Anger = StateProtocol.MaxVuve;
        if (Switches.Hawk)
        {
            character.Blessings[Names.Skills.Hawk] = (character.Id, DateTime.UtcNow.AddMinutes(5));
            foreach (var (skill, instead) in new[] { (Names.Skills.Pyre, Names.Skills.Stride), (Names.Skills.Snare, Names.Skills.Whirl), (Names.Skills.Bond, Names.Skills.Arrow), (Names.Skills.Bear, Names.Skills.Ember) })
                character.Skills[character.Skills.IndexOf(instead)] = skill;
        }
        if (Switches.Weapons)
            foreach (var spare in new Goods[] { new(Names.Objects.Bow), new(Names.Objects.Staff), new(Names.Objects.Arrows, 50) })
                character.Belongings.Add(spare);
        if (Switches.Alchemy)
            foreach (var goods in AlchemyAnswers.Kit)
                character.Belongings.Add(goods);
        if (Switches.Seller)
            foreach (var goods in new Goods[] { new(Names.Objects.MarketTicket), new(Names.Objects.Token, 5) })
                character.Belongings.Add(goods);
        if (Switches.Whistles)
            character.Belongings.Add(new(Names.Objects.Whistle, 2));
        if (Switches.Pets)
            foreach (var call in new[] { Names.Objects.Bridle, Names.Objects.Collar, Names.Objects.Acorns }.Skip(hasHorse ? 0 : 1))
                character.Belongings.Add(new(call));
        if (Switches.Pets)
            foreach (var help in new[] { Names.Objects.Broth, Names.Objects.Meat, Names.Objects.Herb, Names.Objects.Contract })
                character.Belongings.Add(new(help, 5));
        if (Switches.Bot)
        {
            foreach (var goods in BotAnswers.Kit)
                character.Belongings.Add(goods);
            BotAnswers.SetUp(character);
        }
        if (Switches.Pack)
            character.Belongings.Add(new(Names.Objects.Shield));
        if (Switches.Keepsakes)
            foreach (var item in new[] { Names.Objects.FairCard, Names.Objects.FairCard, Names.Objects.Spoon, Names.Objects.Nail, Names.Objects.Feather })
                character.Belongings.Add(new(item));
        while (Switches.FullBags && character.Belongings.Add(new(Names.Objects.Bow)) != null)
        {
        }
        return character;
    }

    // The first account has the names that people know; further ones carry a number.
    PracticeAccount NewAccount(string user)
    {
        var mark = accounts.Count == 0 ? "" : $"{accounts.Count + 1}";
        var account = new PracticeAccount(user)
        {
            Passcode = Switches.NewPasscode ? null : Names.Account.Passcode,
            StallRuns = Switches.OfflineStall,
        };
        if (Switches is { NoCharacters: true, Veterans: false, ManyCharacters: false, Merged: false })
            return account;
        Add(Names.Account.Man, Names.Objects.ManEast, 5);
        Add(Names.Account.Woman, Names.Objects.WomanEast, 1);
        if (Switches.ManyCharacters)
        {
            foreach (var name in new[] { "Aspen", "Clover", "Poppy" })
                Add(name, Names.Objects.ManEast, 12);
            account.Characters[2].DeletedAt = DateTime.UtcNow.AddDays(-2);
        }
        if (Switches.Merged)
        {
            account.Characters[0].Name += "@2";
            account.Characters[1].GuildToRename = "Millers@2";
        }
        return account;

        void Add(string name, uint body, byte level)
        {
            var clothes = Names.Objects.ClothesOf(west: false, woman: body == Names.Objects.WomanEast);
            var character = NewCharacter(name + mark, body, 0x22, level, clothes, clothes + 1, clothes + 2, Names.Objects.Sword, hasHorse: true);
            character.QuickPlaces.Fill(character.Belongings, character.Skills);
            // They have been here for a while.
            character.Known.Friends[Names.People.Strollers[0]] = (9001, Names.Objects.ManEast);
            character.Known.Friends[Names.People.AwayFriend] = (9002, Names.Objects.WomanWest);
            account.Characters.Add(character);
        }
    }

    /// <summary>Refuses or ignores what somebody who plays asks for.</summary>
    bool Ignores(ServerClient client, Packet request)
    {
        // An answer's opcode stands so far behind its request's.
        const ushort answers = 0x4000, requests = 0x7000, someReason = 3;
        const byte refused = 2;

        var opcode = request.Opcode;
        if (client.Sees == null || !(Switches.RefusesAll || Switches.AnswersNothing) || opcode < requests)
            return false;
        if (Switches.RefusesAll && opcode is not (MovementProtocol.MoveRequest or KeyWalkProtocol.StopRequest or KeyWalkProtocol.TurnRequest)) // whoever may not walk hears nothing
        {
            if (opcode == ActionProtocol.PetCommand && request.GetBytes() is { Length: > sizeof(uint) } order)
                client.Send((ushort)(opcode + answers), refused, order[sizeof(uint)], (byte)someReason, 0); // says which order it means
            else
                client.Send((ushort)(opcode + answers), refused, (byte)someReason, 0);
        }
        return true;
    }

    bool Strike(ServerClient client, Packet request)
    {
        var opcode = request.Opcode;
        if (Ignores(client, request) || Pack.Refuses(client, request))
            return true;
        if (opcode == Switches.Flood)
            for (var i = 0; i < FloodPackets; i++)
                client.Send(0x3027, 0, 0, 12, 0); // the clock of the world
        if (opcode == Switches.Damage)
            client.SendRaw([1, 0, 0x0D, 0x60, 0, 0, 0]); // the middle of a message that never began
        if (opcode == Switches.Oversize)
            client.Send(new Packet(0x3013, false, true, new byte[Security.MaxMassiveBytes + 1]));
        if (opcode == Switches.Kick)
        {
            var notice = new Packet(0xAA6A);
            notice.WriteAscii("PC_LIMIT_ERROR");
            notice.WriteUInt8Array([0, 0, 1]);
            notice.WriteUInt32(99); // no colour of its own
            notice.WriteUInt8(0);
            client.Send(notice);
        }
        if (opcode == Switches.Kick || opcode == Switches.Drop)
            client.HangUp();
        return opcode == Switches.Silence || opcode == Switches.Kick || opcode == Switches.Drop;
    }
}
