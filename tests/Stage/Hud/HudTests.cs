namespace ZyrMobile.Tests.Stage.Hud;

[Collection("engine")]
public sealed class HudTests
{
    [Fact]
    public void OnPhonesGameMastersTypeIntoTheChat()
    {
        using var stage = new HudStage(phone: true);
        var chat = stage.Hud.Chat!;
        List<string> commands = [];
        chat.ConsoleLine += commands.Add;
        chat.Submit("/gotown");
        chat.IsGm = static () => true;
        foreach (var line in (string[])["/gotown", "~Hear me!", "~", "/ban Wren", "/unknown", "hello"])
            chat.Submit(line);
        Assert.Equal(["/gotown", "~Hear me!"], commands);
    }

    [Fact]
    public void ABannerShowsItsNewestLineAndFades()
    {
        using var stage = new HudStage();
        var (notice, warning) = (stage.Hud.Root.Find("Notice window")!, stage.Hud.Root.Find("Warning window")!);
        stage.Hud.ShowNotify((NotifyKind)5, "");
        Assert.False(warning.IsActive);
        stage.Hud.ShowNotify((NotifyKind)5, "The gate\nis shut");
        stage.Hud.ShowNotify(NotifyKind.Notice, "The gate is shut");
        var (box, low) = ((UiRect)warning.Find("Box")!.Transform, (UiRect)notice.Find("Box")!.Transform);
        Assert.Equal((35, true, false), (box.Size.Y, low.Size.X > box.Size.X, low.ScreenArea.Overlap(box.ScreenArea).Height > 0));
        stage.Host.Frame(3);
        stage.Host.Frame(3);
        Assert.Equal(127f / 255, warning.Find("Box")!.Find("Edges")!.Get<GroupAlpha>()!.Alpha, 2);
        stage.Hud.ShowWarning("Again");
        stage.Host.Frame(3);
        Assert.Equal((true, false), (warning.IsActive, notice.IsActive));
        stage.Host.Frame(3);
        stage.Host.Frame(3);
        Assert.False(warning.IsActive);
    }

    [Fact]
    public void ALongNoticeIsBrokenAndPushesTheOthersDown()
    {
        using var stage = new HudStage();
        stage.Hud.ShowWarning("The gate is shut");
        stage.Hud.ShowNotify(NotifyKind.Notice, string.Concat(Enumerable.Repeat("The ferry waits for the miller. ", 10)));
        stage.Frames(2);
        var (notice, warning) = (Box("Notice window"), Box("Warning window"));
        Assert.True(notice is { Left: > 0, Right: < 1280, Height: > 35 });
        Assert.True(warning.Top < notice.Bottom);

        Area Box(string bar) => ((UiRect)stage.Hud.Root.Find(bar)!.Find("Box")!.Transform).ScreenArea;
    }

    [Fact]
    public void ALongLineOfChatGoesOnInTheNextRowAndTellsWhereItIsCut()
    {
        using var stage = new HudStage(1024, 600);
        var said = string.Concat(Enumerable.Repeat("the wolves are not far 🐺 ", 9));
        stage.Hud.AddChat(ChatType.All, "Tansy", said);
        stage.Hud.AddChat(ChatType.All, "Tansy", "Well");
        stage.Hud.Tick();
        stage.Frames();
        List<Label> labels = [];
        stage.Hud.Root.Find("Compact chat")!.CollectBelow(labels);
        labels.RemoveAll(static label => !label.Owner.IsActive || label.Text == "All");
        var (whole, rows) = (labels[0], labels[1..].Select(static label => label.Text).Reverse().ToArray());
        Assert.Equal(("Tansy:Well", 3), (whole.Text, rows.Length));
        Assert.All(labels, static label => Assert.True(label.PreferredWidth <= label.Rect.Size.X));
        Assert.True(rows[0].Length > 30 && rows[^1].EndsWith('…') && $"Tansy:{said}".StartsWith(string.Join(' ', rows).TrimEnd('…'), StringComparison.Ordinal));

        // What lies behind the free end of a row can be clicked.
        var row = whole.Rect.ScreenArea;
        Assert.NotNull(UiInput.TopAt(new(row.Left + 2, row.Center.Y)));
        Assert.Null(UiInput.TopAt(new(row.Right - 2, row.Center.Y)));

        // A window over its middle leaves no half of it.
        var layer = (UiRect)stage.Hud.Root.Transform;
        var middle = labels[2].Rect.AreaIn(layer);
        var window = ZyrUi.Rect(layer, "Window");
        window.Hang(default, middle.Min - layer.Area.Min, middle.Size);
        window.Owner.Add<Cover>();
        stage.Hud.Tick();
        Assert.Equal([true, false, false, false], labels.Select(static label => label.Owner.IsActive));
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1366, 768)]
    [InlineData(1920, 1080)]
    public void AHintKeepsItsLastWordBesideAQuest(int width, int height)
    {
        const string hint = "Wolves are easier for two. Choose a player and ask him along. P shows your party, where you can also leave it.";
        using var stage = new HudStage(width, height);
        var layer = (UiRect)stage.Hud.Root.Transform;
        var unit = layer.Size.Y / 768;
        var quest = ZyrUi.Rect(layer, "Quest");
        quest.Hang(Vector2.One, new Vector2(-8, -285) * unit, new Vector2(340, 58) * unit);
        using var place = stage.Hud.Space.Claim(ScreenPlace.Quests, quest);
        stage.Hud.SystemLog!.Write("You gain 180 experience.", SystemLineKind.Plain);
        stage.Frames(10);
        stage.Hud.SystemLog.Write(hint, SystemLineKind.Notice);
        stage.Frames(10);
        List<Label> labels = [];
        stage.Hud.SystemLog.Root.Owner.CollectBelow(labels);
        Assert.Contains(hint, labels.Where(static label => label.Owner.IsActive).Select(static label => label.Text));
    }

    [Fact]
    public void AnAreasBannerComesAndGoes()
    {
        using var stage = new HudStage();
        var view = RegionBannerView.Build((UiRect)stage.Hud.Root.Transform, ZyrHud.SharedRegistry, ZyrHud.Scale);
        stage.Frames();
        Assert.False(view.Owner.IsActive);
        var layer = (UiRect)stage.Hud.Root.Transform;
        var window = ZyrUi.Rect(layer, "Window");
        window.Hang(default, default, layer.Size - new Vector2(2, 0));
        window.Owner.Add<Cover>();
        view.Show(new("Reedham", "A village by the lake", "Level 1 to 5"));
        for (var second = 0; second < 5; second++)
            stage.Host.Frame(1);
        Assert.Equal(0f, view.Owner.Get<GroupAlpha>()!.Alpha);
        window.Owner.Destroy();
        stage.Frames(2);
        stage.Host.Frame(1);
        List<Label> lines = [];
        view.Owner.CollectBelow(lines);
        Assert.Equal(["A village by the lake", "Level 1 to 5", "Reedham"], lines.Select(static line => line.Text).Order());
        Assert.Equal(1f, view.Owner.Get<GroupAlpha>()!.Alpha);
    }

    sealed class Cover : OpenWindow;
}
