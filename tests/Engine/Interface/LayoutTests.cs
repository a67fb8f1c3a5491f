using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;

namespace ZyrMobile.Tests.Engine.Interface;

[Collection("engine")]
public sealed class LayoutTests : IDisposable
{
    readonly UiRect canvas;

    public LayoutTests()
    {
        Scene.Begin();
        Canvas.ScreenSize = new(1280, 720);
        canvas = UiRect.New("canvas");
        canvas.Owner.Add<Canvas>();
    }

    public void Dispose()
    {
        Scene.Begin();
        Canvas.ScreenSize = new(1280, 720);
    }

    [Theory]
    [InlineData(1280, 720, 1)]
    [InlineData(2560, 1440, 2)]
    [InlineData(1600, 900, 1.25)]
    [InlineData(1280, 1024, 1.19256958)]
    // A very wide or narrow screen shows more beside or below, not everything larger.
    [InlineData(3840, 1080, 1.5)]
    [InlineData(900, 1600, 1)]
    public void TheCanvasFollowsTheScreen(int width, int height, float scale)
    {
        var box = UiRect.New("box", canvas);
        box.Hang(new(0, 1), new(10, -20), new(100, 50));
        Canvas.ScreenSize = new(width, height);
        Assert.Equal(scale, canvas.Owner.Get<Canvas>()!.Scale, 1e-5f);
        Near(new(width / scale, height / scale), canvas.Size);
        Near(new(10 * scale, height - 70 * scale), box.ScreenArea.Min);
        Near(new(110 * scale, height - 20 * scale), box.ScreenArea.Max);
    }

    [Fact]
    public void RectanglesHangOnTheirAnchors()
    {
        var parent = UiRect.New("parent", canvas);
        parent.Size = new(200, 100);
        var child = UiRect.New("child", parent);
        (child.AnchorMin, child.AnchorMax) = (new(0, 0.5f), new(1, 1));
        (child.OffsetMin, child.OffsetMax) = (new(10, 5), new(-20, -15));
        Assert.Equal(new Vector2(170, 30), child.Size);
        parent.Size = new(400, 200);
        Assert.Equal(new Vector2(370, 80), child.Size);
        Assert.Equal(new Area(-190, 5, 370, 80), child.AreaIn(parent));
        // A pivot only says which point is placed.
        child.Pivot = Vector2.Zero;
        child.OffsetMin = new(10, 5);
        child.OffsetMax = new(-20, -15);
        Assert.Equal(new Area(-190, 5, 370, 80), child.AreaIn(parent));
        var copy = parent.Owner.Copy(canvas.Owner);
        Assert.Equal(new Vector2(370, 80), ((UiRect)copy.Find("child")!.Transform).Size);
    }

    [Fact]
    public void EdgesAreRoundedHalfToEven()
    {
        Canvas.ScreenSize = new(1920, 1080);
        var box = UiRect.New("box", canvas);
        // At 1.5 pixels a unit: left 1.5, right 4.5, bottom 1078.5, top 1080.
        box.Hang(new(0, 1), new(1, 0), new(2, 1));
        var snapped = Canvas.Snap(box);
        Near(new(2, 1078), box.ToScreen(snapped.Min));
        Near(new(4, 1080), box.ToScreen(snapped.Max));
    }

    [Fact]
    public void SizesInsideGroupsAreRightWhenTheyAreRead()
    {
        var column = UiRect.New("column", canvas);
        column.Size = new(300, 10);
        column.Owner.Add<VerticalGroup>(g => (g.Padding, g.Spacing, g.StretchWidth) = (new(10), 5, true));
        column.Owner.Add<FitContent>().Height = true;
        var first = Member(column, 40);
        var row = Member(column, 30);
        row.Owner.Add<HorizontalGroup>(g => (g.StretchWidth, g.StretchHeight) = (true, true));
        var left = Member(row, 0);
        var right = Member(row, 0);
        Assert.Equal(95, column.Size.Y);
        Assert.Equal(new Vector2(280, 40), first.Size);
        Assert.Equal(new Vector2(140, 30), right.Size);
        first.Owner.Get<LayoutElement>()!.PreferredHeight = 60;
        Assert.Equal(115, column.Size.Y);
        Assert.Equal(10 + 60 + 5, column.Area.Top - row.AreaIn(column).Top, 1e-3f);
        left.Owner.ActiveSelf = false;
        Assert.Equal(280, right.Size.X);
        first.Owner.Destroy();
        Assert.Equal(50, column.Size.Y);
    }

    [Fact]
    public void AGridGrowsByRows()
    {
        var grid = UiRect.New("grid", canvas);
        grid.Size = new(200, 10);
        grid.Owner.Add<GridGroup>(g => (g.Cell, g.Spacing, g.Padding, g.Columns) = (new(40), new(5), new(5), 3));
        grid.Owner.Add<FitContent>().Height = true;
        var cells = Enumerable.Range(0, 4).Select(i => UiRect.New($"{i}", grid)).ToList();
        Assert.Equal(95, grid.Size.Y);
        var last = cells[3].AreaIn(grid);
        Assert.Equal((5f, 50f), (last.Left - grid.Area.Left, grid.Area.Top - last.Top));
    }

    [Fact]
    public void ChangesOfSizeAreToldOnceAFrame()
    {
        var parent = UiRect.New("parent", canvas);
        var child = UiRect.New("child", parent);
        child.Fill();
        var told = 0;
        child.Resized += () => told++;
        parent.Size = new(10, 10);
        parent.Size = new(20, 20);
        parent.AnchoredPosition = new(5, 5);
        Scene.Current.LateUpdate();
        parent.AnchoredPosition = new(7, 5);
        Scene.Current.LateUpdate();
        Assert.Equal(1, told);
    }

    static UiRect Member(UiRect parent, float height)
    {
        var member = UiRect.New("member", parent);
        member.Owner.Add<LayoutElement>().PreferredHeight = height;
        return member;
    }

    static void Near(Vector2 expected, Vector2 actual) =>
        Assert.True(Vector2.Distance(expected, actual) < 0.01f, $"{actual} instead of {expected}");
}
