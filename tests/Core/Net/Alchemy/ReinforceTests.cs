using static ZyrMobile.Tests.Core.Net.Alchemy.Workshop;

namespace ZyrMobile.Tests.Core.Net.Alchemy;

/// <summary>Fusing elixirs and stones into equipment.</summary>
public sealed class ReinforceTests
{
    readonly List<string> sent = [];
    double now = 100;

    [Fact]
    public void OnlyWhatFitsIsTaken()
    {
        ZyrItem?[] empty = [null, null, null], sword = [Item(Sword), null, null], withElixir = [Item(Sword), Item(Elixir), null];
        Assert.Equal([0, 0, 1, 1, 2], [Route(Helm, sword), Route(Elixir, empty), Route(Elixir, sword), Route(Powder, sword), Route(Powder, withElixir)]);

        Assert.Equal(ReinforceRules.EquipmentFirst, Check(0, Elixir, empty));
        Assert.Equal(ReinforceRules.SpiritRefuses, Check(0, Spirit, empty));
        Assert.Equal(0, Check(1, Elixir, sword));
        Assert.Equal(ReinforceRules.KindMismatch, Check(1, Elixir, [Item(Spirit), null, null]));
        Assert.Equal(ReinforceRules.EmptyCube, Check(1, Cube, sword));
        Assert.Equal(0, Check(2, Powder, withElixir));
        Assert.Equal(ReinforceRules.NotIngredient, Check(2, Powder, [Item(Sword), Item(StrStone), null]));
        Assert.Equal([0, 0], [Check(1, StrStone, sword), Check(1, StrStone, [Item(Helm), null, null])]);
        Assert.Equal([0, ReinforceRules.StoneMismatch], [Check(1, AttackStone, sword), Check(1, AttackStone, [Item(Helm), null, null])]);
        Assert.Equal(ReinforceRules.NotIngredient, Check(1, Material, sword));

        // The advanced elixir is of the second degree, as the sword is; only one goes into an item.
        Assert.Equal(0, Check(1, Advanced, sword));
        sword[0]!.Bindings.Add(new(ItemBinding.AdvancedElixir, 0, 0, 2));
        Assert.Equal(ReinforceRules.AlreadyAdvanced, Check(1, Advanced, sword));
        Assert.Equal(["weapon", "shield"], ReinforceRules.SplitKinds(" weapon, ,shield "));

        int Route(uint id, ZyrItem?[] slots) => ReinforceRules.Route(Item(id).Ref!.Type, slots);
        int Check(int slot, uint id, ZyrItem?[] slots) => ReinforceRules.Validate(slot, Item(id), slots, Rules);
    }

    [Fact]
    public void AFuseShowsItsResultAndTakesTheMaterials()
    {
        var bag = Bag(Item(Sword), Item(Elixir, 2), Item(Powder), Item(StrStone));
        var flow = Flow(bag);
        PutIn(flow, 13, 14, 15);
        Assert.True(flow.ButtonEnabled);
        flow.Button();
        Assert.Equal(["7150 2 3 3 13 14 15"], sent);
        Assert.True(flow.ButtonCancels);
        flow.Button(); // a double tap is no cancel
        Assert.Single(sent);

        var better = Item(Sword);
        flow.OnAnswer(new() { Kind = AlchemyAnswerKind.Result, Success = true, Slot = 13, Item = better }, stones: false);
        bag.Slots[13] = better;
        flow.BagChanged();
        Assert.Equal((AlchemyTabFlow.SheetSuccess, false), (flow.EffectSheet, flow.ButtonEnabled));
        flow.TakeOut(0);
        Assert.Equal(better, flow.Items[0]);
        Pass(flow, 1);
        Assert.Equal([better, null, null], flow.Items);
        Assert.False(flow.Working);

        // A stone takes no powder, which leaves its place.
        PutIn(flow, 14, 15, 16);
        Assert.Equal([better, bag.Get(16), null], flow.Items);
    }

    [Fact]
    public void MaterialsStayWhileThereAreAny()
    {
        var bag = Bag(Item(Sword), Item(Elixir, 2));
        var flow = Flow(bag);
        flow.KeepMaterials = static () => true;
        PutIn(flow, 13, 14);
        flow.Button();
        flow.OnAnswer(new() { Kind = AlchemyAnswerKind.Result, Slot = 13, Item = bag.Get(13) }, stones: false);
        Pass(flow, 1);
        // The answer came early; the button waits for the gauge.
        Assert.Equal((false, true, bag.Get(14)), (flow.ButtonEnabled, flow.ButtonCancels, flow.Items[1]));
        Pass(flow, 3);
        flow.Button();
        Assert.Equal(2, sent.Count);

        bag.Slots.Remove(13);
        flow.OnAnswer(new() { Kind = AlchemyAnswerKind.Result, Slot = 13, Destroyed = true }, stones: false);
        Pass(flow, 1);
        Assert.Equal([null, null, null], flow.Items);
    }

    [Fact]
    public void TheElixirGoesWithTheLastPowder()
    {
        var bag = Bag(Item(Sword), Item(Elixir, 2), Item(Powder));
        var flow = Flow(bag);
        flow.KeepMaterials = static () => true;
        PutIn(flow, 13, 14, 15);
        flow.Button();
        Pass(flow, 3.2f);
        bag.Slots.Remove(15);
        flow.BagChanged();
        flow.OnAnswer(new() { Kind = AlchemyAnswerKind.Result, Slot = 13, Item = bag.Get(13), Success = true }, stones: false);
        Assert.False(flow.ButtonEnabled);
        Pass(flow, 1);
        Assert.Equal([bag.Get(13), null, null], flow.Items);
    }

    [Fact]
    public void NothingStaysReadyOnceTheEquipmentIsUnprotected()
    {
        var bag = Bag(Item(Sword), Item(Elixir, 9), Item(Powder, 9));
        bag.Get(13)!.MagParams.Add(new(3, 1));
        var flow = Flow(bag);
        flow.KeepMaterials = static () => true;
        PutIn(flow, 13, 14, 15);
        flow.Button();
        Pass(flow, 3.2f);
        flow.OnAnswer(new() { Kind = AlchemyAnswerKind.Result, Slot = 13, Item = bag.Slots[13] = Item(Sword) }, stones: false);
        Pass(flow, 1);
        Assert.Equal([bag.Get(13), null, null], flow.Items);

        PutIn(flow, 14, 15);
        bag.Move(15, 30, 0);
        flow.BagChanged();
        Assert.False(flow.ButtonEnabled);
    }

    [Fact]
    public void NothingIsRiskedAgainBeforeALateAnswer()
    {
        var flow = Flow(Bag(Item(Sword), Item(Elixir, 2)));
        flow.GaugeSeconds = 20;
        PutIn(flow, 13, 14);
        flow.Button();
        Pass(flow, 21);
        flow.Leave();
        flow.Enter();
        PutIn(flow, 13, 14);
        flow.Button();
        Assert.Single(sent);
        flow.TakeSent(13, out _);
        flow.Button();
        Assert.Equal(2, sent.Count);
    }

    [Fact]
    public void WhatIsLaidBeforeALateResultDoesNotStayReady()
    {
        var bag = Bag(Item(Sword), Item(Elixir, 9), Item(Powder, 9));
        var flow = Flow(bag);
        flow.KeepMaterials = static () => true;
        PutIn(flow, 13, 14, 15);
        flow.Button();
        Pass(flow, 4);
        PutIn(flow, 13, 14);
        flow.OnAnswer(new() { Kind = AlchemyAnswerKind.Result, Slot = 13, Item = bag.Get(13), Success = true }, stones: false);
        // The page takes nothing while it shows the result.
        PutIn(flow, 15);
        Pass(flow, 1);
        Assert.Equal([bag.Get(13), null, null], flow.Items);
    }

    [Fact]
    public void ThePageIsReadyAgainWhenNoAnswerComes()
    {
        var flow = Flow(Bag(Item(Sword), Item(Elixir, 2)));
        PutIn(flow, 13, 14);
        flow.Button();
        Pass(flow, 17);
        Assert.False(flow.ButtonEnabled);
        Pass(flow, 2);
        Assert.Equal((true, null), (flow.ButtonEnabled, flow.EffectSheet));
    }

    [Fact]
    public void ACancelledFuseEmptiesThePageWithItsGauge()
    {
        var flow = Flow(Bag(Item(Sword), Item(Elixir)));
        PutIn(flow, 13, 14);
        flow.Button();
        Pass(flow, 1);
        flow.Button();
        Assert.Equal("7150 1", sent[1]);
        flow.OnAnswer(new() { Kind = AlchemyAnswerKind.Cancelled }, stones: false);
        Assert.NotNull(flow.Items[0]);
        Pass(flow, 3);
        Assert.Equal((null, null, false), (flow.Items[0], flow.EffectSheet, flow.ButtonEnabled));

        // A refusal leaves everything as it was.
        PutIn(flow, 13, 14);
        flow.Button();
        flow.OnAnswer(new() { Kind = AlchemyAnswerKind.Error, ErrorCode = 0x5409 }, stones: false);
        Pass(flow, 3.2f);
        Assert.Equal((true, null), (flow.ButtonEnabled, flow.EffectSheet));
    }

    [Fact]
    public void WhatIsAskedHoldsForTheseItemsOnly()
    {
        var bag = Bag(Item(Sword), Item(Advanced));
        var flow = Flow(bag);
        Action<bool>? answer = null;
        flow.AskAdvanced = (_, answered) => answer = answered;
        PutIn(flow, 13, 14);
        flow.Button();
        Assert.False(flow.ButtonEnabled);
        bag.Slots.Remove(13);
        flow.BagChanged();
        answer!(true);
        Assert.Empty(sent);

        bag.Slots[13] = Item(Sword);
        PutIn(flow, 13, 14);
        flow.Button();
        answer(true);
        Assert.Equal(["7150 2 8 2 13 14"], sent);
    }

    [Fact]
    public void PowderLeavesWithTheMaterialThatItHelps()
    {
        var bag = Bag(Item(Sword), Item(Elixir, 2), Item(Powder, 2), Item(Advanced));
        var flow = Flow(bag);
        PutIn(flow, 13, 14, 15, 16);
        flow.Button();
        Assert.Equal(["7150 2 8 2 13 16"], sent);
    }

    ReinforceFlow Flow(Inventory bag) => new(bag, () => now)
    {
        Rules = Rules, Send = packet => sent.Add($"{packet.Opcode:X} {string.Join(' ', packet.GetBytes())}"),
    };

    static void PutIn(ReinforceFlow flow, params byte[] places)
    {
        foreach (var place in places)
            flow.Put(place);
    }

    void Pass(ReinforceFlow flow, float seconds)
    {
        now += seconds;
        for (; seconds > 0; seconds -= 0.1f)
            flow.Tick(0.1f);
    }
}
