using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>What the server answers about items of the bag, and what the player is told of it.</summary>
public sealed class BagAnswers
{
    const byte BoughtInShop = 8, PickedUp = 6, Received = 14, FetchedByPet = 28;

    readonly GameData data;
    readonly WorldServices services;
    readonly WorldLine line;
    readonly WorldModels models;
    readonly Quickslots quickslots;
    readonly PlayerGains gains;
    readonly Inventory bag;
    double refusedAt = double.NegativeInfinity;

    public BagAnswers(GameData data, WorldServices services, WorldLine line, WorldModels models, Quickslots quickslots, PlayerGains gains)
    {
        (this.data, this.services, this.line, this.models, this.quickslots, this.gains, bag) = (data, services, line, models, quickslots, gains, models.Inventory);
        line.On(InventoryProtocol.MoveResponse, OnMove);
        line.On(InventoryProtocol.UseResponse, OnUse);
        line.On(InventoryProtocol.SpiritTime, packet =>
        {
            if (InventoryProtocol.ReadSpiritTime(packet, out var spirit, out var ms))
                bag.ApplySpiritTime(spirit, ms);
        });
        line.On(InventoryProtocol.AmmoCount, packet => bag.ApplyAmmo(packet.ReadUInt16()));
    }

    /// <summary>Something has moved.</summary>
    public event Action<ItemAction>? Moved;

    /// <summary>An item was used, or the server refused it. Gets what still lies in its place.</summary>
    public event Action<ItemUse, ZyrItem?>? Used;

    /// <summary>Seconds since the server refused a move.</summary>
    public double SinceRefused => Clock.Real - refusedAt;

    void OnMove(Packet packet)
    {
        // Whoever waits for his own move waits on through loot.
        var isAnswer = !InventoryProtocol.IsNews(packet);
        if (isAnswer)
            bag.Unlock();
        var answer = InventoryProtocol.ReadMove(packet, data);
        if (!answer.Success)
            refusedAt = Clock.Real;
        else if (!answer.Understood)
            Log.Info($"[ZyrMobile] item operation {answer.Op} is not handled yet: {ZyrErrorLog.Bytes(packet)}");
        if (answer.Success)
            Apply(answer);
        else if (answer.Refused)
            services.ServerMessage(ServerMessages.Item, answer.ErrorCode);
        services.RaiseBagMoveAnswered(answer);
        if (isAnswer)
        {
            // Whoever waits for his weapon goes before the next thing to tidy.
            quickslots.MoveAnswered(answer.Success);
            services.MainPopup?.OnMoveAnswer(answer);
        }
    }

    void Apply(ItemAction answer)
    {
        if (answer.Op == BoughtInShop && services.NpcWindow is { } shop)
        {
            var good = shop.Good(answer.Tab, answer.From);
            (answer.BoughtGood, answer.Bought, answer.BoughtTemplate, answer.BoughtData) = (good, good?.Item, good?.AsItem(), good?.Data ?? -1);
        }
        var isGain = answer is { Understood: true, Op: PickedUp or Received or FetchedByPet };
        var isThing = isGain && answer.To != InventoryProtocol.GoldSlot;
        var (heldStack, heldId) = isThing && bag.Get(answer.To) is { } held ? (held.Stack, held.RefItemId) : default;
        var before = quickslots.ItemsBefore(answer);
        bag.Apply(answer);
        models.Storage.Apply(answer, bag);
        if (answer is { Op: ExchangeProtocol.OpGold, HasGold: true })
        {
            models.MyOffer.Gold = answer.Gold;
            models.MyOffer.NotifyChanged();
        }
        quickslots.Follow(answer, before);
        Moved?.Invoke(answer);
        if (isThing && bag.Get(answer.To) is { Ref: not null } item)
            TellPickup(answer.Op, item, heldId == item.RefItemId ? heldStack : 0);
        else if (isGain && !isThing)
            gains.Tell(ExpMessages.GoldGained(answer.GoldPicked, Text));
    }

    void TellPickup(byte op, ZyrItem item, int stackBefore)
    {
        if (!item.Ref!.Type.IsEtc)
            stackBefore = 0;
        // What never lay on the ground and joins a stack is not told of.
        if (op != Received || stackBefore == 0)
            gains.Tell(ExpMessages.Pickup(item, stackBefore, data.DisplayName, Text));
        services.RaiseItemPickedUp(item, item.Ref.Type.IsEtc ? item.Stack - stackBefore : 1);
    }

    void OnUse(Packet packet)
    {
        line.UseAnswered();
        var use = InventoryProtocol.ReadUse(packet);
        if (!use.Success)
            services.ServerMessage(ServerMessages.Item, use.ErrorCode);
        var item = bag.Get(use.Slot);
        var used = use.Success ? item?.RefItemId ?? 0 : 0;
        Used?.Invoke(use, item);
        if (use.Success && NoticeProtocol.IsStallLookChange(new(use.TypeId)) && item?.Ref is { } look)
            services.Warn(AlchemyProtocol.Format(Text(NoticeProtocol.StallLookKey), data.DisplayName(look)));
        if (bag.Apply(use))
            services.SystemLine(services.Text("UIIT_MSG_NASRUN_AWAKE_RENEW", "Awaken period is extended."), ExpMessages.TypeAlways);
        if (used != 0 && use.Stack == 0)
            quickslots.UsedUp(use.Slot, used, toFirstStack: true);
    }

    string? Text(string key) => data.Names?.Get(key);
}
