namespace ZyrMobile.Tests.Stage.UI;

[Collection("engine")]
public sealed class HudPieceTests
{
    [Fact]
    public void APillFoldsAndIsRemembered()
    {
        var folder = Directory.CreateTempSubdirectory().FullName;
        using var stage = new KitStage(data: folder);
        var taps = 0;
        var pill = new FoldPill(stage.Canvas, "pill", 1.25f, () => taps++);
        Assert.Equal((new Vector2(50, 25), new Vector2(35, 18), new Vector2(0.5f)), (pill.Root.Size, pill.Pill.Size, pill.Pill.AnchoredPosition));
        var upright = new FoldPill(stage.Canvas, "upright", 1, static () => { }, upright: true);
        Assert.Equal((new Vector2(20, 40), new Vector2(14, 28), Vector2.Zero), (upright.Root.Size, upright.Pill.Size, upright.Pill.AnchoredPosition));
        pill.Turn(-90);
        Assert.Equal(270, pill.Turned);
        pill.Button.Click();
        Assert.Equal(1, taps);

        Assert.False(FoldPill.Kept("folded"));
        FoldPill.Keep("folded", true);
        Preferences.Current.Set("odd", 2);
        Assert.Equal((true, false), (FoldPill.Kept("folded"), FoldPill.Kept("odd")));
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void APanelSlidesAwayAndBack()
    {
        using var stage = new KitStage();
        var panel = stage.Place("panel", 100, 100, 50, 50);
        var fade = SlideFade.On(panel, 100);
        var home = panel.AnchoredPosition;
        fade.Play(show: false, instant: false);
        stage.Host.Frame(SlideFade.Duration / 2);
        Assert.Equal((home.X + 50, 0.5f), (panel.AnchoredPosition.X, panel.Owner.Get<GroupAlpha>()!.Alpha), new Close());
        stage.Host.Frame(SlideFade.Duration);
        Assert.Equal((false, false), (panel.Owner.ActiveSelf, fade.IsEnabled));
        fade.Play(show: true, instant: false);
        stage.Wait(SlideFade.Duration + 0.1f);
        Assert.Equal((true, home, false), (panel.Owner.IsActive, panel.AnchoredPosition, fade.IsEnabled));
        panel.Owner.ActiveSelf = false;
        fade.Play(show: false, instant: false);
        Assert.Equal((0f, false), (fade.Eased, panel.Owner.ActiveSelf));
    }

    [Fact]
    public void APressedControlGlows()
    {
        using var stage = new KitStage();
        var control = stage.Place("control", 100, 100, 50, 50);
        control.Owner.Add<Picture>();
        var refused = false;
        var flash = PressFlash.Add(control, round: true, refused: () => refused)!;
        var glow = control.Owner.Find("PressFlash")!.Get<SpritePicture>()!;
        // Even the shortest tap can be seen.
        stage.Host.Window.Script.MouseButton(KitStage.At(110, 110), true);
        stage.Host.Window.Script.MouseButton(KitStage.At(110, 110), false);
        stage.Frames();
        Assert.Equal((true, new Vector2(53), WeaponSetBar.SelectedColor with { W = glow.Color.W }), (glow.IsEnabled, HudKit.Snap(glow.Rect.Size), glow.Color));
        stage.Wait(0.2f);
        Assert.False(glow.IsEnabled);
        refused = true;
        stage.Down(110, 110);
        Assert.Equal(PressFlash.RefusedColor, glow.Color);
        flash.SetShape(round: false, null);
        Assert.Equal(50 * 80f / 58, glow.Rect.Size.X, 3);
        control.Owner.ActiveSelf = false;
        Assert.False(glow.IsEnabled);
    }

    [Fact]
    public void TheDrawnSignsShowWhatTheyMean()
    {
        using var stage = new KitStage();
        var place = stage.Place("sign", 0, 0, 128, 128);
        var shown = place.Owner.Add<SpritePicture>();
        // Rows from the top; the slash crosses the middle, and the crescent is hollow there.
        Assert.Equal((226, 58, 48), At(HideObjectIcon.Get(true), 64, 64));
        Assert.Equal((236, 234, 230), At(HideObjectIcon.Get(false), 43, 80));
        Assert.Equal((0, 0, 0), At(HideObjectIcon.Get(false), 2, 2));
        Assert.Equal((0, 0, 0), At(SleepIcon.Get(), 64, 64));
        Assert.Equal((236, 234, 230), At(SleepIcon.Get(), 38, 75));

        (int, int, int) At(Sprite sprite, int x, int y)
        {
            shown.Sprite = sprite;
            var screen = stage.Look();
            var at = (y * screen.Width + x) * 4;
            return (screen.Rgba![at], screen.Rgba[at + 1], screen.Rgba[at + 2]);
        }
    }

    sealed class Close : IEqualityComparer<(float, float)>
    {
        public bool Equals((float, float) x, (float, float) y) => Math.Abs(x.Item1 - y.Item1) < 0.01f && Math.Abs(x.Item2 - y.Item2) < 0.01f;
        public int GetHashCode((float, float) pair) => 0;
    }
}
