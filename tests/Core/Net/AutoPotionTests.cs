namespace ZyrMobile.Tests.Core.Net;

public class AutoPotionTests
{
    const int Hp = AutoPotionSettings.Hp, Mp = AutoPotionSettings.Mp, Abnormal = AutoPotionSettings.Abnormal;

    static readonly AutoPotionVitals Well = new(true, 1000, 1000, 1000, 1000, 0);

    readonly ItemReuseDelays delays = new();
    readonly List<int> drunk = [];
    readonly AutoPotionBrain brain;

    public AutoPotionTests() => brain = new(delays, drunk.Add);

    [Fact]
    public void SettingsAreSavedAndRead()
    {
        Assert.Equal("021132123213008A", Convert.ToHexString(AutoPotionProtocol.Save(AutoPotionSettings.Defaults).GetBytes()));
        // Never saved; an old row without a place; and the last place with the longest time.
        Assert.Equal(AutoPotionSettings.Defaults, Read(0, 0, 0, 0, 0, 0, 0));
        Assert.Equal(new AutoPotionSettings { Entries = { [Hp] = new(false, 50, 1), [Mp] = new(true, 50, 0) } }, Read(0, 0x80, 0, 0xB2, 0, 0, 5));
        Assert.Equal(new AutoPotionSettings { Entries = { [Hp] = new(true, 10, 40), [Mp] = new(false, 0, 40), [Abnormal] = new(true, 127, 11) }, DelayEnabled = true, DelayMs = 9500 },
            Read(0x4A, 0x8A, 0x0F, 0, 0x21, 0xFF, 0xFF));
        Assert.Equal("0x3013 auto potion block: 6 bytes left", Assert.Throws<EndOfStreamException>(static () => Read(0, 0, 0, 0, 0, 0)).Message);

        static AutoPotionSettings Read(params byte[] block) => AutoPotionProtocol.ReadCharacterBlock(Received.Of(WorldProtocol.CharacterData, block));
    }

    [Fact]
    public void DrinksAtOnceAndAgainEachPeriodWhileItIsNeeded()
    {
        Choose(new() { DelayEnabled = true, DelayMs = 2000, Entries = { [Hp] = new(true, 50, 1), [Mp] = new(false, 50, 2) } });
        Run(10, Well with { Hp = 501 });
        Assert.Empty(drunk);
        Run(10.1, Well with { Hp = 500, Mp = 1 });
        Run(12, Well with { Hp = 500 });
        Assert.Equal([Hp], drunk);
        Run(12.2, Well with { Hp = 499 });
        Assert.Equal([Hp, Hp], drunk);

        // Well again for a moment: the time between two drinks holds all the same.
        Run(13, Well);
        Run(13.1, Well with { Hp = 1 });
        Assert.Equal(2, drunk.Count);
        Run(15, Well with { Hp = 1, Alive = false });
        Run(15.1, Well with { Hp = 1, Abnormal = AutoPotionBrain.HpBlockedState });
        Assert.Equal(2, drunk.Count);
    }

    [Fact]
    public void WhoeverLacksNothingDrinksNothing()
    {
        Choose(new() { Entries = { [Hp] = new(true, 100, 1), [Mp] = new(true, 100, 2), [Abnormal] = new(true, 0, 3) } });
        Run(1, Well);
        Run(2, new(true, 300, 0, 0, 0, 0)); // nobody has told yet how much there can be
        Assert.Empty(drunk);
        Run(3, Well with { Mp = 999, Abnormal = 1 });
        Assert.Equal([Mp, Abnormal], drunk);
    }

    [Fact]
    public void WhatHadToWaitForAnotherAnswerIsDrunkAfterIt()
    {
        var waits = true;
        AutoPotionBrain both = null!;
        both = new(delays, row =>
        {
            drunk.Add(row);
            if (row == Mp && waits)
                both.Retry(row);
        });
        both.Reset(new() { DelayEnabled = true, DelayMs = 2000, Entries = { [Hp] = new(true, 50, 1), [Mp] = new(true, 50, 2) } });
        var low = Well with { Hp = 10, Mp = 10 };
        both.Tick(1, low);
        waits = false;
        both.Tick(1.1, low);
        both.Tick(1.2, low);
        Assert.Equal([Hp, Mp, Mp], drunk);
    }

    [Fact]
    public void ChangedRowsAreLookedAtAtOnce()
    {
        Choose(new() { DelayEnabled = true, DelayMs = 9000, Entries = { [Hp] = new(true, 50, 1) } });
        Run(1, Well with { Hp = 10 });
        brain.Apply(new() { Entries = { [Hp] = new(true, 50, 2) } });
        Run(2, Well with { Hp = 10 });
        Assert.Equal([Hp, Hp], drunk);
    }

    [Fact]
    public void PicksFromTheBeltAndElseFromThePlacesBesideTheSkills()
    {
        var me = new MyCharacter { InventorySize = 45, Inventory = { new(14, Goods.Item(Goods.Potion, 3)), new(15, Goods.Item(Goods.Scroll)) } };
        var bag = new Inventory(me);
        Choose(new() { Entries = { [Hp] = new(true, 50, 10), [Mp] = new(true, 50, 2), [Abnormal] = new(true, 0, 1) } });
        me.Hotkeys.AddRange([new(10, HotkeyProtocol.KindInventory, 1), new(1, HotkeyProtocol.KindInventory, 2),
            new((byte)WeaponSetLayout.PotionSlot(1), WeaponSetsProtocol.KindItem, Goods.Potion << 8 | 14)]);
        Assert.True(brain.TryPick(Hp, me, bag, 0, out var use) && use.Slot == 14);
        Assert.True(brain.TryPick(Mp, me, bag, 0, out use) && use.Slot == 14);
        Assert.False(brain.TryPick(Abnormal, me, bag, 0, out _)); // a scroll is not drunk

        delays.OnItemUsed(use.Item.Ref!.Type, use.Item.Ref, false, 0, 0, 5);
        Assert.False(brain.TryPick(Hp, me, bag, 5.5, out _));
        Assert.True(brain.TryPick(Hp, me, bag, 6.5, out _));
    }

    [Fact]
    public void WhatCoolsDownByItselfIsNotPicked()
    {
        var pill = new RefObject { Id = 9, Type = new(0, 0, 3, 3, 2, 2), Item = new() { CoolTimeMs = 15_000 } };
        var me = new MyCharacter { InventorySize = 45, Inventory = { new(13, new() { RefItemId = pill.Id, Ref = pill, Stack = 3 }) }, Hotkeys = { new(1, HotkeyProtocol.KindInventory, 0) } };
        Choose(new() { Entries = { [Hp] = new(true, 50, 1) } });
        delays.OnItemUsed(pill.Type, pill, false, 0, 0, 5);
        Assert.False(brain.TryPick(Hp, me, new(me), 8, out _));
        Assert.True(brain.TryPick(Hp, me, new(me), 20.5, out _));
    }

    [Fact]
    public void QuickPlacesFollowToTheNextStackOrAreEmptied()
    {
        var me = new MyCharacter { InventorySize = 45, Inventory = { new(20, Goods.Item(Goods.Potion)) } };
        var bag = new Inventory(me);
        me.Hotkeys.AddRange([new(3, HotkeyProtocol.KindInventory, 1), new(12, HotkeyProtocol.KindInventory, 1), new(4, HotkeyProtocol.KindSkill, 1)]);
        Assert.Equal(["01034607000000", "010C4607000000"], Move(14, Goods.Potion, toFirstStack: true));
        Assert.Equal(["01034607000000", "010C4607000000"], Move(20, Goods.Potion, toFirstStack: false));
        bag.Slots.Clear();
        Assert.Equal(["01030000000000", "010C0000000000"], Move(20, Goods.Potion, toFirstStack: false));
        Assert.Equal([new Hotkey(4, HotkeyProtocol.KindSkill, 1)], me.Hotkeys);

        List<string> Move(int slot, uint item, bool toFirstStack)
        {
            var sent = new List<string>();
            AutoPotionBrain.MoveQuickSlots(me, bag, slot, item, toFirstStack, packet => sent.Add(Convert.ToHexString(packet.GetBytes())));
            return sent;
        }
    }

    void Choose(AutoPotionSettings settings) => brain.Reset(settings);
    void Run(double now, AutoPotionVitals vitals) => brain.Tick(now, vitals);
}
