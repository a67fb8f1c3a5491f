using ZyrMobile.IO;

namespace ZyrMobile.Tests.Stage.UI;

[Collection("engine")]
public sealed class ControlTests
{
    [Fact]
    public void OneOfAGroupIsTicked()
    {
        using var stage = new KitStage();
        var group = new PcCheckGroup();
        PcCheck[] checks = [.. Enumerable.Range(0, 3).Select(i => PcCheck.Create(stage.Place("check", 100, 100 + i * 20, 16, 16), null, null, 1)!)];
        var heard = new List<string>();
        for (var i = 0; i < 3; i++)
        {
            var number = i;
            checks[i].Group = group;
            checks[i].Changed += on => heard.Add($"{number}{on}");
        }
        checks[0].SetWithoutNotify(true);
        stage.Tap(108, 128);
        stage.Tap(108, 128);
        Assert.Same(checks[1], group.Selected);
        Assert.Equal(["0False", "1True"], heard.Order());
        Assert.Same(checks[0], PcCheck.Create((UiRect)checks[0].Transform, null, null, 1));
    }

    [Fact]
    public void AListDropsDownAndClosesWithAChoiceOrBesideIt()
    {
        using var stage = new KitStage();
        var combo = PcCombo.Create(stage.Place("combo", 100, 100, 120, 20), Vector4.One, 1)!;
        var heard = new List<int>();
        combo.Changed += heard.Add;
        combo.SetItems(Enumerable.Range(0, 600).Select(i => $"item\n{i}"));
        Assert.Equal((PcCombo.MaxItems, -1), (combo.Count, combo.Add("more")));
        stage.Tap(150, 110);
        Assert.True(combo.IsOpen);
        stage.Frames();
        stage.Tap(150, 100 + 20 + 4 + 13 + 6);
        Assert.Equal((1, "item 1", false), (combo.Selected, combo.SelectedText, combo.IsOpen));
        stage.Tap(150, 110);
        stage.Tap(900, 600);
        Assert.False(combo.IsOpen);
        combo.Open();
        stage.Press(Key.Escape);
        Assert.False(combo.IsOpen);
        combo.SetItems(["only"]);
        combo.Selected = 7;
        Assert.Equal((-1, "1"), (combo.Selected, string.Join(" ", heard)));
    }

    [Fact]
    public void TheFirstClickBesideAListClosesItAndTheNextOnesCount()
    {
        using var stage = new KitStage();
        var combo = PcCombo.Create(stage.Place("combo", 100, 100, 120, 20), Vector4.One, 1)!;
        combo.SetItems(["all"]);
        var (search, searched) = (stage.Place("Search", 300, 100, 60, 20), 0);
        search.Owner.Add<Picture>();
        search.Owner.Add<Button>().Clicked += () => searched++;
        stage.Tap(210, 110);
        for (var i = 0; i < 3; i++)
            stage.Tap(330, 110);
        Assert.Equal((false, 2), (combo.IsOpen, searched));

        // A double click on its own arrow closes it, too.
        stage.Tap(210, 110);
        Assert.True(combo.IsOpen);
        stage.Wait(1);
        stage.Tap(210, 110);
        stage.Tap(210, 110);
        Assert.False(combo.IsOpen);
    }

    [Fact]
    public void SpinBoxesAndSlidersKeepTheirRange()
    {
        using var stage = new KitStage();
        var spin = PcSpin.Create(stage.Place("spin", 100, 100, 50, 16), null, null, pageNumbers: true, Vector4.One, 1)!;
        var heard = new List<int>();
        spin.ValueChanged += heard.Add;
        spin.SetRange(0, 4);
        stage.Tap(108, 108);
        stage.Tap(142, 108);
        Assert.Equal(("2", 1), (spin.Label.Text, heard.Single()));
        spin.SetValueWithoutNotify(9);
        spin.SetLabels(["low", "mid", "high"]);
        Assert.Equal(("high", 2), (spin.Label.Text, heard[^1]));

        var bar = PcScrollBar.CreateHorizontal(stage.Place("bar", 100, 200, 180, 16), null, 160, 1)!;
        heard.Clear();
        bar.ValueChanged += heard.Add;
        bar.ValueChanged += _ => throw new InvalidOperationException("practice");
        bar.Value = 80;
        bar.SetRange(0, 100, 1, keepValue: true);
        bar.SetRange(0, 50, 1, keepValue: true);
        bar.SetRange(5, 2, 1, keepValue: false);
        Assert.Equal([80, 50, 5], heard);
    }

    [Fact]
    public void GaugesAreCutNotSqueezed()
    {
        using var stage = new KitStage();
        var gauge = ZyrGauge.Create(stage.Canvas, null, ZyrUi.Gold, 12);
        gauge.UvBase = new(0, 0.375f, 1, 0.625f);
        gauge.Set(1500, 3000, showNumbers: true);
        Assert.Equal(("1,500 / 3,000", new Area(0, 0.375f, 0.5f, 0.625f)), (gauge.Text!.Text, gauge.Fill!.Part));
        gauge.Set(5, 0, showNumbers: true);
        Assert.Equal(("5", false), (gauge.Text.Text, gauge.Fill.IsEnabled));
        gauge.SetFraction(float.NaN);
        Assert.False(gauge.Fill.IsEnabled);
    }

    [Fact]
    public void HoldingAControlExplainsItAndIsNoClick()
    {
        using var stage = new KitStage();
        var (control, clicks) = (stage.Place("control", 100, 100, 40, 40), 0);
        control.Owner.Add<Picture>();
        control.Owner.Add<Button>().Clicked += () => clicks++;
        ControlTip.On(control, static () => "a control", 1, blockClick: true);
        stage.Down(120, 120);
        stage.Wait(0.4f);
        Assert.False(ControlTip.IsOpen);
        stage.Up(120, 120);
        Assert.Equal(1, clicks);

        stage.Down(120, 120);
        stage.Wait(0.55f);
        Assert.True(ControlTip.IsOpen);
        Assert.Equal(control.ScreenArea.Right, ControlTip.Shown!.ScreenArea.Left, 1f);
        stage.Up(120, 120);
        Assert.Equal((false, 1), (ControlTip.IsOpen, clicks));
        stage.Tap(120, 120);
        Assert.Equal(2, clicks);

        // A mouse that rests on it is enough; one that moves over it is not.
        stage.Move(600, 600);
        for (var x = 105; x < 140; x++)
            stage.Move(x, 120);
        Assert.False(ControlTip.IsOpen);
        // No hand is quite still.
        for (var i = 0; i < 35; i++)
            stage.Move(137 + i % 3, 120);
        Assert.True(ControlTip.IsOpen);
        stage.Move(600, 600);
        Assert.False(ControlTip.IsOpen);

        // A tapped one stays until a touch elsewhere, or until its control goes.
        var tapped = stage.Place("tapped", 300, 100, 40, 40);
        ControlTip.Tap(tapped, static () => @"another\nwith two lines", 1);
        stage.Tap(320, 120);
        stage.Frames();
        Assert.True(ControlTip.IsOpen);
        Assert.Contains("another\nwith", ControlTip.Shown!.Owner.GetBelow<PcText>()!.Text);
        stage.Tap(600, 600);
        Assert.False(ControlTip.IsOpen);
        stage.Tap(320, 120);
        tapped.Owner.ActiveSelf = false;
        stage.Frames(2);
        Assert.Null(ControlTip.Control);
    }

    [Fact]
    public void BubblesFitTheirTextAndStayOnTheScreen()
    {
        using var stage = new KitStage();
        var bubble = new HelpBubble(stage.Canvas, "bubble", 2);
        Assert.False(bubble.Show([]));
        Assert.True(bubble.Show([new TooltipLine("<one>", 0xFFFFFFFF, true), new("two", 0xFFFFFF00)]));
        Assert.Equal("<color=#FFFFFF><b>‹one›</b></color>\n<color=#FFFF00>two</color>", bubble.Root.Owner.GetBelow<PcText>()!.Text);
        Assert.Equal(2 * (2 * 18 + 16), bubble.Root.Size.Y);
        Assert.InRange(bubble.Root.Size.X, 80, 200);
        bubble.Show([new TooltipLine(string.Join(' ', Enumerable.Repeat("word", 60)), 0xFFFFFFFF)], float.NaN);
        Assert.Equal(2 * (200 + 16), bubble.Root.Size.X, 40f);

        Span<Vector2> corners = stackalloc Vector2[4];
        stage.Place("slot", 1240, 690, 32, 32).Corners(corners);
        bubble.PlaceAtSlot(corners);
        var area = bubble.Root.ScreenArea;
        Assert.True(area is { Left: >= 0, Right: <= 1240, Bottom: >= 0, Top: <= 720 }, $"{area}");
        bubble.PlaceBeside(corners);
        Assert.Equal((1240 - 8 * 2, 15 * 2), (bubble.Root.ScreenArea.Right, bubble.Root.ScreenArea.Bottom));
    }

    [Fact]
    public void ASignStandsBeforeItsOwnLine()
    {
        using var stage = new KitStage(pictures: new() { ["gem.ddj"] = KitStage.Picture(12, 12) });
        var bubble = new HelpBubble(stage.Canvas, "bubble", 1);
        bubble.Show([new TooltipLine("Watchtower", uint.MaxValue), new("strong", uint.MaxValue), new("next", uint.MaxValue, false, "gem.ddj")]);
        var sign = ((UiRect)bubble.Root.Owner.Find("Item sign")!.Transform).ScreenArea;
        Assert.True(sign.Top <= bubble.Root.ScreenArea.Top - HelpBubble.Pad - 2 * 14, $"{sign} in {bubble.Root.ScreenArea}");
        Assert.Contains(">     next<", bubble.Root.Owner.GetBelow<PcText>()!.Text);
    }

    [Fact]
    public void DisabledCaptionsTurnWhiteAndBack()
    {
        using var stage = new KitStage();
        var button = stage.Place("button", 0, 0, 50, 20).Owner.Add<PcButton>();
        var caption = ZyrUi.Label((UiRect)button.Transform, "yes", 12, Alignment.MiddleCenter, ZyrUi.Gold);
        button.Interactable = false;
        button.Whiten(true);
        Assert.Equal(Vector4.One, caption.Color);
        button.Interactable = true;
        Assert.Equal(ZyrUi.Gold, caption.Color);
    }

    [Fact]
    public void ACursorsModeHidesWhatLiesUnderThePointer()
    {
        using var stage = new KitStage(phone: true);
        using var cursor = new ZyrCursor(stage.Canvas, 1.25f);
        cursor.SetHover(ClientCursors.HostileId, new(100, 200));
        Assert.Equal("Cursor 151", Shown());
        cursor.SetMode(ClientCursors.RepairId, new(300, 200));
        Assert.Equal("Cursor 150", Shown());
        Assert.True(ZyrCursor.BackTaken && ZyrCursor.IsMode(ClientCursors.RepairId));
        new SceneObject("world").Add<Ticker>(ticker => ticker.Cursor = cursor);
        stage.Press(Key.Escape);
        Assert.Equal(("Cursor 151", false, true), (Shown(), cursor.ModeOn, ZyrCursor.BackTaken));
        stage.Frames();
        Assert.False(ZyrCursor.BackTaken);
        cursor.ClearHover();
        Assert.Equal("", Shown());

        string Shown() => string.Join(" ", stage.Canvas.Owner.Children.Where(static child => child.Get<Picture>() is { IsEnabled: true }).Select(static child => child.Name));
    }

    [Fact]
    public void CursorsFitTheSystemsSize()
    {
        var cursor = ClientCursors.DesktopDecode(ClientCursors.DefaultId)!;
        var (pixels, x, y) = ZyrHardwareCursor.Fit(cursor);
        Assert.Equal(32 * 32 * 4, pixels.Length);
        Assert.Equal((cursor.HotX * 32 / cursor.Width, cursor.HotY * 32 / cursor.Height), (x, y));
    }

    sealed class Ticker : Component
    {
        public ZyrCursor Cursor = null!;

        protected override void Update() => Cursor.Tick();
    }
}
