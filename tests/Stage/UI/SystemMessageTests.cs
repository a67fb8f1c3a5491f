/*
 * Checks the short list of rows on the screen, the panel that keeps more of them, the filters and
 * the warning banner. Write and Add feed both views; the rows read newest first, the panel's
 * bubbles oldest first, and opening the panel hides the rows. Each test has its own temporary data
 * folder, because what the player chooses is stored and read again by the next SystemMessages.
 * Rows and Bubbles turn what is visible into strings to compare.
 */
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
        // Built here and not in an initializer, since a field initializer cannot use another
        // instance field such as the folder.
        stage = new(data: folder);
        messages = new(stage.Canvas, new(1, null));
    }

    public void Dispose()
    {
        // The stage works with the folder as its data, so it is closed before the folder is
        // deleted.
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
        // The verbatim string holds a backslash and an n, which Add treats as a line break. That
        // makes two rows, the later part on top, and with room for two rows "old" is pushed out.
        messages.Add(@"one\ntwo", 0xFFFF0000, Filter.Status);
        Assert.Equal(["Status: two", "Status: one"], Rows());
        messages.SetFilter(Filter.Combat, true);
        messages.Write("a blow", 2);
        Assert.Equal(["Combat: a blow", "Status: two"], Rows());

        // The newest line always has a row.
        messages.Place(weaponRowTop: 400, screenHeight: 600, weaponRowLeft: 200, lowest: 0);
        Assert.Equal(["Combat: a blow"], Rows());
        // The width is the 200 left of the weapon row less 8.
        Assert.Equal((192, 400), (messages.Root.Size.X, messages.Root.AnchoredPosition.Y));
    }

    [Fact]
    public void FoldedLinesStayFolded()
    {
        messages.Write("hello", 0);
        messages.SetLinesHidden(true);
        stage.Wait(0.5f);
        Assert.Empty(Rows());
        // A second instance on the same data starts out folded, so the choice was stored and not
        // just kept in memory.
        Assert.True(new SystemMessages(stage.Canvas, new(1, null)).LinesHidden);
        messages.SetLinesHidden(false);
        // Folding hides the rows but keeps the lines, so "hello" is back without being written
        // again.
        Assert.Equal(["System: hello"], Rows());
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
        // Of 130 lines the last 100 remain, 30 to 129. "first" is older and gone from this tab,
        // yet the status tab still has it, because lines of another kind do not use up its
        // hundred.
        Assert.Equal(("line 30", "line 129", 100), (Bubbles()[0], Bubbles()[^1], Bubbles().Count));
        messages.Panel.SelectTab(SystemPanelRules.Tab.Status);
        Assert.Equal(["first"], Bubbles());

        messages.Panel.SelectTab(SystemPanelRules.Tab.All);
        var scroll = Find("Messages").Get<ScrollView>()!;
        // Away from the end, the player is reading older lines, and new ones must not move them.
        scroll.VerticalPosition = 0.5f;
        stage.Frames();
        var read = Find("Content").Children[50];
        var at = ((UiRect)read.Transform).ScreenArea.Center.Y;
        messages.Write("much longer\nnews", 1);
        stage.Frames();
        // Two lines came in below and the two oldest, 30 and 31, fell out above. The bubble being
        // read may shift by no more than 1 unit.
        Assert.Equal(at, ((UiRect)read.Transform).ScreenArea.Center.Y, 1f);
        Assert.Equal(("line 32", "news"), (Bubbles()[0], Bubbles()[^1]));

        stage.Press(Key.Escape);
        Assert.Equal((false, true), (messages.Panel.IsOpen, messages.Root.Owner.IsActive));
    }

    [Fact]
    public void ABannerBreaksItsTextWhereTheGameSaysSo()
    {
        var banner = NotifyBar.Build(stage.Canvas, new(1, null), NotifyKind.Warning);
        banner.Show(@"The bridge is closed.\nTake the ferry.\n");
        // The break at the end is dropped, so it adds no empty third row to the box.
        Assert.Equal("The bridge is closed.\nTake the ferry.", banner.Owner.GetBelow<PcText>()!.Text);
        Assert.Equal(2 * NotifyWindow.RowHeight, ((UiRect)banner.Owner.Find("Box")!.Transform).Size.Y);
    }

    [Fact]
    public void TheBoxSwitchesWhatIsKept()
    {
        messages.Panel.Open();
        messages.Panel.ShowFiltering(true);
        // The click switches the party filter off, and the line written afterwards is not kept at
        // all.
        Find("Row Party").Get<Button>()!.Click();
        messages.Write("share", 4);
        Assert.Empty(Bubbles());
        Assert.False(messages.Filters.Has(Filter.Party));
    }

    /// <summary>The newest first.</summary>
    List<string> Rows()
    {
        // Frames run first so that the rows have caught up with what was written.
        stage.Frames();
        return [.. Below(messages.Root.Owner).Where(static each => each is { Name: "Row", IsActive: true })
            .Select(static row => $"{row.Find("Tag")!.GetBelow<PcText>()!.Text}: {row.Find("Text")!.GetBelow<PcText>()!.Text}")];
    }

    List<string> Bubbles() => [.. Find("Content").Children.Where(static bubble => bubble.ActiveSelf).Select(static bubble => bubble.Find("Text")!.Get<PcText>()!.Text)];
    /// <summary>
    /// Searches from the canvas, not from the rows' root, as the panel's objects have to be found
    /// too.
    /// </summary>
    SceneObject Find(string name) => Below(stage.Canvas.Owner).First(each => each.Name == name);
    static IEnumerable<SceneObject> Below(SceneObject root) => root.Children.SelectMany(child => Below(child).Prepend(child));
}
