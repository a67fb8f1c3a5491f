using KestravaSecurityApi;
using ZyrMobile.IO;
using ZyrMobile.Stage.Game.Trade;

namespace ZyrMobile.Stage.Game;

/// <summary>What NPCs do for their customers beside selling: they buy, give back, repair and take pets.</summary>
/// <param name="pets">Null while there are none.</param>
public sealed partial class ZyrTradeFeature(Func<ZyrCosFeature?>? pets = null) : WorldFeature
{
    /// <summary>What an NPC offers who repairs.</summary>
    public const byte RepairMode = 4;

    /// <summary>How long an unanswered request holds back the next one, in seconds.</summary>
    public const double RequestTimeout = 3;

    const int RepairCursor = ClientCursors.RepairId;
    const ushort CannotBeRepaired = 0x1C11;

    double buyBackUntil, repairUntil;
    bool isOneItemRepair;
    ZyrItem? asked;
    uint repairNpc;

    /// <summary>The world's.</summary>
    public static ZyrTradeFeature? Current { get; private set; }

    public BuyBackList BuyBack { get; } = new();
    public ItemPriceTable Prices => World.Data?.ItemExtras?.Prices ?? ItemPriceTable.Empty;
    public bool PricesLoaded => Prices.Count > 0;
    public static MagicOptionTable Options => TradeUi.TooltipData.Options;

    /// <summary>Percent that the open NPC's goods cost more.</summary>
    public short TaxRate => World.NpcWindow?.CurrentTaxRate ?? 0;
    public long RepairAllCost => StoreRules.RepairAllCost(World.Inventory, Prices, Options, MaxDurability);

    /// <summary>Who repairs what is tapped now; 0 for nobody.</summary>
    public uint RepairCursorNpc => ZyrCursor.IsMode(RepairCursor) ? repairNpc : 0;

    public static int MaxDurability(ZyrItem item) => (int)(ItemTooltip.StatsOf(item, TradeUi.TooltipData, 0)?.Durability ?? 0);

    public bool OffersRepair(uint npcUid) => Offers(npcUid, RepairMode);
    public bool IsStable(uint npcUid) => Offers(npcUid, CosSaleRules.StableMode);

    /// <summary>Lets the player pick what to repair, or ends that.</summary>
    /// <returns>True when he picks now.</returns>
    public bool ToggleRepairCursor(uint npcUid)
    {
        if (ZyrCursor.EndAnyMode() || npcUid == 0 || ZyrCursor.Current is not { } cursor)
            return false;
        repairNpc = npcUid;
        cursor.SetMode(RepairCursor);
        return true;
    }

    public void EndRepairCursor()
    {
        repairNpc = 0;
        if (ZyrCursor.IsMode(RepairCursor))
            ZyrCursor.EndAnyMode();
    }

    /// <summary>Repairs what was tapped in the bag; false when nobody is repairing.</summary>
    public bool TryRepairPick(byte slot)
    {
        if (RepairCursorNpc is 0 and var nobody || World.Inventory is not { } bag)
            return false;
        if (World.NpcWindow is not { CanSell: true })
        {
            EndRepairCursor();
            return false;
        }
        if (bag.Get(slot) is not { Ref: not null } item || !Prices.TryGet(item.RefItemId, out var price) || !price.CanRepair)
            return true;
        if (!StoreRules.IsRepairable(item, Options))
            World.Notice(TradeMessages.Message(TradeMessages.Npc, CannotBeRepaired, Text));
        else if (StoreRules.NeedsRepair(item, MaxDurability(item)))
            Repair(StoreProtocol.Repair(RepairCursorNpc, slot), one: true);
        return true;
    }

    public bool RequestRepairAll(uint npcUid) => npcUid != 0 && Repair(StoreProtocol.RepairAll(npcUid), one: false);

    /// <param name="position">In the list, from the oldest.</param>
    public bool RequestBuyBack(uint npcUid, int position)
    {
        // A sale on its way changes the numbers of all others, however late it arrives.
        if (npcUid == 0 || Clock.Real < buyBackUntil || World.Inventory?.AwaitsAnswer(Clock.Real) == true || BuyBack.RestoreIndex(position) is not (>= 0 and var restore) ||
            !World.TrySend(StoreProtocol.BuyBack(npcUid, (byte)restore)))
            return false;
        // The next one's number depends on whether this one arrives, however late.
        (buyBackUntil, asked) = (Clock.Real + ZyrConnection.AnswerSeconds, BuyBack.Item(position));
        return true;
    }

    /// <summary>Tells the player when the NPC doesn't take the pet.</summary>
    public CosSaleCheck CheckCosSale(uint npcUid, uint cosUid, out CosInfo? cos)
    {
        var mine = pets?.Invoke();
        cos = mine?.Find(cosUid);
        var check = CosSaleRules.Check(IsStable(npcUid), mine?.Riding == true, cos, statusWindow: cos != null);
        if (CosSaleRules.Refusal(check, out var type, out var code))
            ServerMessage(type, code);
        return check;
    }

    public void SellCos(uint npcUid)
    {
        if (World.TrySend(CosSaleRules.Sell(npcUid)))
            Log.Info($"[ZyrMobile] store: 0x70C7 npc {npcUid}, 3 (a COS sold)");
    }

    public void ServerMessage(byte type, ushort code) => World.ServerMessage(type, code);

    protected override void Attached()
    {
        Current = this;
        On(StoreProtocol.BuyBackResponse, OnBuyBackAnswer);
        On(StoreProtocol.RepairResponse, OnRepairAnswer);
        On(CosSaleRules.SellResponse, OnCosSaleAnswer);
        Observe(StoreProtocol.DurabilityChanged, OnDurability);
        Listen(() => World.BagMoveAnswered += OnItemsMoved, () => World.BagMoveAnswered -= OnItemsMoved);
    }

    protected override void Detached()
    {
        EndRepairCursor();
        repairAllBox?.Dispose();
        BuyBack.Clear();
        (repairAllBox, asked, buyBackUntil, repairUntil, isOneItemRepair) = (null, null, 0, 0, false);
        Current = null;
    }

    bool Offers(uint npcUid, byte mode) => npcUid != 0 && World.NpcWindow is { Npc: { } npc } talk && npc.UniqueId == npcUid && talk.OpenNpcModes?.Contains(mode) == true;

    string? Text(string key) => World.Text(key, "");

    bool Repair(Packet request, bool one)
    {
        if (Clock.Real < repairUntil || !World.TrySend(request))
            return false;
        (repairUntil, isOneItemRepair) = (Clock.Real + RequestTimeout, one);
        return true;
    }

    void OnItemsMoved(ItemAction answer)
    {
        if (!answer.Success)
            return;
        if (answer.Op == StoreProtocol.OpSold)
            BuyBack.Sold(answer.BuyBackIndex, answer.Item, answer.Count);
        else if (answer.Op == StoreProtocol.OpBoughtBack)
            TakeBack(answer);
    }

    // The answer counts from the other end than the request did: what was asked for is surer than its number.
    void TakeBack(ItemAction answer)
    {
        var position = asked == null ? answer.BuyBackIndex : BuyBack.PositionOf(asked);
        (buyBackUntil, asked) = (0, null);
        if (World.Inventory is not { } bag || !bag.IsBagSlot(answer.To) || BuyBack.TakeAt(position) is not { } item)
            return;
        if (answer.Count > 0)
            item.Stack = answer.Count;
        bag.Slots[answer.To] = item;
        bag.RaiseSlotWritten(answer.To);
        bag.NotifyChanged();
    }

    void OnBuyBackAnswer(Packet packet)
    {
        if (!StoreProtocol.TryReadBuyBackResult(packet, out var ok, out var error) || ok)
            return;
        (buyBackUntil, asked) = (0, null);
        ServerMessage(ServerMessages.Item, error);
    }

    void OnRepairAnswer(Packet packet)
    {
        var wasOne = isOneItemRepair;
        (repairUntil, isOneItemRepair) = (0, false);
        if (!StoreProtocol.TryReadRepairResult(packet, out var ok, out var error))
            return;
        if (StoreRules.RepairCursorEnds(wasOne, ok))
            EndRepairCursor();
        if (!ok)
            World.Notice(TradeMessages.Message(TradeMessages.Npc, error, Text));
    }

    void OnCosSaleAnswer(Packet packet)
    {
        if (!CosSaleRules.TryReadRefusal(packet, out var error))
            return;
        Log.Info($"[ZyrMobile] store: 0xB0C7 refused, code 0x{error:X4}");
        ServerMessage(ServerMessages.Cos, error);
    }

    void OnDurability(Packet packet)
    {
        if (!StoreProtocol.TryReadDurability(packet, out var slot, out var durability) || World.Inventory is not { } bag ||
            bag.Get(slot) is not { } item || item.Durability == durability)
            return;
        var rose = durability > item.Durability;
        item.Durability = durability;
        bag.NotifyChanged();
        if (rose)
            bag.RaiseEffect(slot, ItemSlotEffect.Repair);
    }
}
