using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class QuestTalkTests
{
    [Fact]
    public void ASecondClickAnswersNothingOnTheNextPage()
    {
        using var stage = new KitStage();
        var talk = MakeTalk(stage);
        var answers = new List<string?>();
        talk.Chosen = answer =>
        {
            answers.Add(answer.Key ?? answer.Literal);
            Say(QuestTalk.YesNo);
        };
        Say(QuestTalk.Next);
        stage.Wait(1);
        var at = FirstAnswer();

        stage.Tap(at.X, at.Y);
        stage.Wait(0.1f);
        Assert.Single(answers);

        // The next page comes while the finger is down.
        Say(QuestTalk.Next);
        stage.Wait(0.5f);
        stage.Down(at.X, at.Y);
        Say(QuestTalk.Next);
        stage.Up(at.X, at.Y);
        Assert.Single(answers);

        // Where the page stays, a double click asks once.
        talk.Chosen = answer => answers.Add(answer.Key ?? answer.Literal);
        stage.Wait(1);
        stage.Tap(at.X, at.Y);
        stage.Wait(0.1f);
        stage.Tap(at.X, at.Y);
        stage.Frames();
        Assert.Equal(2, answers.Count);
        talk.Destroy();

        void Say(byte kind) => talk.Show(1, "Smith", new(kind, "SAYS", [], "", 0), QuestData.Empty, static _ => "A word", 1);
    }

    [Fact]
    public void WhoeverClicksOnAndOnFromTheNpcsMenuAnswersNoQuestionUnread()
    {
        using var stage = new KitStage();
        var talk = MakeTalk(stage);
        var answers = 0;
        talk.Chosen = _ => answers++;
        Ask();
        stage.Frames();
        var at = FirstAnswer();
        talk.Close();
        var menu = stage.Place("Menu", at.X - 50, at.Y - 50, 100, 100);
        menu.Owner.Add<Picture>();
        menu.Owner.Add<Button>().Clicked += () =>
        {
            menu.Owner.ActiveSelf = false;
            Ask();
        };
        stage.Wait(1);
        for (var i = 0; i < 15; i++)
        {
            stage.Tap(at.X, at.Y);
            stage.Wait(0.1f);
        }
        Assert.Equal(0, answers);
        stage.Wait(0.5f);
        stage.Tap(at.X, at.Y);
        Assert.Equal(1, answers);
        talk.Destroy();

        void Ask() => talk.Show(1, "Smith", new(QuestTalk.YesNo, "SAYS", [], "", 0), QuestData.Empty, static _ => "A word", 1);
    }

    /// <summary>Where the open page's first answer stands, from the screen's top left.</summary>
    static Vector2 FirstAnswer()
    {
        var list = Scene.Current.First<PcTextList>()!;
        var line = Enumerable.Range(0, list.LineCount).First(i => list.LineText(i)!.StartsWith("1."));
        var area = ((UiRect)list.Transform).ScreenArea;
        return new(area.Left + 20, 720 - area.Top + (line + 0.5f) * list.LineHeight);
    }

    static ZyrNpcTalkWindow MakeTalk(KitStage stage)
    {
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        return new(new() { Root = stage.Canvas, Layouts = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia) });
    }
}
