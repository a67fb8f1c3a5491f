namespace ZyrMobile.Tests.Stage.UI;

[Collection("engine")]
public sealed class TextListTests
{
    [Fact]
    public void LinesWrapTrimAndFollowTheBottom()
    {
        using var stage = new KitStage();
        var list = PcTextList.Create(stage.Place("list", 100, 100, 200, 100), 0, Alignment.MiddleLeft, 1, 20)!;
        list.FollowBottom = list.IndentAfterBreak = true;
        list.AddLine(@"one\ntwo");
        list.AddLine("");
        Assert.Equal((3, 3, "two"), (list.LineCount, list.RowCount, list.LineText(1)));
        list.AddLine("many words that do not all fit into one row of this narrow list, so that they go on below");
        Assert.True(list.RowCount > 5);
        stage.Frames();
        Assert.Equal((list.MaxTop, list.RowCount - 5), (list.Top, list.Top));
        var rows = Rows(list);
        Assert.Equal(5, rows.Count);
        Assert.Equal(new Vector2(9, 182), new(rows[4].Rect.AnchoredPosition.X, rows[4].Rect.Size.X));

        // Scrolled up, the list stays where it is.
        list.ScrollTo(0);
        list.AddLine("last");
        stage.Frames();
        Assert.Equal((0, "one"), (list.Top, Rows(list)[0].Text));

        var (tapped, dropped) = (-1, 0);
        list.LineTapped += line => tapped = line;
        list.Trimmed += lines => dropped += lines;
        list.ScrollTo(1);
        stage.Tap(150, 130);
        Assert.Equal(2, tapped);
        list.MaxLines = 3;
        Assert.Equal((2, 3, 0), (dropped, list.LineCount, list.Top));
        stage.Tap(150, 130);
        Assert.Equal(1, tapped);
        list.MaxLines = 0;
        Assert.Equal((1, "last", 1), (list.MaxLines, list.LineText(0), list.RowCount));
    }

    [Fact]
    public void AWidthOfItsOwnHoldsUntilTheListsChanges()
    {
        using var stage = new KitStage();
        var list = PcTextList.Create(stage.Place("list", 100, 100, 600, 100), 0, Alignment.MiddleLeft, 1, 20)!;
        list.AddLine("a line that has room in the list but not in half of its width");
        stage.Frames();
        Assert.Equal(1, list.RowCount);
        list.WrapAt(200);
        list.Measure(out var widest, out var rows);
        Assert.True(rows > 1 && widest is > 100 and <= 200, $"{rows} rows, {widest} wide");
        list.Owner.ActiveSelf = false;
        list.Owner.ActiveSelf = true;
        stage.Frames(2);
        Assert.Equal(rows, list.RowCount);
        ((UiRect)list.Transform).Size = new(700, 100);
        stage.Frames(2);
        Assert.Equal(1, list.RowCount);
    }

    [Fact]
    public void ABarAndItsListMoveEachOther()
    {
        using var stage = new KitStage();
        var list = PcTextList.Create(stage.Place("list", 100, 100, 200, 100), 0, Alignment.MiddleLeft, 1, 20)!;
        var bar = PcScrollBar.CreateVertical(stage.Place("bar", 300, 116, 16, 100), null, 1)!;
        bar.Bind(list);
        var raised = 0;
        bar.ValueChanged += _ => raised++;
        for (var i = 0; i < 25; i++)
            list.AddLine($"{i}");
        stage.Frames();
        Assert.Equal((20, 0, 0), (bar.Model.Max, bar.Value, raised));
        list.ScrollTo(10);
        Assert.Equal((10, 0), (bar.Value, raised));

        // Taken 5 pixels below its top, the thumb keeps them.
        stage.Down(308, 116 + 50 + 5);
        stage.Move(308, 116 + 75 + 5);
        Assert.Equal((15, 15), (bar.Value, list.Top));
        stage.Up(308, 116 + 75 + 5);
        stage.Tap(308, 116 + 8);
        Assert.Equal(0, list.Top);

        // Held arrows repeat.
        stage.Down(308, 116 + 116 + 8);
        stage.Wait(0.38f);
        Assert.Equal(0, list.Top);
        stage.Wait(0.2f);
        var repeated = list.Top;
        Assert.InRange(repeated, 2, 3);
        bar.Interactable = false;
        stage.Wait(0.2f);
        stage.Up(308, 116 + 116 + 8);
        Assert.Equal(repeated, list.Top);
    }

    static List<PcText> Rows(PcTextList list)
    {
        var rows = new List<PcText>();
        list.Owner.CollectBelow(rows);
        return rows;
    }
}
