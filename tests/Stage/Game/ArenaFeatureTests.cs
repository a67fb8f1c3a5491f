using KestravaSecurityApi;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class ArenaFeatureTests : IDisposable
{
    const byte ScoreRule = 1;

    readonly KitStage stage = new();
    readonly PacketRouter router = new();
    readonly List<Packet> sent = [];
    readonly WorldServices world;

    public ArenaFeatureTests()
    {
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        var data = GameData.Load(ClientFiles.Files);
        world = new()
        {
            HudRoot = stage.Canvas, HudScale = 1, Data = data, Ui = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia),
            Me = new() { Name = "Ada" },
            TrySendPacket = packet =>
            {
                sent.Add(packet);
                return true;
            },
        };
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void ScoresFoldAndTheResultIsReadOnce()
    {
        var arena = new ZyrArenaFeature(static () => null);
        arena.Attach(world, router);
        Receive(4, 0, ScoreRule);
        Assert.True(ZyrArenaFeature.Running);
        Assert.False(Shows("Arena score") || Shows("Arena fold"));
        Receive(8, 0, 0, 1, 0);
        Receive(255, 65, 7, 0, 0, 0, 0xD2, 4, 0, 0, 1, 1, 3, 0, (byte)'B', (byte)'o', (byte)'>', 9, 0, 0, 0);
        Assert.True(Shows("Arena score") && Shows("Arena ranks"));
        Assert.Contains("Bo>", Texts());
        // 1234 needs four digits, 7 one; the other pictures wait.
        Assert.Equal((4, 1), (Digits(10), Digits(14)));
        Receive(255, 136, 0xD2, 4, 0, 0, 7, 0, 0, 0);
        Assert.Equal((1, 4), (Digits(10), Digits(14)));

        Find("Arena fold").Owner.Get<Button>()!.Click();
        stage.Frames(60);
        Assert.True(!Shows("Arena score") && Shows("Arena fold"));

        Receive(9, 0, ArenaState.ResultWin, 3, 120, 0, 0, 0);
        Assert.True(Shows("Arena result"));
        Find("Arena result").Owner.Find("Close")!.Get<Button>()!.Click();
        Receive(9, 0, ArenaState.ResultWin, 3, 120, 0, 0, 0);
        Assert.False(Shows("Arena result"));

        // The next fight begins unfolded.
        Receive(5, 0);
        Receive(4, 0, ScoreRule);
        Receive(8, 0, 0, 1, 0);
        Assert.True(Shows("Arena score"));
        arena.Detach();
        Assert.False(ZyrArenaFeature.Running || Shows("Arena score") || Shows("Arena fold"));
    }

    [Fact]
    public void PetsVanishOnArenaMapsOnly()
    {
        var arena = new ZyrArenaFeature(static () => null);
        arena.Attach(world, router);
        world.Me!.Position = new(Names.Regions.Ring, 0, 0, 0);
        arena.Tick(0);
        Assert.True(world.OnArenaMap);
        world.Me.Position = new(Names.Regions.Village, 0, 0, 0);
        arena.Tick(0);
        Assert.False(world.OnArenaMap);
        arena.Detach();
    }

    [Fact]
    public void AQuestionHoldsForTheRuleThatItNames()
    {
        using var window = new ArenaRuleWindow(world.Windows()!);
        window.Show(0x60, NpcTravelProtocol.ArenaParty);
        Tap(11);
        Tap(8);
        // Another choice takes the question back.
        Tap(10);
        Assert.Null(stage.Canvas.Owner.Find("GDR_SIMPLE_BTN_OK"));
        Tap(8);
        Find("GDR_SIMPLE_BTN_OK").Owner.Get<Button>()!.Click();
        Assert.Equal([1, NpcTravelProtocol.ArenaParty, ScoreRule], Assert.Single(sent).GetBytes());
        Assert.False(window.IsOpen);

        void Tap(int control)
        {
            stage.Frames(1);
            Find($"#{control}").Owner.GetBelow<Button>()!.Click();
            stage.Frames(1);
        }
    }

    UiRect Find(string name) => (UiRect)stage.Canvas.Owner.Find(name)!.Transform;
    bool Shows(string name) => stage.Canvas.Owner.Find(name) is { Gone: false, IsActive: true };

    int Digits(int control) => Find("Arena score").Owner.Find($"#{control}")!.Children.Count(static child => child is { Name: "Digit", ActiveSelf: true });

    List<string> Texts()
    {
        List<Label> labels = [];
        stage.Canvas.Owner.CollectBelow(labels);
        return [.. labels.Select(static label => label.Text)];
    }

    void Receive(params byte[] body)
    {
        var packet = new Packet(NoticeProtocol.ArenaUpdate, false, false, body);
        packet.Lock();
        router.Notify(packet);
        stage.Frames(1);
    }
}
