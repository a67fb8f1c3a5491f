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

    public const float UnitsPerMetre = 10;

    // Seconds between two checks or moves.
    public const float ActionsEvery = 2, BerserkEvery = 1, PetMoveEvery = 1;

    /// <summary>Seconds in town until the reverse scroll is used.</summary>
    public const float ReverseAfter = 5;

    /// <summary>The item, and what the server is told with its use.</summary>
    public const uint EnergyOfLife = 23944, EnergyOfLifeFill = 23937;

    // Where a reverse scroll leads, as its use tells the server.
    public const byte ReverseModeRecall = ReverseReturnBox.ModeRecallPoint, ReverseModeDeath = ReverseReturnBox.ModeDeathPoint;

    // A monster's rarity with its mark: what the server sends as one byte.
    const int General = 0, Champion = 1, Unique = 3, Giant = 4, EliteFirst = 6, EliteSecond = 7, SecondUnique = 8, PartyMark = 16;
    const int UniqueRank = 1000;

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

    public static bool IsStrong(int rarity, int mark) => Code(rarity, mark) is Unique or Giant or SecondUnique or General + PartyMark or Giant + PartyMark;

    public static int StrengthRank(int rarity, int mark) => Code(rarity, mark) is not (Unique or SecondUnique) and var code ? code : UniqueRank;

    /// <param name="index">The choice in the row of the reverse scroll.</param>
    public static byte ReverseMode(int index, bool afterDeath) =>
        index == ReverseDeath || afterDeath && index != ReverseRecall ? ReverseModeDeath : ReverseModeRecall;

    static int Code(int rarity, int mark) => rarity + PartyMark * mark;
}
