using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class ChatPanelTests
{
    /// <summary>"Tom:" is a whisper from Tom, a name in brackets a tab; what ends with "~" is still being composed.</summary>
    [Theory]
    [InlineData("Tom:|[Whisper]|at the |Eve:|bridge|Enter", "$Tom at the bridge")]
    [InlineData("Tom:|[Whisper]|at~|Eve:|at the bridge|Enter", "$Tom at the bridge")]
    [InlineData("Tom:|[Whisper]|at the |[All]|Eve:|[Whisper]|bridge|Enter", "$Tom at the bridge")]
    [InlineData("Tom:|at the |Eve:|[Whisper]|Tom:|bridge|Enter", "$Eve at the bridge")]
    [InlineData("[Whisper]|at the |Eve:|bridge|Enter", "")]
    [InlineData("Tom:|/r at the |Eve:|bridge|Enter", "$Tom at the bridge")]
    [InlineData("Tom:|/|Eve:|r at the bridge|Enter", "$Eve at the bridge")]
    // A refused line is written over: for the same one, unless somebody has whispered since it came back.
    [InlineData("Tom:|[Whisper]|hello|Eve:|Enter|refused|hi|Enter", "$Tom hello, $Tom hi")]
    [InlineData("Tom:|[Whisper]|hello|Enter|refused|Eve:|hi|Enter", "$Tom hello, $Eve hi")]
    [InlineData("Tom:|$Eve hello|Enter|refused|[Whisper]|hi|Enter", "$Eve hello, $Eve hi")]
    [InlineData("Tom:|$Eev hello|Enter|refused|/r hi|Enter", "$Eev hello, $Tom hi")]
    [InlineData("Tom:|$rowan a note|Enter|refused|[Whisper]|hi|Enter", "$rowan a note, $Tom hi")]
    public void AWhisperGoesToWhomItWasBegunFor(string steps, string expected)
    {
        using var stage = new KitStage();
        var (kit, sent) = (new HudKit(1, null), new List<string>());
        var chat = new ChatWindow(kit, line =>
        {
            sent.Add(line);
            return true;
        }) { MyName = static () => "Rowan" };
        var panel = new ChatPanel(stage.Canvas, kit, chat);
        // So it stays open when a line is sent.
        panel.Open();
        foreach (var step in steps.Split('|'))
        {
            if (step == "Enter")
                stage.Press(Key.Enter);
            else if (step == "refused")
                panel.GiveBack(sent[^1]);
            else if (step[^1] == ':')
                chat.NoteWhisper(step[..^1]);
            else if (step[0] == '[')
                panel.SelectTab(Enum.Parse<ChatPanelRules.Tab>(step[1..^1]));
            else
            {
                panel.Focus();
                stage.Frames();
                panel.Input.Compose(step[^1] == '~' ? step[..^1] : "");
                if (!panel.Input.IsComposing)
                    stage.Type(step);
            }
            panel.Tick();
        }
        Assert.Equal(expected, string.Join(", ", sent));
    }

    /// <summary>The second half of a double click comes down on the chat or beside it, where it means nothing.</summary>
    [Theory]
    [InlineData(40, 30)]
    [InlineData(300, 690)]
    [InlineData(1000, 600)]
    public void WhatIsTypedAfterADoubleClickOnWhisperOrAClickOnATabIsForTheChat(float x, float y)
    {
        using var stage = new KitStage();
        var kit = new HudKit(1, null);
        var chat = new ChatWindow(kit, static _ => true);
        var panel = new ChatPanel(stage.Canvas, kit, chat);
        var whisper = stage.Place("Whisper", x - 10, y - 10, 20, 20);
        whisper.Owner.Add<Picture>();
        whisper.Owner.Add<Button>().Clicked += () => chat.WhisperTo("Tom");
        stage.Frames();
        stage.Tap(x, y);
        stage.Tap(x, y);
        stage.Type("see you ");
        stage.Wait(1);
        var tab = ((UiRect)Scene.Current.Find("Tab Party")!.Transform).ScreenArea.Center;
        stage.Tap(tab.X, 720 - tab.Y);
        stage.Type("at noon");
        Assert.Equal((ChatPanelRules.Tab.Party, "see you at noon"), (panel.CurrentTab, panel.Input.Text));
    }

    [Fact]
    public void TheFirstClickBesideTheOpenChatClosesItAndTheNextOnesCount()
    {
        using var stage = new KitStage();
        var (kit, drunk) = (new HudKit(1, null), 0);
        var potion = stage.Place("Potion", 1000, 600, 40, 40);
        potion.Owner.Add<Picture>();
        potion.Owner.Add<Button>().Clicked += () => drunk++;
        var panel = new ChatPanel(stage.Canvas, kit, new(kit, static _ => true));
        panel.Open();
        for (var i = 0; i < 3; i++)
            stage.Tap(1020, 620);
        Assert.Equal((false, 2), (panel.IsOpen, drunk));
    }

    [Fact]
    public void TheListOfNamesMeansWhomItShowsAndClosesAtAClickBesideIt()
    {
        using var stage = new KitStage();
        var (kit, sent) = (new HudKit(1, null), new List<string>());
        var chat = new ChatWindow(kit, line =>
        {
            sent.Add(line);
            return true;
        });
        var panel = new ChatPanel(stage.Canvas, kit, chat);
        const int known = 30; // and no more
        for (var i = 0; i < known; i++)
            chat.NoteWhisper($"Buyer{i}");
        panel.Open();
        Tap("Bar button");
        chat.NoteWhisper("Late");
        Tap("Rows", 1);
        panel.Tick();
        Assert.Equal("Buyer0", panel.WhisperTarget);

        stage.Type("sold");
        Tap("Bar button");
        // The first click on "Send" closes the list.
        stage.Wait(1);
        Tap("Send");
        Assert.Empty(sent);
        Tap("Send");
        Assert.Equal("$Buyer0 sold", Assert.Single(sent));

        void Tap(string name, int? row = null)
        {
            stage.Frames();
            var control = Scene.Current.Find("Chat panel")!.Find(name)!;
            var at = ((UiRect)(row is { } below ? control.Children[below] : control).Transform).ScreenArea.Center;
            stage.Tap(at.X, 720 - at.Y);
        }
    }

    /// <summary>New lines move the others up while the player's finger is on its way, and while it is down.</summary>
    [Fact]
    public void AWhisperGoesToWhomHeAimedAt()
    {
        using var stage = new KitStage();
        var kit = new HudKit(1, null);
        var chat = new ChatWindow(kit, static _ => true);
        var panel = new ChatPanel(stage.Canvas, kit, chat);
        foreach (var name in new[] { "Tom", "Eve", "Mallory" })
            chat.Add(ChatType.All, $"{name}:Who sells a sword?", 0xFFFFFFFF);
        panel.Open();
        stage.Wait(1);
        // What came before that he has seen.
        for (var i = 0; i < 3; i++)
            Hear(0.25f);
        var labels = new List<PcText>();
        stage.Canvas.Owner.CollectBelow(labels);
        var at = labels.Single(static label => label.Runs && label.Text.StartsWith("Eve:", StringComparison.Ordinal)).Rect.ScreenArea.Center;
        Hear(0.1f);
        stage.Down(at.X, 720 - at.Y);
        for (var i = 0; i < 2; i++)
            Hear(0.4f);
        stage.Up(at.X, 720 - at.Y);
        Assert.Equal("Eve", panel.WhisperTarget);

        void Hear(float seconds)
        {
            chat.Add(ChatType.All, "Alder:I do.", 0xFFFFFFFF);
            panel.Tick();
            stage.Wait(seconds);
        }
    }

    [Fact]
    public void OnlyATapOnTheAddressItselfAsksToOpenIt()
    {
        using var stage = new KitStage();
        var kit = new HudKit(1, null);
        var chat = new ChatWindow(kit, static _ => true);
        var panel = new ChatPanel(stage.Canvas, kit, chat);
        var opened = new List<string>();
        panel.AddressTapped = opened.Add;
        chat.Add(ChatType.All, "Mallory:http://evil.example/x", 0xFFFFFFFF, new(0, 0, MarksUrls: true));
        // Where the server opens no addresses, marks that somebody has typed change nothing.
        chat.Add(ChatType.All, ChatAdvanced.MarkUrls("Mallet:http://evil.example/y", out _), 0xFFFFFFFF);
        panel.Open();

        Tap("Mallory", 0.1f);
        Tap("Mallet", 0.7f);
        Assert.Empty(opened);
        Tap("Mallory", 0.7f);
        Assert.Equal(["http://evil.example/x"], opened);
        Assert.False(panel.Input.IsTyping);

        void Tap(string sender, float along)
        {
            // The tap before may have led to a whisper.
            panel.SelectTab(ChatPanelRules.Tab.All);
            stage.Wait(1);
            var labels = new List<PcText>();
            stage.Canvas.Owner.CollectBelow(labels);
            var line = labels.Single(label => label.Runs && label.Rect.ParentRect!.Owner.Name == "Bubble" && label.Text.StartsWith(sender, StringComparison.Ordinal));
            var area = line.Rect.ScreenArea;
            stage.Tap(area.Left + line.PreferredWidth * along, 720 - area.Center.Y);
        }
    }
}
