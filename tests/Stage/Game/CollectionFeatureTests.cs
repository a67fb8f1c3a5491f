using KestravaSecurityApi;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>The collection book on the practice world's tables.</summary>
[Collection("engine")]
public sealed class CollectionFeatureTests : IDisposable
{
    const byte Place = 20;

    readonly KitStage stage = new();
    readonly PacketRouter router = new();
    readonly List<Packet> sent = [];
    readonly WorldServices world;
    readonly ZyrCollectionFeature collection = new();

    public CollectionFeatureTests()
    {
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        world = new()
        {
            HudRoot = stage.Canvas, HudScale = 1, Data = GameData.Load(ClientFiles.Files), Ui = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia),
            Inventory = new(new() { InventorySize = 45 }), Me = new() { CollectionSlots = { (1, 0, 0b10) } },
            ClientSettings = new([new("CLIENT_UNDERBAR_PATCH_SKILLS_TO_COLLECTION", "1")]),
            TrySendPacket = packet =>
            {
                sent.Add(packet);
                return true;
            },
        };
        collection.Attach(world, router);
    }

    public void Dispose()
    {
        collection.Detach();
        stage.Dispose();
    }

    [Fact]
    public void ATalismanIsRegisteredAfterAQuestion()
    {
        var feather = Put(Names.Objects.Feather);
        ZyrBagItemsFeature.TalismanUse!(Place, feather);
        stage.Frames(2);
        stage.Press(Key.Escape);
        ZyrBagItemsFeature.TalismanUse(Place, feather);
        // Meanwhile something else lies there.
        Put(Names.Objects.Potion);
        Confirm();
        ZyrBagItemsFeature.TalismanUse(Place, Put(Names.Objects.Potion));
        Assert.NotEqual(true, Scene.Current.Find("Collection confirm")?.IsActive);
        Assert.Empty(sent);

        ZyrBagItemsFeature.TalismanUse(Place, Put(Names.Objects.Feather));
        Confirm();
        Assert.Equal([Place, .. BitConverter.GetBytes(feather.Ref!.Type.Value)], Assert.Single(sent).GetBytes());
        // A draught that was refused meanwhile changes nothing. The talisman is used up when its answer comes.
        Receive(InventoryProtocol.UseResponse, 2, 0x3E, 0x18);
        world.Inventory!.Slots.Remove(Place);
        Receive(InventoryProtocol.UseResponse, [1, Place, 0, 0, .. BitConverter.GetBytes(feather.Ref.Type.Value)]);
        Assert.Equal([true, true, false], new uint[] { 1, 2, 3 }.Select(index => collection.Book!.IsRegistered(1, index)));
        stage.Frames(2);
        var book = Scene.Current.Find("Collection book")!;
        Assert.True(book.IsActive);
        // It glows where it stands now, but not for whoever comes back later.
        collection.Tick(0.5f);
        Assert.Equal(1, Glowing(book));
        // Its story is long enough for two lines.
        stage.Wait(0.5f);
        var slot = ((UiRect)Scene.Current.Find("#52")!.Transform).ScreenArea.Center;
        stage.Tap(slot.X, 720 - slot.Y);
        Assert.Contains("something.\nIn March", Scene.Current.Find("#14")!.Get<PcEdit>()!.Text);
        stage.Press(Key.Escape);
        // This server gives it the button of the skills, which also closes it.
        Assert.True(world.OpenMenu(MenuBar.SkillMenu) && !book.IsActive && world.OpenMenu(MenuBar.SkillMenu));
        Assert.Equal((true, 0), (book.IsActive, Glowing(book)));

        // Another character brings his own.
        world.Me = new();
        world.RaiseTeleported();
        Assert.Equal(0, collection.Book!.RegisteredCount(1));
    }

    [Fact]
    public void NothingOfItIsLeftBehind()
    {
        Assert.True(world.OpenMenu("#104") && world.HasMenu("#115"));
        collection.Detach();
        Assert.Null(ZyrBagItemsFeature.TalismanUse);
        Assert.False(world.HasMenu("#104") || world.HasMenu("#115"));
    }

    void Confirm()
    {
        stage.Frames(2);
        var yes = ((UiRect)Scene.Current.Find("#268")!.Transform).ScreenArea.Center;
        stage.Tap(yes.X, 720 - yes.Y);
    }

    static int Glowing(SceneObject part) => (part is { Name: "Glow" } && part.Get<Picture>() is { IsEnabled: true } ? 1 : 0) + part.Children.Sum(Glowing);

    ZyrItem Put(uint item) => world.Inventory!.Slots[Place] = new() { RefItemId = item, Ref = world.Data!.Items!.Get(item) };

    void Receive(ushort opcode, params byte[] payload)
    {
        var packet = new Packet(opcode, encrypted: false, massive: false, payload);
        packet.Lock();
        router.Dispatch(packet);
        router.Notify(packet);
    }
}
