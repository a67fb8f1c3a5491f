using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Tests.Engine.Interface;

[Collection("engine")]
public sealed class DrawingTests : IDisposable
{
    static readonly Vector4 red = new(1, 0, 0, 1), green = new(0, 1, 0, 1), blue = new(0, 0, 1, 1);

    readonly EngineHost host = new(new("drawing", 320, 180, Headless: true));
    readonly UiRect canvas = UiRect.New("Canvas");
    readonly byte[] pixels = new byte[320 * 180 * 4];

    public DrawingTests()
    {
        canvas.Owner.Add<Canvas>();
        host.Rendered += () => GpuTarget.Read(0, 0, 320, 180, pixels);
        Box(canvas, 0, 0, 1280, 720, new(0, 0, 0, 1));
    }

    public void Dispose() => host.Dispose();

    // A quarter of a pixel a unit.
    [Fact]
    public void NeighboursMeetOnWholePixels()
    {
        Box(canvas, 6, 0, 20, 40, red);
        Box(canvas, 26, 0, 20, 40, green);
        host.Frame(0);
        // 1.5 rounds to 2, 6.5 to 6 and 11.5 to 12.
        Assert.Equal("..rrrrgggggg..", Row(5, 0, 14));
    }

    [Fact]
    public void OrderMasksAndTransparencyHold()
    {
        var low = Box(canvas, 0, 0, 40, 40, red);
        var high = Box(canvas, 20, 0, 40, 40, green);
        host.Frame(0);
        Assert.Equal("rrrrrgggggggggg.", Row(5, 0, 16));
        low.Owner.Index = 99;
        host.Frame(0);
        Assert.Equal("rrrrrrrrrrggggg.", Row(5, 0, 16));
        low.Owner.ActiveSelf = false;
        var inside = Box(high, 0, 0, 400, 40, blue);
        high.Owner.Add<ClipMask>();
        host.Frame(0);
        Assert.Equal(".....bbbbbbbbbb.", Row(5, 0, 16));
        inside.Owner.Add<GroupAlpha>().Alpha = 0;
        low.Owner.ActiveSelf = true;
        host.Frame(0);
        Assert.Equal("rrrrrrrrrrggggg.", Row(5, 0, 16));
        // A canvas of its own leaves the mask and lies above everything.
        var apart = Box(high, 0, 0, 80, 40, blue);
        apart.Owner.Add<Canvas>(c => (c.OwnSorting, c.SortingOrder) = (true, 1));
        host.Frame(0);
        Assert.Equal("rrrrrbbbbbbbbbbbbbbbbbbbb.", Row(5, 0, 26));
    }

    [Fact]
    public void APictureCutsWhatLiesBelowItsMask()
    {
        var half = Texture.From("half", 2, 1, [255, 255, 255, 0, 255, 255, 255, 255], filter: GpuFilter.Point);
        var frame = Box(canvas, 0, 0, 32, 40, red);
        Box(canvas, 32, 0, 32, 40, green);
        frame.Owner.Add<CircleMask>(mask => mask.Shape = half);
        host.Frame(0);
        Assert.Equal("....rrrrgggggggg", Row(5, 0, 16));
        // Without it, the ellipse counts.
        half.Destroy();
        host.Frame(0);
        host.Frame(0);
        Assert.Equal("rrrrrr", Row(5, 1, 6));
    }

    // Neither whole pixels, nor edges, masks or another size may show that quads were only moved.
    [Fact]
    public void WhatMovesLooksAsIfDrawnAnew()
    {
        var frame = UiRect.New("frame", canvas);
        frame.Hang(default, new(100, 100), new(900, 400));
        frame.Owner.Add<ClipMask>();
        var plate = UiRect.New("plate", frame);
        plate.Hang(default, default, new(200, 60));
        var line = UiRect.New("line", plate);
        line.Hang(default, default, new(200, 60));
        Graphic[] parts = [Box(plate, 3, 5, 150, 30, green).Owner.Get<Picture>()!, line.Owner.Add<Label>(static text => (text.Text, text.Size) = ("Rowan\nof the lake", 28))];
        foreach (var at in (Vector2[])[new(40, 40), new(44, 40), new(45, 43), new(-150, 44), new(40, 380), new(1200, 40), new(48, 48)])
        {
            plate.AnchoredPosition = at;
            host.Frame(0);
            var moved = pixels.ToArray();
            foreach (var part in parts)
                part.MarkMesh();
            host.Frame(0);
            Assert.Equal(pixels, moved);
        }
    }

    [Fact]
    public void WordsInAScaledWindowStandEquallyFarApartAndEndAtTheCaret()
    {
        var label = UiRect.New("Label", canvas);
        label.Hang(default, new(40, 100), new(1000, 100));
        label.LocalScale = new(0.86f);
        var text = label.Owner.Add<Label>(static text => text.Text = "nnnnnnnnnn nnn n nnnn n nn");
        foreach (var size in (int[])[60, 64])
        {
            text.Size = size;
            host.Frame(0);
            var rows = Enumerable.Range(0, 180).Select(y => Row(y, 0, 320)).ToArray();
            var columns = string.Concat(Enumerable.Range(0, 320).Select(x => Array.Exists(rows, row => row[x] != '.') ? '|' : ' ')).TrimEnd();
            var gaps = columns.Trim().Split('|').Select(static gap => gap.Length).Where(static gap => gap > 2).ToArray();
            Assert.Equal(5, gaps.Length);
            Assert.InRange(gaps.Max() - gaps.Min(), 0, 1);
            Assert.InRange(label.ToScreen(new(text.Laid.CaretX(text.Text.Length), 0)).X - columns.Length, 0, 2);
        }
    }

    [Fact]
    public void PicturesShowTheirPartMirroredAndRepeated()
    {
        // Red and green side by side.
        var texture = Texture.From("two", 2, 1, [255, 0, 0, 255, 0, 255, 0, 255], filter: GpuFilter.Point);
        var picture = Box(canvas, 0, 0, 32, 40, Vector4.One).Owner.Get<Picture>()!;
        picture.Texture = texture;
        host.Frame(0);
        Assert.Equal("rrrrgggg", Row(5, 0, 8));
        picture.Part = new(1, 0, -1, 1);
        host.Frame(0);
        Assert.Equal("ggggrrrr", Row(5, 0, 8));
        picture.Part = new(0, 0, 2, 1);
        host.Frame(0);
        Assert.Equal("rrggrrgg", Row(5, 0, 8));
        // Whoever made a texture may destroy it; the picture falls back to its colour.
        texture.Destroy();
        picture.Color = blue;
        host.Frame(0);
        Assert.Equal("bbbbbbbb", Row(5, 0, 8));
    }

    [Fact]
    public void AnUnchangedFrameMakesNoMeshAndNoGarbage()
    {
        var made = new List<int>();
        for (var i = 0; i < 50; i++)
        {
            var box = Box(canvas, i * 20, 100, 18, 60, red);
            box.Owner.Add<Counter>().Meshes = made;
            var label = UiRect.New("Label", box);
            label.Owner.Add<Label>().Text = $"{i}";
            label.Owner.Add<Counter>().Meshes = made;
        }
        for (var i = 0; i < 60; i++)
            host.Frame(0.01f);
        made.Clear();
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 20; i++)
            host.Frame(0.01f);
        Assert.Equal((0L, 0), (GC.GetAllocatedBytesForCurrentThread() - before, made.Count));
        canvas.Owner.Find("Label")!.Get<Label>()!.Text = "changed";
        host.Frame(0.01f);
        Assert.InRange(made.Count, 1, 2);
    }

    [Fact]
    public void MoreGlyphsThanFitAtOnceStillShowTheLatest()
    {
        var label = UiRect.New("Label", canvas);
        label.Fill();
        var text = label.Owner.Add<Label>(l => (l.Wrap, l.Alignment, l.Color) = (false, Alignment.MiddleCenter, red));
        for (var size = 1; size <= 40; size++)
        {
            text.Size = size * 25;
            text.Text = string.Concat(Enumerable.Range(0, 60).Select(i => (char)(0x4e00 + size * 60 + i)));
            host.Frame(0);
        }
        (text.Size, text.Text) = (400, "█");
        host.Frame(0);
        Assert.Contains('r', Row(90, 0, 320));
    }

    UiRect Box(UiRect parent, float x, float y, float width, float height, Vector4 color)
    {
        var rect = UiRect.New("Box", parent);
        rect.Hang(Vector2.Zero, new(x, y), new(width, height));
        rect.Owner.Add<Picture>().Color = color;
        return rect;
    }

    string Row(int y, int x, int count) => string.Concat(Enumerable.Range(x, count).Select(i =>
    {
        var at = (y * 320 + i) * 4;
        return pixels[at] > 128 ? 'r' : pixels[at + 1] > 128 ? 'g' : pixels[at + 2] > 128 ? 'b' : '.';
    }));

    sealed class Counter : Component, IMeshHook
    {
        public List<int> Meshes = [];

        public void ChangeMesh(UiMesh mesh) => Meshes.Add(1);
    }
}
