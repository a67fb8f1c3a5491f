namespace ZyrMobile.Practice;

/// <summary>
/// Everything in the practice world that more than one place names: written once, here.
/// Paths are relative to their archive's folder, with backslashes, as game files write them.
/// </summary>
public static class Names
{
    public static class Account
    {
        public const string User = "practice", Password = "practice", Passcode = "123456";
        public const string Server = "Larkhaven", Farm = "Practice";
        public const string FarRegion = "Far shore", ClosedRegion = "Old isle";
        public const string BusyServer = "Fernmoor", ClosedServer = "Old Mill";
        public const string Man = "Rowan", Woman = "Linnet";

        /// <summary>What the pictures of the image code show.</summary>
        public const string ImageCode = "FERN";
    }

    public static class Scenes
    {
        public const string Homecoming = "homecoming";
    }

    /// <summary>Those who live in the village and look like players.</summary>
    public static class People
    {
        public const string Neighbour = "Sorrel", Pedlar = "Sedge";

        /// <summary>Everybody's friend who never plays.</summary>
        public const string AwayFriend = "Teasel";
        public static readonly string[] Strollers = ["Burdock", "Tansy", "Campionfield", "Betony"], Talkers = ["Yarrow", "Melilot"];
        public const string Rider = "Comfrey";

        /// <summary>They come and go all day where life is rough.</summary>
        public static readonly string[] Passers = ["Wagtail", "Sainfoin", "Dotterel", "Harebell", "Curlew", "Stonecrop", "Lapwing", "Ragwort", "Chaffinch", "Linseed"];

        /// <summary>Comes to the village on market days.</summary>
        public const string MarketTrader = "Saffron";

        /// <summary>They fight for flags: the first and every second one for the herons, the others for the otters.</summary>
        public static readonly string[] Fighters = ["Avocet", "Plover", "Dunlin", "Teal"];

        /// <summary>A guild that others can make war on.</summary>
        public const string HostileGuild = "Thornmagpies";

        /// <summary>Those of them who come to the village while there is war.</summary>
        public static readonly string[] Magpies = ["Rook", "Jackdaw", "Chough"];

        /// <summary>Who leads them, and who leads another guild of the village's union.</summary>
        public const string HostileMaster = "Jack", UnionMaster = "Hawthorn";

        /// <summary>Of the village's guild. They never play.</summary>
        public static readonly string[] AwayFellows = ["Alder", "Bryony", "Honeysuckles", AwayFriend, "Marshmallows"];

        /// <summary>Their parties look for members, and have these already.</summary>
        public static readonly string[] PartyLeaders =
        [
            "Woodlark", "Bracken", "Marjoram", UnionMaster, "Pipit", "Lovage", "Yewling", "Thrift", "Myrtle", "Dunnock", "Rosehip", "Fennimore", "Whinchat", "Borage", "Ivywick", "Redstart",
            "Chervil", "Osierfoot", "Tormentil", "Nightjar", "Bramblewood", "Tarragon", "Siskin", "Meadowsweet", "Rowanby", "Celandine",
        ], PartyFellows = ["Cowslip", "Starling", "Hyssop", "Woodruff", "Goldcrest", "Mallow", "Sandpiper", "Larkspur", "Knotgrass", "Fieldfare", "Samphire", "Bilberry", "Goldfinch"];

        /// <summary>Their academies look for apprentices, and these have found one.</summary>
        public static readonly string[] Guardians =
            ["Orpine", "Figwort", "Wayland", "Gentian", "Linden", "Fletcher", MarketTrader, "Bistort", "Alkanet", "Hornbeam", "Iris", "Ashby", "Medlar", "Costmary", "Vetch", "Speedwell"],
            Pupils = ["Burnet", "Damson", "Fennel", "Quill", "Thistle"];

        /// <summary>They have a trade, which the game's texts put beside their names.</summary>
        static readonly string[] keepers = ["Oswin", "Maren", "Ansel", "Isolde", "Ysolt", "Finch", "Pim", "Aldis", "Hedda", "Wick"];

        static readonly HashSet<string> all = new(
            [
                Neighbour, Pedlar, AwayFriend, .. Strollers, .. Talkers, Rider, .. Passers, MarketTrader, .. Fighters, .. Magpies, HostileMaster, UnionMaster, .. AwayFellows, .. PartyLeaders,
                .. PartyFellows, .. Guardians, .. Pupils, .. keepers,
            ], StringComparer.OrdinalIgnoreCase);

        /// <summary>Whether somebody of the world has this name, or will come with it: the game tells people apart by their names.</summary>
        public static bool Have(string name) => all.Contains(name);
    }

    /// <summary>Region ids are z × 256 + x; the high bit marks a dungeon.</summary>
    public static class Regions
    {
        /// <summary>The village; the world is 3 × 3 regions around it.</summary>
        public const ushort Village = 25000;
        /// <summary>One lone region two steps east, seen from afar.</summary>
        public const ushort FarHill = 25002;
        /// <summary>An isle far out in the sea. Only a circle of stones leads there.</summary>
        public const ushort Isle = Village + 8 - 2 * 256;
        /// <summary>The meadow south of the village, where teams fight.</summary>
        public const ushort Ring = Village - 256;
        /// <summary>Beyond the bridge, around the fortress.</summary>
        public const ushort Heronwatch = Village + 256;
        public const ushort LobbyStage = 26961;
        public const ushort Cellar = 0x8001;
    }

    /// <summary>Places that gates lead to.</summary>
    public static class Gates
    {
        public const uint Village = 1, FarHill = 2, Cellar = 3, Isle = 4;

        /// <summary>Circles of stones take whoever steps into them: one east of the village, the other on the isle.</summary>
        public const uint ValeStones = 5, IsleStones = 6;

        /// <summary>A sheepfold that nobody gets into on foot.</summary>
        public const uint Fold = 7;

        /// <summary>The cellar's lower vault, where a beast wakes for whoever comes by a key or by the well.</summary>
        public const uint Deep = 8;
        public const string DeepName = "SN_THE_DEEP";

        /// <summary>What the ways out of the village cost. Whoever pays the well for the deep needs no key, and never has to wait for his next visit.</summary>
        public const uint HillFee = 50, DeepFee = 20_000;

        /// <summary>Where one comes out on the far hill, in units from the village's corner: so far that nobody walks there if he may pass.</summary>
        public const float HillX = 5200, HillZ = 1040;

        /// <summary>Where the gates themselves stand: the village's beside the road, the other one some steps before who comes out.</summary>
        public static readonly System.Numerics.Vector2 VillageStands = new(915, 1180), HillStands = new(HillX, HillZ + 70);
    }

    /// <summary>What guilds fight for. The first one is the village's.</summary>
    public static class Fortresses
    {
        public const uint Heronwatch = 1, Otterholm = 2;
        public const string HeronwatchCode = "FORT_HERONWATCH", OtterholmCode = "FORT_OTTERHOLM";

        /// <summary>Who holds the other one.</summary>
        public const string OtterholmGuild = "Herons";
    }

    /// <summary>Parts of the land that events open.</summary>
    public static class Zones
    {
        public const uint Garden = 1, FlagPen = 2, ValeStones = 3, IsleStones = 4;

        /// <summary>Places of the village's fortress.</summary>
        public const uint WestTower = 11, EastTower = 12, FortGate = 13, Barricade = 14;
    }

    /// <summary>Keys of the map's object list: what stands on the land, and the plants of its tiles.</summary>
    public static class MapObjects
    {
        public const int House = 1, Bridge = 2, Fence = 3, Well = 4, CellarHatch = 5, Sill = 6, Stones = 7, Stile = 8;

        /// <summary>What stops whoever walks against a gate, which the server itself puts there.</summary>
        public const int GateRing = 9;
        public const int Woodpile = 10, Oak = 11, Pine = 12, Rock = 13;
        public const int Grass = 21, Flower = 22;
    }

    /// <summary>Keys of the tile list: what the ground is made of.</summary>
    public static class Tiles
    {
        public const int Meadow = 1, Wood = 2, Path = 3, Paving = 4, Rock = 5, Sand = 6, Snow = 7;
    }

    /// <summary>The dungeon's file in the Data archive, its rooms, and the way out of its upper room.</summary>
    public static class Cellar
    {
        public const string File = "dungeon\\cellar.dof";
        public const string Upper = "CELLAR_UPPER", Lower = "CELLAR_LOWER";

        /// <summary>Its floors, from the lowest: each has a map of its own.</summary>
        public static readonly string[] Floors = ["CELLAR_DEEP", "CELLAR"];
    }

    /// <summary>Reference object ids and code names.</summary>
    public static class Objects
    {
        public const uint ManEast = 1, WomanEast = 2, ManWest = 3, WomanWest = 4, Guest = 5;

        /// <summary>Each of the four has several faces; they stand under him by these ids.</summary>
        public const int Figures = 3;

        public static uint Figure(uint first, int number) => number == 0 ? first : first * 10 + (uint)number;

        public static string FigureCode(string first, int number) => $"{first[..^1]}{number + 1}";

        /// <summary>Which of the four somebody is, whatever his face.</summary>
        public static uint WithoutFace(uint body) => body > WomanWest * 10 + Figures ? body : body > 10 ? body / 10 : body;

        public const uint Wolf = 101, Boar = 102, BoarKing = 103, Robber = 104;

        /// <summary>Those that ate the sheep, and those of the isle, the cellar and the deep.</summary>
        public const uint StoutWolf = 105, ShoreWolf = 106, PaleWolf = 107, DeepBoar = 108, Digger = 109, FeastWolf = 170;
        public const uint Smith = 201, Innkeeper = 202, Trader = 203, HillTrader = 204, Warden = 205, Horse = 301, PackHorse = 302, TameWolf = 303, Piglet = 304, Guardsman = 305;
        public const uint Juggler = 206, Herald = 207;
        public const uint Steward = 211, Armourer = 212, Lampkeeper = 213;

        /// <summary>What stands in the village's fortress; the high tower is made of the other one.</summary>
        public const uint Tower = 221, HighTower = 222, FortGate = 223, Barricade = 224, Sentry = 225;
        public const uint Gate = 401, GardenGate = 402, HillGate = 403, PenGate = 404;

        /// <summary>Opens for one player, or for his party, and leads into the cellar; the other one leads out of it.</summary>
        public const uint DeepDoor = 405, WayOut = 406, DeepKey = 1240;
        public const uint Sword = 1001, Bow = 1002, Staff = 1003, FineSword = 1004, Shield = 1010;
        // Clothes of Eastern men; each further wearer's stand ten ids on: see ClothesOf.
        public const uint Jerkin = 1101, Trousers = 1102, Boots = 1103, Cape = 1104;

        /// <summary>What the smith has for those who have grown: see Wardrobe.</summary>
        public const uint MoreClothes = 1401;

        /// <summary>And what they strike with: see Armoury.</summary>
        public const uint MoreArms = 1701;

        /// <summary>What a guest in scenes wears, his shield behind it.</summary>
        public const uint GuestSword = 1041, GuestClothes = 1181;

        /// <summary>Lives on somebody's avatar for a while, and lends him a skill.</summary>
        public const uint HearthSpirit = 1105;
        public const uint Ring = 1106;
        public const uint WestSword = 1021, WestStaff = 1022, WestBow = 1023, WestShield = 1030;
        public const uint Potion = 1201, ManaPotion = 1207, Arrows = 1202, Gold = 1203, ReturnScroll = 1208, ReverseScroll = 1209;

        /// <summary>For crossbows.</summary>
        public const uint Bolts = 1275;

        /// <summary>So far behind a thing stands the same one as new characters choose it; they get the thing itself.</summary>
        public const uint Homemade = 10_000;

        /// <summary>What a wolf leaves; shops take it.</summary>
        public const uint Pelt = 1206;

        /// <summary>Gives another body.</summary>
        public const uint BodyScroll = 1231;

        /// <summary>Makes faster for a while.</summary>
        public const uint HasteScroll = 1239;

        /// <summary>A draught by which one unlearns; the game knows it by its name.</summary>
        public const uint Forgetting = 1232;
        public const string ForgettingCode = "ITEM_MALL_SKILL_RESTORATION_POTION";

        /// <summary>What somebody else needs to help with it, beside gold.</summary>
        public const uint Bitters = 1233;

        /// <summary>Give a guild its emblem, and take it away; the game knows them by their names.</summary>
        public const uint Emblem = 1234, EmblemEraser = 1235;

        /// <summary>Goods that only caravans carry: the first two come from the village, the last from the hill.</summary>
        public const uint Wool = 1221, Flour = 1222, Honey = 1223;

        /// <summary>Lost by one caravan and found by another: nobody asks, and it is cheap.</summary>
        public const uint FoundCloth = 1228;

        /// <summary>Some goods are only had for these.</summary>
        public const uint Token = 1230;

        /// <summary>Gives its owner more room in the market for a time.</summary>
        public const uint MarketTicket = 1229;

        /// <summary>Calls a packhorse.</summary>
        public const uint Whistle = 1224;

        /// <summary>Call a riding horse and a tame wolf, again and again.</summary>
        public const uint Bridle = 1225, Collar = 1226;

        /// <summary>Calls a piglet that fetches what lies around. It is lent for a week.</summary>
        public const uint Acorns = 1227;

        /// <summary>A finer booth, for whoever has paid for it.</summary>
        public const uint Pavilion = 1244;

        /// <summary>Hires a man who goes with its owner.</summary>
        public const uint Contract = 1274;

        /// <summary>Heals a pet that fights, feeds it, and wakes one that has fallen.</summary>
        public const uint Broth = 1271, Meat = 1272, Herb = 1273;

        /// <summary>What works for a time and then is gone.</summary>
        public const uint Lantern = 1241, FairTicket = 1242, Hamper = 1243;

        /// <summary>Is played at the juggler's machine, and what it becomes when it wins.</summary>
        public const uint FairCard = 1251, WonCard = 1252;

        /// <summary>Keepsakes for the collection book: the first three are from the lake, the others from the hearth.</summary>
        public const uint Feather = 1261, Shell = 1262, Flute = 1263, Spoon = 1264, Nail = 1265;

        /// <summary>Lets everybody on the server hear a line.</summary>
        public const uint Horn = 1205;

        /// <summary>What fights in the ring bring.</summary>
        public const uint RingCoin = 1276;

        /// <summary>
        /// What the alchemy window takes: an elixir for weapons with its powder, a stone that gives strength and one that
        /// sharpens, the game's own rondos, what is taken apart and what comes of it.
        /// </summary>
        public const uint Elixir = 1301, LuckyPowder = 1302, OxStone = 1303, Whetstone = 1304, VoidRondo = 1305, DestroyerRondo = 1306, Ore = 1307,
            Tablet = 1308, Cinder = 1309, Dew = 1310;

        /// <summary>A gem for a weapon's socket, and the tools that make a hole and empty it.</summary>
        public const uint Gem = 1311, Drill = 1312, Tongs = 1313;

        /// <summary>Holds elixirs for weapons, and an elixir that works above all others, once for each item.</summary>
        public const uint ElixirCube = 1314, HighElixir = 1315;

        /// <summary>Carved letters that a festival's guests collect; their ids follow each other.</summary>
        public const uint FirstLetter = 1211;
        public const string Letters = "VALE", LetterCode = "ITEM_ETC_LETTER_";

        /// <summary>
        /// The first of three clothes (jerkin, trousers, boots) for a wearer. Easterners have two sets: 0 linen, 1 felt.
        /// Westerners have three: 0 heavy, 1 light, 2 robe.
        /// </summary>
        public static uint ClothesOf(bool west, bool woman, int set = 0) =>
            Jerkin + (woman ? 10u : 0) + (west ? 20u + 20u * (uint)set : 180u * (uint)set);

        public const string ManEastCode = "CHAR_EAST_MAN_1", WomanEastCode = "CHAR_EAST_WOMAN_1";
        public const string ManWestCode = "CHAR_WEST_MAN_1", WomanWestCode = "CHAR_WEST_WOMAN_1";
        public const string WolfCode = "MOB_VALE_WOLF", BoarCode = "MOB_VALE_BOAR", BoarKingCode = "MOB_VALE_BOAR_KING", RobberCode = "MOB_HILL_ROBBER";
        public const string StoutWolfCode = "MOB_FOLD_WOLF", ShoreWolfCode = "MOB_ISLE_WOLF", PaleWolfCode = "MOB_CELLAR_WOLF", DeepBoarCode = "MOB_DEEP_BOAR", DiggerCode = "MOB_DEEP_DIGGER", FeastWolfCode = "MOB_FEAST_WOLF";
        public const string SmithCode = "NPC_VALE_SMITH", InnkeeperCode = "NPC_VALE_INN", HorseCode = "COS_VALE_HORSE", PackHorseCode = "COS_VALE_PACKHORSE", TameWolfCode = "COS_VALE_WOLF", PigletCode = "COS_VALE_PIGLET", GuardsmanCode = "COS_VALE_GUARDSMAN";
        public const string HeraldCode = "NPC_VALE_HERALD", JugglerCode = "NPC_VALE_JUGGLER", FairCardCode = "ITEM_ETC_FAIR_CARD_01";
        public const string TraderCode = "NPC_VALE_TRADER", HillTraderCode = "NPC_HILL_TRADER";

        public const string StewardCode = "NPC_FORT_STEWARD", ArmourerCode = "NPC_FORT_ARMOURER", LampkeeperCode = "NPC_FORT_LAMPKEEPER";

        public const string TowerCode = "STRUCTURE_FORT_TOWER_01", HighTowerCode = "STRUCTURE_FORT_TOWER_02", FortGateCode = "STRUCTURE_FORT_GATE_01",
            BarricadeCode = "STRUCTURE_FORT_BARRICADE_01", SentryCode = "GUARD_FORT_SENTRY";

        /// <summary>Clients know by it that she speaks for the shrines, too.</summary>
        public const string WardenCode = "NPC_SD_M_AREA_HUNTER";
        public const string GateCode = "STORE_VALE_GATE", GardenGateCode = "EVENT_VALE_GARDEN_GATE", HillGateCode = "STORE_HILL_GATE", PenGateCode = "EVENT_RING_PEN_GATE", DeepDoorCode = "INS_VALE_DEEP_DOOR", WayOutCode = "INS_VALE_WAY_OUT";
    }

    /// <summary>Kinds of skills; who has one learns its skills.</summary>
    public static class Masteries
    {
        public const uint Blades = 257, Mending = 258, Bows = 259, Staves = 260, Embers = 261;
    }

    /// <summary>Ids of the first level of each skill. Its other levels follow.</summary>
    public static class Skills
    {
        public const uint Punch = 1, Cut = 2, Thrust = 3, Loose = 4, Bite = 5;
        public const uint Slash = 110, Whirl = 120, Lunge = 130, Guard = 140, Footing = 150, Breath = 160;
        public const uint Arrow = 210, Volley = 220, Eye = 230, Hawk = 240, Snare = 250, Sweep = 310, Mend = 410, Haste = 420, Stride = 430, Bond = 440, Favour = 450, Ember = 510, Pyre = 520, Bear = 530;

        // Plain blows, by weapon.
        public const string PunchCode = "SKILL_PUNCH", CutCode = "SKILL_CUT", ThrustCode = "SKILL_THRUST", LooseCode = "SKILL_LOOSE", BiteCode = "SKILL_BITE";
        public const string SlashCode = "SKILL_VALE_SLASH", WhirlCode = "SKILL_VALE_WHIRL", GuardCode = "SKILL_VALE_GUARD";
        public const string MendCode = "SKILL_VALE_MEND", HasteCode = "SKILL_VALE_HASTE", ArrowCode = "SKILL_VALE_ARROW";
        public const string StrideCode = "SKILL_VALE_STRIDE", EmberCode = "SKILL_VALE_EMBER", PyreCode = "SKILL_VALE_PYRE";
        public const string LungeCode = "SKILL_VALE_LUNGE", FootingCode = "SKILL_VALE_FOOTING", VolleyCode = "SKILL_VALE_VOLLEY";
        public const string BreathCode = "SKILL_VALE_BREATH", EyeCode = "SKILL_VALE_EYE", HawkCode = "SKILL_VALE_HAWK", SnareCode = "SKILL_VALE_SNARE", BondCode = "SKILL_VALE_BOND", FavourCode = "SKILL_VALE_FAVOUR", BearCode = "SKILL_VALE_BEAR", SweepCode = "SKILL_VALE_SWEEP";

        /// <summary>The first level of a skill. Plain blows have only one.</summary>
        public static uint First(uint skill) => skill < Slash ? skill : skill / 10 * 10;
        public static int LevelOf(uint skill) => (int)(skill - First(skill)) + 1;

        /// <summary>The code name of a skill's level; that of the first one also names the whole skill.</summary>
        public static string Level(string code, int level = 1) => $"{code}_{level:00}";
    }

    /// <summary>Resource files in the Data archive.</summary>
    public static class Models
    {
        public const string Man = "res\\char\\man.bsr", Woman = "res\\char\\woman.bsr";

        /// <summary>Man or woman with another face and hair; number 0 is the one above.</summary>
        public static string Figure(string first, int number) => number == 0 ? first : $"{first[..^4]}_{number + 1}.bsr";

        public const string Wolf = "res\\mob\\wolf.bsr", Boar = "res\\mob\\boar.bsr", Digger = "res\\mob\\digger.bsr", Robber = "res\\mob\\robber.bsr", Hawk = "res\\mob\\hawk.bsr";
        public const string Smith = "res\\npc\\smith.bsr", Watchman = "res\\npc\\watchman.bsr", Innkeeper = "res\\npc\\innkeeper.bsr", Horse = "res\\cos\\horse.bsr";
        public const string Sword = "res\\item\\sword.bsr", Bow = "res\\item\\bow.bsr", Staff = "res\\item\\staff.bsr", Spear = "res\\item\\spear.bsr", Crossbow = "res\\item\\crossbow.bsr", Shield = "res\\item\\shield.bsr";

        /// <summary>A better one, made after the first.</summary>
        public static string Made(string first, string make) => make.Length == 0 ? first : $"{first[..^4]}_{make}.bsr";

        public const string ManJerkin = "res\\item\\man_jerkin.bsr", ManTrousers = "res\\item\\man_trousers.bsr", ManBoots = "res\\item\\man_boots.bsr";
        public const string WomanJerkin = "res\\item\\woman_jerkin.bsr", WomanTrousers = "res\\item\\woman_trousers.bsr", WomanBoots = "res\\item\\woman_boots.bsr";
        public const string ManMail = "res\\item\\man_mail.bsr", WomanMail = "res\\item\\woman_mail.bsr";
        public const string ManCoat = "res\\item\\man_coat.bsr", WomanCoat = "res\\item\\woman_coat.bsr";
        public const string ManRobe = "res\\item\\man_robe.bsr", WomanRobe = "res\\item\\woman_robe.bsr";

        /// <summary>Trousers or boots that go with mail, a coat or a robe.</summary>
        public static string Matching(bool woman, string piece, string cut) => $"res\\item\\{(woman ? "woman" : "man")}_{piece}_{cut}.bsr".ToLowerInvariant();
        public const string Cape = "res\\item\\cape.bsr";
        /// <summary>By which the sides of a war are told: own side, enemies, and others who attack.</summary>
        public static readonly (int Side, string Man, string Woman)[] Uniforms =
            [.. new[] { 0, 3, 4 }.Select(static side => (side, $"res\\item\\man_uniform_{side}.bsr", $"res\\item\\woman_uniform_{side}.bsr"))];
        /// <summary>Things and gold that lie on the ground.</summary>
        public const string Sack = "res\\item\\sack.bsr", Coins = "res\\item\\coins.bsr";
        /// <summary>Where players sell, by the names that the game asks for.</summary>
        public const string BoothEast = "res\\item\\china\\item\\cj_store.bsr", BoothWest = "res\\item\\europe\\item\\euro_streetstall01.bsr";
        /// <summary>A stall for which one has paid.</summary>
        public const string Pavilion = "res\\item\\pavilion.bsr";
        // Buildings have the sizes and the navigation parts that Land.Floors gives.
        public const string House = "res\\bldg\\house.bsr", Bridge = "res\\bldg\\bridge.bsr", Fence = "res\\bldg\\fence.bsr", Well = "res\\bldg\\well.bsr", Sill = "res\\bldg\\sill.bsr", Stones = "res\\bldg\\stones.bsr", Stile = "res\\bldg\\stile.bsr", Woodpile = "res\\bldg\\woodpile.bsr";

        /// <summary>Whole, damaged and fallen.</summary>
        public static readonly string[] Towers = Stages("tower"), HighTowers = Stages("hightower"), FortGates = Stages("fortgate");

        /// <summary>Signs over heads that are models: they show nothing but the effects that hang from them.</summary>
        public const string ErrandSign = "res\\sign\\errand.bsr", TeamSign = "res\\sign\\team.bsr";

        /// <summary>Hangs beside the gate of a fortress.</summary>
        public const string Banner = "res\\bldg\\banner.bsr";
        public const string Oak = "res\\nature\\oak.bsr", Pine = "res\\nature\\pine.bsr", Rock = "res\\nature\\rock.bsr";
        public const string Grass = "res\\nature\\grass.bsr", Flower = "res\\nature\\flower.bsr";
        /// <summary>Small things on a chest, by which players choose where their people come from.</summary>
        public const string LobbyChest = "res\\interface\\box.bsr", LobbyKnight = "res\\interface\\interface_idol_europe.bsr";
        public const string LobbyArcher = "res\\interface\\interface_idol_china.bsr", LobbyLizard = "res\\interface\\interface_lizard.bsr";
        public const string CellarRoomUpper = "res\\dungeon\\cellar_upper.bsr", CellarRoomLower = "res\\dungeon\\cellar_lower.bsr";
        public const string Lantern = "res\\dungeon\\lantern.bsr", Barrel = "res\\dungeon\\barrel.bsr";

        static string[] Stages(string name) => [$"res\\bldg\\{name}.bsr", $"res\\bldg\\{name}_damaged.bsr", $"res\\bldg\\{name}_ruins.bsr"];
    }

    /// <summary>Pictures in the Data archive that shine on polished materials.</summary>
    public static class Spheres
    {
        public const string Gray = "prim\\mtrl\\etc\\spheremap_gray.ddj", Highlight = "prim\\mtrl\\etc\\spheremap_highlight.ddj";
    }

    /// <summary>Bones that the client looks up by name.</summary>
    public static class Bones
    {
        public const string Spine = "Spine_Base", LeftToe = "Bip01 L Toe0", RightToe = "Bip01 R Toe0";
        public const string Head = "Bip01 Head", LeftHand = "Bip01 L Hand", RightHand = "Bip01 R Hand", Saddle = "saddle", Snout = "snout";
        public const string TrailStart = "ai_start", TrailEnd = "ai_end";
    }

    /// <summary>Numbers of motions, as model resources and skills name them.</summary>
    public static class Motions
    {
        public const uint Stand = 0, Walk = 1, Run = 7, Ready = 6;
        public const uint Attack1 = 2, Attack2 = 5, Attack3 = 16, Attack4 = 17, Shot = 191;
        public const uint Hurt1 = 3, Hurt2 = 9, Die = 4, Dead = 36, Stun = 79, Revive = 121;
        public const uint Click = 10, CastSelf = 19, CastOther = 20, Defend = 22;
        public const uint SitDown = 13, Sit = 14, StandUp = 15, Pick = 38, Help = 67, Stall = 80;
        public const uint Fall = 62, Down = 63, DownHurt = 64, DownUp = 65, DownDie = 66;
        public const uint Idle1 = 61, Idle2 = 81, Idle0 = 122;
        /// <summary>Emotion 0; the others follow.</summary>
        public const uint Emotion = 50;
        public const uint CastReady = 40, CastWait = 91;
    }

    /// <summary>Effect files in the Particles archive.</summary>
    public static class Effects
    {
        public const string Fire = "env\\fire.efp", Pyre = "skill\\pyre.efp", Smoke = "env\\smoke.efp", Sparks = "env\\sparks.efp", Leaves = "env\\leaves.efp";
        /// <summary>Where blows land, by the names that the game asks for.</summary>
        public const string HitNormal = "hiteffect\\hit_3_normal.efp", HitHand = "hiteffect\\hit_3_hand.efp", HitCritical = "hiteffect\\hit_3_critical.efp";
        public const string HitBow = "hiteffect\\hit_3_bow.efp", RedBlood = "hiteffect\\hit_2_redblood.efp", GreenBlood = "hiteffect\\hit_2_greenblood.efp";

        // Of experience, skill experience and berserk points.
        public const string ExpOrb = "battle\\vuve_g.efp", SkillOrb = "battle\\vuve_y.efp", RageOrb = "battle\\vuve_v.efp";
        public const string ExpArrives = "battle\\hwn_blue_indraft.efp", SkillArrives = "battle\\hwn_red_indraft.efp", RageArrives = "battle\\hwn_violet_indraft.efp";
        public const string SwordFlash = "skill\\sword_flash.efp", Heal = "skill\\heal.efp", Hit = "skill\\hit.efp", Arrow = "skill\\arrow.efp";
        public const string Ember = "skill\\ember.efp", Rage = "char\\rage.efp";
        public const string LevelUp = "char\\level_up.efp", Dust = "char\\dust.efp", Breath = "char\\breath.efp", Lantern = "env\\lantern.efp", Portal = "env\\portal.efp";
        /// <summary>Above those who have an errand for the player, are waiting for him, or are where it ends.</summary>
        public const string ErrandNew = "quest\\new.efp", ErrandGoing = "quest\\going.efp", ErrandReady = "quest\\ready.efp";
        /// <summary>Above players who help others, whose guild is at war, and for whom the program hunts.</summary>
        public const string Helper = "mark\\helper.efp", GuildWar = "mark\\guild_war.efp", Hunting = "mark\\hunting.efp";

        /// <summary>Above those who fight for a team, from 1.</summary>
        public static string Team(int team) => $"mark\\team_{team}.efp";
    }
}
