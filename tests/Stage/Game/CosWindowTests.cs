using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>The window about the selected pet, with the practice world's layout.</summary>
[Collection("engine")]
public sealed class CosWindowTests : IDisposable
{
    readonly KitStage stage = new();
    readonly List<string> sent = [];
    readonly WorldServices world;
    readonly ZyrCosFeature pets = new();
    readonly CosInfo fox = new() { UniqueId = 7, Kind = CosKind.PickPet, Name = "Russet", InventorySize = 30, HasSettings = true, Settings = 0x1_0081 };

    public CosWindowTests()
    {
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        world = new()
        {
            HudRoot = stage.Canvas, HudScale = 1, Data = GameData.Load(ClientFiles.Files), Ui = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia),
            Inventory = new(new() { InventorySize = 45 }), TrySendPacket = packet => { Send(packet); return true; }, SendPacket = Send,
        };
        world.MainPopup = new(world.Windows()!, world.Inventory, static _ => { }, static (_, _) => { });
        IconDrag.On(stage.Canvas);
        pets.Attach(world, new());
        fox.Items[2] = Potion();
        fox.Items[29] = Potion();
        pets.Roster.Add(new() { UniqueId = 8, Kind = CosKind.Transport, InventorySize = 28, Items = { [2] = Potion() } });
        pets.Roster.Add(fox);

        void Send(KestravaSecurityApi.Packet packet) => sent.Add(Requests.Line(packet));
    }

    public void Dispose()
    {
        pets.Detach();
        stage.Dispose();
    }

    [Fact]
    public void ThingsGoBetweenTheBagOfAGatheringPetAndOnesOwn()
    {
        var bag = world.MainPopup!;
        pets.KeyCommand(CosCommand.Window);
        stage.Frames(2);
        Assert.Equal(ZyrCosWindow.PageInventory, pets.Window!.Page);
        bag.OpenBeside(Control("COS window"), fresh: true);
        stage.Wait(0.5f);
        var place = Of("Slot 2");
        var bagPlace = Enumerable.Range(0, 1280 * 720 / 64).Select(i => new Vector2(i % 160 * 8, i / 160 * 8)).First(at => bag.BagSlotAt(at) == 15);

        Drag(place, Of("Slot 5"));
        Drag(place, bagPlace);
        bag.BagToCos!(15, 3); // nothing lies there
        world.Inventory!.Slots[15] = Potion();
        bag.BagToCos(15, (byte)bag.CosSlotAt!(Of("Slot 3")));
        Tap("GDR_COS_INV_SPIN_PAGE", 0.9f);
        Assert.Equal((29, -1), (bag.CosSlotAt(Of("Slot 1")), bag.CosSlotAt(Of("Slot 2"))));
        Assert.Equal(["7034 item move: 100700000002050100", "7034 item move: 1A07000000020F", "7034 item move: 1B070000000F03"], sent);

        // What a transport carries is only traded.
        sent.Clear();
        pets.KeyNextCos();
        stage.Frames(2);
        Drag(place, bagPlace);
        bag.BagToCos(15, 3);
        Assert.Empty(sent);
    }

    /// <summary>The two windows may lie over each other: what one sees takes the drop.</summary>
    [Fact]
    public void WhatLiesBelowAWindowTakesNothing()
    {
        var bag = world.MainPopup!;
        bag.OpenBeside(null, fresh: true);
        stage.Wait(0.5f);
        pets.Window!.Open();
        stage.Frames(2);
        var bagPlace = Enumerable.Range(0, 1280 * 720 / 64).Select(i => new Vector2(i % 160 * 8, i / 160 * 8)).First(at => bag.BagSlotAt(at) == 15);
        var root = pets.Window.Root!;
        root.AnchoredPosition += bagPlace - Of("Slot 5");
        PcWindowPlace.Front(root);
        stage.Frames(2);
        Assert.Equal((-1, 5), (bag.BagSlotAt(bagPlace), bag.CosSlotAt!(bagPlace)));
        PcWindowPlace.Front(bag.Root);
        Assert.Equal((15, -1), (bag.BagSlotAt(bagPlace), bag.CosSlotAt(bagPlace)));
    }

    [Fact]
    public void WhatAPetGathersIsChosenAndKeptUntilItIsSent()
    {
        pets.Window!.Open();
        stage.Frames(2);
        Tap("Tab 2");
        var ok = Control("GDR_COS_SETUP_OK_BTN").Owner.Get<Button>()!;
        Assert.False(ok.Interactable);
        Tap("Option OFF");
        Tap("Option ON");
        Assert.False(ok.Interactable);
        Tap("GDR_COS_SETUP_TARGET_CHECKBOX_2");
        Tap("Option Grab all items");
        pets.Roster.NotifyChanged(); // something else about it
        stage.Frames(2);
        Tap("GDR_COS_SETUP_OK_BTN");
        Assert.Equal(["7420 pet settings: 0700000002C3000100"], sent);
        Assert.False(ok.Interactable);

        // Others have no such page.
        pets.KeyNextCos();
        stage.Frames(2);
        Assert.Equal(ZyrCosWindow.PageInfo, pets.Window.Page);
        Tap("Tab 2");
        Assert.Equal(ZyrCosWindow.PageInfo, pets.Window.Page);
    }

    [Fact]
    public void WhatAPetHasForATimeStandsInRowsWithoutGaps()
    {
        var window = pets.Window!;
        (window.SkillTime, window.InventoryTime, window.RentTime) = (null, static _ => "2Minute", static _ => "3Day");
        window.Open();
        stage.Frames(2);
        Tap("Tab 0");
        var first = Of("GDR_COS_SLOT_TIME");
        Assert.Equal(("2Minute", "3Day"), (Text("GDR_COS_SLOT_TIME"), Text("GDR_COS_INFO_TIME")));
        window.SkillTime = static _ => "5Second";
        pets.Roster.NotifyChanged();
        stage.Frames(2);
        Assert.Equal((first, "5Second"), (Of("GDR_COS_SLOT_TIME"), Text("GDR_COS_SLOT_TIME")));

        string Text(string name) => Control(name).Owner.GetBelow<PcText>()!.Text;
    }

    ZyrItem Potion() => new() { RefItemId = Names.Objects.Potion, Ref = world.Data!.GetObject(Names.Objects.Potion), Stack = 1 };

    UiRect Control(string name) => (UiRect)Below(stage.Canvas.Owner).First(one => one.Name == name).Transform;

    static IEnumerable<SceneObject> Below(SceneObject parent) =>
        parent.Children.Where(static child => child.IsActive).SelectMany(static child => Below(child).Prepend(child));

    Vector2 Of(string name) => Control(name).ScreenArea.Center;

    void Tap(string name, float across = 0.5f)
    {
        var area = Control(name).ScreenArea;
        stage.Tap(area.Left + across * area.Width, 720 - area.Center.Y);
        stage.Frames(2);
    }

    void Drag(Vector2 from, Vector2 to)
    {
        stage.Down(from.X, 720 - from.Y);
        stage.Move((from.X + to.X) / 2, 720 - (from.Y + to.Y) / 2);
        stage.Move(to.X, 720 - to.Y);
        stage.Up(to.X, 720 - to.Y);
        stage.Frames(2);
    }
}
