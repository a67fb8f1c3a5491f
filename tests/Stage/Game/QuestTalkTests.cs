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

    static ZyrNpcTalkWindow MakeTalk(KitStage stage)
    {
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        return new(new() { Root = stage.Canvas, Layouts = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia) });
    }
}
