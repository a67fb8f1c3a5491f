using System.Text;
using KestravaSecurityApi;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class MainPopupTests
{
    const byte Moved = InventoryProtocol.OpMove;

    readonly List<string> heard = [];
    readonly Inventory bag = new(new() { InventorySize = 13 + 40, Gold = 90 });

    [Fact]
    public void PagesTakeTurnsWithTheBagAndABrokenOneGivesWayToIt()
    {
        using var stage = new KitStage();
        var popup = Make(stage);
        var (skills, academy, broken) = (new Page('I', heard), new Page('M', heard), new Page('J', heard) { Breaks = true });
        popup.RegisterPage(skills);
        popup.RegisterPage(academy);
        popup.RegisterPage(broken);
        Assert.Contains("'I'", Assert.Throws<InvalidOperationException>(() => popup.RegisterPage(new Page('I', heard))).Message);
        Assert.Throws<InvalidOperationException>(() => popup.RegisterPage(new Page('F', heard)));
        Assert.Empty(heard);

        Assert.False(popup.OpenPage('H'));
        popup.AcademyOff = static () => true;
        Assert.False(popup.OpenPage('M'));
        Assert.False(popup.IsOpen);
        popup.Toggle();
        popup.TogglePage('I');
        Assert.Equal((true, 'I', "I page"), (popup.IsOpen, popup.CurrentPage, Title(popup)));
        Assert.True(popup.OpenPage('J'));
        Assert.Equal(('F', "Inventory"), (popup.CurrentPage, Title(popup)));
        popup.OpenPage('I');
        popup.UnregisterPage('I');
        Assert.Equal((true, 'F'), (popup.IsOpen, popup.CurrentPage));
        popup.Toggle();
        Assert.False(popup.IsOpen);
        Assert.Equal(["build I", "show I", "hide I", "build J", "hide J", "show I", "hide I"], heard);
    }

    [Fact]
    public void TapsSelectAndUseAndTheLastPartnerComesFirst()
    {
        using var stage = new KitStage();
        var popup = Make(stage);
        bag.Slots[13] = Potion(20);
        Open(stage, popup);
        Tap(stage, 13);
        Assert.Equal(13, popup.SelectedBagSlot);
        Tap(stage, 13);
        Assert.Equal("704C item use: 0DEC08", heard.Single());
        Tap(stage, 13);
        stage.Wait(0.5f);
        Tap(stage, 13);
        Assert.Equal((-1, 1), (popup.SelectedBagSlot, heard.Count));
        // A double one uses what was chosen already, too.
        Tap(stage, 13);
        Assert.Equal(2, heard.Count);
        heard.RemoveAt(1);
        // The second tap means what lay there at the first, not what came since.
        stage.Wait(0.5f);
        Tap(stage, 13);
        bag.Slots[13] = Scroll();
        bag.NotifyChanged();
        Tap(stage, 13);
        bag.Slots[13] = Potion(20);
        bag.NotifyChanged();
        stage.Wait(0.5f);
        popup.ClearSelection();
        Assert.Single(heard);
        // A sword is for the hand, not for clicks, and nothing is used while a shop forbids it.
        bag.Slots[14] = Sword();
        bag.NotifyChanged();
        stage.Frames(2);
        Tap(stage, 14);
        Tap(stage, 14);
        popup.UseRefused = () =>
        {
            heard.Add("refused");
            return true;
        };
        Tap(stage, 13);
        Tap(stage, 13);
        Assert.Equal(["704C item use: 0DEC08", "refused"], heard);
        // One of which nothing is known has its place, too.
        bag.Slots[16] = new() { RefItemId = 99 };
        bag.NotifyChanged();
        stage.Frames(2);
        Tap(stage, 16);
        Assert.Equal(16, popup.SelectedBagSlot);
        popup.ClearSelection();

        // Whatever takes the item also takes the second tap.
        heard.Clear();
        popup.AddPartner(new Partner("first", heard));
        popup.AddPartner(new Partner("last", heard));
        popup.AddPartner(new Partner("closed", heard) { IsOpen = false });
        Tap(stage, 13);
        Tap(stage, 13);
        Assert.Equal(["last takes 13"], heard);

        // What was used up meanwhile is neither selected nor explained.
        stage.Wait(0.5f);
        Tap(stage, 13);
        bag.Slots.Remove(13);
        bag.NotifyChanged();
        stage.Frames();
        Assert.Equal(-1, popup.SelectedBagSlot);
    }

    [Fact]
    public void AQuestionCountsOnlyForTheItemThatItWasAskedAbout()
    {
        using var stage = new KitStage();
        var popup = Make(stage);
        bag.Slots[13] = Scroll();
        Action<bool>? answer = null;
        popup.AskNumberedBox = (_, _, asked) => answer = asked;
        popup.UseFromBar(13);
        answer!(true);
        Assert.StartsWith("704C item use: 0D", heard.Single());
        popup.UseFromBar(13);
        bag.Slots[13] = Potion(1);
        answer!(true);
        Assert.Single(heard);
        popup.UseRefused = static () => true;
        popup.UseFromBar(13);
        Assert.Single(heard);
    }

    [Fact]
    public void ThingsAreCarriedAcrossPagesOntoTheBodyAndOut()
    {
        using var stage = new KitStage(pictures: new() { [@"icon\potion.ddj"] = KitStage.Picture(32, 32) });
        var popup = Make(stage);
        bag.Slots[13] = Potion(20);
        bag.Slots[14] = Sword();
        Open(stage, popup);

        // Over the second tab the page turns; there the item goes to the place that lies below.
        Carry(stage, Place("Slot 13"), Place("Tab 2"), Place("Slot 15"));
        Assert.Equal("7034 item move: 000D2F1400", heard[^1]);
        // Let go on a tab, it waits for a tap.
        Carry(stage, Place("Tab 1"), Place("Tab 1"));
        Tap(stage, "Tab 1");
        Carry(stage, Place("Slot 13"), Place("Tab 2"));
        Tap(stage, "Slot 16");
        Assert.Equal("7034 item move: 000D301400", heard[^1]);

        Tap(stage, "Tab 1");
        Carry(stage, Place("Slot 14"), Place("STAGE"));
        Assert.Equal("7034 item move: 000E060000", heard[^1]);
        heard.Clear();
        popup.EquipLocked = static () => true;
        Carry(stage, Place("Slot 14"), Place("STAGE"));
        Carry(stage, Place("Slot 14"), Place("Slot 14"));
        Assert.Empty(heard);

        // Out in the world it asks, and only for what still lies there.
        Carry(stage, Place("Slot 14"), new(20, 20));
        Assert.Equal("ask", heard[^1]);
        Assert.DoesNotContain(heard, static line => line.StartsWith("7034", StringComparison.Ordinal));
        asked!(true);
        Assert.Equal("7034 item move: 070E", heard[^1]);
        heard.Clear();
        Carry(stage, Place("Slot 14"), new(20, 20));
        bag.Slots[14] = Sword();
        asked!(true);
        Assert.DoesNotContain(heard, static line => line.StartsWith("7034", StringComparison.Ordinal));

        // On the way, another one of its kind came to its place.
        heard.Clear();
        var from = Place("Slot 14");
        stage.Down(from.X, from.Y);
        stage.Move(from.X + 20, from.Y);
        bag.Slots[14] = Sword();
        stage.Move(20, 20);
        stage.Up(20, 20);
        stage.Frames();
        Assert.Empty(heard);
    }

    [Fact]
    public void TidyingWaitsForEachAnswerAndStopsAtARefusal()
    {
        using var stage = new KitStage();
        var popup = Make(stage);
        popup.ColoredLine = (text, _) => heard.Add(text);
        bag.Slots[15] = Potion(20);
        bag.Slots[20] = Sword();
        Open(stage, popup);
        Tap(stage, "GDR_SKILLBOARD_BTNLEVUP2");
        while (heard[^1] is ['7', '0', '3', '4', ..] request)
        {
            var bytes = Convert.FromHexString(request.Split(": ")[1]);
            Answer(popup, new() { Success = true, Understood = true, Op = Moved, From = bytes[1], To = bytes[2], Count = bytes[3] });
        }
        Assert.Equal([13, 14], bag.Slots.Keys.Select(static slot => (int)slot).Order());
        Assert.StartsWith("Inventory automatic ordering ended. Moved [", heard[^1]);

        bag.Slots[17] = Sword();
        heard.Clear();
        stage.Frames();
        Tap(stage, "GDR_SKILLBOARD_BTNLEVUP2");
        Answer(popup, new() { Success = false, Refused = true });
        Answer(popup, new() { Success = true, Understood = true, Op = Moved, From = 17, To = 15 });
        Assert.Equal(2, heard.Count);
    }

    [Fact]
    public void TheRoundButtonsMakeRoomForTheMallAndExplainThemselves()
    {
        using var stage = new KitStage(pictures: new() { [@"interface\mainpopup\main_sysbutton_mall.ddj"] = KitStage.Picture(30, 30) });
        var popup = Make(stage);
        popup.QuestTab = () => heard.Add("quests");
        popup.SetOldMainPopup(true);
        popup.Open();
        stage.Frames(2);
        Assert.Equal(40, Top("ItemMall") - Top("GDR_BTN_INV"));
        stage.Tap(Place("GDR_BTN_QUEST").X, Place("GDR_BTN_QUEST").Y);
        // Held for long it only says what it is.
        stage.Down(Place("GDR_BTN_QUEST").X, Place("GDR_BTN_QUEST").Y);
        stage.Wait(0.6f);
        Assert.True(ControlTip.IsOpen);
        stage.Up(Place("GDR_BTN_QUEST").X, Place("GDR_BTN_QUEST").Y);
        Assert.Equal(["quests"], heard);

        static float Top(string name) => ((UiRect)Scene.Current.Find(name)!.Transform).ScreenArea.Top;
    }

    Action<bool>? asked;

    ZyrMainPopup Make(KitStage stage)
    {
        var context = new WindowContext { Root = stage.Canvas, Layouts = new(Layout), Send = Send, Text = static key => key.StartsWith("UIIT_STT_TOGGLE", StringComparison.Ordinal) ? "Help" : null };
        IconDrag.On(stage.Canvas);
        return new(context, bag, heard.Add, (_, answer) =>
        {
            heard.Add("ask");
            asked = answer;
        });

        bool Send(Packet packet)
        {
            heard.Add(Requests.Line(packet));
            return true;
        }
    }

    static byte[]? Layout(string path) => Path.GetFileName(path.Replace('\\', '/')) switch
    {
        "ifinventory.txt" => Section("[GROUND, 2, CIFStatic, 0, 0, {0, 0, 176, 330}"),
        "ifequipment.txt" => Section("[WEAPON, 106, CIFStatic, 0, 0, {12, 12, 32, 32}", "[STAGE, 5, CIFStatic, 0, 0, {0, 0, 178, 340}"),
        "ifmainpopup.txt" => Section("[GDR_BTN_INV, 11, CIFButton, 0, 0, {-34, 60, 30, 30}", "[GDR_BTN_QUEST, 15, CIFButton, 0, 0, {-34, 100, 30, 30}"),
        _ => null,
    };

    static byte[] Section(params string[] controls) => Encoding.Latin1.GetBytes("#section : Create\n" +
        string.Concat(controls.Select(static control => control + ", {0, 0, 0, 0}, 0, \"\", 0, 0, 0, 255, 1, 2, 3, \"button.ddj\"]\n")));

    static void Open(KitStage stage, ZyrMainPopup popup)
    {
        popup.Open();
        stage.Frames(2);
    }

    void Answer(ZyrMainPopup popup, ItemAction answer)
    {
        bag.Apply(answer);
        popup.OnMoveAnswer(answer);
    }

    static void Tap(KitStage stage, int slot) => Tap(stage, $"Slot {slot}");

    static void Tap(KitStage stage, string name)
    {
        stage.Tap(Place(name).X, Place(name).Y);
        stage.Frames();
    }

    static void Carry(KitStage stage, params Vector2[] way)
    {
        stage.Down(way[0].X, way[0].Y);
        foreach (var stop in way[1..])
        {
            stage.Move(stop.X - 5, stop.Y);
            stage.Move(stop.X, stop.Y);
        }
        stage.Up(way[^1].X, way[^1].Y);
        stage.Frames();
    }

    /// <summary>Its middle, from the top left.</summary>
    static Vector2 Place(string name)
    {
        var middle = ((UiRect)Scene.Current.Find(name)!.Transform).ScreenArea.Center;
        return new(middle.X, 720 - middle.Y);
    }

    static string Title(ZyrMainPopup popup) => popup.Root.Owner.GetBelow<PcText>()!.Text;

    static ZyrItem Potion(ushort stack) => new()
    {
        RefItemId = 3, Stack = stack,
        Ref = new() { Id = 3, Type = new(0, 0, 3, 3, 1, 1), IconPath = "potion.ddj", Item = new() { MaxStack = 50, CanUse = 1 } },
    };

    static ZyrItem Scroll() => new()
    {
        RefItemId = 9, Stack = 2, Ref = new() { Id = 9, Type = new(0, 0, 3, 3, 13, 1), Item = new() { CanUse = 0x81, MaxStack = 50 } },
    };

    static ZyrItem Sword() => new()
    {
        RefItemId = 4, Stack = 1, Ref = new() { Id = 4, Type = new(0, 0, 3, 1, 6, 2), IconPath = "potion.ddj", Item = new() { MaxStack = 1 } },
    };

    sealed class Page(char id, List<string> heard) : IMainPopupPage
    {
        public bool Breaks { get; init; }
        public char PageId => id;
        public string TitleKey => "";
        public string TitleFallback => $"{id} page";
        public void Build(UiRect frame, float scale) => heard.Add($"build {id}");
        public void Hide() => heard.Add($"hide {id}");

        public void Show()
        {
            if (Breaks)
                throw new InvalidOperationException("broken page");
            heard.Add($"show {id}");
        }
    }

    sealed class Partner(string name, List<string> heard) : IBagPartner
    {
        public bool IsOpen { get; init; } = true;
        public string? BagActionLabel(byte slot, ZyrItem item) => name;
        public bool DropFromBag(byte slot, ZyrItem item, Vector2 screen) => false;
        public bool BagSlotTapped(byte slot) => false;
        public bool HoldsBagSlot(byte slot) => false;

        public bool BagAction(byte slot, ZyrItem item)
        {
            heard.Add($"{name} takes {slot}");
            return true;
        }
    }
}
