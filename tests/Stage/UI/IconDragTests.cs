using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Tests.Stage.UI;

[Collection("engine")]
public sealed class IconDragTests
{
    [Fact]
    public void AnIconIsCarriedToTheBarAndDroppedThere()
    {
        using var stage = new KitStage();
        var (hud, bar) = (ZyrUi.Fill(ZyrUi.Rect(stage.Canvas, "Hud")), new Bar { Refuses = true });
        var layer = IconDrag.On(hud)!;
        layer.Target = bar;
        var list = new Scrolled();
        var bag = stage.Place("bag", 0, 0, 200, 200, hud);
        bag.Owner.Add<Listening>(listening => listening.Told = list);
        var slot = stage.Place("slot", 100, 100, 32, 32, bag);
        var icon = slot.Owner.Add<Picture>(static icon => icon.Texture = Texture.White);
        (byte, uint)? entry = (73, 7);
        var ended = 0;
        IconDragHandle.ToBar(slot, icon, () => entry)!.Ended = () => ended++;

        stage.Down(110, 110);
        stage.Move(300, 300);
        var carried = hud.Owner.Find("Carried icon")!.Get<Picture>()!;
        Assert.Equal((true, true, IconDrag.DraggedAlpha), (layer.IsCarrying, carried.Owner.IsActive, icon.Color.W));
        Assert.Equal((new Area(284, 404, 32, 32), IconDrag.RefusedTint), (carried.Rect.ScreenArea, carried.Color));
        bar.Refuses = false;
        stage.Move(500, 300);
        Assert.Equal(Vector4.One, carried.Color);
        stage.Up(500, 300);
        Assert.Equal((false, false, 1f, 1), (layer.IsCarrying, carried.Owner.IsActive, icon.Color.W, ended));
        Assert.Equal("hover drop 5 73 7 end", bar.Heard);

        // Nothing is dropped when the window loses the focus.
        stage.Down(110, 110);
        stage.Move(500, 300);
        stage.Host.Window.Script.LoseFocus();
        stage.Frames();
        Assert.Equal((false, "hover drop 5 73 7 end hover end"), (layer.IsCarrying, bar.Heard));
        stage.Up(500, 300);

        // Nor where a window hides the bar.
        var window = stage.Place("window", 480, 280, 100, 100, hud);
        window.Owner.Add<Picture>();
        ZyrEnterKey.On(window.Owner);
        stage.Down(110, 110);
        stage.Move(500, 300);
        stage.Up(500, 300);
        Assert.Equal("hover drop 5 73 7 end hover end", bar.Heard);

        // Beside the bar it lands nowhere, and without an icon the list scrolls.
        stage.Down(110, 110);
        stage.Move(20, 300);
        stage.Up(20, 300);
        Assert.Equal("hover drop 5 73 7 end hover end hover end", bar.Heard);
        entry = null;
        stage.Down(110, 110);
        stage.Move(110, 150);
        Assert.Equal((false, 1), (layer.IsCarrying, list.Begun));
        stage.Up(110, 150);
    }

    [Fact]
    public void AHeldIconWaitsForTheNextTap()
    {
        using var stage = new KitStage();
        var hud = ZyrUi.Fill(ZyrUi.Rect(stage.Canvas, "Hud"));
        var layer = IconDrag.On(hud)!;
        Assert.False(layer.Hold(this, null, static (_, _) => true));
        var slot = stage.Place("slot", 100, 100, 32, 32, hud);
        var icon = slot.Owner.Add<Picture>(static icon => icon.Texture = Texture.White);
        IconDragHandle.ToBar(slot, icon, static () => (70, 1));
        stage.Down(110, 110);
        stage.Move(300, 300);
        stage.Up(300, 300);

        List<string?> taps = [];
        var holdsOn = true;
        Assert.True(layer.Hold(this, icon, (_, under) =>
        {
            taps.Add(under?.Name);
            return holdsOn ? true : throw new InvalidOperationException("window");
        }));
        layer.EndHold(new());
        stage.Tap(110, 110);
        Assert.Equal((true, IconDrag.DraggedAlpha), (layer.IsHolding, icon.Color.W));
        var carried = hud.Owner.Find("Carried icon")!.Get<Picture>()!.Rect;
        Assert.Equal(new(110, 610), carried.ScreenArea.Center);
        // It waits there for the next tap.
        stage.Move(300, 200);
        Assert.Equal(new(110, 610), carried.ScreenArea.Center);
        // A window that fails ends the hold.
        holdsOn = false;
        stage.Tap(400, 400);
        Assert.Equal((false, 1f), (layer.IsHolding, icon.Color.W));
        Assert.Equal(["slot", null], taps);
        Assert.False(hud.Owner.Find("Held icon catcher")!.IsActive);
    }

    sealed class Bar : IIconDropTarget, IIconHoverTarget
    {
        public bool Refuses { get; set; }
        public string Heard { get; private set; } = "";

        public int KeyAt(Vector2 screen) => screen.X > 400 ? 5 : -1;
        public bool Drop(int key, byte kind, uint data) => Hear($"drop {key} {kind} {data}");
        public bool Hover(Vector2 screen, byte kind, uint data) => Hear("hover") && Refuses;
        public void HoverEnd() => Hear("end");

        bool Hear(string what)
        {
            if (!Heard.EndsWith(what, StringComparison.Ordinal))
                Heard = $"{Heard} {what}".Trim();
            return true;
        }
    }

    sealed class Scrolled
    {
        public int Begun { get; set; }
    }

    sealed class Listening : Component, IDragBegin, IDrag
    {
        public Scrolled? Told { get; set; }

        public void DragBegin(PointerEvent e) => Told!.Begun++;
        public void Drag(PointerEvent e) { }
    }
}
