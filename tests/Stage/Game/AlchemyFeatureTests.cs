using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Alchemy;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>What the server does to items counts, whether the alchemy window was ever opened or not.</summary>
[Collection("engine")]
public sealed class AlchemyFeatureTests
{
    const uint Sword = 1, Cinder = 2;

    readonly PacketRouter router = new();
    readonly Inventory bag = new(new() { InventorySize = 45 });
    readonly List<string> told = [];
    readonly List<Packet> sent = [];

    [Fact]
    public void AnswersChangeTheBagAndAreTold()
    {
        var data = new GameData { Items = new(), Characters = new() };
        data.Items.AddRow($"1\t{Sword}\tSWORD\t\t\t\t\t0\t0\t3\t1\t6\t2");
        data.Items.AddRow($"1\t{Cinder}\tCINDER\t\t\t\t\t0\t0\t3\t3\t11\t5");
        bag.Slots[14] = new() { RefItemId = Sword, Ref = data.Items.Get(Sword), Plus = 5 };
        bag.Slots[15] = new() { RefItemId = Cinder, Ref = data.Items.Get(Cinder), Stack = 2 };
        var feature = new ZyrAlchemyFeature();
        feature.Attach(new() { Data = data, Inventory = bag, ShowNotice = told.Add, SystemLineSource = (line, _) => told.Add(line) }, router);

        Receive(AlchemyProtocol.ElixirResponse, [1, 2, 0, 14, 0, 0, 0, 0, 0, (byte)Sword, 0, 0, 0, 3, .. new byte[13], 1, 0, 2, 0]);
        Assert.Equal(3, bag.Get(14)!.Plus);
        Receive(AlchemyProtocol.ElixirResponse, [2, 0x23, 0x54]);
        Receive(AlchemyProtocol.StoneResponse, [2, 0x23, 0x54]);
        Assert.Equal(["UIIT_MSG_REINFORCERR_FAIL_RESULT_OPTLV_DOWN", "UIIT_MSG_ENCHANT_FAILED", "UIIT_MSG_REINFORCERR_FAIL"], told);

        told.Clear();
        Receive(AlchemyProtocol.ItemUpdateOpcode, [15, ItemUpdate.FlagStack, 6, 0]);
        Assert.Equal((6, "item [CINDER 4 pieces]gained."), (bag.Get(15)!.Stack, Assert.Single(told)));
        feature.Detach();
        Assert.False(router.Owns(AlchemyProtocol.ElixirResponse));
    }

    /// <summary>The player hides the interface to see a weapon in his hand: what he wore lies in its place then.</summary>
    [Fact]
    public void NoOtherWeaponIsMadeStrongerThanTheOneThatShows()
    {
        using var stage = new KitStage();
        var feature = Open(stage, (6, Names.Objects.Sword), (13, Names.Objects.FineSword), (14, Names.Objects.Elixir));
        feature.Reinforce.Put(13);
        feature.Reinforce.Put(14);
        Assert.True(feature.Reinforce.ButtonEnabled);

        var window = stage.Canvas.Owner.Find("Alchemy")!;
        window.Veiled = true;
        bag.Apply(new ItemAction { Success = true, Understood = true, Op = InventoryProtocol.OpMove, From = 13, To = 6 });
        window.Veiled = false;
        Assert.All(feature.Reinforce.Items, Assert.Null);
        sent.Clear();
        feature.Reinforce.Button();
        Assert.Empty(sent);
        feature.Detach();
    }

    /// <summary>The button that begins it says "Cancel" from then on.</summary>
    [Fact]
    public void ADoubleClickDoesNotStopWhatItBegins()
    {
        const string firstTab = "#9", strengthen = "#8", action = "#22";

        using var stage = new KitStage();
        var feature = Open(stage, (13, Names.Objects.Ore), (14, Names.Objects.Ore), (15, Names.Objects.VoidRondo), (16, Names.Objects.VoidRondo));
        stage.Wait(1);
        Tap(firstTab);
        feature.Tabs.Drop(bag.Get(13), 13);
        feature.Tabs.Drop(bag.Get(14), 14);
        stage.Frames(2);
        Tap(action);
        Tap(action);
        Assert.Single(sent);
        stage.Wait(0.6f);
        Tap(action);
        Assert.Equal(2, sent.Count);
        // The next window opens where this one was left.
        feature.Tabs.OnAnswer(new(AlchemyTabAnswerKind.Cancelled));
        stage.Wait(0.6f);
        Tap(strengthen);
        feature.Detach();

        void Tap(string control)
        {
            var at = ((UiRect)stage.Canvas.Owner.Find(control)!.Transform).ScreenArea.Center;
            stage.Tap(at.X, 720 - at.Y);
        }
    }

    /// <summary>Where materials stay, the button that would have stopped one try begins the next as soon as its result is there.</summary>
    [Fact]
    public void NothingIsRiskedAgainBeforeTheResultWasSeen()
    {
        using var stage = new KitStage();
        var feature = Open(stage, (13, Names.Objects.FineSword), (14, Names.Objects.Elixir));
        feature.Reinforce.KeepMaterials = static () => true;
        stage.Wait(1);
        feature.Reinforce.Put(13);
        feature.Reinforce.Put(14);
        feature.Reinforce.Button();
        for (var i = 0; i < 200; i++)
        {
            feature.Tick(1 / 60f);
            stage.Frames();
        }
        Receive(AlchemyProtocol.ElixirResponse, [1, 2, 0, 13, 0, 0, 0, 0, 0, .. BitConverter.GetBytes(Names.Objects.FineSword), 0, .. new byte[13], 1, 0, 2, 0]);
        stage.Frames(5);
        Assert.Equal(1, TriesAfterAnotherPress());
        stage.Wait(0.6f);
        Assert.Equal(2, TriesAfterAnotherPress());
        feature.Detach();

        int TriesAfterAnotherPress()
        {
            var at = ((UiRect)stage.Canvas.Owner.Find("#22")!.Transform).ScreenArea.Center;
            stage.Tap(at.X, 720 - at.Y);
            return sent.Count(static packet => packet.Opcode == AlchemyProtocol.ElixirRequest);
        }
    }

    [Fact]
    public void LightOnBlackBecomesLightAlone()
    {
        byte[] pixels = [200, 100, 50, 255, 0, 0, 0, 255, 100, 100, 0, 128];
        EffectSheets.TakeBlackAway(pixels);
        Assert.Equal([255, 127, 63, 200, 0, 0, 0, 0, 255, 255, 0, 50], pixels);
    }

    ZyrAlchemyFeature Open(KitStage stage, params ReadOnlySpan<(int Slot, uint Item)> items)
    {
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        var data = GameData.Load(ClientFiles.Files);
        foreach (var (slot, id) in items)
            bag.Slots[(byte)slot] = new() { RefItemId = id, Ref = data.GetObject(id), Stack = 1 };
        var feature = new ZyrAlchemyFeature();
        feature.Attach(new()
        {
            HudRoot = stage.Canvas, HudScale = 1, Data = data, Ui = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia), Inventory = bag,
            SendPacket = sent.Add, TrySendPacket = packet => { sent.Add(packet); return true; },
        }, router);
        feature.Toggle();
        return feature;
    }

    void Receive(ushort opcode, byte[] body)
    {
        var packet = new Packet(opcode, false, false, body);
        packet.Lock();
        router.Dispatch(packet);
        router.Notify(packet);
    }
}
