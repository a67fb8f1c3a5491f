using ZyrMobile.Stage.Game.Lobby;

namespace ZyrMobile.Tests.Stage.UI;

[Collection("engine")]
public sealed class LobbyKitTests
{
    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 720 / 560f)]
    public void LayoutsFitTheScreen(bool phone, float scale)
    {
        using var stage = new KitStage(phone);
        var layout = new LobbyLayout(stage.Canvas);
        Assert.Equal((1280f, 720f, scale), (layout.W, layout.H, layout.Scale));
        var control = stage.Place("control", 0, 0, 10, 10);
        var label = ZyrUi.Label(control, "text", 12, Alignment.MiddleCenter);
        layout.Stretch(control, 100, 100, 800, 600);
        Assert.Equal((new Vector2(80, -60), new Vector2(640, 360), new Vector2(640, 360)), (control.AnchoredPosition, control.Size, label.Rect.Size));

        // Nothing shows past the lower bar, whatever the window's size is in units.
        var screen = stage.Place("screen", 0, 0, 10, 10);
        screen.Size = new(1563.4f, 651.4f);
        layout.Update(screen);
        layout.Stretch(control, 0, LobbyLayout.BarBottom, LobbyLayout.PcWidth, LobbyLayout.PcHeight - LobbyLayout.BarBottom);
        Assert.True(control.Size.X >= screen.Size.X && control.Size.Y - control.AnchoredPosition.Y >= screen.Size.Y);
        layout.Update(null);
        Assert.Equal((1280f, 720f), (layout.W, layout.H));
    }

    [Fact]
    public void MessagesStayForAWhile()
    {
        using var stage = new KitStage();
        var list = PcTextList.Create(stage.Place("log", 0, 0, 600, 80), 0, Alignment.UpperLeft, 1, 15)!;
        var log = new LobbyMessageLog((UiRect)list.Transform);
        log.Add("1\n\n2\n3\n" + new string('4', 500) + "\n5");
        Assert.Equal((4, 400), (list.LineCount, list.LineText(3)!.Length));
        stage.Skip(10);
        log.AddNotice("next");
        log.Add(null);
        stage.Skip(14);
        Assert.Equal((1, "next"), (list.LineCount, list.LineText(0)));
        stage.Skip(2);
        Assert.Equal(0, list.LineCount);
    }

    [Fact]
    public void FadesEndWithTheObjectOnOrOff()
    {
        using var stage = new KitStage();
        var fader = LobbyFader.Of(stage.Place("faded", 0, 0, 10, 10))!;
        fader.FadeTo(0, 0.5f);
        stage.Wait(0.3f);
        Assert.Equal((true, true), (fader.Fading, fader.Owner.IsActive));
        Assert.InRange(fader.Alpha, 0.3f, 0.5f);
        stage.Wait(0.3f);
        Assert.Equal((false, false), (fader.Fading, fader.Owner.IsActive));
        fader.FadeFromTo(0, 1, 0.5f, 1);
        stage.Wait(0.9f);
        Assert.Equal((true, 0f), (fader.Owner.IsActive, fader.Alpha));
        fader.Set(2);
        Assert.Equal((false, 1f), (fader.Fading, fader.Alpha));
    }

    [Fact]
    public void SlidersFollowButtonsAndPointer()
    {
        using var stage = new KitStage();
        var parts = new PcWindow { Root = stage.Place("host", 100, 100, 16, 120), Scale = 1 };
        parts.Controls["thumb"] = stage.Place("thumb", 0, 20, 16, 16, parts.Root);
        parts.Controls["next"] = (UiRect)PcLayoutBuilder.PictureButton(parts.Root, "next", null, 0, 104, 16, 16, 1).Transform;
        var slider = new LobbySlider(parts.Root, 16, 120, parts, "none", "next", "thumb", 0, 1, vertical: true);
        var told = new List<int>();
        slider.Changed += told.Add;
        slider.SetRange(5, 3, 9);
        Assert.Equal((5, 5, 5), (slider.Min, slider.Max, slider.Value));
        slider.SetRange(0, 4, 0);
        stage.Frames();
        stage.Tap(108, 100 + 112);
        stage.Down(108, 100 + 20 + 8 + 32);
        stage.Move(108, 300);
        stage.Up(108, 300);
        Assert.Equal([1, 2, 4], told);
        Assert.Equal(-84, parts["thumb"]!.AnchoredPosition.Y);
    }

    [Fact]
    public void ThePlainBoxAnswersEachQuestionOnce()
    {
        using var stage = new KitStage();
        var answers = new List<string>();
        var box = new LobbyMessageBoxFallback(stage.Canvas, 1);
        box.Notify("notice", () => answers.Add("closed"));
        box.Ask("question", "Yes", null, yes => answers.Add($"{yes}"));
        stage.Frames();
        var buttons = new List<Button>();
        Scene.Current.Collect(buttons);
        var yes = buttons.Find(button => button.Owner.Name == "Button Yes")!;
        yes.Click();
        yes.Click();
        box.AskText("name", "Row", null, text => answers.Add(text ?? "none"), 0, numeric: false);
        box.CloseQuestion();
        box.CloseQuestion();
        Assert.Equal(["closed", "True", "none"], answers);
        new LobbyMessageBoxFallback(null, 1).Ask("", null, null, yes => answers.Add($"{yes}"));
        Assert.Equal("False", answers[^1]);
    }

    /// <summary>Seconds at which the data and the gateway are ready, at which the player taps, and at which it ends.</summary>
    [Theory]
    [InlineData(2, 99, 99, 8)]
    [InlineData(2, 99, 3, 3)]
    [InlineData(12, 1, 3, 12)]
    public void TheIntroWaitsForTheDataButNotLongForTheGateway(int data, int gateway, int tap, int end)
    {
        using var stage = new KitStage();
        var (second, ended) = (0, 0);
        IntroScreen.Show(stage.Canvas, 1, () => second >= data, () => second >= gateway, () => ended = second);
        while (second < 15)
        {
            if (++second == tap)
                stage.Tap(100, 100);
            stage.Skip(1);
        }
        Assert.Equal(end, ended);
    }
}
