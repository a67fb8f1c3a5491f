using System.Text;

namespace ZyrMobile.Tests.Stage.UI;

[Collection("engine")]
public sealed class MessageBoxTests
{
    readonly List<string> heard = [];

    [Fact]
    public void OneThingIsAskedAtATimeAndTheRestWaits()
    {
        using var stage = new KitStage();
        using var box = new ZyrMessageBox(stage.Canvas, null, null, 1) { Unsendable = () => heard.Add("lost") };
        box.Ask("Leave?", null, null, yes =>
        {
            heard.Add($"leave {yes}");
            box.Notify("Then bye", () => heard.Add("bye"));
        });
        box.AskText("Name", "Ada", null, name => heard.Add($"name {name}"), 12, numeric: false);
        for (var i = 0; i < ZyrMessageBox.MaxQueued; i++)
        {
            var number = i;
            box.Ask($"Question {i}", null, null, yes => heard.Add($"{number} {yes}"));
        }
        // One waits for a name already, so that the last question finds no room.
        Assert.Equal(["7 False"], heard);
        Assert.Equal("Leave?", Shown(stage));

        Press(stage, "Yes");
        // The rest of a double click, or of two quick Enters, isn't for what came in its place.
        Press(stage, "Confirm");
        stage.Press(Key.Enter);
        Assert.Equal("Then bye", Shown(stage));
        Read();
        Press(stage, "Confirm");
        stage.Type("Boж");
        stage.Press(Key.Enter);
        Read();
        stage.Press(Key.Escape);
        Read();
        stage.Press(Key.Enter);
        Assert.Equal(["leave True", "bye", "lost", "name Bo", "0 False", "1 True"], heard[1..]);
        heard.Clear();
        box.Dispose();
        box.AskText("Late", null, null, name => heard.Add($"late {name ?? "none"}"), 0, numeric: false);
        Assert.Equal(["2 False", "3 False", "4 False", "5 False", "6 False", "late none"], heard);
        Assert.False(box.IsOpen);

        void Read() => stage.Wait((float)ClickGuard.Seconds + 0.1f);
    }

    [Fact]
    public void WhoeverClicksOnAndOnClosesARowOfNotices()
    {
        using var stage = new KitStage();
        using var box = new ZyrMessageBox(stage.Canvas, null, null, 1);
        for (var i = 0; i < 4; i++)
            box.Notify($"News {i}", null);
        for (var clicks = 0; clicks < 8 && box.IsOpen; clicks++)
        {
            Press(stage, "Confirm");
            stage.Wait(0.2f);
        }
        Assert.False(box.IsOpen);
    }

    [Fact]
    public void OwnersTakeTheirQuestionsBack()
    {
        using var stage = new KitStage();
        using var box = new ZyrMessageBox(stage.Canvas, null, null, 1);
        void Told() => heard.Add("told");
        void Answer(bool yes) => heard.Add($"answer {yes}");
        box.AskNumbered(15, null, "Teleport?", null, null, Answer);
        box.AskNumbered(15, null, "Teleport?", null, null, Answer);
        box.AskNumbered(null, "Revive?", null, null, Answer);
        box.AskNumbered(null, "Revive?", null, null, Answer);
        box.Notify("News", Told);
        box.AskSimple(null, [("Red", Vector4.UnitX), ("line", Vector4.One)], Answer);
        Assert.True(box.HasNumbered(15));
        ZyrQuestionBoxes.CloseAll();
        Assert.Equal(("News", false), (Shown(stage), box.HasNumbered(15)));
        Assert.False(box.CloseNote(() => { }));
        Assert.True(box.CloseNote(Told));
        Assert.Equal("Red", Shown(stage));
        Assert.True(box.CloseSimple(Answer));
        Assert.Equal((false, 0), (box.IsOpen, heard.Count));

        // Who insists whenever he is refused must not hang the game.
        void Insist(bool yes) => box.Ask("Sure?", null, null, Insist);
        box.Ask("Sure?", null, null, Insist);
        stage.Canvas.Owner.Destroy();
        stage.Frames(2);
        Assert.False(box.IsOpen);
    }

    /// <summary>Else those who ask somebody who is away would fill the queue, and the next ones be refused in his name.</summary>
    [Fact]
    public void WhatOthersAskedLongAgoIsNotAskedAnyMore()
    {
        const ushort applies = 1;

        using var stage = new KitStage();
        using var box = new ZyrMessageBox(stage.Canvas, null, null, 1);
        var (router, applicants) = (new PacketRouter(), 0);
        router.On(applies, _ => box.AskNumbered(null, $"Applicant {++applicants}", null, null, yes => heard.Add($"{yes}")));
        Clock.FollowFrames();
        try
        {
            while (applicants < ZyrMessageBox.MaxQueued + 2)
            {
                stage.Skip(20);
                router.Dispatch(new(applies));
            }
            Assert.Equal(("Applicant 1", 0), (Shown(stage), heard.Count));
            stage.Press(Key.Escape);
            Assert.Equal("Applicant 9", Shown(stage));
        }
        finally
        {
            Clock.FollowComputer();
        }
    }

    [Theory]
    [InlineData(true, "True")]
    [InlineData(false, "")]
    public void EnterPressesWhatIsSafe(bool confirms, string answer)
    {
        using var stage = new KitStage();
        using var box = new ZyrMessageBox(stage.Canvas, null, null, 1);
        if (confirms)
            box.Ask("Go?", null, null, yes => heard.Add($"{yes}"));
        else
            box.NotifyWithButton(null, "Loading", "Cancel", () => heard.Add("cancelled"), cancelOnly: true);
        stage.Press(Key.Enter);
        Assert.Equal(answer, string.Concat(heard));
    }

    [Fact]
    public void BoxesFitTheirTextAndTheScreen()
    {
        using var stage = new KitStage();
        using var box = new ZyrMessageBox(stage.Canvas, null, null, 1.25f);
        box.Ask("Many words that go on and on for quite a while until somebody has had enough of them", null, null, null);
        stage.Frames(2);
        var rows = new List<PcText>();
        box.ShownBox!.Owner.Find("GDR_MBIN_STATIC_MESSAGE")!.CollectBelow(rows);
        Assert.All(rows, static row => Assert.InRange(row.PreferredWidth, 1, 345));
        box.CloseQuestion();
        box.Ask("Short", null, null, null);
        Assert.Equal((new Vector2(385, 180), new Vector2(5, 0)), (box.ShownBox!.Size, box.ShownBox.AnchoredPosition));
        box.CloseQuestion();
        box.AskWide(null, "Wide", 5000, 50, 50, null);
        Assert.Equal(385, box.ShownBox!.Size.X);
        box.CloseQuestion();
        box.AskWide(null, "Wide", 400, 50, 50, null);
        Assert.Equal(500, box.ShownBox!.Size.X);
        box.CloseQuestion();
        box.AskText("Code", null, null, null, 41, numeric: true);
        Assert.Equal(new Vector2(525, 180), box.ShownBox!.Size);
        box.CloseQuestion();
        box.AskText("One\nTwo\nThree", null, null, null, 41, numeric: false);
        stage.Frames();
        rows.Clear();
        box.ShownBox!.Owner.Find("GDR_MB_INSERT_MSG_TITLE")!.CollectBelow(rows);
        Assert.Equal(["One", "Two", "Three"], rows.Select(static row => row.Text));
        box.CloseQuestion();
        box.Notify(string.Join('\n', Enumerable.Repeat("A long story", 200)), null);
        stage.Frames();
        Assert.InRange(box.ShownBox!.Size.Y, 600, 720);
        Assert.InRange(box.ShownBox.ScreenArea.Bottom, 0, 720);
    }

    [Fact]
    public void InvitationsReplaceEachOtherAndGoByThemselves()
    {
        using var stage = new KitStage();
        using var box = new ZyrMessageBox(stage.Canvas, null, null, 1);
        using var invitations = new ZyrInviteBox(stage.Canvas, Layouts(), null, 1) { Beneath = () => box.ShownBox };
        invitations.AskTrade("Ada", yes => heard.Add($"trade {yes}"));
        invitations.AskParty("<Bo>", 1, yes => heard.Add($"party {yes}"));
        var root = stage.Canvas.Owner.Find("Invitation box")!;
        Assert.Equal("[‹Bo›] sent you  party invite.", root.Find("GDR_LINE1")!.GetBelow<PcText>()!.Text);
        Assert.Equal(["UIIT_STT_PARTY_EXP_SHARE", "UIIT_STT_PARTY_ITEM_SELF"],
            new[] { "Party exp box", "Party item box" }.Select(name => root.Find(name)!.GetBelow<PcText>()!.Text));
        invitations.Close(ZyrInviteBox.KindTrade);
        Assert.Equal(ZyrInviteBox.KindParty, invitations.Kind);
        stage.Skip(31);
        Assert.Equal((0, 0), (invitations.Kind, heard.Count));

        box.Ask("Go?", null, null, null);
        invitations.AskTrade("Ada", yes => heard.Add($"trade {yes}"));
        stage.Frames();
        Area below = box.ShownBox!.ScreenArea, above = ((UiRect)root.Transform).ScreenArea;
        Assert.Equal(new Vector2(20, -20), new Vector2(above.Left - below.Left, above.Top - below.Top));
        box.CloseQuestion();
        stage.Skip(31);
        stage.Press(Key.Enter);
        Assert.Equal(("trade True", 0), (heard.Single(), invitations.Kind));

        using var broken = new ZyrInviteBox(stage.Canvas, new(static _ => null), null, 1);
        broken.AskTrade("Ada", yes => heard.Add("never"));
        Assert.Equal((0, 1), (broken.Kind, heard.Count));
    }

    [Fact]
    public void FeaturesAskSideBySide()
    {
        using var stage = new KitStage();
        var isAllowed = false;
        var lower = new ZyrSimpleQuestionBox(stage.Canvas, Layouts(), null, 1);
        var upper = new ZyrSimpleQuestionBox(stage.Canvas, null, null, 1);
        Assert.True(lower.Ask("Form", "Be a bear?", 0, () => isAllowed, yes => heard.Add($"bear {yes}")));
        Assert.False(lower.Ask("Form", "Be a bear?", 0, null, null));
        Assert.True(upper.Ask("Cave", "Enter?", 10_000, null, yes => heard.Add($"cave {yes}")));
        Assert.Equal(new Vector2(360, 151), ((UiRect)stage.Canvas.Owner.Children[^1].Transform).Size);
        stage.Press(Key.Enter);
        stage.Press(Key.Enter);
        Assert.Equal(["cave True"], heard);
        isAllowed = true;
        Assert.True(upper.Ask("Cave", "Enter?", 10_000, null, yes => heard.Add("late")));
        stage.Skip(11);
        Assert.Equal((true, false), (lower.IsOpen, upper.IsOpen));
        stage.Press(Key.Escape);
        Assert.Equal(["cave True", "bear False"], heard);
    }

    [Fact]
    public void FingersTypeNumbersOnAPad()
    {
        using var stage = new KitStage(phone: true);
        var hud = ZyrUi.Fill(ZyrUi.Rect(stage.Canvas, "Hud"));
        var edit = PcLayoutBuilder.AddEdit(hud, "Edit", 10, 10, 100, 20, 1, 9, numeric: true);
        edit.Text = "12a3";
        var pad = ZyrNumPad.Attach(edit, null, null, 1, NumPadKind.Quantity, 5, () => 5000, maxKey: false)!;
        stage.Tap(50, 20);
        Assert.Equal((true, "123"), (pad.IsOpen, pad.Shown));
        // The keys stand in the middle of the screen: 4, the first step, and the locked key for the most.
        foreach (var (x, y) in ((int, int)[])[(44, 156), (203, 108), (203, 252)])
            stage.Tap(508 + x, 195 + y);
        Assert.Equal("1,244", pad.Shown);
        stage.Tap(508 + 80, 195 + 300);
        Assert.Equal((false, "1244"), (pad.IsOpen, edit.Text));

        stage.Tap(50, 20);
        pad.Press("Clear");
        pad.Confirm();
        Assert.Equal("5", edit.Text);
        stage.Tap(50, 20);
        stage.Tap(508 + 130, 195 + 320);
        Assert.True(pad.IsOpen);
        stage.Press(Key.Escape);
        Assert.False(pad.IsOpen);
        stage.Tap(50, 20);
        stage.Tap(20, 700);
        Assert.False(pad.IsOpen);
        // A pad that is hidden with its window leaves the keys to others.
        stage.Tap(50, 20);
        Assert.True(ZyrNumPad.BackTaken);
        hud.Owner.ActiveSelf = false;
        stage.Frames();
        Assert.False(ZyrNumPad.BackTaken);
        hud.Owner.ActiveSelf = true;
        stage.Frames();
        Assert.True(pad.IsOpen);
        edit.Owner.Destroy();
        stage.Frames(2);
        Assert.False(pad.IsOpen);
    }

    static InterfaceRegistry Layouts() => new(static path => !path.EndsWith(BoxFile, StringComparison.Ordinal) ? null : Encoding.Latin1.GetBytes("""
        #section : MsgBoxINIF
        [GDR_LINE1, 1, CIFStatic, 0, 0, {0, 52, 308, 16}, {0, 0, 0, 0}, 0, "", 1, 1, 0, 255, 254, 251, 216, ""]
        [GDR_LINE2, 2, CIFStatic, 0, 0, {0, 70, 308, 16}, {0, 0, 0, 0}, 0, "", 1, 1, 0, 255, 254, 251, 216, ""]
        [GDR_YES, 200, CIFButton, 0, 0, {72, 99, 76, 24}, {0, 0, 0, 0}, 0, "", 1, 1, 0, 255, 254, 251, 216, ""]
        [GDR_NO, 201, CIFButton, 0, 0, {152, 99, 76, 24}, {0, 0, 0, 0}, 0, "", 1, 1, 0, 255, 254, 251, 216, ""]
        """));

    const string BoxFile = "ifmessagebox.txt";

    /// <summary>The text of the open box.</summary>
    static string? Shown(KitStage stage) => stage.Canvas.Owner.Find("CIFMessageBox")!.GetBelow<PcTextList>()?.LineText(0);

    static void Press(KitStage stage, string caption)
    {
        var labels = new List<PcText>();
        stage.Canvas.Owner.CollectBelow(labels);
        var at = labels.Single(label => label.Text == caption).Rect.ScreenArea.Center;
        stage.Tap(at.X, 720 - at.Y);
    }
}
