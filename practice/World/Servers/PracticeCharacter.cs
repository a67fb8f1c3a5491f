using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

public sealed class PracticeCharacter(uint id, string name, uint body) : Inhabitant(id, body)
{
    /// <summary>For strength and intellect, with each level.</summary>
    public const ushort PointsPerLevel = 3;

    const int DeleteMinutes = 7 * 24 * 60;

    /// <summary>So that the smith has something to mend.</summary>
    const uint UsedWeapon = 18;

    uint? health, mana;

    public string Name { get; set; } = name;

    /// <summary>By which guilds and friends know him, whatever number he has in the world this time.</summary>
    public uint Record { get; init; } = id;
    public string? GuildToRename { get; set; }

    /// <summary>Height in the low half, width in the high half; 2 is the middle of both.</summary>
    public byte Scale { get; set; } = 0x22;
    public byte Level { get; set; } = 1;
    public ulong Experience { get; set; }
    public uint SkillPoints { get; set; } = 600;

    /// <summary>On the way to the next skill point.</summary>
    public uint SkillExperience { get; set; }

    public ushort Strength { get; set; } = 20;
    public ushort Intellect { get; set; } = 20;

    /// <summary>For strength and intellect; each level brings some.</summary>
    public ushort FreePoints { get; set; } = 6;

    public Belongings Belongings { get; } = new();
    public QuickPlaces QuickPlaces { get; } = new();

    /// <summary>What he wants to be drunk for him, as his game has saved it.</summary>
    internal byte[] AutoPotion { get; set; } = new byte[AutoPotionProtocol.CharacterBlockSize];
    internal List<uint> Skills { get; } = [.. CharacterRecords.Skills];

    /// <summary>How well he has learned a skill, 0 for not at all.</summary>
    /// <param name="first">Its first level.</param>
    internal int LevelOf(uint first)
    {
        foreach (var skill in Skills)
            if (Names.Skills.First(skill) == first)
                return Names.Skills.LevelOf(skill);
        return 0;
    }

    /// <summary>Levels by mastery. At first, everybody has learned a little of all, and most of blades; beginners only of these.</summary>
    internal Dictionary<uint, byte> Masteries => field ??= CharacterRecords.Masteries.Select((mastery, i) => (mastery, Level: (byte)Math.Max(Level > 1 || i == 0 ? 1 : 0, Level - 1 - i)))
        .ToDictionary(static each => each.mastery, static each => each.Level);
    public QuestLog Errands { get; } = new();

    /// <summary>What features keep of him from one evening to the next.</summary>
    internal Notes Notes { get; init; } = new();

    /// <summary>What he has registered in the collection book.</summary>
    public HashSet<uint> Keepsakes { get; init; } = [];

    /// <summary>What he paid in the item mall, and when.</summary>
    public List<MallProtocol.MirelListRow> MirelSpent { get; init; } = [];

    /// <summary>At the juggler's machine.</summary>
    public int CardsPlayed { get; set; }
    public Acquaintances Known => Notes.Of<Acquaintances>();

    /// <summary>Of the program that hunts for him, as he saved them.</summary>
    internal Dictionary<MacroConfigType, string> BotSettings { get; } = [];
    internal Work Work => Notes.Of<Work>();

    /// <summary>Pages of the guide that he has, a bit for each.</summary>
    public ulong GuidePages { get; set; } = GuideTables.AllPages;

    /// <summary>The clothes and weapons that he begins with, by place. Set his level before: only a beginner's weapon is new.</summary>
    public Dictionary<byte, uint> Worn
    {
        init
        {
            foreach (var (place, item) in value)
                Belongings.Put(place, new(item, Wear: place == PracticeServers.SlotWeapon && Level > 1 ? UsedWeapon : 0));
        }
    }

    /// <summary>The servers obey him.</summary>
    public bool IsGameMaster { get; internal set; }

    /// <summary>The gate that takes him back when he falls or wants to go home.</summary>
    internal uint HomeGate { get; set; } = Names.Gates.Village;

    /// <summary>Where he was when he last fell and was taken home.</summary>
    internal Position? FellAt { get; set; }

    /// <summary>Null without a stall.</summary>
    internal string? StallTitle { get; set; }

    /// <summary>The item that gives his stall its looks; 0 for an ordinary one.</summary>
    internal uint StallLook { get; set; }

    public DateTime? DeletedAt { get; set; }

    /// <summary>What the magic of all that he wears adds to something.</summary>
    /// <param name="option">One of <see cref="WorldTables.MagicOptions"/>.</param>
    internal int Gains(string option)
    {
        var id = (uint)Array.IndexOf(WorldTables.MagicOptions, option) + 1;
        return Belongings.Worn.Concat(Belongings.Avatars).Sum(worn => (int)(worn.Value.Options?.GetValueOrDefault(id) ?? 0));
    }

    public int FullStrength => Strength + Gains("MATTR_STR");
    public int FullIntellect => Intellect + Gains("MATTR_INT");

    public uint MostHealth => (uint)(FullStrength * 10 + Gains("MATTR_HP") + SkillTables.BreathHealth * LevelOf(Names.Skills.Breath) + Blessings.Keys.Sum(SkillTables.BlessedHealth));
    public uint MostMana => (uint)(FullIntellect * 10 + Gains("MATTR_MP"));

    /// <summary>What he has left.</summary>
    public uint Health { get => Math.Min(health ?? MostHealth, MostHealth); set => health = value; }
    public uint Mana { get => Math.Min(mana ?? MostMana, MostMana); set => mana = value; }
    public bool IsDead => health == 0;

    /// <summary>When he last struck or was struck.</summary>
    internal DateTime FoughtAt { get; set; }

    /// <summary>Skills whose blessing he has, with the server's number of it and its end.</summary>
    internal Dictionary<uint, (uint Token, DateTime Ends)> Blessings { get; } = [];

    /// <summary>His hawk stays with him until then.</summary>
    internal DateTime HawkRests { get; set; }

    /// <summary>Over his head, as bits.</summary>
    internal byte Marks { get; set; }

    /// <summary>The player or villager whom he last fought.</summary>
    internal PracticeCharacter? Foe { get; set; }

    /// <summary>His team in fights between players, 0 for none.</summary>
    internal byte Cape { get; set; }

    /// <summary>When a villager has rested from his last blow.</summary>
    internal DateTime NextBlow { get; set; }

    /// <summary>Whatever he fights for there.</summary>
    internal bool InRing => Walk.Place.Region == Names.Regions.Ring;

    /// <summary>The guild that others see over him.</summary>
    internal (uint Id, string Name)? Guild { get; set; }

    /// <summary>All see by a mark over his head that his guild has a war.</summary>
    internal bool IsAtWar { get; init; }

    public const byte NoTeam = 255;

    /// <summary>His team in a war of flags: 0 for the herons, 1 for the otters.</summary>
    internal byte Team { get; set; } = NoTeam;

    /// <summary>Points for his rage, and whether he rages.</summary>
    internal byte Anger { get; set; }
    internal bool Rages { get; set; }
    internal bool IsPoisoned { get; set; }

    /// <summary>His horse while he sits on it.</summary>
    public Companion? Rides { get; internal set; }

    public bool IsWestern => Names.Objects.WithoutFace(Body) is Names.Objects.ManWest or Names.Objects.WomanWest;
    public bool IsWoman => Names.Objects.WithoutFace(Body) is Names.Objects.WomanEast or Names.Objects.WomanWest;

    /// <summary>By potion.</summary>
    internal Dictionary<uint, DateTime> DrinksAgain { get; } = [];

    /// <summary>When he may use a skill again.</summary>
    internal Dictionary<uint, DateTime> Rests { get; } = [];
    public uint MinutesLeft => (uint)Math.Max(0, DeleteMinutes - (int)(DateTime.UtcNow - (DeletedAt ?? DateTime.UtcNow)).TotalMinutes);

    /// <param name="clothes">The first of the three pieces.</param>
    public static Dictionary<byte, uint> Dressed(uint clothes, uint weapon) => new()
    {
        [PracticeServers.SlotChest] = clothes,
        [PracticeServers.SlotLegs] = clothes + 1,
        [PracticeServers.SlotFeet] = clothes + 2,
        [PracticeServers.SlotWeapon] = weapon,
    };
}
