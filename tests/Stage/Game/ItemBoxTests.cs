using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class ItemBoxTests
{
    static readonly BoxButton[] buttons = [new(1, 20, 100, 76, 24, "", "Yes", null, 1), new(2, 120, 100, 76, 24, "", "Map", null, 3)];

    readonly List<int> answers = [];

    [Fact]
    public void EveryWayOutAnswersOnce()
    {
        using var stage = new KitStage();
        var box = new PcItemBox(new() { Root = stage.Canvas, Layouts = new(static _ => null), Scale = 1 });
        Assert.True(Ask(33));
        Assert.False(Ask(12));
        Assert.True(box.PlaceFromCentre(out var x, out var y));
        Assert.Equal((-154, -74, 33), (x, y, box.Box));
        Press(0);
        Assert.Equal([0, 1], answers);

        // An answer that leads elsewhere first hides the question, which may come back or end later.
        Ask(33, answer => answer == 3);
        Press(1);
        Assert.True(box is { IsOpen: true, Held: true });
        box.Reveal();
        Press(1);
        box.Answer(7);
        Ask(33);
        stage.Press(Key.Escape);
        Ask(33);
        ZyrQuestionBoxes.CloseAll();
        Assert.False(box.IsOpen);
        Ask(43);
        ZyrQuestionBoxes.CloseAll();
        Assert.True(box.IsOpen);
        stage.Canvas.Owner.Destroy();
        stage.Frames();
        Assert.False(Ask(33));
        Assert.Equal([0, 1, 7, 0, 0, 0], answers);

        bool Ask(int number, Func<int, bool>? hold = null) =>
            box.Show(number, "Where to?", 300, 148, -154, -74, [new("A line", 0, 50, 300, 12, 1, Vector4.One)], buttons, null, answers.Add, hold);

        void Press(int at)
        {
            stage.Frames();
            List<Button> shown = [];
            stage.Canvas.Owner.CollectBelow(shown);
            shown[at].Click();
        }
    }

    [Fact]
    public void ALongQuestionTakesTheRoomThatItHas()
    {
        using var stage = new KitStage();
        using var box = new PcItemBox(new() { Root = stage.Canvas, Layouts = new(static _ => null), Scale = 1 });
        const string question = "Shall the tower beside the northern gate be built? That costs 1500000 gold and 3000 guild points of your guild.";
        // A place for one line grows down to the buttons.
        foreach (var (y, height, room) in ((int, int, float)[])[(82, 60, 60), (52, 12, 48)])
        {
            box.Show(40, "", 400, 200, -200, -100, [new(question, 30, y, 340, height, (int)Alignment.UpperCenter, Vector4.One)], buttons, null, null);
            stage.Frames();
            List<PcText> texts = [];
            stage.Canvas.Owner.CollectBelow(texts);
            var shown = texts.Single(static text => text.Text == question);
            Assert.InRange(shown.PreferredHeight, 2 * shown.Size, room);
            box.Vanish();
        }
    }
}
