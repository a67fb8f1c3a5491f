/*
 * Checks the HUD's text: the chat with its console lines and its closed form, the notice and
 * warning banners, and the banner of an area. Text goes in through the HUD's own methods, and the
 * tests then read events, labels, sizes and transparency. Banners live by frame time, so long
 * frames of one or three seconds stand in for waiting.
 */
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
        // Nobody is a game master yet, so this first "/gotown" raises nothing; the one expected
        // below comes from the loop. A lone "~", "/ban Wren", "/unknown" and plain talk don't
        // reach the console either.
        chat.Submit("/gotown");
        chat.IsGm = static () => true;
        foreach (var line in (string[])["/gotown", "~Hear me!", "~", "/ban Wren", "/unknown", "hello"])
            chat.Submit(line);
        Assert.Equal(["/gotown", "~Hear me!"], commands);
    }

    [Fact]
    public void OfTheClosedChatOnlyItsWordsTakeClicks()
    {
        using var stage = new HudStage();
        stage.Hud.Chat!.Add(ChatType.All, "Wren:hello", 0xFFFFFFFF);
        var panel = stage.Hud.ChatPanel!;
        panel.Tick();
        // Whoever stands before the player's feet is seen there, and is to be struck.
        var area = panel.CompactRoot.ScreenArea;
        // The point lies inside the closed chat, 20 in from the right and 10 up from the bottom,
        // yet nothing there takes the click.
        Assert.Null(UiInput.TopAt(new(area.Right - 20, area.Bottom + 10)));
        List<PcText> texts = [];
        panel.CompactRoot.Owner.CollectBelow(texts);
        stage.Tap(texts.Single(static text => text.Text == "Wren:hello").Rect);
        Assert.True(panel.IsOpen);
    }

    [Fact]
    public void ABannerShowsItsNewestLineAndFades()
    {
        using var stage = new HudStage();
        var (notice, warning) = (stage.Hud.Root.Find("Notice window")!, stage.Hud.Root.Find("Warning window")!);
        // An empty text must not open the banner.
        stage.Hud.ShowNotify((NotifyKind)5, "");
        Assert.False(warning.IsActive);
        stage.Hud.ShowNotify((NotifyKind)5, "The gate\nis shut");
        stage.Hud.ShowNotify(NotifyKind.Notice, "The gate is shut");
        var (box, low) = ((UiRect)warning.Find("Box")!.Transform, (UiRect)notice.Find("Box")!.Transform);
        // Of the two lines only one is shown: the box keeps the 35 of a single line and is
        // narrower than the notice, which holds the whole sentence.
        Assert.Equal((35, true, false), (box.Size.Y, low.Size.X > box.Size.X, low.ScreenArea.Overlap(box.ScreenArea).Height > 0));
        stage.Host.Frame(3);
        stage.Host.Frame(3);
        // Six seconds after it was shown the warning has faded to about half.
        Assert.Equal(127f / 255, warning.Find("Box")!.Find("Edges")!.Get<GroupAlpha>()!.Alpha, 2);
        // Showing it again starts its time anew. Three seconds on, the notice is nine seconds old
        // and gone, while the warning stays until its own nine seconds are over.
        stage.Hud.ShowWarning("Again");
        stage.Host.Frame(3);
        Assert.Equal((true, false), (warning.IsActive, notice.IsActive));
        stage.Host.Frame(3);
        stage.Host.Frame(3);
        Assert.False(warning.IsActive);
    }

    [Fact]
    public void ALongNoticeIsBrokenAndLeavesTheOthersReadable()
    {
        using var stage = new HudStage();
        stage.Hud.ShowWarning("The gate is shut");
        // Twenty times 32 characters make 640, too long for one line on the 1280 wide screen, so
        // the box has to grow higher than 35 and still keep off both edges.
        stage.Hud.ShowNotify(NotifyKind.Notice, string.Concat(Enumerable.Repeat("The ferry waits for the miller. ", 20)));
        stage.Frames(2);
        var (notice, warning) = (Box("Notice window"), Box("Warning window"));
        Assert.True(notice is { Left: > 0, Right: < 1280, Height: > 35 });
        Assert.False(warning.Overlap(notice) is { Width: > 0, Height: > 0 });

        Area Box(string bar) => ((UiRect)stage.Hud.Root.Find(bar)!.Find("Box")!.Transform).ScreenArea;
    }

    [Fact]
    public void AnAreasBannerComesAndGoes()
    {
        using var stage = new HudStage();
        var view = RegionBannerView.Build((UiRect)stage.Hud.Root.Transform, ZyrHud.SharedRegistry, ZyrHud.Scale);
        stage.Frames();
        Assert.False(view.Owner.IsActive);
        view.Show(new("Reedham", "A village by the lake", "Level 1 to 5"));
        stage.Host.Frame(1);
        List<Label> lines = [];
        view.Owner.CollectBelow(lines);
        // Sorted before comparing, so the order of the labels in the tree doesn't matter.
        Assert.Equal(["A village by the lake", "Level 1 to 5", "Reedham"], lines.Select(static line => line.Text).Order());
        Assert.Equal(1f, view.Owner.Get<GroupAlpha>()!.Alpha);
    }
}
