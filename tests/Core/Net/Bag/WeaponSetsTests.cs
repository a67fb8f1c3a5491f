/*
 * Checks the weapon sets, which remember an item by its id and its place in the bag and must keep
 * both right while the bag changes. Tests fill the sets through PutItem, Load or Drop, report
 * moves and used-up stacks, and let Validate compare the places with the real bag. Changes to be
 * sent collect in Pending. The last test covers the skill buttons kept beside the sets.
 */
namespace ZyrMobile.Tests.Core.Net;

public sealed class WeaponSetsTests
{
    const int BagEnd = 45;

    /// <summary>
    /// Built anew for each test. The two potion stacks differ only in place and count.
    /// </summary>
    readonly Dictionary<byte, ZyrItem> bag = new() { [20] = Goods.Item(Goods.Sword), [21] = Goods.Item(Goods.Potion, 10), [22] = Goods.Item(Goods.Potion, 5) };
    readonly WeaponSets sets = new();

    ZyrItem? At(int slot) => bag.GetValueOrDefault((byte)slot);

    [Fact]
    public void ASetFollowsItsItemsThroughTheBag()
    {
        var (main, potion) = (WeaponSetLayout.MainSlot(1), WeaponSetLayout.PotionSlot(0));
        Assert.True(sets.PutItem(main, 20, Goods.Sword) && sets.PutItem(potion, 22, Goods.Potion));

        // Only the sets hear of these moves; the dictionary stays unchanged, which is why Validate
        // finds the sword at 20 again below.
        sets.OnMoves(bag, [new(20, 30, 1), new(22, 21, 5)]);
        Assert.Equal((30, 21), (sets.PlaceAt(main), sets.PlaceAt(potion)));
        // Each slot has one entry with its newest place, though it was put in and then moved. Data
        // holds the id above the lowest byte and the place in it.
        Assert.Equal([(main, 240, Goods.Sword << 8 | 30), (potion, 240, Goods.Potion << 8 | 21)], sets.Pending.Select(each => (each.Slot, (int)each.Kind, each.Data)));

        // The bag says otherwise: one sword is found again, of two nobody knows which was meant.
        sets.Validate(At, BagEnd);
        Assert.Equal(20, sets.PlaceAt(main));
        Assert.True(sets.NextEquip(1, At, BagEnd, out var from, out var to));
        Assert.Equal((20, 6), (from, to));
        (bag[6], bag[31]) = (Goods.Item(Goods.Sword), Goods.Item(Goods.Sword));
        bag.Remove(20);
        // Swords now lie at 6 and 31 and none at the remembered 20, so nothing is equipped on a
        // guess, and Validate then drops the entry.
        Assert.False(sets.NextEquip(1, At, BagEnd, out _, out _));
        sets.Validate(At, BagEnd);
        Assert.Equal(0u, sets.RefAt(main));

        // Of arrows, any other stack will do once one is spent.
        (bag[23], bag[24]) = (Goods.Item(Goods.Arrows, 50), Goods.Item(Goods.Arrows, 50));
        sets.PutItem(WeaponSetLayout.SecondSlot(1), WeaponSetRules.SecondSlot, Goods.Arrows);
        sets.Validate(At, BagEnd);
        // Two equal stacks are no obstacle for arrows: the one at 23 is taken, the first of the
        // two.
        Assert.Equal(23, sets.PlaceAt(WeaponSetLayout.SecondSlot(1)));
        sets.OnLeft(23);

        bag.Remove(21);
        // The stack has to be out of the bag before this call, which then moves on to the potions
        // at 22.
        sets.OnUsedUp(21, Goods.Potion, At, BagEnd);
        Assert.Equal(22, sets.PlaceAt(potion));
        sets.OnLeft(22);
        Assert.True(sets.IsEmpty);
    }

    [Fact]
    public void TheWornSetIsSelectedOnce()
    {
        bag[6] = bag[20];
        sets.Load(7, [new((byte)WeaponSetLayout.MainSlot(2), 240, Goods.Sword << 8 | 6)]);
        sets.SelectAtLogin(At);
        // Loaded entries are not pending, so they aren't sent back to where they came from.
        Assert.True(sets.Selected == 2 && sets.IsWorn(2, At) && sets.Pending.Count == 0);
        sets.Select(0);
        // A second call mustn't override the player's own choice of set 0, although set 2 is still
        // worn.
        sets.SelectAtLogin(At);
        Assert.Equal(0, sets.Selected);
        sets.Load(6, [new(51, 240, Goods.Sword << 8 | 6)]);
        Assert.True(sets.ResetNeeded && sets.IsEmpty);
    }

    [Fact]
    public void OnlyWhatFitsGoesTogether()
    {
        static RefObject Row(uint id, int t2, int t3, int t4, bool twoHanded = false) =>
            new() { Id = id, Type = new(0, 0, 3, t2, t3, t4), Item = new() { TwoHanded = twoHanded } };
        RefObject[] rows = [Row(1, 1, 6, 2), Row(2, 1, 6, 6, true), Row(3, 1, 4, 1), Row(4, 3, 4, 1), Row(5, 3, 4, 2)];
        // Ids start at 1 and follow the order of the array; a new row must keep to that.
        RefObject RowOf(uint id) => rows[id - 1];
        var (sword, bow, shield, arrows, bolts) = (rows[0], rows[1], rows[2], rows[3], rows[4]);

        // The set is empty here: arrows are refused because no bow is in the main slot, while a
        // shield may go in alone.
        Assert.Equal([SetDrop.Main, SetDrop.Second, SetDrop.SecondRefused], new[] { bow, shield, arrows }.Select(row => sets.DropFor(0, row, RowOf)));
        Assert.True(sets.Drop(0, true, 30, new() { RefItemId = 3, Ref = shield }, RowOf));
        Assert.False(sets.Drop(0, false, 31, new() { RefItemId = 2, Ref = bow }, RowOf));
        // The shield is still in the second slot: a sword joins it, but the two-handed bow is
        // refused, as the failed drop above left the set unchanged.
        Assert.Equal([SetDrop.MainWithSecond, SetDrop.MainRefused], new[] { sword, bow }.Select(row => sets.DropFor(0, row, RowOf)));
        Assert.True(WeaponSetRules.Fits(bow, arrows) && !WeaponSetRules.Fits(bow, bolts) && !WeaponSetRules.Fits(sword, arrows));
    }

    [Fact]
    public void ButtonsAreSwappedAndCleared()
    {
        Assert.False(sets.SwapSkills(0, 0, 1, 2) || sets.PutStarterActions(2));
        // Starter actions go in once; a repeated call reports false.
        Assert.True(sets.PutStarterActions(1) && !sets.PutStarterActions(1));
        Assert.True(sets.SwapSkills(0, 0, 0, 5));
        // Button 0 held action 1002 and button 5 was empty, so the swap leaves 0 behind.
        Assert.Equal((0u, 100u << 24 | 1002), (sets.ActionAt(0, 0, 0), sets.ActionAt(0, 0, 5)));
        // Returns how many buttons were cleared, hence 0 the second time.
        Assert.Equal((1, 0), (sets.ClearAction(1002), sets.ClearAction(1002)));
    }
}
