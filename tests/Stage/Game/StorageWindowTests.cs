using KestravaSecurityApi;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class StorageWindowTests
{
    const uint Keeper = 0x0A;

    readonly List<string> heard = [];
    readonly Storage storage = new() { Capacity = 45 };
    readonly Inventory bag = new(new() { InventorySize = 15, Gold = 90 });

    [Fact]
    public void ItemsGoBothWaysByTapsAndOnlyTheServerMovesThem()
    {
        using var stage = new KitStage();
        var window = Open(stage);
        storage.Items[0] = Potion(5);
        storage.NotifyChanged();
        stage.Frames(2);

        // Two quick taps take it out, a slow second one doesn't.
        TapPlace(stage, window, 0);
        TapPlace(stage, window, 0);
        TapPlace(stage, window, 0);
        stage.Wait(0.5f);
        TapPlace(stage, window, 0);
        // A tap elsewhere moves it there.
        TapPlace(stage, window, 0);
        TapPlace(stage, window, 24);
        Assert.Equal(["03-00-0D-0A-00-00-00", "01-00-18-05-00-0A-00-00-00"], heard);
        Assert.Equal(5, storage.Get(0)!.Stack);

        heard.Clear();
        bag.Slots[13] = Potion(3);
        bag.Slots[14] = Potion(4);
        TapPlace(stage, window, 0);
        TapPlace(stage, window, 0);
        Assert.Equal(["The inventory is full"], heard);
        heard.Clear();
        Assert.True(window.BagAction(13, bag.Get(13)!));
        window.MovesRefused = static () => true;
        Assert.True(window.BagAction(14, bag.Get(14)!));
        Assert.Equal(["02-0D-01-0A-00-00-00"], heard);

        bag.Slots[13].Ref!.Item!.CanBorrow = 0;
        window.ServerMessage = (type, code) => heard.Add($"{type} {code:X}");
        window.BagAction(13, bag.Get(13)!);
        Assert.Equal("1 1843", heard[^1]);
    }

    [Fact]
    public void AskedForAnItemThatIsNoLongerThereNothingGoes()
    {
        using var stage = new KitStage();
        var window = Open(stage);
        bag.Slots[13] = Potion(3);
        var at = PlaceOf(window, 7);
        Assert.True(window.DropFromBag(13, bag.Get(13)!, at));
        bag.Slots[13] = Potion(9);
        stage.Press(Key.Enter);
        Assert.Empty(heard);
        stage.Wait(0.5f);
        Assert.True(window.DropFromBag(13, bag.Get(13)!, at));
        stage.Press(Key.Enter);
        Assert.Single(heard);
        Assert.False(window.DropFromBag(13, bag.Get(13)!, default));

        window.Closed += () => heard.Add($"closed {window.Npc}");
        stage.Press(Key.Escape);
        Assert.Equal(("closed 10", false), (heard[^1], window.IsOpen));
        window.Open(Keeper);
        window.Hide();
        Assert.Equal((2, false), (heard.Count, window.IsOpen));
    }

    [Fact]
    public void OfStorageAndBagTheOneOnTopTakesWhatIsDropped()
    {
        using var stage = new KitStage(pictures: new() { [@"icon\potion.ddj"] = KitStage.Picture(32, 32) });
        IconDrag.On(stage.Canvas);
        ZyrMainPopup? popup = null;
        var window = Open(stage, context => popup = new(context, bag, heard.Add, static (_, _) => { }));
        storage.Items[0] = Potion(5);
        storage.NotifyChanged();
        var (from, to) = (PlaceOf(window, 0), PlaceOf(window, 9));
        popup!.Root.AnchoredPosition += to - ((UiRect)popup.Root.Owner.Find("Slot 13")!.Transform).ScreenArea.Center;
        foreach (var top in new[] { window.Root!, popup.Root })
        {
            top.Owner.Index = int.MaxValue;
            stage.Frames(2);
            Assert.Equal(top != popup.Root, window.DropFromBag(14, Potion(3), to));
            stage.Down(from.X, 720 - from.Y);
            stage.Move(to.X - 5, 720 - to.Y);
            stage.Move(to.X, 720 - to.Y);
            stage.Up(to.X, 720 - to.Y);
        }
        Assert.Equal(["01-00-09-05-00-0A-00-00-00", "03-00-0D-0A-00-00-00"], heard);
    }

    [Fact]
    public void ItIsTidiedWithOneMoveForEachAnswer()
    {
        using var stage = new KitStage();
        ZyrMainPopup? popup = null;
        var window = Open(stage, context => popup = new(context, bag, heard.Add, static (_, _) => { }) { ColoredLine = (text, _) => heard.Add(text) });
        Assert.Null(window.Root!.Owner.Find("Auto Order"));
        storage.Items[2] = Potion(5);
        storage.Items[4] = Potion(6);
        storage.Items[7] = Potion(7);

        var sort = (UiRect)window.Root.Owner.Find("Auto Sort")!.Transform;
        stage.Tap(sort.ScreenArea.Center.X, 720 - sort.ScreenArea.Center.Y);
        Assert.False(sort.Owner.ActiveSelf);
        Answer(4, 2);
        Answer(7, 2);
        Assert.Equal(["Storage automatic sorting started.", "01-04-02-06-00-0A-00-00-00", "01-07-02-07-00-0A-00-00-00",
            "Storage automatic sorting ended. Sorted [2] items."], heard);
        Assert.Equal((18, 1, true), (storage.Get(2)!.Stack, storage.Items.Count, sort.Owner.ActiveSelf));

        void Answer(byte from, byte to)
        {
            var answer = new ItemAction { Success = true, Understood = true, Op = StorageProtocol.OpMove, From = from, To = to, Count = storage.Get(from)!.Stack };
            storage.Apply(answer, bag);
            popup!.OnMoveAnswer(answer);
            // Not faster than ten a second.
            for (var (said, end) = (heard.Count, Clock.Real + 5); heard.Count == said && Clock.Real < end; Thread.Sleep(10))
                popup.Tick();
        }
    }

    ZyrStorageWindow Open(KitStage stage, Func<WindowContext, ZyrMainPopup>? makeBag = null)
    {
        var context = new WindowContext { Root = stage.Canvas, Layouts = new(static _ => null), Send = Send };
        var settings = new ClientSettings([new(BrenxSwitches.StorageSort, "1")]);
        var window = new ZyrStorageWindow(context, storage, bag, heard.Add) { BagWindow = makeBag?.Invoke(context), Settings = settings };
        window.Open(Keeper);
        stage.Frames(2);
        return window;

        bool Send(Packet packet)
        {
            heard.Add(BitConverter.ToString(packet.GetBytes()));
            return true;
        }
    }

    static ZyrItem Potion(ushort stack) => new()
    {
        RefItemId = 3, Stack = stack, Ref = new() { Id = 3, Type = new(0, 0, 3, 3, 1, 1), IconPath = "potion.ddj", Item = new() { MaxStack = 50, CanBorrow = 0x80 } },
    };

    static void TapPlace(KitStage stage, ZyrStorageWindow window, int place)
    {
        var at = PlaceOf(window, place);
        stage.Tap(at.X, 720 - at.Y);
    }

    static Vector2 PlaceOf(ZyrStorageWindow window, int place) =>
        ((UiRect)window.Root!.Owner.Find($"GDR_STORAGE_SLOT_{100 + place}")!.Transform).ScreenArea.Center;
}
