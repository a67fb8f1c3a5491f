using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Trade;

namespace ZyrMobile.Stage.Game;

// What the server answers to alchemy.
public sealed partial class ZyrAlchemyFeature
{
    void OnFused(Packet packet, bool stones)
    {
        if (World is not { Data: { } data, Inventory: { } bag })
            return;
        var answer = AlchemyProtocol.ReadAnswer(packet, data, stones);
        string? stone = null;
        var before = (window == null ? null : Reinforce.TakeSent(answer.Slot, out stone)) ?? bag.Get(answer.Slot);
        var lines = AlchemyProtocol.AnswerLines(answer, stones, before, ZyrTradeFeature.MaxDurability).ConvertAll(line => line.Fill(Say));
        if (stone != null && answer is { Success: true, Item: { } changed })
            StoneOutcomeText.Messages(stone, before, changed, data.DisplayName(before?.Ref), data.DisplayName(changed.Ref), TradeUi.TooltipData, Text, lines);
        window?.OnFuseAnswer(answer, stones);
        Receive(answer.Slot, answer.Item);
        foreach (var line in lines)
            World.Notice(line);
    }

    void OnTabAnswer(AlchemyTabAnswer answer)
    {
        window?.OnTabAnswer(answer);
        if (answer.Kind == AlchemyTabAnswerKind.Error && AlchemyProtocol.TabErrorKey(answer.ErrorCode) is { } key)
            World.Notice(Text(key));
    }

    void OnSocketAnswer(Packet packet)
    {
        if (World.Data == null || World.Inventory == null)
            return;
        // A broken answer is none.
        var answer = SocketProtocol.ReadAnswer(packet, World.Data);
        socketAnswer.Answered();
        if (answer.Result == SocketAnswer.Refused)
            TellSocketRefusal(SocketProtocol.MessageType, answer.ErrorCode);
        Receive(answer.Slot, answer.Item);
        // Also when the page was left meanwhile, or it would wait for ever.
        if (window != null)
            Sockets.OnAnswer(answer);
    }

    void OnItemUpdate(Packet packet)
    {
        var update = AlchemyProtocol.ReadItemUpdate(packet);
        var item = World.Inventory?.Get(update.Slot);
        var stackBefore = item?.Stack ?? 0;
        if (!AlchemyProtocol.ApplyItemUpdate(World.Inventory, update, World.Data))
            return;
        if (update.Has(ItemUpdate.FlagRefId))
            AutoPotionBrain.MoveQuickSlots(World.Me, World.Inventory, update.Slot, update.RefItemId, toFirstStack: false, World.Send);
        // What is taken apart gives more of what the player has; other stacks that grow are told of elsewhere.
        if (item!.Ref is { } row && update.Slot >= InventoryProtocol.FirstBagSlot && item.Stack > stackBefore && AlchemyTab.IsIngredient(row.Type) &&
            ExpMessages.Pickup(item, stackBefore, row => World.Data?.DisplayName(row), key => World.Text(key, "")) is { } line)
            World.SystemLine(line.Text, ExpMessages.TypeAlways);
    }

    void OnState(Packet packet)
    {
        // Who has come back to life has other things to do.
        if (World.Me is { } me && packet.RemainingRead() >= 6 && CombatProtocol.ReadState(packet) is { IsAlive: true } state && state.UniqueId == me.UniqueId)
            CloseWindow();
    }

    void Receive(byte slot, ZyrItem? item)
    {
        if (item == null || World.Inventory is not { } bag || !bag.IsBagSlot(slot))
            return;
        bag.Slots[slot] = item;
        bag.NotifyChanged();
    }

    void TellSocketRefusal(int type, ushort code)
    {
        if (type != SocketProtocol.MessageType)
            World.ServerMessage(type, code);
        else if (SocketProtocol.ErrorKey(code) is { } key)
            World.Notice(Text(key));
    }

    string Text(string key) => World.Text(key, key)!;
    string Say(string key, string fallback) => World.Text(key, fallback)!;
}
