/*
 * Checks the potion rows of the macro: how they are saved, how they are filled from the bag and
 * when a potion is due. MacroPotionSettings holds the rows, MacroPotionChecks.Refresh puts item
 * ids into them, and Tick compares each enabled row with a MacroPotionState and adds uses to a
 * list. The cases in Needs start from the healthy state in whole and change what they are about.
 */
namespace ZyrMobile.Tests.Core.Macro;

public sealed class PotionRowTests
{
    /// <summary>
    /// The attack pet has uid 50, which has to come back as the target of a pet potion.
    /// </summary>
    static readonly MacroPotionState whole = new(true, 1000, 1000, 1000, 1000, 0, new(true, 50, 100, 100, 10_000, 0, true), default);

    static RefObject Potion(uint id, int t3, int t4, int itemClass = 1, int level = 1) =>
        new() { Id = id, Type = new(0, 0, 3, 3, t3, t4), Item = new() { ItemClass = itemClass, ReqLevels = [level, 0, 0, 0] } };

    [Fact]
    public void SavedRowsComeBackAsTheyWere()
    {
        const string json = """{"autoDetect":1,"103":{"0":5,"23":250,"22":1},"107":{"0":6,"23":4,"22":1},"108":{"0":7,"22":true},"x":0}""";
        var settings = new MacroPotionSettings();
        // The callback says which item ids are known. Id 6 is not, so row 107 loses its item but
        // stays enabled.
        settings.Load(json, static id => id != 6);

        Assert.True(settings is { Active: true, AutoDetect: true });
        // A percent of 250 is cut to 100.
        Assert.Equal((5u, 100, true), (settings.Row(103)!.RefObjId, settings.Row(103)!.Percent, settings.Row(103)!.Enabled));
        Assert.Equal((0u, 1, true), (settings.Row(107)!.RefObjId, settings.Row(107)!.Percent, settings.Row(107)!.Enabled));
        // The value true is not the number 1, so the row stays off.
        Assert.Equal((7u, false), (settings.Row(108)!.RefObjId, settings.Row(108)!.Enabled));
        var text = settings.ToJson();
        Assert.StartsWith("""{"autoDetect":1,"103":{"0":5,"23":100,"22":1},"104":{"0":0,"23":1,"22":0}""", text);
        // Row 107 has no percent: the saved 4 was ignored, and no "23" is written.
        Assert.Contains("""107":{"0":0,"22":1}""", text);
        Assert.Null(settings.Row(114));
    }

    [Fact]
    public void TheBestPotionIsFoundAndAnEmptyRowFilledAgain()
    {
        var settings = new MacroPotionSettings { AutoDetect = true };
        // Potion 3 has the highest class but needs level 50, and the character is at 20, so potion
        // 2 is the best one. Potion 4 is for the third row, which is filled only with the
        // extension.
        List<MacroBagItem> bag = [new(13, Potion(1, 1, 1, 2), 5), new(14, Potion(2, 1, 1, 3), 5), new(15, Potion(3, 1, 1, 9, level: 50), 5), new(16, Potion(4, 1, 3), 5)];

        Assert.True(MacroPotionChecks.Refresh(settings, bag, 20, extension: false));
        Assert.Equal((2u, 0u), (settings.Rows[0].RefObjId, settings.Rows[2].RefObjId));
        // Nothing has changed, so the answer is false.
        Assert.False(MacroPotionChecks.Refresh(settings, bag, 20, extension: false));
        // This takes away potion 2, and the next best, potion 1, has to move up.
        bag.RemoveAt(1);
        Assert.True(MacroPotionChecks.Refresh(settings, bag, 20, extension: true));
        Assert.Equal((1u, 4u), (settings.Rows[0].RefObjId, settings.Rows[2].RefObjId));
    }

    /// <summary>
    /// At 50 percent of 1000 the limit is strict: 499 needs a potion and 500 does not. A maximum of
    /// 0 or a dead owner gives none. The zombie state stops the HP row but not the MP row, and row
    /// 107 looks at other bits than 108. For Hgp the limit is 4800, not half of the 10000 set in
    /// whole.
    /// </summary>
    public static TheoryData<int, MacroPotionState, bool> Needs => new()
    {
        { 103, whole with { Hp = 499 }, true },
        { 103, whole with { Hp = 500 }, false },
        { 103, whole with { Hp = 499, MaxHp = 0 }, false },
        { 103, whole with { Hp = 499, Abnormal = MacroPotion.ZombieBit }, false },
        { 104, whole with { Mp = 499, Abnormal = MacroPotion.ZombieBit }, true },
        { 107, whole with { Abnormal = 1 << 5 }, true },
        { 107, whole with { Abnormal = 1 << 6 }, false },
        { 108, whole with { Abnormal = 1 << 6 }, true },
        { 108, whole with { Abnormal = 1 << 14 }, false },
        { 109, whole with { AttackPet = whole.AttackPet with { Hp = 49 } }, true },
        { 109, whole with { AttackPet = whole.AttackPet with { Hp = 0 } }, false },
        { 110, whole with { AttackPet = whole.AttackPet with { Hp = 49 } }, false },
        { 111, whole with { AttackPet = whole.AttackPet with { Hgp = 4799 } }, true },
        { 111, whole with { AttackPet = whole.AttackPet with { Hgp = 4800 } }, false },
        { 103, whole with { Alive = false, Hp = 1 }, false },
    };

    [Theory, MemberData(nameof(Needs))]
    public void APotionIsDrunkWhenItIsNeeded(int row, MacroPotionState state, bool needed)
    {
        var info = MacroPotion.Rows[MacroPotion.IndexOf(row)];
        var settings = new MacroPotionSettings { Active = true };
        (settings.Row(row)!.RefObjId, settings.Row(row)!.Enabled, settings.Row(row)!.Percent) = (9, true, 50);
        var potion = Potion(9, info.T3, info.T4);
        var uses = new List<MacroPotionUse>();

        // A callback that answers true holds the row back, however much the potion is needed. With
        // null nothing is held back.
        MacroPotionChecks.Tick(settings, state, [new(20, potion, 3)], static _ => true, uses, extension: true);
        Assert.Empty(uses);
        MacroPotionChecks.Tick(settings, state, [new(20, potion, 3)], null, uses, extension: true);
        Assert.Equal(needed ? [new(MacroPotion.IndexOf(row), 20, potion.Type.Value, info.Pet ? 50u : 0)] : [], uses);
    }
}
