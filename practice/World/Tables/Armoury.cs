using ZyrMobile.Practice.Servers;

namespace ZyrMobile.Practice.Tables;

/// <summary>A better weapon than a beginner's, made after it.</summary>
/// <param name="Code">Of the item, and of its icon.</param>
/// <param name="After">The beginner's weapon.</param>
/// <param name="Level">Who holds it.</param>
/// <param name="Make">By which its look is named.</param>
/// <param name="Dye">Of its blade or its wood.</param>
public sealed record Armoury(string Code, uint After, int Level, int Price, string Make, uint Dye)
{
    /// <summary>From the plainest on.</summary>
    public static readonly (string Make, uint Dye)[] Makes = [("02", 0xE8D8A0), ("07", 0x6FC6C0), ("08", 0xE89AA8), ("03", 0x7FC08A), ("04", 0x7FB4E8), ("05", 0xC79BE8), ("06", 0xF08A5C)];

    /// <summary>Row by row, as the smith shows them beneath what he has for beginners. His own sword has the first place.</summary>
    public static readonly Armoury[] All =
    [
        .. Row(Makes[0], 3, 900).Skip(1), .. Row(Makes[1], 5, 1_500), .. Row(Makes[2], 8, 2_200), .. Row(Makes[3], 12, 3_000),
        .. Row(Makes[4], 25, 12_000), .. Row(Makes[5], 50, 45_000), .. Row(Makes[6], 65, 90_000),
    ];

    public uint Item => Names.Objects.MoreArms + (uint)Array.IndexOf(All, this);

    /// <summary>How much harder it strikes than a beginner's: the first ones already beat the smith's own sword.</summary>
    public double Growth => Math.Max(Wardrobe.Growth(Level), 1.5 + (Level - 1) * 0.05);

    public string Icon => Code.ToLowerInvariant();

    static Armoury[] Row((string Name, uint Dye) make, int level, int price) =>
    [
        .. new[]
        {
            ("EAST_SWORD", Names.Objects.Sword), ("EAST_SPEAR", Names.Objects.Staff), ("EAST_BOW", Names.Objects.Bow),
            ("WEST_SWORD", Names.Objects.WestSword), ("WEST_STAFF", Names.Objects.WestStaff), ("WEST_CROSSBOW", Names.Objects.WestBow),
        }.Select(arm => new Armoury($"ITEM_{arm.Item1}_{make.Name}", arm.Item2, level, price, make.Name, make.Dye)),
    ];
}
