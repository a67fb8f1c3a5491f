/*
 * Checks the filter that decides what a pet picks up. One part reads its file in the current form,
 * too long, old and empty. The other builds things, ticks boxes and asks `Judge` for a verdict.
 * `NeedsExactly` does the main work there: it proves that the listed boxes are enough and that
 * none of them can be missing. The boxes are plain numbers in the test data, so moving one in the
 * filter means changing them here.
 */
using static ZyrMobile.Data.BrenxPetFilter;

namespace ZyrMobile.Tests.Core.Data;

public sealed class PetFilterTests
{
    /// <summary>
    /// Not a box. `Ticked` takes it for all boxes, but only when it is the sole argument.
    /// </summary>
    const int Everything = -1;

    [Fact]
    public void FilesOfAllAgesAreRead()
    {
        // The last bytes hold boxes that came late, and tell that they are there.
        var file = new byte[FileSize];
        (file[4], file[5], file[16], file[17], file[61], file[65], file[70], file[71], file[72], file[98], file[99]) = (1, 1, 1, 1, 1, 1, 1, 1, 1, 2, 1);
        var filter = FromFile(file);
        // The range runs from -1 to Count, one too far on both sides: asking for a box that
        // doesn't exist must give false and not throw.
        Assert.Equal([Alchemy, Others, Sox, EquipmentDegree + 1, EquipmentDegree + 12, EquipmentDegree + 13, ChWeapon, PotionTablets, VivezAda],
            Enumerable.Range(-1, Count + 2).Where(box => filter[box]));
        Assert.Equal(file, filter.ToFile());
        Assert.Equal(file, FromFile([.. file, 1, 2, 3]).ToFile());

        // Only two bytes are set in this short file, yet seven boxes come out ticked, while the
        // empty file below ticks none.
        var old = new byte[72];
        (old[4], old[60]) = (1, 1);
        filter = FromFile(old);
        Assert.Equal([Alchemy, Others, OtherItems, VivezAda, Coins, QuestItems, Keys], Enumerable.Range(0, Count).Where(box => filter[box]));
        Assert.DoesNotContain(true, Enumerable.Range(0, Count).Select(box => FromFile([])[box]));
    }

    /// <summary>
    /// Several things share a type on purpose. Potion and grains differ only in their parameter, 5
    /// against 0. The card has the type of gold and the treasure box that of a potion, but their
    /// names decide and lead to boxes 72 and 74.
    /// </summary>
    public static TheoryData<string, int, int, int, string> Things => new()
    {
        // What it is, its type's last three levels and a number: its first parameter or class. Then the boxes that it takes.
        { "gold", 3, 5, 0, "2" },
        { "potion", 3, 1, 1, "5 61" },
        { "grains", 3, 1, 1, "5 64" },
        { "pills", 3, 2, 6, "5 67" },
        { "bolts", 3, 4, 2, "5 70" },
        { "weapon elixir", 3, 10, 1, "4 51" },
        { "magic stone", 3, 11, 1, "4 60 37" },
        { "ITEM_ATTRTABLET", 3, 11, 3, "4 56 37" },
        { "material", 3, 11, 4, "4 55" },
        { "scarf", 3, 12, 1, "5 71" },
        { "SN_MALL_GACHA_CARD", 3, 5, 0, "72" },
        { "SN_TREASUREBOX_QNO_", 3, 1, 1, "74" },
        { "quest thing", 3, 9, 0, "74" },
        { "whistle", 2, 1, 1, "5 71" },
    };

    [Theory]
    [MemberData(nameof(Things))]
    public void EachThingNeedsItsBoxes(string name, int t2, int t3, int t4, string boxes)
    {
        // The name also chooses the parameter and is passed on as both texts of the item, so
        // renaming a row can change its result.
        var thing = new Item(t2, t3, t4, 3, 0, 0, 0, name switch { "potion" => 5, "weapon elixir" => 100663296, _ => 0 }, 0, name, name);
        NeedsExactly(thing, boxes, Verdict.Pick);
    }

    [Fact]
    public void EquipmentNeedsDegreeKindAndGender()
    {
        // The 37 is a class, three to a degree: (37 - 1) / 3 = 12, so the sword is of degree 13
        // and needs box 7 + 12 = 19. In the same way 48 leads to box 22, and 1 and 3 both to 7.
        var sword = new Item(1, 6, 2, 37, 0, 0, 2, 0, 0, "", "");
        NeedsExactly(sword, "3 19 23", Verdict.Pick);
        NeedsExactly(sword with { Country = 1 }, "3 19 28", Verdict.Pick);
        NeedsExactly(new(1, 1, 1, 1, 0, 0, 0, 0, 0, "", ""), "3 7 26 33", Verdict.Pick);
        NeedsExactly(new(1, 11, 1, 3, 2, 1, 2, 0, 0, "", ""), "3 7 29 33 34", Verdict.PickNow, without: Sox);
        NeedsExactly(new(1, 4, 2, 48, 0, 1, 2, 0, 0, "", ""), "3 22 28", Verdict.Pick);

        // Beyond the highest degree only a seal helps.
        Assert.Equal(Verdict.Skip, Ticked(Everything).Judge(sword, 12));
        // The sword's degree 13 is above the limit of 12, so even with all boxes ticked it stays.
        // The seal box alone is enough for a sealed one, and that is why `without` leaves it out
        // when the other boxes are tried.
        Assert.Equal(Verdict.PickNow, Ticked(Everything).Judge(sword with { Rarity = 2 }, 12));
        Assert.Equal(8, MaxDegreeOf(264));
    }

    /// <summary>All boxes but one of these: it stays. These alone: it is taken.</summary>
    static void NeedsExactly(in Item thing, string boxes, Verdict verdict, int without = -1)
    {
        var needed = boxes.Split(' ').Select(int.Parse).ToArray();
        // First the listed boxes alone must be enough. Then each is missing once while the others
        // are ticked, which shows that no other box can stand in for it.
        Assert.Equal(verdict, Ticked(needed).Judge(thing, DefaultMaxDegree));
        foreach (var missing in needed)
            Assert.Equal(Verdict.Skip, Ticked([.. Enumerable.Range(0, Count).Where(box => box != missing && box != without)]).Judge(thing, DefaultMaxDegree));
    }

    static BrenxPetFilter Ticked(params int[] boxes)
    {
        var filter = new BrenxPetFilter();
        foreach (var box in boxes is [Everything] ? Enumerable.Range(0, Count) : boxes)
            filter[box] = true;
        return filter;
    }
}
