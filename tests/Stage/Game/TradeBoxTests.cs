using System.Text;
using ZyrMobile.Stage.Game.Market;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class TradeBoxTests
{
    readonly List<string> heard = [];

    [Fact]
    public void GoldIsCutToWhatMayMove()
    {
        using var stage = new KitStage();
        var box = new MoneyBox(stage.Canvas, Layouts(), static _ => null, 1);
        box.OpenMoney(MoneyBoxKind.Deposit, 750, amount => heard.Add($"{amount}"));
        stage.Frames(2);
        Assert.Equal("0", Field(stage, "AMOUNT").Text);
        stage.Type("9000");
        Assert.Equal("750", Field(stage, "AMOUNT").Text);
        stage.Press(Key.Enter);
        Assert.Equal((false, "750"), (box.IsOpen, string.Join(' ', heard)));

        // Enter throws no gold away, Escape answers nothing, and no amount is no answer.
        box.OpenMoney(MoneyBoxKind.Drop, 750, amount => heard.Add($"{amount}"));
        stage.Frames(2);
        stage.Type("5");
        stage.Press(Key.Enter);
        Assert.True(box.IsOpen);
        stage.Press(Key.Escape);
        stage.Press(Key.Escape);
        box.OpenMoney(MoneyBoxKind.Deposit, 750, amount => heard.Add($"{amount}"));
        box.Confirm();
        Assert.Equal((false, 1), (box.IsOpen, heard.Count));
    }

    [Fact]
    public void AStallOffersAtLeastOne()
    {
        using var stage = new KitStage();
        var box = new MoneyBox(stage.Canvas, Layouts(), static _ => null, 1);
        box.OpenMoney(MoneyBoxKind.StallBuy, 5, static _ => { });
        Assert.False(box.IsOpen);
        box.OpenStall(MoneyBoxKind.StallRegister, null, "Tea", 3, 20, countLeastOne: true, 150, 999, (count, price) => heard.Add($"{count} for {price}"));
        stage.Frames(2);
        stage.Type("1000");
        Field(stage, "AMOUNT").TypeText("0");
        Assert.Equal(("1", "999"), (Field(stage, "AMOUNT").Text, Field(stage, "PRICE").Text));
        stage.Press(Key.Enter);
        Assert.Equal(["1 for 999"], heard);
    }

    [Fact]
    public void TheCountShowsItsPriceAndStaysInItsLimit()
    {
        using var stage = new KitStage();
        var box = new StoreConfirmBox(stage.Canvas, Layouts(), static _ => null, 1);
        box.Open(StoreConfirmBox.Kind.Sell, null, "Tea", 3, 20, static count => (ulong)count * 40, count => heard.Add($"{count}"));
        stage.Frames(2);
        Assert.Equal("120", Field(stage, "PRICE").Text);
        stage.Type("21");
        Assert.Equal(("20", "800"), (Field(stage, "COUNT").Text, Field(stage, "PRICE").Text));
        Field(stage, "COUNT").TypeText("0");
        box.Confirm();
        Assert.True(box.IsOpen);
        Click(stage, "SPINBTN_UP");
        stage.Press(Key.Enter);
        Assert.Equal((false, "1"), (box.IsOpen, string.Join(' ', heard)));
    }

    /// <summary>On a slow computer another click follows in the frame that opened the box.</summary>
    [Fact]
    public void TheAmountIsTypedThoughAClickCameTooMany()
    {
        using var stage = new KitStage();
        var box = new StoreConfirmBox(stage.Canvas, Layouts(), static _ => null, 1);
        var slot = stage.Place("slot", 100, 100, 32, 32).Owner;
        slot.Add<Picture>();
        slot.Add<Button>().Clicked += () => box.Open(StoreConfirmBox.Kind.Sell, null, "Tea", 38, 38, static count => (ulong)count, count => heard.Add($"{count}"));
        stage.Frames();
        for (var click = 0; click < 2; click++)
        {
            stage.Host.Window.Script.MouseButton(KitStage.At(110, 110), down: true);
            stage.Host.Window.Script.MouseButton(KitStage.At(110, 110), down: false);
        }
        stage.Frames();
        stage.Type("3");
        stage.Press(Key.Enter);
        Assert.Equal(["3"], heard);
    }

    /// <summary>He answers somebody's question with Enter, and types on.</summary>
    [Fact]
    public void AQuestionCutsNoPriceShort()
    {
        using var stage = new KitStage();
        using var questions = new ZyrMessageBox(stage.Canvas, new(static _ => null), static _ => null, 1);
        var box = new MoneyBox(stage.Canvas, Layouts(), static _ => null, 1);
        box.OpenStall(MoneyBoxKind.StallRegister, null, "Tea", 1, 1, countLeastOne: true, 0, 9999, (_, price) => heard.Add($"{price}"));
        stage.Frames(2);
        stage.Type("1");
        questions.AskNumbered("Friends?", "Bramble asks.", null, null, yes => heard.Add($"{yes}"));
        for (var i = 0; i < 2; i++)
        {
            stage.Wait(2);
            stage.Press(Key.Enter);
        }
        stage.Type("25");
        stage.Wait(0.5f);
        stage.Press(Key.Enter);
        Assert.Equal(["True", "125"], heard);
    }

    /// <summary>The first Enter answers that it can't be bought back, and the box opens with all of it.</summary>
    [Fact]
    public void PressingEnterTwiceSellsNothingUnread()
    {
        using var stage = new KitStage();
        var box = new StoreConfirmBox(stage.Canvas, Layouts(), static _ => null, 1);
        var warning = stage.Place("warning", 100, 100, 32, 32).Owner;
        ZyrEnterKey.On(warning)!.Enter = () =>
        {
            warning.ActiveSelf = false;
            box.Open(StoreConfirmBox.Kind.Sell, null, "Tea", 38, 38, static count => (ulong)count, count => heard.Add($"{count}"));
        };
        stage.Press(Key.Enter);
        stage.Frames(5);
        stage.Press(Key.Enter);
        Assert.Equal((true, 0), (box.IsOpen, heard.Count));
        // He still types for the box.
        stage.Wait(0.5f);
        stage.Type("5");
        stage.Press(Key.Enter);
        Assert.Equal(["5"], heard);
    }

    [Fact]
    public void WhatIsTypedIsTheCountWhateverWasPressedBefore()
    {
        using var stage = new KitStage();
        var box = new StoreConfirmBox(stage.Canvas, Layouts(), static _ => null, 1);
        box.Open(StoreConfirmBox.Kind.Sell, null, "Tea", 38, 38, static count => (ulong)count, count => heard.Add($"{count}"));
        stage.Frames(2);
        Tap(Field(stage, "PRICE"));
        stage.Type("9");
        Assert.Equal("9", Field(stage, "COUNT").Text);
        var up = Below<Button>(stage).Last(static button => button.Owner.Name.EndsWith("SPINBTN_UP", StringComparison.Ordinal));
        Tap(up);
        Assert.Equal("10", Field(stage, "COUNT").Text);
        stage.Type("7");
        stage.Press(Key.Enter);
        Assert.Equal(["7"], heard);

        void Tap(Component control)
        {
            var at = ((UiRect)control.Transform).ScreenArea.Center;
            stage.Tap(at.X, 720 - at.Y);
        }
    }

    /// <summary>The box opens with a price of 1, for which Enter would sell.</summary>
    [Fact]
    public void TheMarketSellsForThePriceThatWasTyped()
    {
        using var stage = new KitStage();
        var context = Context(stage);
        using var boxes = new ConsignmentBoxes(context, new(context.Root, context.Data, context.Layouts, context.Text, context.Scale));
        var sword = new ZyrItem { RefItemId = Names.Objects.Sword, Ref = context.Data!.GetObject(Names.Objects.Sword) };
        Ask();
        stage.Tap(5, 5);
        stage.Type("4000");
        stage.Press(Key.Enter);
        Assert.Equal(["4000"], heard);

        // The answer to another question took the cursor away.
        stage.Wait(0.5f);
        Ask();
        UiInput.Select(null);
        stage.Type("50");
        stage.Press(Key.Enter);
        Assert.Single(heard);
        stage.Wait(0.5f);
        stage.Type("50");
        stage.Press(Key.Enter);
        Assert.Equal(["4000", "50"], heard);

        void Ask()
        {
            boxes.AskPrice(sword, price => heard.Add($"{price}"));
            stage.Frames(2);
        }
    }

    /// <summary>One button confirms and then approves. A partner may have changed his offer in between.</summary>
    [Fact]
    public void ADoubleClickOnConfirmDoesNotApproveTheExchange()
    {
        using var stage = new KitStage();
        var exchange = Exchange(stage, new());
        stage.Wait(1);
        exchange.PartnerConfirmed();
        Press();
        exchange.ConfirmAnswered(ExchangeProtocol.Done, 0);
        stage.Frames(2);
        Press();
        Assert.Equal(["7082"], heard);

        // The answer took long, and he presses again.
        exchange.Open("Linnet", null, ExchangeProtocol.NoJobSuit);
        exchange.PartnerConfirmed();
        stage.Wait(1);
        Press();
        stage.Wait(1);
        exchange.ConfirmAnswered(ExchangeProtocol.Done, 0);
        stage.Frames(2);
        Press();
        Assert.Equal(["7082", "7082"], heard);
        heard.Clear();

        // He may also confirm after the player has.
        exchange.Open("Linnet", null, ExchangeProtocol.NoJobSuit);
        stage.Wait(1);
        Press();
        exchange.ConfirmAnswered(ExchangeProtocol.Done, 0);
        stage.Wait(1);
        Press();
        exchange.PartnerConfirmed();
        stage.Frames(2);
        Press();
        Assert.Equal(["7082"], heard);
        stage.Wait(1);
        Press();
        Assert.Equal(["7082", "7083"], heard);

        void Press()
        {
            var at = ((UiRect)stage.Canvas.Owner.Find("GDR_EXCHANGE_BUTTON_EXCHANGE")!.Transform).ScreenArea.Center;
            stage.Tap(at.X, 720 - at.Y);
            stage.Frames();
        }
    }

    /// <summary>A sword looks the same without its plus. A partner may put the one in the other's place at any time.</summary>
    [Fact]
    public void WhatIsReadOfAnOfferGoesWithIt()
    {
        using var stage = new KitStage();
        var partner = new ExchangeSide();
        Exchange(stage, partner);
        var row = GameData.Load(ClientFiles.Files).GetObject(Names.Objects.Sword);
        Offer(7);
        var at = ((UiRect)stage.Canvas.Owner.Find("GDR_EXCHANGE_OTHER_SLOT_0")!.Transform).ScreenArea.Center;
        stage.Move(at.X, 720 - at.Y);
        stage.Wait(1);
        Assert.True(ControlTip.IsOpen);
        // All that he offers may come anew with each change.
        Offer(7);
        Assert.True(ControlTip.IsOpen);
        Offer(0);
        Assert.False(ControlTip.IsOpen);

        stage.Tap(at.X, 720 - at.Y);
        Offer(0);
        Assert.True(stage.Canvas.Owner.Find("Item tooltip")!.IsActive);
        Offer(7);
        Assert.False(stage.Canvas.Owner.Find("Item tooltip")!.IsActive);

        void Offer(byte plus)
        {
            partner.Items[0] = new() { RefItemId = Names.Objects.Sword, Ref = row, Plus = plus };
            partner.NotifyChanged();
            stage.Frames(2);
        }
    }

    [Fact]
    public void PointsPayAPartOfThePriceAndFixTheCount()
    {
        using var stage = new KitStage();
        var payment = new PackagePayment();
        payment.Add(1 << PackagePayment.MirelBit, 30);
        payment.Add(1 << PackagePayment.PointBit, 15);
        var box = new StoreConfirmBox(stage.Canvas, Layouts(), static _ => null, 1);
        box.OpenBuy(null, "Tea", 50, payment, 0, static _ => null, static () => 25, count => heard.Add($"{count}"));
        stage.Frames(2);
        stage.Type("2");
        Assert.Equal("45", Fields(stage, "EDIT")[0].Text);
        Click(stage, "CONFIRM_POINT");
        stage.Frames(2);
        stage.Type("99");
        Assert.Equal("25", Field(stage, "USE_POINT").Text);
        stage.Press(Key.Enter);
        Assert.Equal("25", Field(stage, "USE_POINT").Text);
        Click(stage, "BTN_USE");
        stage.Frames(2);
        Assert.Equal(("35", "25", false), (Fields(stage, "EDIT")[0].Text, Fields(stage, "EDIT")[1].Text, Field(stage, "COUNT").Interactable));
        box.Confirm();
        Assert.Equal(["2"], heard);

        // Escape leaves the purchase, also out of the points.
        box.OpenBuy(null, "Tea", 50, payment, 0, static _ => null, static () => 25, static _ => { });
        stage.Frames(2);
        Click(stage, "CONFIRM_POINT");
        stage.Frames(2);
        stage.Press(Key.Escape);
        Assert.False(box.IsOpen);
    }

    [Fact]
    public void ATooltipOffersWhatCanBeDoneAndGoesWithItsSlot()
    {
        using var stage = new KitStage();
        var slot = stage.Place("slot", 600, 300, 32, 32);
        var tooltip = new TradeTooltip(stage.Place("window", 500, 200, 300, 300), 1);
        tooltip.Show(slot, "Tea", (null, static () => { }), ("Drink", () => heard.Add($"drink {tooltip.IsOpen}")), ("Sell", null));
        var buttons = Below<PcButton>(stage).ToArray();
        Assert.Equal((slot, 1), (tooltip.ShownFor, buttons.Length));
        buttons[0].Click();
        Assert.Equal(["drink False"], heard);
        Assert.Null(tooltip.ShownFor);

        tooltip.ShowItem(slot, [new("<b>Tea", uint.MaxValue)], [new("Set", uint.MaxValue)]);
        Assert.True(tooltip.IsOpen);
        slot.Owner.ActiveSelf = false;
        stage.Frames(2);
        Assert.False(tooltip.IsOpen);
    }

    ZyrExchangeWindow Exchange(KitStage stage, ExchangeSide partner)
    {
        var exchange = new ZyrExchangeWindow(Context(stage), new() { Gold = 500 }, partner, new(new() { InventorySize = 45 }), static _ => { });
        exchange.Open("Linnet", null, ExchangeProtocol.NoJobSuit);
        return exchange;
    }

    WindowContext Context(KitStage stage)
    {
        ClientFiles.Root = PracticeFolder.Original();
        return new()
        {
            Root = stage.Canvas, Layouts = InterfaceRegistry.Shared(ClientFiles.Files), Scale = 1, Data = GameData.Load(ClientFiles.Files),
            Send = packet =>
            {
                heard.Add($"{packet.Opcode:X}");
                return true;
            },
        };
    }

    static void Click(KitStage stage, string ending) => Below<Button>(stage).Last(button => button.Owner.Name.EndsWith(ending, StringComparison.Ordinal)).Click();

    static PcEdit Field(KitStage stage, string ending) => Fields(stage, ending)[^1];

    static PcEdit[] Fields(KitStage stage, string ending) =>
        [.. Below<PcEdit>(stage).Where(edit => edit.Owner.Name.EndsWith(ending, StringComparison.Ordinal))];

    static List<T> Below<T>(KitStage stage) where T : class
    {
        List<T> found = [];
        stage.Canvas.Owner.CollectBelow(found);
        return found;
    }

    internal static InterfaceRegistry Layouts()
    {
        Dictionary<string, string> files = new()
        {
            ["ifmessagebox.txt"] = Section("MsgBoxStoreMoney", "GDR_MBS_EDIT_AMOUNT", "GDR_MBS_EDIT_PRICE") +
                Section("MsgBoxStoreConfirm", "GDR_MBS_CONFIRM_EDIT_COUNT", "GDR_MBS_CONFIRM_EDIT_PRICE", "GDR_MBS_CONFIRM_SPINBTN_UP"),
            ["ifitemmallconfirmbuy.txt"] = Section("Create", "GDR_ITEMMALL_CONFIRM_EDIT_COUNT"),
            ["ifitemmallconfirmslot.txt"] = Section("Create", "GDR_ITEMMALL_CONFIRM_EDIT") + Section("PointButton", "GDR_ITEMMALL_CONFIRM_BTN_CONFIRM_POINT"),
            ["ifspecialtydeal.txt"] = Section("Create", "GDR_SPECIALTY_DEAL_COUNT_EDIT", "GDR_SPECIALTY_DEAL_BTN_OK"),
            ["ifitemmallusepoint.txt"] = Section("Create", "GDR_ITEMMALL_USE_POINT_EDIT_USE_POINT", "GDR_ITEMMALL_USE_POINT_BTN_USE"),
        };
        return new(path => files.TryGetValue(path[(path.LastIndexOf('\\') + 1)..], out var text) ? Encoding.Latin1.GetBytes(text) : null);
    }

    static string Section(string name, params string[] controls) => $"#section : {name}\n" + string.Concat(controls.Select(static (control, i) =>
        $"[{control}, {i + 1}, {(control.Contains("BTN") ? "CIFButton" : "CIFEdit")}, 0, 0, {{20, {50 + i * 24}, 100, 20}}, {{0, 0, 0, 0}}, 0, \"\", 0, 1, 0, 255, 255, 255, 255, \"\"]\n"));
}
