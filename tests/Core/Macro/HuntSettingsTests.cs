/*
 * Checks the saved form of the hunt settings, the choice of the next action outside fighting, the
 * choice of rage targets and the random wandering. The settings tests go through
 * MacroHuntSettings.Load and ToJson and then read the derived values such as RangeMetres. The
 * action tests pass a settings object and a status record to MacroHuntActions.Next, which answers
 * with one action, so the order of its checks decides when several things are due.
 */
namespace ZyrMobile.Tests.Core.Macro;

public sealed class HuntSettingsTests
{
    [Fact]
    public void SavedSettingsComeBackAsTheyWere()
    {
        var settings = new MacroHuntSettings { Priority = MacroHunt.PriorityAttackers, SleepIndex = 0 };
        (settings.Index[MacroHunt.RowRange], settings.Index[MacroHunt.RowReverse], settings.Check[0], settings.Check[4]) = (8, 2, true, true);
        var json = settings.ToJson();

        Assert.Equal("""{"60":{"5":8,"8":1},"61":{"5":0,"8":0},"62":{"5":0,"8":0},"63":{"5":0,"8":0},"64":{"5":0,"9":1},"65":{"5":2,"8":0},"66":{"5":0,"8":0},"67":{"5":3,"8":0}}""", json);
        var loaded = new MacroHuntSettings();
        loaded.Load(json);
        Assert.Equal(json, loaded.ToJson());
        // Range index 8 means 100 metres, which is 1000 units, so there are 10 units to a metre.
        Assert.Equal((1000f, 0, true, true, true), (loaded.RangeUnits, loaded.SleepSeconds, loaded.PickUp, loaded.EnergyOfLife, loaded.AttackersFirst));
    }

    /// <summary>
    /// A range index outside the list gives 5 metres, while a missing row or one that is no object
    /// gives 15. A sleep index outside the list gives 300 seconds. Without row 67 the check in row
    /// 65 still chooses the stronger ones, but a row 67 that is there wins, even if its value 7 is
    /// unknown and becomes 0.
    /// </summary>
    [Theory]
    [InlineData("""{"60":{"5":8,"8":1}}""", 100, 300, 0)]
    [InlineData("""{"60":{"5":9},"66":{"5":9}}""", 5, 300, 0)]
    [InlineData("""{"60":{"5":-1},"66":{"5":1}}""", 5, 60, 0)]
    [InlineData("""{"65":{"5":0,"8":1}}""", 15, 300, MacroHunt.PriorityStronger)]
    [InlineData("""{"65":{"5":0,"8":1},"67":{"5":7}}""", 15, 300, 0)]
    [InlineData("""{"60":5,"67":[]}""", 15, 300, 0)]
    public void OldAndBrokenSettingsGiveWhatTheyCan(string json, int metres, int sleep, int priority)
    {
        var settings = new MacroHuntSettings();
        settings.Index[MacroHunt.RowRange] = 2;
        settings.Load(json);
        Assert.Equal((metres, sleep, priority, priority == MacroHunt.PriorityStronger), (settings.RangeMetres, settings.SleepSeconds, settings.Priority, settings.Check[5]));
    }

    [Fact]
    public void TheHuntGoesHomeOrRepairsWhenItIsTime()
    {
        var settings = new MacroHuntSettings();
        (settings.Check[0], settings.Check[1]) = (true, true);
        // Nothing is wrong in this status: no hammer is needed, and 10 potions of a kind are just
        // enough, since 9 send the player back. Each case below changes it with as little as it
        // needs.
        var fine = new MacroHuntStatus(100, false, -1, 20, 10, 10, 0, false);

        Assert.Equal(MacroHuntActionKind.EnergyOfLife, MacroHuntActions.Next(settings, fine));
        Assert.Equal(MacroHuntActionKind.None, MacroHuntActions.Next(settings, fine with { Vuve = 5 }));
        Assert.Equal(MacroHuntActionKind.None, MacroHuntActions.Next(settings, fine with { EnergyOfLifeCooling = true }));
        Assert.Equal(MacroHuntActionKind.ReturnForPotions, MacroHuntActions.Next(settings, fine with { MpPotions = 9 }));
        // The hammer comes before the trip for potions, although there are no HP potions left.
        Assert.Equal(MacroHuntActionKind.UseHammer, MacroHuntActions.Next(settings, fine with { WornOut = true, HammerSlot = 0, HpPotions = 0 }));
        Assert.Equal(MacroHuntActionKind.ReturnForRepair, MacroHuntActions.Next(settings, fine with { WornOut = true }));
        // The time limit is looked at before the repair, so worn out gear does not change the
        // answer.
        Assert.Equal(MacroHuntActionKind.ReturnByTime, MacroHuntActions.Next(settings, fine with { WornOut = true, HuntingSeconds = 3600 }));
    }

    /// <summary>
    /// With mode 8 and rarity 4 the mark decides. With mode 10 the mark is not enough, since rarity
    /// 1 fails where rarity 4 passes.
    /// </summary>
    [Theory]
    [InlineData(5, 8, 0, true)]
    [InlineData(8, 4, 1, true)]
    [InlineData(8, 4, 0, false)]
    [InlineData(10, 4, 1, true)]
    [InlineData(10, 1, 1, false)]
    [InlineData(9, 7, 0, true)]
    [InlineData(0, 0, 0, false)]
    public void TheRageIsKeptForWhomThePlayerChose(int mode, int rarity, int mark, bool wanted) => Assert.Equal(wanted, MacroHunt.BerserkTarget(mode, rarity, mark));

    [Fact]
    public void WanderingStaysInTheRange()
    {
        // The fixed seed makes a failure repeatable.
        var rng = new Random(7);
        for (var i = 0; i < 1000; i++)
        {
            MacroHunt.WanderOffset(rng, 5, out var dx, out var dz);
            // 5 metres are 50 units, and the extra 0.001 allows for float rounding.
            Assert.InRange(MathF.Sqrt(dx * dx + dz * dz), 0, 50.001f);
        }
    }
}
