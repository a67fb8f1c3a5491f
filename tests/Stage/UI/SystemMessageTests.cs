using Filter = ZyrMobile.Data.SystemMessageRules.Filter;

namespace ZyrMobile.Tests.Stage.UI;

/// <summary>Lines that tell the player what happened.</summary>
[Collection("engine")]
public sealed class SystemMessageTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory().FullName;
    readonly KitStage stage;
    readonly SystemMessages messages;

    public SystemMessageTests()
    {
        stage = new(data: folder);
        messages = new(stage.Canvas, new(1, null));
    }

    public void Dispose()
    {
        stage.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void TheNewestWantedLinesStandAboveTheWeapons()
    {
        Assert.Empty(Rows());
        messages.Write("a blow", 2);
        messages.Write("nothing", 8);
        messages.Write("", 0);
        messages.Write("old", 0);
        messages.Add(@"one\ntwo", 0xFFFF0000, Filter.Status);
        Assert.Equal(["Status: two", "Status: one"], Rows());
        messages.SetFilter(Filter.Combat, true);
        messages.Write("a blow", 2);
        Assert.Equal(["Combat: a blow", "Status: two"], Rows());

        // The newest line always has a row.
        messages.Place(weaponRowTop: 400, screenHeight: 600, weaponRowLeft: 200, lowest: 0);
        Assert.Equal(["Combat: a blow"], Rows());
        Assert.Equal(400, messages.Root.AnchoredPosition.Y);
        Assert.InRange(messages.Root.Size.X, 1, 192);
    }

    [Fact]
    public void ALineThatAnotherOneFollowsStaysWhole()
    {
        messages.Place(weaponRowTop: 330, screenHeight: 600, weaponRowLeft: 200, lowest: 0);
        messages.Write("The connection to the server was lost.", 0);
        messages.Write("You are here again.", 0);
        stage.Wait(20);
        Assert.Equal(["System: You are here again.", "System: The connection to the server was lost."], Rows());
    }

    [Fact]
    public void FoldedLinesStayFolded()
    {
        messages.Write("hello", 0);
        messages.SetLinesHidden(true);
        stage.Wait(0.5f);
        Assert.Empty(Rows());
        Assert.True(new SystemMessages(stage.Canvas, new(1, null)).LinesHidden);
        messages.SetLinesHidden(false);
        Assert.Equal(["System: hello"], Rows());
    }

    [Fact]
    public void NewLinesComeBeforeAWindowUnlessTheyAreFolded()
    {
        // A question has its box in the middle, though it keeps touches off the whole screen.
        using var question = new ZyrMessageBox(stage.Canvas, null, null, 1);
        question.Ask("Sell it?", null, null, null);
        Assert.False(IsBefore("hello"));
        stage.Place("Bag", 900, 300, 380, 420).Owner.Add<Cover>();
        Assert.True(IsBefore("welcome"));
        messages.SetLinesHidden(true);
        Assert.False(IsBefore(""));
        Assert.False(IsBefore("unseen"));
        messages.SetLinesHidden(false);
        Assert.False(IsBefore("a hint", SystemLineKind.Notice));
        Assert.True(IsBefore("news"));

        bool IsBefore(string told, byte kind = SystemLineKind.Plain)
        {
            messages.Write(told, kind);
            stage.Frames(2);
            return messages.Root.Owner.Find("Ground") is { IsActive: true };
        }
    }

    [Fact]
    public void ThePanelKeepsAHundredLinesOfEachKindAndWhatOneReads()
    {
        messages.Write("first", 3);
        for (var i = 0; i < 130; i++)
            messages.Write($"line {i}", 1);
        messages.Panel.Open();
        messages.Panel.Relayout(1280);
        Assert.False(messages.Root.Owner.IsActive);
        Assert.Equal(("line 30", "line 129", 100), (Bubbles()[0], Bubbles()[^1], Bubbles().Count));
        messages.Panel.SelectTab(SystemPanelRules.Tab.Status);
        Assert.Equal(["first"], Bubbles());

        messages.Panel.SelectTab(SystemPanelRules.Tab.All);
        var scroll = Find("Messages").Get<ScrollView>()!;
        scroll.VerticalPosition = 0.5f;
        stage.Frames();
        var read = Find("Content").Children[50];
        var at = ((UiRect)read.Transform).ScreenArea.Center.Y;
        messages.Write("much longer\nnews", 1);
        stage.Frames();
        Assert.Equal(at, ((UiRect)read.Transform).ScreenArea.Center.Y, 1f);
        Assert.Equal(("line 32", "news"), (Bubbles()[0], Bubbles()[^1]));

        stage.Press(Key.Escape);
        Assert.Equal((false, true), (messages.Panel.IsOpen, messages.Root.Owner.IsActive));
    }

    [Fact]
    public void ABannerLeavesAnOpenPanelReadable()
    {
        var banner = NotifyBar.Build(stage.Canvas, new(1, null), NotifyKind.Notice);
        banner.Show("The fair begins");
        Assert.Equal(640, Middle());
        messages.Panel.Open();
        messages.Panel.Relayout(1280);
        banner.Show("The fair is over");
        Assert.InRange(Middle(), 1, 639);
        Assert.True(banner.Owner.Index < Find("System panel").Index);

        float Middle()
        {
            stage.Frames();
            return ((UiRect)banner.Owner.Find("Box")!.Transform).ScreenArea.Center.X;
        }
    }

    [Fact]
    public void ABannerComesBeforeAWindowThatOpensOverIt()
    {
        var banner = NotifyBar.Build(stage.Canvas, new(1, null), NotifyKind.Notice);
        banner.Show("The fair begins");
        var bag = stage.Place("Bag", 400, 0, 480, 420).Owner;
        bag.Add<Cover>();
        Assert.True(banner.Owner.Index < bag.Index);
        stage.Frames(2);
        Assert.True(banner.Owner.Index > bag.Index);
    }

    /// <param name="top">With less than a line above it and below, the banner has to stand at its side.</param>
    [Theory]
    [InlineData(80)]
    [InlineData(20)]
    public void ABannerFindsRoomBesideAWindowThatOpensAndEndsWhereThePlayerLeaves(int top)
    {
        var banner = NotifyBar.Build(stage.Canvas, new(1.25f, null), NotifyKind.Notice);
        banner.Show("You have woken the Digger. He hits hard. Beat him, and his treasure is yours.");
        stage.Frames(2);
        var talk = stage.Place("Talk", 400, top, 480, 720 - 2 * top);
        talk.Owner.Add<Cover>();
        stage.Frames(3);
        var covered = ((UiRect)banner.Owner.Find("Box")!.Transform).ScreenArea.Overlap(talk.ScreenArea);
        Assert.False(covered is { Width: > 0, Height: > 0 });

        banner.Show("The gate takes you home.");
        banner.LeaveBehind();
        Assert.True(banner.Owner.IsActive);
        stage.Wait(2);
        banner.LeaveBehind();
        Assert.False(banner.Owner.IsActive);
    }

    [Fact]
    public void ABannerOverAWindowEndsInsteadOfFading()
    {
        var banner = NotifyBar.Build(stage.Canvas, new(1, null), NotifyKind.Notice);
        banner.Show("The fair begins");
        stage.Place("Map", 0, 0, 1280, 720).Owner.Add<Cover>();
        stage.Wait(4);
        Assert.True(banner.Owner.IsActive);
        stage.Wait(2);
        Assert.False(banner.Owner.IsActive);
    }

    [Fact]
    public void ABannerBreaksItsTextWhereTheGameSaysSo()
    {
        var banner = NotifyBar.Build(stage.Canvas, new(1, null), NotifyKind.Warning);
        banner.Show(@"The bridge is closed.\nTake the ferry.\n");
        Assert.Equal("The bridge is closed.\nTake the ferry.", banner.Owner.GetBelow<PcText>()!.Text);
        Assert.Equal(2 * NotifyWindow.RowHeight, ((UiRect)banner.Owner.Find("Box")!.Transform).Size.Y);
    }

    [Fact]
    public void TheBoxSwitchesWhatIsKept()
    {
        messages.Panel.Open();
        messages.Panel.ShowFiltering(true);
        Find("Row Party").Get<Button>()!.Click();
        messages.Write("share", 4);
        Assert.Empty(Bubbles());
        Assert.False(messages.Filters.Has(Filter.Party));
    }

    [Theory]
    [InlineData(1000)]
    [InlineData(1020)]
    [InlineData(1040)]
    public void LinesAtAWindowsEdgeStandStill(int right)
    {
        var space = ScreenSpace.Of(stage.Canvas);
        messages.Claim(space);
        space.Claim(ScreenPlace.Attack, stage.Place("Skills", 820, 420, 460, 300));
        space.Claim(ScreenPlace.Minimap, stage.Place("Map", 1000, 0, 280, 100));
        messages.Place(weaponRowTop: 300, screenHeight: 720, weaponRowLeft: 300, lowest: 300);
        stage.Place("Quests", 300, 130, right - 300, 440).Owner.Add<Cover>();
        foreach (var told in new[] { "You gain 20 skill experience.", "The innkeeper keeps for you what you don't want to carry.", "You gain 338 gold." })
        {
            messages.Write(told, 0);
            stage.Frames(6);
            var (rows, place) = (Rows(), messages.Root.ScreenArea);
            for (var i = 0; i < 3; i++)
                Assert.Equal((string.Join('|', rows), place), (string.Join('|', Rows()), messages.Root.ScreenArea));
        }
    }

    /// <summary>The newest first.</summary>
    List<string> Rows()
    {
        stage.Frames();
        return [.. Below(messages.Root.Owner).Where(static each => each is { Name: "Row", IsActive: true })
            .Select(static row => $"{row.Find("Tag")!.GetBelow<PcText>()!.Text}: {row.Find("Text")!.GetBelow<PcText>()!.Text}")];
    }

    List<string> Bubbles() => [.. Find("Content").Children.Where(static bubble => bubble.ActiveSelf).Select(static bubble => bubble.Find("Text")!.Get<PcText>()!.Text)];
    SceneObject Find(string name) => Below(stage.Canvas.Owner).First(each => each.Name == name);
    static IEnumerable<SceneObject> Below(SceneObject root) => root.Children.SelectMany(child => Below(child).Prepend(child));

    sealed class Cover : OpenWindow;
}
