using ZyrMobile.Practice.Layouts;

namespace ZyrMobile.Tests.Stage.UI;

[Collection("engine")]
public sealed class TopmostTests
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void EscapeGoesToTheUpperBox(bool inviteFirst)
    {
        using var stage = new KitStage();
        var (ui, heard) = (Layouts(), new List<string>());
        var invite = new ZyrInviteBox(stage.Canvas, ui, null, 1);
        var question = new ZyrSimpleQuestionBox(stage.Canvas, ui, null, 1);
        Action[] steps =
        [
            () => invite.AskParty("Ada", 5, yes => heard.Add($"invite {yes}")),
            () => question.Ask("Cave", "Go in?", 0, null, yes => heard.Add($"question {yes}")),
        ];
        foreach (var step in inviteFirst ? steps : steps.Reverse())
        {
            step();
            stage.Frames(2);
        }
        Assert.True(invite.Kind != 0 && question.IsOpen);
        stage.Press(Key.Escape);
        Assert.Equal([inviteFirst ? "question False" : "invite False"], heard);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void EnterGoesToTheUpperBox(bool usedBefore)
    {
        using var stage = new KitStage();
        var (ui, heard) = (Layouts(), new List<string>());
        using var box = new ZyrMessageBox(stage.Canvas, ui, null, 1);
        if (usedBefore)
        {
            box.Notify("Hello", null);
            stage.Frames(2);
            box.CloseQuestion();
        }
        var invite = new ZyrInviteBox(stage.Canvas, ui, null, 1);
        invite.AskTrade("Ada", yes => heard.Add($"trade {yes}"));
        stage.Frames(2);
        box.Ask("Leave the guild?", null, null, yes => heard.Add($"box {yes}"));
        stage.Frames(2);
        Assert.NotEqual(0, invite.Kind);
        stage.Press(Key.Enter);
        Assert.Equal(["box True"], heard);
    }

    // Without layouts an invitation is never built, and the tests would pass for nothing.
    static InterfaceRegistry Layouts() => new(static path =>
    {
        const string folder = @"resinfo\";
        if (!path.StartsWith(folder, StringComparison.Ordinal))
            return null;
        using var file = typeof(LayoutFiles).Assembly.GetManifestResourceStream("Layouts/" + path[folder.Length..]);
        if (file == null)
            return null;
        var bytes = new MemoryStream();
        file.CopyTo(bytes);
        return bytes.ToArray();
    });
}
