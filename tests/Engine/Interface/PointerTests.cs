using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;

namespace ZyrMobile.Tests.Engine.Interface;

[Collection("engine")]
public sealed class PointerTests : IDisposable
{
    const int Mouse = Input.MousePointer;

    readonly UiRect canvas;
    readonly List<string> heard = [];

    public PointerTests()
    {
        Scene.Begin();
        // It doesn't rest where another test has left it.
        UiInput.Move(Mouse, default);
        Canvas.ScreenSize = new(1280, 720);
        canvas = UiRect.New("canvas");
        canvas.Owner.Add<Canvas>();
    }

    public void Dispose() => Scene.Begin();

    [Fact]
    public void TheTopmostElementIsHitAndTransparentOnesCount()
    {
        var low = Box("low", canvas);
        var high = Box("high", canvas);
        high.Owner.Get<Picture>()!.Color = default;
        Assert.Equal("high low", Hits(low));
        high.Owner.Index = 0;
        Assert.Equal("low high", Hits(low));
        high.Owner.Get<Picture>()!.TakesTouches = false;
        Assert.Equal("low", Hits(low));
        var apart = Box("apart", high);
        apart.Owner.Add<Canvas>(c => (c.OwnSorting, c.SortingOrder) = (true, 5));
        Assert.Equal("apart low", Hits(low));
        apart.Owner.Get<Canvas>()!.TakesTouches = false;
        low.Owner.Add<GroupAlpha>().TakesTouches = false;
        Assert.Equal("", Hits(low));
    }

    [Fact]
    public void MasksAndFiltersLimitTouches()
    {
        var frame = Box("frame", canvas);
        frame.Owner.Get<Picture>()!.TakesTouches = false;
        var wide = Box("wide", frame);
        wide.Size = new(400, 400);
        var outside = frame.ToScreen(new(100, 0));
        Assert.NotNull(UiInput.TopAt(outside));
        frame.Owner.Add<ClipMask>();
        Assert.Null(UiInput.TopAt(outside));
        Assert.NotNull(UiInput.TopAt(frame.ToScreen(new(48, 48))));
        frame.Owner.Add<CircleMask>();
        Assert.Null(UiInput.TopAt(frame.ToScreen(new(48, 48))));
        wide.Owner.Add<LeftOnly>();
        Assert.Null(UiInput.TopAt(frame.ToScreen(new(10, 0))));
        Assert.NotNull(UiInput.TopAt(frame.ToScreen(new(-10, 0))));
    }

    [Fact]
    public void APressGoesToTheFirstAncestorThatTakesIt()
    {
        var window = Box("window", canvas);
        var icon = Box("icon", window);
        Listen(window);
        var at = Center(icon);
        Tap(at);
        Tap(at);
        // Beside that place a tap begins anew: two places in a text are no word to be marked.
        Tap(at + new Vector2(UiInput.DragThreshold + 1, 0));
        Assert.Equal("down tap1 down tap2 down tap1", Heard());
        UiInput.Press(Mouse, at);
        UiInput.Release(Mouse, new(1, 1));
        Assert.Equal("down", Heard());
    }

    [Fact]
    public void OnlyTheLeftButtonPressesAndWhoeverAnswersTheRightOneSaysSo()
    {
        var map = Box("map", canvas);
        var taps = 0;
        map.Owner.Add<RightTapped>().Heard = () => taps++;
        var list = Box("list", map);
        Listen(list);
        list.Owner.Add<Dragger>().Heard = heard;
        foreach (var button in new[] { Input.RightButton, Input.MiddleButton })
        {
            UiInput.Press(Mouse, Center(list), button);
            UiInput.Move(Mouse, Center(list) + new Vector2(20, 0));
            UiInput.Release(Mouse, Center(list), button);
        }
        Assert.Equal((1, ""), (taps, Heard()));
    }

    [Fact]
    public void ADragWaitsForItsThresholdAndTakesTheTapOfWhatItBeganOn()
    {
        var list = Box("list", canvas);
        list.Owner.Add<Dragger>().Heard = heard;
        var button = Box("button", list);
        var clicks = 0;
        button.Owner.Add<Button>().Clicked += () => clicks++;
        var at = Center(button);
        UiInput.Press(3, at);
        UiInput.Move(3, at + new Vector2(9, 0));
        UiInput.Release(3, at + new Vector2(9, 0));
        Assert.Equal((1, ""), (clicks, Heard()));
        UiInput.Press(3, at);
        UiInput.Move(3, at + new Vector2(11, 0));
        UiInput.Move(3, at);
        UiInput.Release(3, at);
        Assert.Equal((1, "begin drag drag end"), (clicks, Heard()));
    }

    [Fact]
    public void ButtonsShowTheirStateAndKeepTheSelection()
    {
        var button = Box("button", canvas).Owner.Add<Button>();
        var other = Box("other", canvas);
        other.AnchoredPosition = new(300, 0);
        Assert.Equal(ControlState.Normal, button.State);
        UiInput.Move(Mouse, Center(button.Owner));
        Assert.Equal(ControlState.Highlighted, button.State);
        UiInput.Press(Mouse, Center(button.Owner));
        Assert.Equal(ControlState.Pressed, button.State);
        UiInput.Release(Mouse, Center(button.Owner));
        Assert.Equal(ControlState.Selected, button.State);
        Assert.Same(button.Owner, UiInput.Selected);
        Tap(Center(other));
        Assert.Equal((ControlState.Normal, null), (button.State, UiInput.Selected));
        button.StaysPressed = true;
        Tap(Center(button.Owner));
        Assert.Equal(ControlState.Pressed, button.State);
        button.Owner.Add<GroupAlpha>().Interactable = false;
        Assert.Equal(ControlState.Disabled, button.State);
        button.Clicked += () => heard.Add("clicked");
        Tap(Center(button.Owner));
        Assert.Equal("", Heard());
    }

    [Fact]
    public void AFailingHandlerStopsNothing()
    {
        var button = Box("button", canvas).Owner.Add<Button>();
        button.Clicked += () => throw new InvalidOperationException("on purpose");
        Tap(Center(button.Owner));
        button.Owner.Destroy();
        Tap(new(640, 360));
        Assert.Null(UiInput.Selected);
    }

    [Fact]
    public void OneToggleOfAGroupStaysOn()
    {
        var group = canvas.Owner.Add<ToggleGroup>();
        var toggles = Enumerable.Range(0, 3).Select(i => Box($"{i}", canvas).Owner.Add<Toggle>(t => t.Group = group)).ToList();
        toggles[0].Changed += on => heard.Add($"0{on}");
        toggles[0].SetSilently(true);
        toggles[1].IsOn = true;
        toggles[1].Tap(new PointerEvent());
        Assert.Equal([false, true, false], toggles.Select(t => t.IsOn));
        Assert.Equal("0False", Heard());
    }

    [Fact]
    public void AScrolledContentStopsAtItsEnds()
    {
        var view = Box("view", canvas);
        var content = Box("content", view);
        content.Hang(new(0, 1), default, new(100, 300));
        var scroll = view.Owner.Add<ScrollView>(s => s.Content = content);
        Assert.Equal(1, scroll.VerticalPosition);
        UiInput.Turn(Center(view), new(0, -1));
        Assert.Equal(1 - 60 / 200f, scroll.VerticalPosition, 1e-4f);
        scroll.VerticalPosition = 0;
        Assert.Equal(200, content.AnchoredPosition.Y);
        UiInput.Press(1, Center(view));
        UiInput.Move(1, Center(view) + new Vector2(0, 500));
        UiInput.Move(1, Center(view) - new Vector2(0, 100));
        UiInput.Release(1, Center(view));
        Assert.InRange(scroll.VerticalPosition, 0, 1);
        content.Size = new(100, 50);
        Clock.NextFrame(0); // The frames of other tests would let it glide on.
        Scene.Current.LateUpdate();
        Assert.Equal(0, content.AnchoredPosition.Y);
    }

    [Fact]
    public void AThrownContentFliesAsFarHoweverOftenTheMouseTells()
    {
        var seldom = Throw(steps: 1);
        Assert.InRange(seldom, 200, 600);
        Assert.Equal(seldom, Throw(steps: 16), 20f);
        // Who holds it still before he lets go keeps his place.
        Assert.Equal(0, Throw(steps: 16, rest: 60), 1f);

        float Throw(int steps, int rest = 0)
        {
            var view = Box("view", canvas);
            var content = Box("content", view);
            content.Hang(new(0, 1), new(0, 2000), new(100, 5000));
            view.Owner.Add<ScrollView>(s => s.Content = content);
            var at = Center(view);
            UiInput.Press(1, at);
            for (var frame = 0; frame < 10 + rest; frame++)
            {
                Clock.NextFrame(1 / 60f);
                for (var step = 0; step < steps && frame < 10; step++)
                    UiInput.Move(1, at += new Vector2(0, 16f / steps));
                Scene.Current.LateUpdate();
            }
            var letGo = content.AnchoredPosition.Y;
            UiInput.Release(1, at);
            for (var frame = 0; frame < 300; frame++)
            {
                Clock.NextFrame(1 / 60f);
                Scene.Current.LateUpdate();
            }
            return content.AnchoredPosition.Y - letGo;
        }
    }

    UiRect Box(string name, UiRect parent)
    {
        var box = UiRect.New(name, parent);
        box.Owner.Add<Picture>();
        return box;
    }

    void Listen(UiRect rect) => rect.Owner.Add<Presser>().Heard = heard;

    static void Tap(Vector2 at)
    {
        UiInput.Press(Mouse, at);
        UiInput.Release(Mouse, at);
    }

    static Vector2 Center(UiRect rect) => rect.ScreenArea.Center;
    static Vector2 Center(SceneObject owner) => Center((UiRect)owner.Transform);

    static string Hits(UiRect at)
    {
        var hits = new List<UiHit>();
        UiInput.HitsAt(Center(at), hits);
        return string.Join(' ', hits.Select(hit => hit.Object.Name));
    }

    string Heard()
    {
        var all = string.Join(' ', heard);
        heard.Clear();
        return all;
    }

    sealed class Presser : Component, IPointerDown, ITap
    {
        public List<string> Heard = [];

        public void PointerDown(PointerEvent e) => Heard.Add("down");
        public void Tap(PointerEvent e) => Heard.Add($"tap{e.TapCount}");
    }

    sealed class Dragger : Component, IDragBegin, IDrag, IDragEnd
    {
        public List<string> Heard = [];

        public void DragBegin(PointerEvent e) => Heard.Add("begin");
        public void Drag(PointerEvent e) => Heard.Add("drag");
        public void DragEnd(PointerEvent e) => Heard.Add("end");
    }

    sealed class LeftOnly : Component, IHitFilter
    {
        public bool IsHit(Vector2 screenPoint) => ((UiRect)Transform).ToLocal(screenPoint).X < 0;
    }

    sealed class RightTapped : Component, IRightTap
    {
        public Action Heard { get; set; } = null!;

        public void RightTap(PointerEvent e) => Heard();
    }
}
