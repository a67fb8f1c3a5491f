/*
 * Plays whole jobs on the three tabs that take materials apart, dismantle equipment and make new
 * items. Each test fills a bag from slot 13 on, drops items into a flow, presses the button and
 * feeds it answers and time. Packets, messages and questions all land in one list in the order
 * they happen, so the tests can compare what the player and the server were told. Because the flow
 * works on the live bag, BagChanged has to be called after the bag is altered.
 */
using static ZyrMobile.Tests.Core.Net.Alchemy.Workshop;

namespace ZyrMobile.Tests.Core.Net.Alchemy;

/// <summary>The tabs that take items apart and make new ones.</summary>
public sealed class AlchemyTabTests
{
    const int Disjoin = 0, Dismantle = 1, Manufacture = 2;

    readonly List<string> told = [];

    [Fact]
    public void MaterialsAreTakenApartForRondos()
    {
        var bag = Bag(Item(Material, 3), Item(Material, 1), Item(VoidRondo, 11));
        var flow = Flow(bag, Disjoin);
        // An item that already lies in the tab gives 1 and no message, while a wrong item gives
        // its reason and one line.
        Assert.Equal([0, 1, ReinforceRules.NotMaterial], [flow.Drop(bag.Get(13), 13), flow.Drop(bag.Get(13), 13), flow.Drop(bag.Get(15), 15)]);
        Assert.Equal(["UIIT_MSG_ENCHANT_NOT_LOAD_MATERIAL"], told);
        // Eleven rondos are there and nine are needed, three for each of three materials. One more
        // material needs 12, so the button goes dead until it is taken out again.
        Assert.Equal(new object[] { 11, 9 }, flow.Tab.Help.Args); // 2500 gold each
        flow.Drop(bag.Get(14), 14);
        Assert.False(flow.Tab.ButtonEnabled); // 12 rondos
        flow.TakeOut(2);

        // The player sorts his bag before he begins.
        (bag.Slots[14], bag.Slots[13]) = (bag.Slots[13], bag.Slots[14]);
        flow.BagChanged();
        told.Clear();
        flow.Button();
        Assert.Equal(["7155 2 1 1 14"], told);
        // Nothing can be dropped in while a job runs.
        flow.Drop(bag.Get(13), 13);
        Assert.Null(flow.Tab.Slots[2].Item);

        bag.Slots.Remove(14);
        flow.OnAnswer(new(AlchemyTabAnswerKind.Success));
        // The job ends only after these two ticks, 0.6 seconds in all, which lets the effect play
        // out.
        flow.Tick(0.5f);
        flow.Tick(0.1f);
        Assert.Equal((false, true), (flow.Working, flow.Tab.Slots[1].IsEmpty));
    }

    [Fact]
    public void EquipmentIsDismantledAfterAQuestion()
    {
        var bag = Bag(Item(Sword), Item(DestroyerRondo, 2));
        var flow = Flow(bag, Dismantle);
        flow.Drop(bag.Get(13), 13);
        told.Clear();
        flow.Button();
        Assert.Equal(["ask SWORD"], told);
        // Saying no empties the tab and sends nothing.
        flow.ConfirmAnswer(false);
        Assert.True(flow.Tab.Slots[1].IsEmpty);

        flow.Drop(bag.Get(13), 13);
        flow.Button();
        flow.ConfirmAnswer(true);
        Assert.Equal("7157 1 13", told[^1]);
        flow.OnAnswer(new(AlchemyTabAnswerKind.Error, ErrorCode: 0x5817));
        Assert.Equal(AlchemyTabFlow.SheetFail, flow.EffectSheet);
        flow.Tick(0.5f);
        flow.Tick(0.1f);
        // A failed job also clears the tab, although the sword is still in the bag and can be
        // dropped in again.
        Assert.Equal((false, true), (flow.Working, flow.Tab.Slots[1].IsEmpty));

        // What the player puts on leaves the tab, also where it is worn in the first place of all.
        flow.Drop(bag.Get(13), 13);
        Assert.False(flow.Tab.Slots[1].IsEmpty);
        bag.Slots.Remove(13, out var worn);
        bag.Slots[0] = worn!;
        flow.BagChanged();
        Assert.True(flow.Tab.Slots[1].IsEmpty);
    }

    [Fact]
    public void ATabletWantsItsElements()
    {
        var bag = Bag(Item(Tablet), Item(Fire, 2), Item(Water), Item(Material));
        var flow = Flow(bag, Manufacture);
        // Elements are refused until a tablet lies in the tab.
        Assert.Equal(ReinforceRules.TabletFirst, flow.Drop(bag.Get(14), 14));
        Assert.Equal([0, ReinforceRules.NotElement, 0], [flow.Drop(bag.Get(13), 13), flow.Drop(bag.Get(16), 16), flow.Drop(bag.Get(14), 14)]);
        // Fire alone isn't enough, as the tablet also asks for water.
        Assert.False(flow.Tab.ButtonEnabled);
        flow.Drop(bag.Get(15), 15);
        flow.Button();
        Assert.Equal("7155 2 2 3 13 14 15", told[^1]);
        flow.Leave();
        // Who has left a job sees no more of it.
        flow.OnAnswer(new(AlchemyTabAnswerKind.Success));
        Assert.False(flow.Working);
    }

    [Fact]
    public void ACancelThatCameTooLateHoldsNothingBack()
    {
        var bag = Bag(Item(Material), Item(Material), Item(VoidRondo, 20), Item(Material, 2), Item(Material));
        var flow = Flow(bag, Disjoin);
        flow.Drop(bag.Get(13), 13);
        flow.Drop(bag.Get(14), 14);
        flow.Button();
        bag.Slots.Remove(13);
        bag.Slots.Remove(14);
        flow.OnAnswer(new(AlchemyTabAnswerKind.Success, 2));
        // This press comes after the answer that ended the job. It must not leave the flow waiting
        // for a reply to a cancel, so the next job can start.
        flow.Button();
        flow.Tick(0.5f);
        flow.Tick(0.1f);
        Assert.False(flow.Working);

        flow.Drop(bag.Get(16), 16);
        flow.Drop(bag.Get(17), 17);
        bag.Get(16)!.Stack = 1;
        flow.BagChanged();
        Assert.Equal(1, flow.Tab.Slots[1].Shown!.Stack);
        flow.Button();
        flow.Leave();
        // Leaving during a job sends the cancel, 7155 with the single byte 1.
        Assert.Equal(["7155 2 1 2 16 17", "7155 1"], told[^2..]);
    }

    [Fact]
    public void AJobThatIsAnsweredPieceByPieceGoesOnToItsEnd()
    {
        var bag = Bag(Item(Material, 4), Item(VoidRondo, 20));
        var flow = Flow(bag, Disjoin);
        flow.Drop(bag.Get(13), 13);
        flow.Button();
        // The server answers once for each material with a running count. The flow has to stay at
        // work until the stack is gone, not stop at the first success.
        for (ushort done = 1; done <= 4; done++)
        {
            bag.Get(13)!.Stack--;
            if (done == 4)
                bag.Slots.Remove(13);
            flow.OnAnswer(new(AlchemyTabAnswerKind.Success, done));
            Assert.Equal((true, AlchemyTabFlow.SheetPrepare), (flow.Working, flow.EffectSheet));
            flow.Tick(0.5f);
            flow.Tick(0.1f);
        }
        Assert.Equal((false, true), (flow.Working, flow.Tab.Slots[1].IsEmpty));
    }

    AlchemyTabFlow Flow(Inventory bag, int tab)
    {
        // Only the material has the low price of 2,500, on which the number of rondos depends. The
        // opcode is written in hex and the body in decimal.
        var flow = new AlchemyTabFlow(new() { Bag = bag, Price = static id => id == Material ? 2500ul : 20_000, Params = Params, ByCodeName = Game.ObjectByCodeName }, tab)
        {
            Send = packet => told.Add($"{packet.Opcode:X} {string.Join(' ', packet.GetBytes())}"),
            Line = told.Add,
            AskDismantle = item => told.Add("ask " + item.Ref!.CodeName),
        };
        // The flow has to enter its tab before items are dropped.
        flow.Enter(tab);
        return flow;
    }
}
