/*
 * Feeds the player's panel values through its setters and reads back the texts and active flags of
 * the scene objects below its root. xUnit builds a new instance for each test, so stage and panel
 * start fresh, while the texture reader and ControlTip are static and outlive them; the "engine"
 * collection keeps its tests from running side by side. The panel moves on when a test calls Tick,
 * the stage when it runs frames. Taps count y from the top of a 720 high screen, but ScreenArea
 * counts it from the bottom, hence the 720 - y.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Tests.Stage.UI;

/// <summary>The player's own panel.</summary>
[Collection("engine")]
public sealed class MiniInfoTests : IDisposable
{
    readonly KitStage stage = new();
    readonly PlayerMiniInfo panel;

    public MiniInfoTests()
    {
        var files = GameFileSystem.Open(PracticeFolder.Original());
        // Set before the panel is built, so that pictures asked for during building already come
        // from these files.
        ZyrUiTextures.ReadFrom(path => files.Read("Media", path));
        panel = new(stage.Canvas, new(1, InterfaceRegistry.Shared(files)));
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void ItShowsWhatIsTrueOfThePlayer()
    {
        panel.SetVitals(150, 100, 5, 20);
        // 1.5 is more than a whole bar, and the text stops at 99.99 % instead of reading 150 %.
        // NaN below must read as zero.
        panel.SetExp(1.5);
        Assert.Equal(("100 / 100", "5 / 20", "99.99 %"), (Text("GDR_PMI_TXT_HP"), Text("GDR_PMI_TXT_MP"), Text("Exp gauge")));
        panel.SetExp(double.NaN);
        Assert.Equal("0.00 %", Text("Exp gauge"));

        panel.SetRace(1);
        panel.SetPk(2, 0, 0, null);
        panel.SetStatPoints(1);
        Assert.Equal((true, true, true), (Shows("GDR_PMI_RACE_MARK"), Shows("GDR_PMI_PK"), Shows("GDR_PMI_BTN_STATUP")));
        panel.SetRace(2);
        panel.SetPk(0, 0, 0, null);
        panel.SetStatPoints(0);
        Assert.Equal((false, false, false), (Shows("GDR_PMI_RACE_MARK"), Shows("GDR_PMI_PK"), Shows("GDR_PMI_BTN_STATUP")));

        panel.SetFortress("Heronwatch");
        panel.SetGrade(@"interface\guild\gil_mark01.ddj", "Captain");
        Assert.Equal((true, true), (Shows("GDR_PMI_FORTRESS_INFO"), Shows("GDR_PMI_BATTLE_GRADE")));
        // A press that a mark lets through would walk the player off.
        foreach (var mark in new[] { "GDR_PMI_FORTRESS_INFO", "GDR_PMI_BATTLE_GRADE" })
        {
            var area = ((UiRect)Find(mark).Transform).ScreenArea;
            stage.Tap(area.Center.X, 720 - area.Center.Y);
            // The tip names the mark as its control, which proves that the tap ended there and did
            // not fall through.
            Assert.Equal(Find(mark).Transform, ControlTip.Control);
        }
        // A countdown can be watched while the mouse goes elsewhere.
        stage.Host.Window.Script.MoveMouse(new(900, 500));
        stage.Frames(2);
        Assert.True(ControlTip.IsOpen);
        panel.SetFortress(null);
        panel.SetGrade(null, null);
        // The open tip belongs to the grade mark, tapped last in the loop, so taking the mark away
        // has to close the tip too.
        Assert.Equal((false, false, false), (Shows("GDR_PMI_FORTRESS_INFO"), Shows("GDR_PMI_BATTLE_GRADE"), ControlTip.IsOpen));

        panel.SetStats(new() { Strength = 20, Intellect = 20, PhyAtkMin = 3, PhyAtkMax = 9 }, 1);
        // The texts are filled in while their part is still closed. Text can read them because it
        // looks into inactive objects as well.
        Assert.Equal(("3 ~ 9", "75 %", false), (Text("GDR_PMI_TXT_PHYATTDAT"), Text("GDR_PMI_TXT_PHYBALDAT"), Shows("GDR_PMI_STATS")));
        Find("GDR_PMI_BTN_CINFO").Get<Button>()!.Click();
        Assert.True(Shows("GDR_PMI_STATS"));
    }

    [Fact]
    public void LowVitalsBlinkWhileThePlayerWantsIt()
    {
        panel.SetVitals(20, 100, 20, 100);
        panel.Tick(hpWarning: true, mpWarning: false, warningSound: false);
        Assert.Equal((true, false), (Shows("GDR_PMI_EFFECT_HP"), Shows("GDR_PMI_EFFECT_MP")));
        // Zero is not low: 20 of 100 blinks, 0 of 100 does not. The mana stays at 20 and blinks
        // now because its own warning is switched on.
        panel.SetVitals(0, 100, 20, 100);
        panel.Tick(hpWarning: true, mpWarning: true, warningSound: false);
        Assert.Equal((false, true), (Shows("GDR_PMI_EFFECT_HP"), Shows("GDR_PMI_EFFECT_MP")));
    }

    [Fact]
    public void AFullBerserkBarBurnsDown()
    {
        var rages = 0;
        panel.Berserk = () => rages++;
        panel.SetVuve(3);
        // The orbs fill from number 5 downwards, so a value of 3 lights 3, 4 and 5.
        Assert.Equal([false, false, true, true, true], Orbs());
        var face = Find("Berserk face button");
        panel.SetVuve(5);
        Assert.True(face.IsActive);
        var area = ((UiRect)face.Transform).ScreenArea;
        // Only the round face takes the tap.
        stage.Tap(area.Left + 1, 720 - area.Bottom - 1);
        Assert.Equal(0, rages);
        stage.Tap(area.Center.X, 720 - area.Center.Y);
        Assert.Equal(1, rages);

        panel.StartBerserk(2000);
        // While the bar burns, a value of 0 must not darken the orbs at once. They go out with
        // time: one is dark after 3.1 seconds, all five after 15.1.
        panel.SetVuve(0);
        Assert.False(face.IsActive);
        Pass(3.1f);
        Assert.Equal([false, true, true, true, true], Orbs());
        Pass(12);
        Assert.Equal([false, false, false, false, false], Orbs());
        panel.SetVuve(2);
        // With the burning over, the same 0 takes effect immediately.
        panel.SetVuve(0);
        Assert.Equal([false, false, false, false, false], Orbs());

        void Pass(float seconds)
        {
            // Small steps let the panel see time pass as in play; one frame comes before each
            // Tick. Float rounding may add a step, so the waits should not sit exactly on a
            // change.
            for (var left = seconds; left > 0; left -= 0.1f)
            {
                stage.Host.Frame(0.1f);
                panel.Tick(false, false, false);
            }
        }
        bool[] Orbs() => [.. Enumerable.Range(1, 5).Select(number => Shows($"GDR_PMI_ORB{number}"))];
    }

    SceneObject Find(string name)
    {
        return Below(panel.Root.Owner).First(each => each.Name == name);

        // Walks depth first, a child before what lies below it, so First takes the earliest match
        // in tree order and throws when the name is missing.
        static IEnumerable<SceneObject> Below(SceneObject root) => root.Children.SelectMany(child => Below(child).Prepend(child));
    }

    /// <summary>
    /// A missing name throws in Find, so false means that the object exists but is inactive.
    /// </summary>
    bool Shows(string name) => Find(name).IsActive;
    string Text(string name) => Find(name).GetBelow<PcText>(inactiveToo: true)!.Text;
}
