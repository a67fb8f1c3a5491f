using System.Text;

namespace ZyrMobile.Tests.Stage.UI;

[Collection("engine")]
public sealed class BuilderTests
{
    [Fact]
    public void ControlsAreFoundByNameAndNumber()
    {
        using var stage = new KitStage();
        var registry = Layouts(("iftest.txt", """
            #section : Create
            [GDR_OK, 7, CIFStatic, 0, 0, {10, 20, 100, 30}, {0, 0, 0, 0}, 0, "KEY", 0, 0, 0, 255, 1, 2, 3, ""]
            [gdr_ok, 8, CIFStatic, 0, 0, {200, 0, 100, 200}, {0, 0, 0, 0}, 64, "", 0, 0, 0, 255, 1, 2, 3, ""]
            [GDR_BOX, 9, CIFTESTPART, 0, 0, {50, 50, 20, 20}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 1, 2, 3, ""]
            [GDR_TYPE, 10, CIFEdit, 0, 0, {0, 0, 20, 20}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 1, 2, 3, ""]
            """), ("iftestpart.txt", """
            #section : Create
            [GDR_OK, 7, CIFStatic, 0, 0, {0, 0, 10, 10}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 1, 2, 3, ""]
            [GDR_INNER, 70, CIFButton, 0, 0, {0, 0, 10, 10}, {0, 0, 0, 0}, 0, "KEY", 0, 0, 0, 255, 1, 2, 3, ""]
            """));
        var window = PcLayoutBuilder.Build(stage.Canvas, registry, "iftest.txt", "create", static key => key == "KEY" ? "Words" : key, 1.25f);

        Assert.Equal(("iftest", new Vector2(375, 250)), (window.Root.Owner.Name, window.Root.Size));
        Assert.Equal("Words", window.Text("gdr_OK")!.Text);
        Assert.Equal(new Vector4(1, 2, 3, 255) / 255, window.Text("GDR_OK")!.Color);
        Assert.Same(window["GDR_OK"], window.ById[7]);
        Assert.False(window.ById[8].Owner.ActiveSelf);
        Assert.Equal(("Words", false), (window.Button("GDR_INNER")!.Owner.GetBelow<PcText>()!.Text, window.ById.ContainsKey(70)));
        Assert.Null(window["GDR_NONE"]);

        window.SetText("GDR_TYPE", "typed");
        window.SetText("GDR_INNER", null);
        window.SetText("GDR_NONE", "lost");
        Assert.Equal(("typed", ""), (window.Edit("GDR_TYPE")!.Text, window.Text("GDR_INNER")!.Text));
        window.MoveTo(10, 20);
        Assert.Equal(new Vector2(12, -25), window.Root.AnchoredPosition);
        window["GDR_OK"]!.Owner.Destroy();
        Assert.Null(window.Text("GDR_OK"));
    }

    [Fact]
    public void EveryClassGetsItsOwnKindOfControl()
    {
        using var stage = new KitStage(pictures: new() { ["set_mid.ddj"] = KitStage.Picture(4, 20), ["set_left_up.ddj"] = KitStage.Picture(4, 4) });
        string[] kinds = ["CIFEdit", "CIFEInputChatBox", "CIFTextBox", "CIFListCtrl", "CIFVerticalScroll", "CIFScrollManager", "CIFHScroll_Option",
            "CIFHorizontalScroll", "CIFSliderCtrl", "CIFCheckBox", "CIFRadioButton", "CIFSpinButtonCtrl", "CIFSpin_Option", "CIFComboBox", "CIFButton"];
        var rows = kinds.Select((kind, i) => $"[{kind}, {i + 1}, {kind}, 0, 0, {{0, {i * 30}, 200, 100}}, {{0, 0, 0, 0}}, 0, \"KEY\", 0, 0, 0, 255, 1, 2, 3, \"\"]")
            .Append("[BAR, 50, CIFBarWnd, 0, 0, {0, 0, 90, 20}, {0, 0, 0, 0}, 0, \"KEY\", 0, 0, 0, 255, 1, 2, 3, \"set_\"]")
            .Append("[FRAME, 51, CIFButton, 0, 0, {0, 0, 90, 20}, {0, 0, 0, 0}, 0, \"KEY\", 0, 0, 0, 255, 1, 2, 3, \"set_\"]");
        var window = Build(stage, "#section : Create\n" + string.Join('\n', rows));

        Assert.Equal((256, 100), (window.Edit("CIFEdit")!.Limit, window.Edit("CIFEInputChatBox")!.Limit));
        Assert.All(kinds[2..4], kind => Assert.Equal("Words", window.TextList(kind)!.LineText(0)));
        Assert.All(kinds[4..9], kind => Assert.NotNull(window.Scroll(kind)));
        Assert.Equal("GDR_VSCROLL", window.Scroll("CIFScrollManager")!.Owner.Name);
        Assert.NotNull(window.Check("CIFCheckBox"));
        Assert.Equal("Words", window.Check("CIFRadioButton")!.Label!.Text);
        Assert.All(kinds[11..13], kind => Assert.NotNull(window.Spin(kind)));
        Assert.NotNull(window.Combo("CIFComboBox"));
        Assert.NotNull(window.ButtonById(15));
        Assert.Contains(window["BAR"]!.Owner.Children, static piece => piece.Name == "Bar mid");
        Assert.Null(window.Button("FRAME"));
    }

    [Fact]
    public void WhatCannotBeBuiltIsNamedAndTheRestStands()
    {
        using var stage = new KitStage();
        var lines = new List<string>();
        void Hear(LogLevel level, string line, Exception? cause) => lines.Add(line);
        Log.Written += Hear;
        var registry = Layouts(("iftest.txt", """
            #section : Create
            [BEFORE, 1, CIFStatic, 0, 0, {0, 0, 10, 10}, {0, 0, 0, 0}, 0, "KEY", 0, 0, 0, 255, 1, 2, 3, ""]
            [HUGE, 2, CIFTextBox, 0, 0, {0, 0, 10, 2000000000}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 1, 2, 3, ""]
            [NOPICTURE, 3, CIFStatic, 0, 0, {0, 0, 0, 0}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 1, 2, 3, "none.ddj"]
            [STRANGE, 4, CIFNOBODYKNOWS, 0, 0, {0, 0, 20, 10}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 1, 2, 3, ""]
            [SELF, 5, CIFSELF, 0, 0, {0, 0, 20, 10}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 1, 2, 3, ""]
            [AFTER, 6, CIFStatic, 0, 0, {0, 0, 20, 20}, {0, 0, 0, 0}, 0, "KEY", 0, 0, 0, 255, 1, 2, 3, ""]
            """), ("ifself.txt", "#section : Create\n" + string.Join('\n', Enumerable.Range(0, 100).Select(static i =>
                $"[SELF{i}, {i}, CIFSELF, 0, 0, {{0, 0, 20, 10}}, {{0, 0, 0, 0}}, 0, \"\", 0, 0, 0, 255, 1, 2, 3, \"\"]"))));
        PcWindow window;
        try
        {
            window = PcLayoutBuilder.Build(stage.Canvas, registry, "iftest.txt", "Create", static _ => "Words", 1);
        }
        finally
        {
            Log.Written -= Hear;
        }
        Assert.Equal(("Words", "Words"), (window.Text("BEFORE")!.Text, window.Text("AFTER")!.Text));
        Assert.Equal((null, new Vector2(20)), (window["HUGE"], window.Root.Size));
        foreach (var name in (string[])["HUGE", "NOPICTURE", "STRANGE"])
            Assert.Single(lines, line => line.Contains($"layout control {name} ("));
        // Controls that hold themselves must end, and must not fill the log.
        Assert.Single(lines, static line => line.Contains("SELF"));
        Assert.Empty(PcLayoutBuilder.Build(stage.Canvas, registry, "ifnone.txt", "Create", null, 1).Controls);
    }

    [Fact]
    public void ControlFilesPlaceTheirRecordsInOneSpace()
    {
        using var stage = new KitStage();
        Ui2dtControl Record(int id, int parent, int x, int y, Ui2dtKind kind = Ui2dtKind.Static, string text = "") =>
            new() { Id = id, ParentId = parent, X = x, Y = y, Width = 40, Height = 20, KindCode = (int)kind, TextKey = text, TextColor = 0x102030 };
        var window = PcLayoutBuilder.BuildNif(stage.Canvas,
        [
            new() { Class = "Menu", Id = 1, X = 100, Y = 100, Width = 400, Height = 300 },
            Record(3, 1, 110, 120), Record(5, 1, 150, 120), Record(5, 3, 120, 125, Ui2dtKind.Button, "KEY"),
            Record(6, 3, 130, 130, Ui2dtKind.Edit), Record(7, 7, 101, 102), Record(8, 9, 103, 104), Record(9, 3, 111, 122),
            new() { Id = 10, Width = int.MaxValue, Height = 1 }, Record(11, 10, 105, 106),
        ], static _ => "Words", 1);

        Assert.Equal(("Menu", new Vector2(400, 300)), (window.Root.Owner.Name, window.Root.Size));
        Assert.Equal(new Vector2(10, -5), window["#3/#5"]!.AnchoredPosition);
        Assert.NotSame(window["#5"], window["#3/#5"]);
        Assert.Same(window["#5"], window.ById[5]);
        Assert.Same(window["#6"], window["#3/#6"]);
        Assert.Equal("Words", window.Text("#3/#5")!.Text);
        Assert.Equal(new Vector4(0x10, 0x20, 0x30, 255) / 255, window.Text("#3")!.Color);
        Assert.NotNull(window.Button("#3/#5")!.Owner.Get<PcNifButton>());
        Assert.NotNull(window.Edit("#6"));
        // Those whose parent is none, comes later or can't be built stand in the window itself.
        foreach (var (id, at) in ((int, Vector2)[])[(7, new(1, -2)), (8, new(3, -4)), (11, new(5, -6))])
            Assert.Equal((window.Root, at), (window.ById[id].ParentRect, window.ById[id].AnchoredPosition));
        Assert.Equal("nif", PcLayoutBuilder.BuildNif(stage.Canvas, [], null, 1).Root.Owner.Name);
    }

    [Theory]
    [InlineData(37, true, true)]
    [InlineData(38, true, false)]
    [InlineData(37, false, false)]
    public void APictureEndsWhereItsNeighbourBegins(int neighbourY, bool isOwnHeight, bool isJoined)
    {
        using var stage = new KitStage(pictures: new() { ["edge.ddj"] = KitStage.Picture(40, 30, (0, 0, 40, 27)), ["plain.ddj"] = KitStage.Picture(40, 20) });
        // Scaled by a half more, the neighbour's edge lies between units.
        var scale = 1.5f;
        var window = Build(stage, $$"""
            #section : Create
            [BELOW, 1, CIFStatic, 0, 0, {10, {{neighbourY}}, 40, 20}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 1, 2, 3, "plain.ddj"]
            [ABOVE, 2, CIFStatic, 0, 0, {10, 10, 40, {{(isOwnHeight ? 30 : 31)}}}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 1, 2, 3, "edge.ddj"]
            """, scale);
        stage.Frames();
        var (above, below) = (window["ABOVE"]!, window["BELOW"]!);
        var mesh = new UiMesh();
        var picture = above.Owner.Get<Picture>()!;
        mesh.Add(picture.SnappedArea, Area.One, 0);
        above.Owner.Get<PcDrawnRows>()?.ChangeMesh(mesh);

        Assert.Equal(isJoined ? "edge.ddj#drawn3,0,0,0" : "edge.ddj", picture.Texture!.Name);
        var bottom = above.ToScreen(mesh.Vertices[0].Position).Y;
        Assert.Equal(isJoined, bottom == below.ScreenArea.Top);
        if (!isJoined)
            return;
        // Stretched afterwards, the picture fills its control again.
        above.Size = new(60, 100);
        mesh.Clear();
        mesh.Add(picture.SnappedArea, Area.One, 0);
        above.Owner.Get<PcDrawnRows>()!.ChangeMesh(mesh);
        Assert.Equal(picture.SnappedArea.Bottom, mesh.Vertices[0].Position.Y);
    }

    [Fact]
    public void ButtonsAndLaterSectionsAreJoinedToo()
    {
        using var stage = new KitStage(pictures: new()
        {
            ["b.ddj"] = KitStage.Picture(20, 20, (2, 0, 20, 18)), ["b_focus.ddj"] = KitStage.Picture(20, 20, (2, 0, 20, 17)),
            ["b_press.ddj"] = KitStage.Picture(20, 20),
        });
        var registry = Layouts(("iftest.txt", """
            #section : One
            [BUTTON, 1, CIFButton, 0, 0, {20, 0, 20, 20}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 1, 2, 3, "b.ddj"]
            [BELOW, 2, CIFStatic, 0, 0, {20, 18, 20, 20}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 1, 2, 3, ""]
            #section : Two
            [BESIDE, 3, CIFStatic, 0, 0, {2, 0, 20, 20}, {0, 0, 0, 0}, 0, "", 0, 0, 0, 255, 1, 2, 3, ""]
            """));
        var window = PcLayoutBuilder.Build(stage.Canvas, registry, "iftest.txt", "One", null, 1);
        var (button, picture) = (window.Button("BUTTON")!, window.Get<SpritePicture>("BUTTON")!);
        Assert.Equal("b.ddj#drawn2,0,0,0", picture.Sprite!.Texture.Name);
        PcLayoutBuilder.Build(stage.Canvas, registry, "iftest.txt", "Two", null, 1);
        Assert.Equal("b.ddj#drawn2,0,0,2", picture.Sprite!.Texture.Name);
        var states = button.StateSprites;
        Assert.Equal(("b_focus.ddj#drawn2,0,0,2", "b_press.ddj"), (states.Highlighted!.Texture.Name, states.Pressed!.Texture.Name));
    }

    [Fact]
    public void FramedWindowsAreMovedAndClosedByTheirTop()
    {
        using var stage = new KitStage();
        var window = PcLayoutBuilder.MainFrame(stage.Canvas, "Window", null, 300, 200, "Title", 1);
        var closed = 0;
        window.Button("Close")!.Clicked += () => closed++;
        stage.Tap(274 - 9, 26 + 9);
        Assert.Equal(1, closed);
        stage.Down(100, 20);
        stage.Move(150, 60);
        stage.Move(200, 70);
        stage.Up(200, 70);
        Assert.Equal(new Vector2(100, -50), window.Root.AnchoredPosition);

        var touch = PcLayoutBuilder.CloseTouch(window["Close"], 1)!;
        Assert.Same(touch, PcLayoutBuilder.CloseTouch(window["Close"], 1));
        // The window's top edge is 10 pixels above the button.
        Assert.Equal((new Vector2(-10), new Vector2(10)), (touch.OffsetMin, touch.OffsetMax));

        var content = PcLayoutBuilder.Place(window.Root, "Content", 0, 0, 10, 10, 1);
        PcLayoutBuilder.OverFrame(window, content);
        var title = window["Title"]!.Owner.Index;
        Assert.Equal(title - 1, content.Owner.Index);
        PcLayoutBuilder.OverFrame(window, content);
        Assert.Equal(title - 1, content.Owner.Index);

        var cells = PcLayoutBuilder.Grid(window.Root, "Cell", 5, 6, 40, 40, 10, 10, 12, 13, 1);
        Assert.Equal((1024, "Cell 1023", new Vector2(5 + 23 * 12, -(6 + 25 * 13))), (cells.Length, cells[^1].Owner.Name, cells[^1].AnchoredPosition));
    }

    static PcWindow Build(KitStage stage, string layout, float scale = 1) =>
        PcLayoutBuilder.Build(stage.Canvas, Layouts(("iftest.txt", layout)), "iftest.txt", "Create", static _ => "Words", scale);

    static InterfaceRegistry Layouts(params (string File, string Text)[] files) => new(path =>
        files.FirstOrDefault(file => path.EndsWith(@"\" + file.File, StringComparison.OrdinalIgnoreCase)).Text is { } text ? Encoding.Latin1.GetBytes(text) : null);
}
