namespace ZyrMobile.Tests.Stage.UI;

/// <summary>The large map, on the practice world's tables.</summary>
[Collection("engine")]
public sealed class WorldMapTests : IDisposable
{
    const int World = 0, Vale = 1, Cellar = 2001;

    static readonly Lazy<WorldMapData> tables = new(static () => WorldMapData.Load(ClientFiles.Files));

    // Pictures that are asked for outside a frame come to the main thread, too: each test takes it.
    readonly KitStage stage = new();
    readonly ZyrWorldMapWindow map;

    public WorldMapTests()
    {
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        map = ZyrWorldMapWindow.Build(new() { Root = stage.Canvas, Layouts = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia) }, tables.Value)!;
        StandAt(Names.Regions.Village, 960, 1000);
    }

    public void Dispose()
    {
        map.Dispose();
        stage.Dispose();
    }

    [Fact]
    public void ItFollowsThePlayerUntilHeLooksAround()
    {
        map.Open();
        Assert.Equal((Vale, true), (map.MapId, map.AutoMode));
        StandAt(Names.Regions.Cellar, 0, 0, "1F");
        map.Tick();
        Assert.Equal(Cellar, map.MapId);

        // A press on the view ends it; his next tap on the ground of the world begins it again.
        Touch(0, 0);
        StandAt(Names.Regions.Village, 960, 1000);
        map.Tick();
        Assert.Equal((Cellar, false), (map.MapId, map.AutoMode));
        map.GroundClicked();
        map.Tick();
        Assert.Equal((Vale, true), (map.MapId, map.AutoMode));

        // The button asks twice after that, and both sizes keep the picture over the whole view.
        // The one that closes the map lies right beside it.
        var size = ((UiRect)map.Root!.Owner.Find("#7")!.Transform).ScreenArea;
        stage.Tap(size.Right - 2, 720 - size.Center.Y);
        Assert.Equal((true, ZyrWorldMapWindow.SmallWidth), (map.Small, map.WindowWidth));
        Touch(40, 25);
        Press(20);
        Assert.False(map.AutoMode);
        Press(20);
        Assert.True(map.AutoMode);
        Touch(-600, -300);
        Assert.InRange(map.ScrollX, WorldMapData.SmallViewWidth - 768, WorldMapData.SmallViewWidth - 767);
        Assert.Equal(0, map.ScrollY);
    }

    [Fact]
    public void ItStaysOnTheScreenAndOpensInItsMiddle()
    {
        map.Open();
        Press(7);
        map.Root!.AnchoredPosition += new System.Numerics.Vector2(9000, -9000);
        PcDragArea.KeepInside(map.Root);
        Press(7);
        Assert.False(map.Small);
        Area window = map.Root.ScreenArea, screen = stage.Canvas.ScreenArea;
        Assert.Equal(window, window.Overlap(screen));

        // It opens in the middle, also after it was closed with its guide.
        map.Close();
        map.Open();
        var middle = map.Root.ScreenArea;
        map.ShowGuide(true);
        map.Close();
        map.Open();
        Assert.Equal(middle, map.Root.ScreenArea);
    }

    [Fact]
    public void ATappedPlaceIsWhereThePlayerIsSent()
    {
        (int Region, float X, float Z) sent = default;
        map.GoRequested = (region, x, z) => sent = (region, x, z);
        map.Open();
        Assert.False(PressGo());
        var withoutPoint = UsedInAFrame();
        // The smith stands at 830, 1000; a pixel is 7.5 units.
        map.DebugTapGo(367, 123);
        // The flag and its button cost nothing in a frame.
        Assert.Equal(withoutPoint, UsedInAFrame());
        Assert.True(PressGo());
        Assert.Equal(Names.Regions.Village, sent.Region);
        Assert.InRange(sent.X, 822, 838);
        Assert.InRange(sent.Z, 992, 1008);

        // Of the cellar's maps only that of the player's own floor leads anywhere.
        map.ShowMap(Cellar);
        Assert.Equal("no field point", map.DebugTapGo(300, 300));
        StandAt(Names.Regions.Cellar, 0, 0, "2F");
        Assert.Equal("no field point", map.DebugTapGo(300, 300));
        StandAt(Names.Regions.Cellar, 0, 0, "1F");
        Assert.StartsWith("region", map.DebugTapGo(300, 300));

        long UsedInAFrame()
        {
            map.Tick();
            map.Tick();
            var before = GC.GetAllocatedBytesForCurrentThread();
            map.Tick();
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
    }

    [Fact]
    public void AReturnPointIsChosenOrTheMapIsClosed()
    {
        List<string> told = [];
        map.BeginPointPick(id => told.Add($"picked {id}"), () => told.Add("closed"));
        Assert.Equal((World, true), (map.MapId, map.Picking));
        map.BeginPointPick(id => told.Add($"picked {id}"), () => told.Add("closed again"));
        var point = map.Points.Markers[0];
        Assert.True(map.FieldPixel(point.Region, point.X, point.Z, out var px, out var py));
        var at = map.ScreenOf(px, py);
        stage.Tap(at.X, 720 - at.Y);
        Find("Choice 12").Click();
        Assert.False(map.IsOpen);
        map.BeginPointPick(null, () => told.Add("closed at last"));
        map.Close();
        map.Close();
        Assert.Equal(["closed", "picked 12", "closed at last"], told);
    }

    [Fact]
    public void ItOpensWithoutTablesAndFillsInLater()
    {
        using var early = ZyrWorldMapWindow.Build(new() { Root = stage.Canvas, Layouts = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia) }, null)!;
        (early.State.HasMe, early.State.MyRegion, early.State.MyX, early.State.MyZ) = (true, Names.Regions.Village, 960, 1000);
        var drawn = 0;
        using var broken = early.AddOverlay(new Overlay(static () => throw new InvalidOperationException("a broken drawing")));
        var overlay = early.AddOverlay(new Overlay(() => drawn++))!;
        early.Open();
        early.Tick();
        Assert.Equal((-1, true), (early.MapId, drawn > 0));
        early.Use(tables.Value);
        Assert.Equal(Vale, early.MapId);
        overlay.Dispose();
        overlay.Dispose();
        drawn = 0;
        early.Tick();
        Assert.Equal(0, drawn);
    }

    [Fact]
    public void WhatHasNoNameOrNoPlaceIsLeftOut()
    {
        var files = new WorldMapFiles();
        files.ReadMapInfo(["#section\tWLocalmap", $"1\t0\t0\tnowhere.ddj\t64\t64\t64\t64\t768\t768\t167\t99\t169\t97\t0\t0\t0\t0\txxx\t"]);
        files.ReadLocalInfo([Sign(1, 1, ""), Sign(2, 1, "NO_SUCH_TEXT"), Sign(3, 2, ""), Sign(4, 2, "nowhere.ddj"), Sign(5, 1, "FORD")]);
        using var poor = ZyrWorldMapWindow.Build(new()
        {
            Root = stage.Canvas, Layouts = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia), Text = static key => key == "FORD" ? "The Ford" : key,
        }, new(files))!;
        (poor.State.HasMe, poor.State.MyRegion, poor.State.MyX, poor.State.MyZ) = (true, Names.Regions.Village, 960, 1000);
        foreach (var (name, region, x) in new[] { ("", Names.Regions.Village, 960f), ("Ada", Names.Regions.Village, 960f), ("Lost", 0x7FFF, 1e30f), ("Nowhere", Names.Regions.Village, float.NaN), ("Below", 0x8077, 5f) })
            poor.State.Party.Add(new(name, region, x, 0, 1000));
        poor.Open();
        poor.Tick();
        Assert.Equal(Vale, poor.MapId);
        Assert.Equal(["The Ford"], Texts(poor, "Labels"));

        // Whoever has a name is named, also where somebody without one stands before him.
        Assert.True(poor.FieldPixel(Names.Regions.Village, 960, 1000, out var px, out var py));
        stage.Host.Window.Script.MoveMouse(poor.ScreenOf(px, py));
        stage.Frames();
        poor.Tick();
        Assert.Equal(1, poor.NamesShown);
        Assert.Equal(["Ada"], Texts(poor, "Marks"));

        Assert.False(poor.FieldPixel(0, 5, 5, out _, out _));
        Assert.False(poor.FieldPixel(Names.Regions.Village, float.NaN, 5, out _, out _));
        Assert.Equal("no field point", poor.DebugTapGo(-1e9f, 5));

        static string Sign(int id, int kind, string text) => $"1\t{id}\t{kind}\t{text}\t0\t0\t0\t0\t1\t0\t0\t5\t5\t0\t0\t255\t255\t255\t0\t0\t0\t";
    }

    [Fact]
    public void WithoutItsLayoutThePlayerIsToldWhyThereIsNoMap()
    {
        var empty = Directory.CreateTempSubdirectory("zyr-empty-");
        ClientFiles.Root = empty.FullName;
        var feature = new ZyrWorldMapFeature();
        List<string> told = [];
        feature.Attach(new() { HudRoot = stage.Canvas, Ui = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia), ShowNotice = told.Add }, new());
        feature.Toggle();
        feature.Toggle();
        feature.Tick(0.1f);
        Assert.Equal(2, told.Count);
        Assert.All(told, static notice => Assert.Contains(ZyrWorldMapWindow.ControlFile, notice));
        Assert.False(feature.IsOpen || feature.BeginPointPick(static _ => { }, null) || feature.ShowFieldPlace(Names.Regions.Village, 960, 1000, null));
        feature.Detach();
        empty.Delete();
    }

    /// <summary>What can be read in a layer of the picture.</summary>
    static IEnumerable<string> Texts(ZyrWorldMapWindow map, string layer)
    {
        var texts = new List<PcText>();
        map.Root!.Owner.Find(layer)!.CollectBelow(texts);
        return texts.Where(static text => text.Owner.IsActive).Select(static text => text.Text);
    }

    void StandAt(int region, float x, float z, string? floor = null) =>
        (map.State.HasMe, map.State.MyRegion, map.State.MyX, map.State.MyZ, map.State.FloorText) = (true, region, x, z, floor);

    /// <summary>Presses the middle of the view and moves on.</summary>
    void Touch(int dx, int dy)
    {
        var at = map.Root!.ScreenArea.Center;
        var host = stage.Host.Window.Script;
        host.MouseButton(at, true);
        stage.Frames();
        if (dx != 0)
            host.MoveMouse(at + new System.Numerics.Vector2(dx, dy));
        stage.Frames();
        host.MouseButton(at + new System.Numerics.Vector2(dx, dy), false);
        stage.Frames();
    }

    void Press(int control) => map.Root!.Owner.Find($"#{control}")!.Get<Button>()!.Click();

    bool PressGo()
    {
        if (Find("Button Go here") is not { } button)
            return false;
        button.Click();
        return true;
    }

    Button Find(string name)
    {
        var all = new List<Button>();
        map.Root!.Owner.CollectBelow(all);
        return all.Find(button => button.Owner.Name == name)!;
    }

    sealed class Overlay(Action render) : ZyrWorldMapWindow.IOverlay
    {
        public void Render(ZyrWorldMapWindow map, UiRect layer) => render();

        public void Closed(ZyrWorldMapWindow map)
        {
        }
    }
}
