/*
 * Checks the rules that decide what an item in the bag does when it is used, what it may be used
 * on, and how its slot is marked. Row and Item build the smallest item that a rule looks at, and
 * the tests then alter single fields to cross one limit at a time. Most rules are static and get
 * the player's state as arguments or callbacks; only the spirit test also applies a server answer
 * to an Inventory.
 */
namespace ZyrMobile.Tests.Core.Net;

public sealed class ItemRulesTests
{
    static RefObject Row(int t2, int t3, int t4, int canUse = 1, string code = "") =>
        new() { Id = 9, CodeName = code, Country = 3, Type = new(0, 0, 3, t2, t3, t4), Item = new() { CanUse = canUse, Gender = 2 } };

    static ZyrItem Item(RefObject row) => new() { RefItemId = row.Id, Ref = row };

    /// <summary>
    /// The pairs differ in one value to show what decides: for 3-13-9 a CanUse of 0x81 asks first
    /// where 1 opens the skin change, and 0 leaves a potion without any use. A code name ending in
    /// DELETE isn't enough for a crest either, as ITEM_OTHER_DELETE shows.
    /// </summary>
    [Theory]
    [InlineData(3, 13, 9, 0x81, "", BagUse.AskUse)]
    [InlineData(3, 13, 9, 1, "", BagUse.SkinChange)]
    [InlineData(3, 13, 16, 0x81, "", BagUse.PickTarget)]
    [InlineData(3, 13, 1, 1, "ITEM_QNO_RM_OLDWOMAN_2_02", BagUse.SkillEdit)]
    [InlineData(3, 12, 1, 0x81, "", BagUse.NotAllowed)]
    [InlineData(3, 12, 2, 1, "ITEM_ETC_GUILD_CREST_USER", BagUse.Crest)]
    [InlineData(3, 12, 2, 1, "ITEM_ETC_UNION_CREST_DELETE", BagUse.CrestDelete)]
    [InlineData(3, 12, 2, 1, "ITEM_OTHER_DELETE", BagUse.Nothing)]
    [InlineData(3, 1, 1, 1, "", BagUse.Use)]
    [InlineData(3, 1, 1, 0, "", BagUse.Nothing)]
    [InlineData(1, 14, 1, 1, "", BagUse.AskAwaken)]
    public void EachKindHasItsUse(int t2, int t3, int t4, int canUse, string code, BagUse expected) =>
        Assert.Equal(expected, ItemUseRules.Of(Row(t2, t3, t4, canUse, code), awakened: false));

    [Fact]
    public void AnItemIsUsedOnAnother()
    {
        var pets = new Dictionary<uint, RefObject> { [1] = new() { Type = new(0, 1, 1, 2, 3, 3) }, [2] = new() { Type = new(0, 1, 1, 2, 3, 4) } };
        // Pet and state are varied apart: grass of life goes through only for pet 1 in state 4, so
        // the right pet in state 2 and the other pet in state 4 both end in a message.
        ZyrItem Scroll(uint pet, byte state) => new() { RefItemId = 8, Ref = Row(2, 1, 1), CosRefObjId = pet, CosState = state };
        PickCheck Use(int t3, int t4, ZyrItem on, PickSlotKind kind = PickSlotKind.Bag) =>
            ItemTargetRules.Check(Item(Row(3, t3, t4)), kind, 13, on, pets.GetValueOrDefault);

        // Grass of life is for dead pets.
        Assert.Equal([PickVerdict.Send, PickVerdict.Message, PickVerdict.Message], new[] { Scroll(1, 4), Scroll(1, 2), Scroll(2, 4) }.Select(on => Use(1, 6, on).Verdict));
        // Item 3-13-12 accepts the pet of type 4 and refuses that of type 3, both in state 1, so
        // here the pet's type decides.
        Assert.Equal((PickVerdict.Send, ItemTargetRules.WrongObjectKey), (Use(13, 12, Scroll(2, 1)).Verdict, Use(13, 12, Scroll(1, 1)).Key));
        Assert.Equal("Refused 0x1882", Use(13, 8, Goods.Item(Goods.Sword), PickSlotKind.Equipment).ToString());

        // The request holds the slot of the used item, its type in little-endian order (0x19EC as
        // EC 19) and the target slot. Avatar slot 4 is still accepted, while 5 throws.
        Assert.Equal([20, 0xEC, 0x19, 4], ItemTargetRules.UseOn(20, new(0x19EC), PickSlotKind.Avatar, 4).Bytes());
        Assert.Throws<ArgumentException>(() => ItemTargetRules.UseOn(20, default, PickSlotKind.Avatar, 5));
    }

    [Fact]
    public void AnExtensionRenewsTheSpiritItWasUsedOn()
    {
        var (extension, spirit) = (Item(Row(3, 13, 16)), Goods.Item(Goods.Spirit));
        var bag = new Inventory(new() { InventorySize = 45 });
        (bag.Slots[20], bag.Slots[30]) = (extension, spirit);
        Assert.Equal(PickCheck.Send, ItemTargetRules.Check(extension, PickSlotKind.Bag, 30, spirit, null));
        // The answer names slot 20 and the type but not slot 30, so the inventory has to find the
        // spirit by itself. Afterwards the spirit is in state 1 and the extension is gone.
        Assert.True(bag.Apply(new ItemUse(true, 0, 20, 0, extension.Ref!.Type.Value)));
        Assert.Equal((1, null), (spirit.CosState, bag.Get(20)));
    }

    [Fact]
    public void ASlotWarnsOfWhatCantBeWorn()
    {
        // Two requirements of the same type, 70 and 60: level 65 meets the lower one and passes,
        // 59 meets neither.
        var sword = Row(1, 6, 2);
        (sword.Item!.ReqLevelTypes, sword.Item.ReqLevels) = ([1, 1, 0, 0], [70, 60, 0, 0]);
        var item = Item(sword);
        ItemSlotMark Mark(int level) => ItemSlotRules.SlotMark(item, new() { Level = level, Now = 100 }, null);
        Assert.Equal([ItemSlotMark.None, ItemSlotMark.Disabled], new[] { 65, 59 }.Select(Mark));
        (item.RentType, item.RentPeriodBegin, item.RentPeriodEnd) = (1, 10, 100);
        Assert.Equal(ItemSlotMark.None, Mark(65));
        // Now is 100, so a rent that ends at 100 still holds and one that ended at 99 is over. For
        // level 59 Disabled wins over Broken.
        item.RentPeriodEnd = 99;
        Assert.Equal([ItemSlotMark.Broken, ItemSlotMark.Disabled], new[] { 65, 59 }.Select(Mark));

        // Of 50 points of durability.
        item.RentType = 0;
        // The array is indexed by the enum's values, so it needs a place for each stat. Rent is
        // switched off beforehand because the expired one would keep the slot Broken.
        sword.Item.Stats = new ItemStatRange[Enum.GetValues<ItemStat>().Length];
        sword.Item.Stats[(int)ItemStat.Durability] = new(50, 50, 0);
        // The warning ends between 6 of 50 points (12%) and 7 (14%); 0 counts as broken.
        Assert.Equal([ItemSlotMark.Broken, ItemSlotMark.Warning, ItemSlotMark.None], new uint[] { 0, 6, 7 }.Select(left =>
        {
            item.Durability = left;
            return Mark(65);
        }));

        var (garment, armour) = (Item(Row(1, 1, 1)), Item(Row(1, 2, 3)));
        // Worn answers by slot. One piece of armour in slot 1 forbids the garment, while garments
        // in all slots allow it.
        Assert.False(ItemSlotRules.CanUse(garment, new() { Worn = slot => slot == 1 ? armour : null }, ItemSlotRules.FlagGarmentMix, null));
        Assert.True(ItemSlotRules.CanUse(garment, new() { Worn = _ => garment }, ItemSlotRules.FlagGarmentMix, null));
    }

    [Fact]
    public void ADefenderBuildsNoBattleCamp()
    {
        var state = new FortressState { MyGuildDefends = true, MyFortressWarRunning = false };
        var (camp, barricade) = (Row(3, 3, 8, code: ItemSlotRules.ManualBattleCamp), Row(3, 3, 8, code: ItemSlotRules.ManualBarricade));
        Assert.Equal((false, true), (ItemSlotRules.FortressUsable(Item(camp), state, -1), ItemSlotRules.FortressUsable(Item(barricade), state, -1)));
        // With Params[2] at 1 the barricade is refused as well while MyFortressWarRunning is
        // false; with the value untouched it was usable in the same state.
        barricade.Item!.Params[2] = 1;
        Assert.False(ItemSlotRules.FortressUsable(Item(barricade), state, -1));
    }
}
