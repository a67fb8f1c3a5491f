using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class ChatPanelTests
{
    [Fact]
    public void AnAnswerGoesToWhomItWasBegunForAndARefusedLineIsWrittenOver()
    {
        using var stage = new KitStage();
        var (kit, sent) = (new HudKit(1, null), new List<string>());
        var chat = new ChatWindow(kit, line =>
        {
            sent.Add(line);
            return true;
        });
        var panel = new ChatPanel(stage.Canvas, kit, chat);
        chat.NoteWhisper("Tom");
        panel.SelectTab(ChatPanelRules.Tab.Whisper);
        panel.Focus();
        Type("at the bridge");
        chat.NoteWhisper("Eve");
        Type("!");
        stage.Press(Key.Enter);
        // The panel may stay open until the server refuses it.
        panel.Open();
        panel.GiveBack(sent[^1]);
        panel.Focus();
        Type("hello");
        stage.Press(Key.Enter);
        panel.GiveBack(sent[^1]);
        chat.NoteWhisper("Eve");
        panel.Focus();
        Type("hi");
        stage.Press(Key.Enter);
        Assert.Equal(["$Tom at the bridge!", "$Tom hello", "$Eve hi"], sent);

        void Type(string text)
        {
            panel.Tick();
            stage.Type(text);
            panel.Tick();
        }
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
