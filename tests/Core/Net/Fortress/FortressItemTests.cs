/*
 * Checks whether a fortress war item may be used now, and where structures can be placed. The
 * first test runs five kinds of item through three checking classes for each row of facts and
 * folds results and refusal codes into one line of numbers. The second loads small tab-separated
 * tables and an object list into FortressStructureSpots, which joins them by name, then asks for
 * camps, barricades and world codes.
 */
namespace ZyrMobile.Tests.Core.Net;

public sealed class FortressItemTests
{
    /// <summary>
    /// A mask of allowed posts: 2 fits it and 1 does not. A post of 6 is refused although both its
    /// bits are in the mask.
    /// </summary>
    const int Posts = 0b110;

    static readonly FortressFacts war = new(HasGuild: true, FortressHere: 3, WarHere: true, MyGuildDefends: false, Occupier: "Millers", MyGuild: "Ferrymen", Post: 2);

    /// <summary>
    /// The rows also fix the order of checks: being elsewhere gives 0x18E1 even while cooling, but
    /// cooling in the right place gives a silent 0.
    /// </summary>
    public static TheoryData<string, FortressFacts, bool, int[]> Uses => new()
    {
        // A camp, a barricade, a guard, a tablet, a bomb: 0 for nothing, 1 for a use, else the refusal.
        { "attacker", war, false, [1, 0x18E4, 0x18EE, 1, 1] },
        { "occupier", war with { MyGuildDefends = true, MyGuild = "Millers" }, false, [0x18E3, 1, 0x18EE, 1, 1] },
        { "occupier in peace", war with { WarHere = false, MyGuild = "Millers" }, false, [0x18E2, 0x18E2, 1, 0x18E2, 0x18E2] },
        { "others in peace", war with { WarHere = false }, false, [0x18E2, 0x18E2, 0x18E5, 0x18E2, 0x18E2] },
        { "elsewhere", war with { FortressHere = 0 }, true, [0x18E1, 0x18E1, 0x18E1, 0x18E1, 0x18E1] },
        { "cooling", war, true, [0, 0, 0, 0, 0] },
        { "no guild", war with { HasGuild = false }, false, [0, 0, 0, 0, 0] },
        { "wrong post", war with { Post = 1 }, false, [0x18E0, 0x18E4, 0x18EE, 0x18E0, 1] },
        { "two posts at once", war with { Post = 6 }, false, [0x18E0, 0x18E4, 0x18EE, 0x18E0, 1] },
    };

    [Theory]
    [MemberData(nameof(Uses))]
    public void TheWarDecidesWhatCanBeUsed(string who, FortressFacts facts, bool isCooling, int[] expected)
    {
        // The bomb's check has its own result type, so its Use is mapped to the 2 that means use
        // in the others. The row's name stands on both sides to show up in a failure.
        Assert.Equal((who, string.Join(' ', expected)), (who, string.Join(' ',
            Said((int)FortressStructureItems.StartCheck(FortressStructureItems.Kind.BattleCamp, facts, isCooling, Posts, out var code), code),
            Said((int)FortressStructureItems.StartCheck(FortressStructureItems.Kind.Barricade, facts, isCooling, Posts, out code), code),
            Said((int)FortressItemPlacement.StartCheck(FortressItemPlacement.Kind.Guard, facts, isCooling, Posts, out code), code),
            Said((int)FortressItemPlacement.StartCheck(FortressItemPlacement.Kind.Tablet, facts, isCooling, Posts, out code), code),
            Said(FortressTargetItems.Check(FortressTargetItems.Kind.ShockBomb, facts, isCooling, rides: false, target: 9, out code) == FortressTargetItems.Result.Use ? 2 : 1, code))));

        static int Said(int result, ushort code) => code != 0 ? code : result == 2 ? 1 : 0;
    }

    [Fact]
    public void SpotsStandWhereTheMapHasThem()
    {
        // Wall_B starts with 0 and the last row is too short, so neither becomes a spot.
        string[] zones =
        [
            "1\t11\tCamp_A\tHEADQUARTERS\t0\t0\t0\t0\t0\tTENT\tFORT_WORLD", "1\t12\tWall_A\tBARRICADE\t0\t0\t0\t0\t0\tPALISADE\tFORT_WORLD",
            "1\t13\tTower\tDEFENSIVE_POSITION\t0\t0\t0\t0\t0\tTOWER\tFORT_WORLD", "0\t14\tWall_B\tBARRICADE\t0\t0\t0\t0\t0\tPALISADE\tFORT_WORLD", "1\t15\tcut",
        ];
        // 100, 2 and 300 in column 168, row 97, turned by 0.5.
        const string objects = "0x1 0 168 97 0x42C80000 40000000 43960000 3F000000 \"camp_a\"\r\n1 0 x 97 0 0 0 0 \"wall_a\"\n";
        // Names match without case, camp_a to Camp_A. The x in the second object is no number, so
        // Wall_A is kept but has no place.
        var spots = FortressStructureSpots.Load(zones, objects, ["20\tFORT_INSIDE\t0\t0\t0\tFORT", "\uFEFF10\tFORT_WORLD\t0\t0\t0\tFORT", "30\tFIELD\t0\t0\t0\tOPEN"],
            ["FORT\tREF_SIEGE_FORTRESS\t0\tHILLFORT"], ["1\tTENT\t0\tBIG_TENT\txxx"]);
        var camp = Assert.Single(spots.Of("FORT_WORLD", headquarters: true));
        Assert.Equal((11u, "BIG_TENT", 0.5f, new Position(97 << 8 | 168, 100, 2, 300)), (camp.Id, camp.ModelObject, camp.Angle, camp.Zone.Place!.Value));
        var wall = Assert.Single(spots.Of("FORT_WORLD", headquarters: false));
        Assert.Equal((12u, "PALISADE", null), (wall.Id, wall.ModelObject, wall.Zone.Place));
        // World 20 answers with the code of world 10, as both rows end in the FORT of the siege
        // table; 30 ends in OPEN and 99 has no row.
        Assert.Equal(["FORT_WORLD", "FORT_WORLD", "", ""], new ushort[] { 20, 10, 30, 99 }.Select(spots.WorldCode));
    }
}
