/*
 * Checks how scaled rectangles are rounded and how PcWindowPlace and PcDragArea put, pair, raise
 * and move windows. Each test builds its own KitStage, places rectangles by left, top, width and
 * height, and compares the areas they end up with. The screen starts at 1280 by 720, and the
 * expected numbers are worked out from that. Tests that depend on the screen or on destruction run
 * a few frames before they look, since the result is not there at once.
 */
using System.Runtime.CompilerServices;

namespace ZyrMobile.Tests.Stage.UI;

[Collection("engine")]
public sealed class PlacementTests
{
    [Theory]
    [InlineData(1.25f)]
    [InlineData(1.5f)]
    [InlineData(2)]
    [InlineData(0.7f)]
    public void NeighboursTouchAtEveryScale(float scale)
    {
        using var stage = new KitStage();
        for (var x = 0; x < 40; x++)
        {
            // The left one spans x to x + 1 across and x to x + 3 down, and the right one starts
            // at that very corner. Rounding position and size apart would fail: at scale 1.5 and x
            // = 1, 1.5 and a width of 1.5 both become 2 and end at 4, while the neighbour starts
            // at 3.
            var (left, right) = (stage.Place("left", x, x, 1, 3, scale: scale), stage.Place("right", x + 1, x + 3, 7, 5, scale: scale));
            Assert.Equal(left.AreaIn(stage.Canvas).Right, right.AreaIn(stage.Canvas).Left);
            Assert.Equal(left.AreaIn(stage.Canvas).Bottom, right.AreaIn(stage.Canvas).Top);
        }
    }

    [Fact]
    public void EdgesRoundHalvesToTheEvenUnit()
    {
        using var stage = new KitStage();
        // Edges are rounded, and the size is what lies between them. Across, 1.5 to 3 becomes 2 to
        // 3, so the width is 1; down, 4.5 to 6 becomes 4 to 6, so the height is 2. The "is var"
        // only names the rectangle so that its size can be read too.
        Assert.Equal((new Vector2(2, -4), new Vector2(1, 2)), (stage.Place("a", 1, 3, 1, 1, scale: 1.5f) is var a ? a.AnchoredPosition : default, a.Size));
        // 16.5 goes down to 16 and 19.5 up to 20, both even. 0.4 would round to 0, but a font size
        // stays at 1 or more.
        Assert.Equal((16, 20, 1), (ZyrUi.FontSize(11, 1.5f), ZyrUi.FontSize(13, 1.5f), ZyrUi.FontSize(0.4f, 1)));
    }

    [Fact]
    public void WindowsStandWhereTheyWerePutUntilThePlayerMovesThem()
    {
        using var stage = new KitStage();
        var (shop, bag) = (stage.Place("shop", 0, 0, 300, 200), stage.Place("bag", 0, 0, 200, 400));
        PcWindowPlace.Centre(shop);
        Assert.Equal(new(490, 260, 300, 200), shop.AreaIn(stage.Canvas) with { X = shop.ScreenArea.X, Y = shop.ScreenArea.Y });
        PcWindowPlace.Pair(shop, bag, 1);
        // The pair is centred as one block with a gap of 8: 300 + 8 + 200 = 508, (1280 - 508) / 2
        // = 386, and 386 + 300 + 8 = 694.
        Assert.Equal((386f, 694f), (shop.ScreenArea.X, bag.ScreenArea.X));
        // Pairing has an order: the first window is the left one, and asking the other way round
        // gives false.
        Assert.True(PcWindowPlace.ArePaired(shop, bag) && PcWindowPlace.StillPlaced(bag) && !PcWindowPlace.ArePaired(bag, shop));
        shop.AnchoredPosition += new Vector2(5, 0);
        Assert.False(PcWindowPlace.StillPlaced(shop));

        // All stand right again once a resized screen has come to rest.
        stage.Host.Window.Resize(1600, 900);
        stage.Frames(3);
        Assert.True(PcWindowPlace.StillPlaced(shop));
        // Equal margins on both sides make the left edge and the right edge add up to the screen's
        // width, here within 2 units.
        Assert.Equal(1600, shop.ScreenArea.Left + bag.ScreenArea.Right, 2f);

        var wide = stage.Place("wide", 0, 0, 2560, 100);
        PcWindowPlace.Centre(wide, new WindowFit(1, 1));
        Assert.Equal(0.5f, wide.LocalScale.X, 0.01f);
        // Fitting again must start from the full width of 2560, not from the width already halved,
        // or the window would change with every call.
        PcWindowPlace.Centre(wide, new WindowFit(1, 1));
        Assert.Equal(0.5f, wide.LocalScale.X, 0.01f);
    }

    [Fact]
    public void AWindowThatIsGoneKeepsNothingOfItsWorld()
    {
        using var stage = new KitStage();
        var world = PutAndClose(stage);
        stage.Frames(3);
        GC.Collect();
        Assert.False(world.IsAlive);
    }

    /// <summary>
    /// Kept out of line so that no local of the calling test still holds the window when the
    /// collector runs.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    static WeakReference PutAndClose(KitStage stage)
    {
        var window = stage.Place("window", 0, 0, 300, 200);
        PcWindowPlace.Centre(window);
        window.Owner.Destroy();
        return new(window);
    }

    [Fact]
    public void WhatADoubleClickOpensStaysBeforeTheWindowThatLayBelowThePointer()
    {
        using var stage = new KitStage();
        // Each window is brought to the front as it is made, so the menu ends on top. The taps at
        // x 150 hit the menu and the old window, both 100 to 400, but miss the opened one, 200 to
        // 500.
        UiRect old = Window("Old", 100), opened = Window("Opened", 200), menu = Window("Menu", 100);
        opened.Owner.ActiveSelf = false;
        menu.Owner.Add<Button>().Clicked += () =>
        {
            menu.Owner.ActiveSelf = false;
            opened.Owner.ActiveSelf = true;
            PcWindowPlace.Front(opened);
        };
        stage.Frames();
        stage.Tap(150, 150);
        // The menu is hidden by now, so this tap lands on the old window. It belongs to the same
        // double click and must not raise that window above the opened one.
        stage.Tap(150, 150);
        Assert.True(opened.Owner.Index > old.Owner.Index);
        // After a second the next tap counts as a new click, and the old window may come forward
        // again.
        stage.Wait(1);
        stage.Tap(150, 150);
        Assert.True(opened.Owner.Index < old.Owner.Index);

        UiRect Window(string name, float x)
        {
            var window = stage.Place(name, x, 100, 300, 200);
            window.Owner.Add<Picture>();
            PcWindowPlace.Front(window);
            return window;
        }
    }

    [Fact]
    public void DraggedWindowsStayOnTheScreen()
    {
        using var stage = new KitStage();
        var window = stage.Place("window", 100, 100, 200, 100);
        var strip = stage.Place("strip", 0, 0, 200, 20, window);
        strip.Owner.Add<Picture>();
        strip.Owner.Add<PcDragArea>(area => area.Window = window);
        stage.Down(150, 110);
        stage.Move(400, 310);
        // The pointer went 250 right and 200 down from where it was pressed, and the window went
        // with it from 100, 100 to 350, 300.
        Assert.Equal((350f, 300f), (window.ScreenArea.Left, 720 - window.ScreenArea.Top));
        stage.Move(1279, 310);
        // Following the pointer fully would put the right edge at 1429, so it is held at 1280.
        Assert.Equal(1280, window.ScreenArea.Right);
        stage.Up(1279, 310);
        // The window touches the right edge, so something 100 wide with a gap of 8 has to stand on
        // its left, at -108.
        Assert.Equal(-100 - 8, PcDragArea.BesideX(window, 100, 8));
    }
}
