using KestravaSecurityApi;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>The market's answers, also while its window is shut.</summary>
[Collection("engine")]
public sealed class MarketFeatureTests
{
    const uint Potion = 3;

    readonly PacketRouter router = new();
    readonly Inventory bag = new(new() { InventorySize = 20 });

    [Fact]
    public void WhatWasBoughtOrTakenBackIsInTheBag()
    {
        var data = new GameData { Items = new(), Characters = new() };
        data.Items.AddRow($"1\t{Potion}\tPOTION\t\t\t\t\t0\t0\t3\t3\t1\t1");
        data.Items.Get(Potion)!.Item = new() { MaxStack = 50 };
        var feature = new ZyrConsignmentFeature();
        feature.Attach(new() { Data = data, Inventory = bag }, router);

        Receive(ConsignmentProtocol.BuyResponse, [1, 9, 0, 0, 0, 14, .. Item(7)]);
        Assert.Equal(7, bag.Get(14)!.Stack);

        // Twelve goods: two of them stand on the second page, and come back all the same.
        feature.Book.TicketStarted(2);
        for (uint id = 1; id <= 12; id++)
            feature.Book.Registration.Pages.Insert(new() { Id = id, RefItemId = Potion }, (int)id);
        Receive(ConsignmentProtocol.CancelResponse, [1, 2, 1, 0, 0, 0, 15, .. Item(1), 12, 0, 0, 0, 16, .. Item(2)]);
        Assert.Equal((1, 2, 10), (bag.Get(15)!.Stack, bag.Get(16)!.Stack, feature.Book.Registration.Registered));

        // A refusal changes nothing.
        Receive(ConsignmentProtocol.BuyResponse, [2, 0x19, 0x70]);
        Assert.Equal(3, bag.Slots.Count);
        feature.Detach();
        Assert.False(router.Owns(ConsignmentProtocol.BuyResponse));

        static byte[] Item(byte stack) => [0, 0, 0, 0, (byte)Potion, 0, 0, 0, stack, 0];
    }

    [Fact]
    public void NothingElseIsSoldThanWhatWasPriced()
    {
        var (feature, registration) = (new ZyrConsignmentFeature(), new ConsignmentRegistration());
        feature.Attach(new() { Inventory = bag }, router);
        registration = feature.Book.Registration;
        foreach (var (slot, stack) in new (byte, ushort)[] { (13, 0), (14, 5), (15, 0), (16, 3) })
        {
            bag.Slots[slot] = new() { RefItemId = slot, Ref = new() { Id = slot }, Stack = stack };
            registration.AddPending(slot, bag.Get(slot), Math.Max(stack, (ushort)1), 1000);
        }
        registration.Pick(0);

        // Another sword takes the place of the first, a draught is drunk, and what isn't for sale moves.
        bag.Slots[20] = new() { RefItemId = 13, Ref = new() { Id = 13 } };
        bag.Apply(new ItemAction { Success = true, Understood = true, Op = InventoryProtocol.OpMove, From = 20, To = 13 });
        bag.Apply(new ItemUse { Success = true, Slot = 14, Stack = 4 });
        bag.Apply(new ItemAction { Success = true, Understood = true, Op = InventoryProtocol.OpMove, From = 20, To = 21 });
        Assert.Equal([15, 16], registration.PendingRows.Select(static row => row.Slot));
        Assert.Equal(-1, registration.Picked);
        feature.Detach();
    }

    /// <summary>While nothing is picked, the button that takes it back takes back everything.</summary>
    [Fact]
    public void WhatIsPickedStaysPickedWhileOtherThingsAreSold()
    {
        using var stage = new KitStage();
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        var feature = new ZyrConsignmentFeature();
        var sent = new List<ushort>();
        feature.Attach(new()
        {
            HudRoot = stage.Canvas, HudScale = 1, Ui = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia), Inventory = bag,
            TrySendPacket = packet =>
            {
                sent.Add(packet.Opcode);
                return true;
            },
        }, router);
        var registration = feature.Book.Registration;
        for (uint id = 1; id <= 3; id++)
            registration.Pages.Insert(new() { Id = id }, (int)id);
        var opened = new Packet(NpcProtocol.OpenResponse, false, false, [1, ConsignmentProtocol.NpcMode]);
        opened.Lock();
        router.Notify(opened);
        stage.Frames(2);
        Scene.Current.Find("#95")!.Get<Button>()!.Click();
        stage.Frames(2);
        registration.Pick(2);
        Sell(1);
        Assert.Equal((3u, 1), (registration.PickedRecord?.Id, registration.Picked));

        // It is sold itself, and a press that was on its way asks for nothing. A later one means everything.
        Sell(3);
        TakeBack();
        Assert.Empty(sent);
        TakeBack();
        Assert.Equal([ConsignmentProtocol.CancelRequest], sent);
        feature.Detach();

        void Sell(byte id) => Receive(ConsignmentProtocol.Notice, [1, id, 0, 0, 0, (byte)Potion, 0, 0, 0, ConsignmentNotice.Sold, 0, 0, 0, 0]);

        void TakeBack()
        {
            Scene.Current.Find("#54")!.Get<Button>()!.Click();
            stage.Wait(0.5f);
            stage.Press(Key.Enter);
        }
    }

    void Receive(ushort opcode, byte[] body)
    {
        var packet = new Packet(opcode, false, false, body);
        packet.Lock();
        Assert.True(router.Dispatch(packet));
    }
}
