using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>What the player can choose for the auto-hunt, and what it needs to know of monsters and items.</summary>
/// <remarks>Distances are in units of the world, ten to a metre, unless their names say otherwise.</remarks>
public static partial class MacroHunt
{
    // Rows with a list of choices, by their place; a row's number in the saved settings is FirstRow plus its place.
    public const int RowRange = 0, RowBerserk = 1, RowResurrect = 2, RowReturn = 3, RowRepair = 4, RowReverse = 5;
    public const int FirstRow = 60, RowCount = 6, SleepRow = 66, PriorityRow = 67;

    public const int ResurrectScroll = 0, ResurrectInTown = 1, ResurrectWait = 2;
    public const int RepairHammer = 0, RepairReturn = 1;
    public const int ReverseAuto = 0, ReverseRecall = 1, ReverseDeath = 2;
    public const int PriorityNearest = 0, PriorityStronger = 1, PriorityWeaker = 2, PriorityAttackers = 3;

    public const string Heading = "Configure Auto-Hunt";
    public const string Description = "Move to the location to hunt in and run Auto-Hunt to begin hunting automatically.";
    public const string PriorityLabel = "Configure Target Priority";

    public const float UnitsPerMetre = 10;

    /// <summary>Farther away, a monster is never a target.</summary>
    public const float NearMeMetres = 44.72f;

    /// <summary>Seconds without progress until a walk or a target counts as stuck.</summary>
    public const float StuckAfter = 3;

    /// <summary>Seconds until a stuck walk is tried again.</summary>
    public const float RetryAfter = 10;

    /// <summary>Metres that count as progress.</summary>
    public const float Progress = 0.1f;
    public const int WanderTries = 5;

    /// <summary>The part of its health below which a target is about to die, and the next one is chosen.</summary>
    public const float PredictBelow = 0.1f;

    // Seconds between two checks or moves.
    public const float ActionsEvery = 2, BerserkEvery = 1, PetMoveEvery = 1;

    /// <summary>Seconds in town until the reverse scroll is used.</summary>
    public const float ReverseAfter = 5;

    /// <summary>Worn items with this durability or less are worn out.</summary>
    public const int LowDurability = 5;

    /// <summary>Fewer potions than this are running low.</summary>
    public const int LowPotions = 10;

    /// <summary>The item, and what the server is told with its use.</summary>
    public const uint EnergyOfLife = 23944, EnergyOfLifeFill = 23937;

    // Where a reverse scroll leads, as its use tells the server.
    public const byte ReverseModeRecall = ReverseReturnBox.ModeRecallPoint, ReverseModeDeath = ReverseReturnBox.ModeDeathPoint;

    /// <summary>Rages that are ready when one can start.</summary>
    const int FullRage = 5;

    // A monster's rarity with its mark: what the server sends as one byte.
    const int General = 0, Champion = 1, Unique = 3, Giant = 4, EliteFirst = 6, EliteSecond = 7, SecondUnique = 8, PartyMark = 16;
    const int UniqueRank = 1000;

    public static IReadOnlyList<string> Labels { get; } =
        ["Configure Hunting Range", "Configure Berserk Mode", "Configure Auto-Resurrect", "Configure Auto-Return", "Configure Auto-Repair", "Configure Auto-Reverse"];

    /// <summary>The choices of each row.</summary>
    public static IReadOnlyList<IReadOnlyList<string>> Items { get; } =
    [
        ["5 m", "10 m", "15 m", "20 m", "25 m", "30 m", "50 m", "70 m", "100 m"],
        ["None", "All", "General", "Champion", "Giant", "Unique", "General (Party)", "Champion (Party)", "Giant (Party)", "Elite", "Strong"],
        ["Use resurrection scroll", "Resurrect in town", "Wait for resurrection"],
        ["In 1 hour", "In 3 hours", "In 5 hours", "In 10 hours", "Unlimited"],
        ["Use Repair Hammer", "Return to town"],
        ["Auto Use Reverse", "Rev. to Recall Loc.", "Rev. to Death Loc."],
    ];

    /// <summary>The check boxes; each is saved with the row of the same place.</summary>
    public static IReadOnlyList<string> Checks { get; } =
        ["Use Energy of Life", "Auto - Return when HP/MP less than 10", "Walk back to center", "Move pet inv. to char (when full)", "Auto Pick Up", "Prefer Stronger Monsters"];

    public static IReadOnlyList<string> PriorityItems { get; } = ["Nearest First", "Stronger First", "Weaker First", "Attackers First"];
    public static IReadOnlyList<int> RangeMeters { get; } = [5, 10, 15, 20, 25, 30, 50, 70, 100];

    /// <summary>The last one, called unlimited, is a thousand hours.</summary>
    public static IReadOnlyList<int> ReturnSeconds { get; } = [3600, 10_800, 18_000, 36_000, 3_600_000];

    /// <summary>The key of the check box that is saved with a row.</summary>
    public static string CheckKey(int row) => row == RowRepair ? "9" : "8";

    public static bool Etc(TypeId t, int t3, int t4) => t.IsEtc && t.T3 == t3 && t.T4 == t4;
    public static bool IsHpPotion(TypeId t) => Etc(t, 1, 1);
    public static bool IsMpPotion(TypeId t) => Etc(t, 1, 2);
    public static bool IsReturnScroll(TypeId t) => Etc(t, 3, 1);
    public static bool IsReverseScroll(TypeId t) => Etc(t, 3, 3);
    public static bool IsResurrectionScroll(TypeId t) => Etc(t, 13, 6);
    public static bool IsRepairHammer(TypeId t) => Etc(t, 13, 7);
    public static bool IsShield(TypeId t) => t.IsEquipment && t.T3 == 4;

    /// <summary>Whether the player wants to rage at such a monster.</summary>
    /// <param name="mode">The choice in the row of the berserk mode.</param>
    public static bool BerserkTarget(int mode, int rarity, int mark)
    {
        var code = Code(rarity, mark);
        return mode switch
        {
            1 => true,
            2 => code == General,
            3 => code == Champion,
            4 => code == Giant,
            5 => code is Unique or SecondUnique,
            6 => code == General + PartyMark,
            7 => code == Champion + PartyMark,
            8 => code == Giant + PartyMark,
            9 => code is EliteFirst or EliteSecond,
            10 => IsStrong(rarity, mark),
            _ => false,
        };
    }

    public static bool IsStrong(int rarity, int mark) => Code(rarity, mark) is Unique or Giant or SecondUnique or General + PartyMark or Giant + PartyMark;

    public static int StrengthRank(int rarity, int mark) => Code(rarity, mark) is not (Unique or SecondUnique) and var code ? code : UniqueRank;

    /// <summary>Whether the rage is ready.</summary>
    public static bool CanRage(int vuve) => vuve >= FullRage;

    /// <param name="index">The choice in the row of the reverse scroll.</param>
    public static byte ReverseMode(int index, bool afterDeath) =>
        index == ReverseDeath || afterDeath && index != ReverseRecall ? ReverseModeDeath : ReverseModeRecall;

    /// <summary>A place somewhere in the hunting range, from its middle.</summary>
    public static void WanderOffset(Random rng, int rangeMetres, out float dx, out float dz)
    {
        var angle = rng.Next(3600) / 10.0 * Math.PI / 180;
        var distance = rng.Next(rangeMetres * 100 + 1) / 100.0 * UnitsPerMetre;
        (dx, dz) = ((float)(Math.Cos(angle) * distance), (float)(Math.Sin(angle) * distance));
    }

    static int Code(int rarity, int mark) => rarity + PartyMark * mark;
}
