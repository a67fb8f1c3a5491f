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
        var list = Scene.Current.First<PcTextList>()!;
        var line = Enumerable.Range(0, list.LineCount).First(i => list.LineText(i)!.StartsWith("1."));
        var at = ((UiRect)list.Transform).ScreenArea is var area ? new Vector2(area.Left + 20, 720 - area.Top + (line + 0.5f) * list.LineHeight) : default;

        stage.Tap(at.X, at.Y);
        stage.Wait(0.1f);
        Assert.Single(answers);

        // On a slow line he clicks again when the next page has been there for a while: its answers lie below the mouse.
        stage.Wait(1);
        stage.Tap(at.X, at.Y);
        Assert.Single(answers);
        stage.Tap(at.X, at.Y + list.LineHeight);
        Assert.Equal(2, answers.Count);

        // The next page comes while the finger is down.
        Say(QuestTalk.Next);
        stage.Wait(0.5f);
        stage.Down(at.X, at.Y);
        Say(QuestTalk.Next);
        stage.Up(at.X, at.Y);
        Assert.Equal(2, answers.Count);
        talk.Destroy();

        void Say(byte kind) => talk.Show(1, "Smith", new(kind, "SAYS", [], "", 0), QuestData.Empty, static _ => "A word", 1);
    }

    [Fact]
    public void TheAnswersToALongSpeechAreInSight()
    {
        using var stage = new KitStage();
        var talk = MakeTalk(stage);
        var answers = 0;
        talk.Chosen = _ => answers++;
        Say();
        var below = (UiRect)Scene.Current.Find("Answers below")!.Transform;
        Assert.Equal(2, below.Owner.Get<PcTextList>()!.LineCount);
        var last = new Vector2(below.ScreenArea.Left + 20, 720 - below.ScreenArea.Bottom - 5);
        stage.Tap(last.X, last.Y);
        Assert.Equal(1, answers);

        // Those to the next one lie elsewhere than the mouse.
        Say();
        stage.Tap(last.X, last.Y);
        Assert.Equal(1, answers);
        talk.Destroy();

        void Say()
        {
            talk.Show(1, "Smith", new(QuestTalk.YesNo, "SAYS", [], "", 0), QuestData.Empty, static key => string.Join("<br>", Enumerable.Repeat("A word", key == "SAYS" ? 40 : 1)), 1);
            stage.Wait(1);
        }
    }

    static ZyrNpcTalkWindow MakeTalk(KitStage stage)
    {
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        return new(new() { Root = stage.Canvas, Layouts = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia) });
    }
}
