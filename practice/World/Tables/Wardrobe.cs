using ZyrMobile.Practice.Servers;

namespace ZyrMobile.Practice.Tables;

/// <summary>A set of clothes that only the smith has: a jerkin, trousers and boots, for men and for women.</summary>
/// <param name="Kind">How it guards.</param>
/// <param name="Level">Who wears it.</param>
/// <param name="Price">Of the jerkin.</param>
/// <param name="Dye">Of its cloth, and on its icons.</param>
/// <param name="Look">How it is cut: 0 as a jerkin, 1 as a long coat, else as a short one.</param>
public sealed record Wardrobe(string Code, bool West, int Kind, int Level, int Price, uint Dye, int Look)
{
    // By the third levels of types that guard so.
    public const int East1 = 1, East2 = 2, East3 = 3, Robe = 9, Light = 10, Heavy = 11;

    public static readonly string[] Pieces = ["CHEST", "LEGS", "FEET"];

    /// <summary>What a piece costs: trousers and boots guard less than the jerkin that they go with.</summary>
    public static int PriceOf(int jerkin, string piece) => jerkin * (5 - Array.IndexOf(Pieces, piece)) / 5;

    /// <summary>What beginners wear instead of a jerkin, and the dye of the trousers and boots that go with it.</summary>
    public static readonly (string Cut, uint Dye)[] BeginnersCuts = [("mail", 0x9AA4AE), ("coat", 0x3E8A8C), ("robe", 0x7A5C9E)];

    /// <summary>One of those; null for a jerkin.</summary>
    public static string? CutOf(int kind, int set) => set switch { 0 => kind == Heavy ? "mail" : null, 1 => "coat", _ => "robe" };

    /// <summary>By people, and then by level, as the smith shows them.</summary>
    public static readonly Wardrobe[] All =
    [
        new("EAST_QUILT", false, East1, 2, 240, 0x6F7FA8, 2),
        new("EAST_WILLOW", false, East1, 4, 420, 0x8FA05A, 0),
        new("EAST_CRANE", false, East1, 8, 900, 0xE3E0D6, 1),
        new("EAST_OTTER", false, East1, 10, 1_500, 0x6B4A38, 4),
        new("EAST_LACQUER", false, East3, 30, 12_000, 0xB0382E, 3),
        new("EAST_WEIR", false, East1, 50, 40_000, 0x4FA3A0, 1),
        new("EAST_HERON", false, East3, 65, 90_000, 0x9FB4C8, 2),
        new("WEST_DROVER", true, Light, 4, 420, 0xA8763E, 0),
        new("WEST_CHANDLER", true, Robe, 8, 900, 0xD9B44A, 4),
        new("WEST_BELL", true, Heavy, 10, 1_500, 0xB58A4C, 3),
        new("WEST_FEN", true, Light, 30, 12_000, 0x55734E, 1),
        new("WEST_STARS", true, Robe, 50, 40_000, 0x3E4A86, 2),
        new("WEST_TOWER", true, Heavy, 65, 90_000, 0x8C939C, 0),
    ];

    public static Wardrobe Of(string code) => Array.Find(All, set => set.Code == code)!;

    /// <summary>The first of its three pieces.</summary>
    public uint FirstItem(bool woman) => Names.Objects.MoreClothes + 20u * (uint)Array.IndexOf(All, this) + (woman ? 10u : 0);

    /// <summary>How well a kind guards the body and the mind, and how nimble it leaves its wearer.</summary>
    public static (double Body, double Mind, double Parry) Guards(int kind) => kind switch
    {
        East2 => (1.15, 1, 0.9),
        East3 => (1.35, 0.75, 0.7),
        Heavy => (1.5, 0.6, 0.6),
        Light => (0.9, 1, 1.15),
        Robe => (0.75, 1.35, 1.2),
        _ => (1, 1, 1),
    };

    /// <summary>How much better such clothes are than a beginner's.</summary>
    public static double Growth(int level) => 1 + (level - 1) * 0.1;

    public string ModelOf(string piece, bool woman) => $"res\\item\\{(woman ? "woman" : "man")}_{piece}_{Code}.bsr".ToLowerInvariant();

    public string IconOf(string piece) => $"{piece}_{Code}".ToLowerInvariant();
}
