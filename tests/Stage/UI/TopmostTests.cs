using KestravaSecurityApi;
using ZyrMobile.Practice.Layouts;
using ZyrMobile.Stage.Game.Trade;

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

    [Fact]
    public void EnterAcceptsWhatCameUnaskedOnceItCouldBeRead()
    {
        const ushort wish = 0x3080;

        using var stage = new KitStage();
        var (ui, heard, router) = (Layouts(), new List<string>(), new PacketRouter());
        using var box = new ZyrMessageBox(stage.Canvas, ui, null, 1);
        using var invite = new ZyrInviteBox(stage.Canvas, ui, null, 1);
        var question = new ZyrSimpleQuestionBox(stage.Canvas, ui, null, 1);
        foreach (var ask in new Action[]
        {
            () => invite.AskTrade("Ada", yes => heard.Add($"trade {yes}")),
            () => question.Ask("Cave", "Follow Ada?", 0, null, yes => heard.Add($"cave {yes}")),
            () => box.Ask("Be Ada's friend?", null, null, yes => heard.Add($"friend {yes}")),
        })
        {
            using var owner = router.On(wish, _ => ask());
            var packet = new Packet(wish);
            packet.Lock();
            router.Dispatch(packet);
            stage.Press(Key.Enter);
            Assert.Empty(heard);
            stage.Wait((float)OpenWindow.ReadSeconds + 0.1f);
            // F12 may have hidden it all that time.
            foreach (var hides in new[] { true, false })
                foreach (var panel in stage.Canvas.Owner.Children)
                    panel.Veiled = hides && panel.ActiveSelf;
            stage.Press(Key.Enter);
            Assert.Empty(heard);
            stage.Wait((float)OpenWindow.ReadSeconds + 0.1f);
            stage.Press(Key.Enter);
            Assert.EndsWith("True", heard.Single(), StringComparison.Ordinal);
            heard.Clear();
        }
    }

    /// <summary>In a fight one clicks here and there, each time beside the last place.</summary>
    [Fact]
    public void WhoeverClicksOnInTheWorldAcceptsNothingUnread()
    {
        const ushort wish = 0x3080;
        const float pace = 0.35f;

        using var stage = new KitStage();
        var (ui, heard, router) = (Layouts(), new List<string>(), new PacketRouter());
        using var invite = new ZyrInviteBox(stage.Canvas, ui, null, 1);
        invite.AskTrade("Ada", static _ => { });
        stage.Frames(2);
        List<PcText> labels = [];
        stage.Canvas.Owner.CollectBelow(labels);
        var yes = labels.Find(static label => label.Text == "Accept")!.Rect.ScreenArea.Center;
        invite.Close(invite.Kind);
        using var owner = router.On(wish, _ => invite.AskTrade("Ada", yes => heard.Add($"trade {yes}")));
        var packet = new Packet(wish);
        packet.Lock();

        var clicks = 0;
        Click();
        Click();
        router.Dispatch(packet);
        for (var i = 0; i < 6; i++)
            Click();
        Assert.Empty(heard);
        // He has seen it.
        stage.Wait(pace);
        Click();
        Assert.Equal(["trade True"], heard);

        void Click()
        {
            stage.Tap(yes.X + (clicks++ % 2 == 0 ? 14 : 0), 720 - yes.Y);
            stage.Wait(pace);
        }
    }

    /// <summary>Somebody wants to join the party: that box leaves Enter alone.</summary>
    [Fact]
    public void WhoeverClicksOnInTheWorldLetsNobodyInUnread()
    {
        const ushort wish = 0x3080;

        using var stage = new KitStage();
        var (accepted, router) = (0, new PacketRouter());
        var box = stage.Place("Join request", 100, 100, 200, 200);
        var accept = ZyrUi.Fill(ZyrUi.Rect(box, "Accept"));
        accept.Owner.Add<Picture>();
        accept.Owner.Add<Button>().Clicked += () => accepted++;
        box.Owner.ActiveSelf = false;
        box.Owner.Add<Question>();
        using var owner = router.On(wish, _ => box.Owner.ActiveSelf = true);
        var packet = new Packet(wish);
        packet.Lock();
        for (var i = 0; i < 5; i++)
        {
            if (i == 2)
                router.Dispatch(packet);
            stage.Tap(200 + i % 2 * 14, 200);
            stage.Wait(0.35f);
        }
        Assert.Equal(0, accepted);
        stage.Wait(0.35f);
        stage.Tap(200, 200);
        Assert.Equal(1, accepted);
    }

    [Fact]
    public void AClickThatCameTooSoonStillBringsTheWindowToTheFront()
    {
        using var stage = new KitStage();
        var (talk, bag) = (stage.Place("Talk", 0, 0, 200, 200), stage.Place("Bag", 100, 0, 200, 200));
        foreach (var window in new[] { talk, bag })
        {
            window.Owner.Add<Picture>();
            window.Owner.Add<PcWindowFront>();
        }
        talk.Owner.Add<Question>().Guard();
        stage.Frames();
        stage.Tap(50, 50);
        Assert.True(talk.Owner.Index > bag.Owner.Index);
    }

    sealed class Question : OpenWindow;

    [Fact]
    public void ASecondEnterAnswersNothingBelowTheFirst()
    {
        const ushort wish = 0x3080;

        using var stage = new KitStage();
        var (ui, heard, router) = (Layouts(), new List<string>(), new PacketRouter());
        using var invite = new ZyrInviteBox(stage.Canvas, ui, null, 1);
        using var owner = router.On(wish, _ => invite.AskTrade("Ada", yes => heard.Add($"trade {yes}")));
        var packet = new Packet(wish);
        packet.Lock();
        router.Dispatch(packet);
        var sale = new StoreConfirmBox(stage.Canvas, ui, static _ => null, 1);
        sale.Open(StoreConfirmBox.Kind.Sell, null, "Tea", 1, 2, null, count => heard.Add($"{count} sold"));
        // Whatever the windows leave opens the chat.
        new SceneObject("chat").Add<Chat>(chat => chat.Heard = heard);
        stage.Wait(2);
        stage.Press(Key.Enter);
        stage.Wait(0.1f);
        stage.Press(Key.Enter);
        Assert.Equal(["1 sold"], heard);
        // Nobody has read it yet: the box for the sale lay over it.
        stage.Wait(0.4f);
        stage.Press(Key.Enter);
        stage.Wait((float)OpenWindow.ReadSeconds);
        stage.Press(Key.Enter);
        Assert.Equal(["1 sold", "chat", "trade True"], heard);
    }

    [Fact]
    public void WhatHasJustComeKeepsNoEnterFromTheQuestionBelow()
    {
        const ushort wish = 0x3080;

        using var stage = new KitStage();
        var (ui, heard, router) = (Layouts(), new List<string>(), new PacketRouter());
        using var invite = new ZyrInviteBox(stage.Canvas, ui, null, 1);
        using var owner = router.On(wish, _ => invite.AskTrade("Ada", yes => heard.Add($"trade {yes}")));
        var own = new ZyrSimpleQuestionBox(stage.Canvas, ui, null, 1);
        own.Ask("Cave", "Go in?", 0, null, yes => heard.Add($"cave {yes}"));
        stage.Wait(1);
        var packet = new Packet(wish);
        packet.Lock();
        router.Dispatch(packet);
        stage.Wait(0.5f);
        stage.Press(Key.Enter);
        Assert.Equal(["cave True"], heard);
    }

    /// <summary>"gg", Enter, Enter, "ty", Enter: what somebody asks meanwhile stands there long enough, but he has read none of it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoeverChatsAcceptsNothing(bool coversAll)
    {
        const ushort wish = 0x3080;

        using var stage = new KitStage();
        var (ui, heard, router) = (Layouts(), new List<string>(), new PacketRouter());
        using var box = new ZyrMessageBox(stage.Canvas, ui, null, 1);
        using var invite = new ZyrInviteBox(stage.Canvas, ui, null, 1);
        using var owner = router.On(wish, _ =>
        {
            if (coversAll)
                box.Ask("Be Ada's friend?", null, null, yes => heard.Add($"friend {yes}"));
            else
                invite.AskTrade("Ada", yes => heard.Add($"trade {yes}"));
        });
        var line = PcEdit.Create(stage.Place("Chat", 0, 600, 200, 40), null, null, 0, Alignment.MiddleLeft, Vector4.One, 1)!;
        new SceneObject("chat").Add<Chat>(chat => (chat.Heard, chat.Line) = (heard, line));
        line.Focus();
        stage.Type("gg");
        var packet = new Packet(wish);
        packet.Lock();
        router.Dispatch(packet);
        stage.Wait(2);
        stage.Press(Key.Enter);
        stage.Wait(0.1f);
        stage.Press(Key.Enter);
        // The covering box keeps the chat closed, so that his next words go nowhere.
        foreach (var key in new[] { Key.T, Key.Y, Key.T, Key.Y })
        {
            stage.Press(key);
            stage.Wait(0.4f);
        }
        stage.Press(Key.Enter);
        Assert.Equal(coversAll ? [] : ["chat"], heard);
        stage.Wait((float)OpenWindow.ReadSeconds);
        stage.Press(Key.Enter);
        Assert.EndsWith("True", heard[^1], StringComparison.Ordinal);
    }

    sealed class Chat : Component
    {
        public List<string> Heard { get; set; } = null!;
        public PcEdit? Line { get; set; }

        protected override void Update()
        {
            if (!OpenWindows.TakeEnter())
                return;
            Heard.Add("chat");
            Line?.Focus();
        }
    }

    [Fact]
    public void NothingBehindABoxIsTouched()
    {
        using var stage = new KitStage();
        var ui = Layouts();
        var taps = 0;
        var corner = stage.Place("Behind", 0, 0, 40, 40);
        corner.Owner.Add<Picture>();
        corner.Owner.Add<Button>().Clicked += () => taps++;
        using var question = new ZyrMessageBox(stage.Canvas, ui, null, 1);
        var count = new StoreConfirmBox(stage.Canvas, ui, static _ => null, 1);
        using var item = new PcItemBox(new() { Root = stage.Canvas, Layouts = ui, Scale = 1 });
        (Action Open, Action Close)[] boxes =
        [
            (() => question.Ask("Leave?", null, null, null), question.CloseQuestion),
            (() => count.Open(StoreConfirmBox.Kind.Sell, null, "Tea", 1, 2, null, static _ => { }), count.Close),
            (() => item.Show(33, "Where to?", 300, 148, -154, -74, [], [], null, null), item.Close),
        ];
        for (var i = 0; i < boxes.Length; i++)
        {
            boxes[i].Open();
            stage.Frames(2);
            stage.Tap(20, 20);
            Assert.Equal(i, taps);
            boxes[i].Close();
            stage.Wait((float)UiInput.TapPause + 0.1f);
            stage.Tap(20, 20);
            Assert.Equal(i + 1, taps);
        }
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
