using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Audio;

namespace ZyrMobile.Stage.Game;

// One purchase at a time. The server answers each, and then what it sold lies in the bag.
public sealed partial class ZyrMallFeature
{
    /// <summary>Seconds after which the player may buy again, though the server has not answered.</summary>
    const double DealingTimeout = 30;

    readonly MallPurchases purchases = new();
    double dealingSince;

    /// <summary>Pieces that the server has still to answer for, 0 for none.</summary>
    public int Dealing { get => purchases.Dealing; internal set => purchases.Dealing = value; }
    public bool IsDealing => Dealing > 0;

    /// <summary>Buys something, once the player has agreed to the price.</summary>
    /// <param name="points">Of his own, which pay a part of it.</param>
    internal bool Buy(MallGood good, int count, ulong points)
    {
        if (IsDealing)
            return false;
        // What waited for an answer that never came isn't bought together with something else.
        purchases.ForgetWaiting();
        return Send(good, count, points);
    }

    /// <summary>Buys each of these once.</summary>
    /// <param name="points">Of his own, which pay for the first ones.</param>
    internal void BuyAll(IReadOnlyList<MallGood> goods, ulong points)
    {
        if (IsDealing)
            return;
        purchases.Queue(goods, points);
        SendNextLump();
    }

    /// <summary>Tells the player why he can't buy.</summary>
    internal void Refuse(ushort code)
    {
        World.ServerMessage(ServerMessages.Item, code);
        purchases.Drop();
    }

    bool Send(MallGood good, int count, ulong points)
    {
        if (tables == null || count < 1 || MallProtocol.Buy(tables.Data.GroupId, good.Tab.Shop.Position, good.Tab.Index, good.Slot,
                good.Package.CodeName, (ushort)Math.Min(count, ushort.MaxValue), points, good.Package.Id) is not { } request)
            return false;
        if (!World.TrySend(request))
        {
            Log.Warning("[ZyrMobile] item mall: the purchase was not sent (an item request is still unanswered, or no connection)");
            Warn("The item mall is busy. Try again in a moment.");
            return false;
        }
        (Dealing, dealingSince) = (count, Clock.Real);
        Log.Info($"[ZyrMobile] item mall: 0x{request.Opcode:X4} op {MallProtocol.OpBuy} sent: shop {good.Tab.Shop.Position} tab {good.Tab.Index} slot {good.Slot} package {good.Package.CodeName} ({good.Package.Id}) count {count} points {points}");
        return true;
    }

    void SendNextLump()
    {
        if (purchases.TryNext(out var good, out var points) && !Send(good, 1, points))
            purchases.ForgetWaiting();
    }

    void TickPurchase()
    {
        if (!IsDealing || Clock.Real - dealingSince <= DealingTimeout)
            return;
        Log.Warning($"[ZyrMobile] item mall: no answer to the purchase in {DealingTimeout} s");
        Dealing = 0;
    }

    // The world has read the answer, too: it knows that the next request may go out, and told the player of a refusal.
    void OnItemAnswer(Packet packet)
    {
        const byte done = 1, refused = 2;

        if (packet.RemainingRead() == 0)
            return;
        switch (packet.ReadUInt8())
        {
            case done when packet.RemainingRead() > 0 && packet.ReadUInt8() == MallProtocol.OpBuy:
                packet.SeekRead(0, SeekOrigin.Begin);
                OnBought(InventoryProtocol.ReadMove(packet, World.Data), packet);
                break;
            case refused when IsDealing:
                Log.Warning($"[ZyrMobile] item mall: 0x{InventoryProtocol.MoveResponse:X4} result {refused} code 0x{(packet.RemainingRead() >= sizeof(ushort) ? packet.ReadUInt16() : 0):X4} ends the purchase");
                purchases.Drop();
                break;
        }
    }

    void OnBought(ItemAction answer, Packet packet)
    {
        if (tables?.Data.Find(answer.MallShop, answer.Tab, answer.From) is not { } good)
        {
            Log.Warning($"[ZyrMobile] 0x{InventoryProtocol.MoveResponse:X4} op {MallProtocol.OpBuy}: no mall good at shop {answer.MallShop} tab {answer.Tab} slot {answer.From}");
            if (IsDealing)
                purchases.Drop();
            return;
        }
        Log.Info($"[ZyrMobile] item mall: 0x{InventoryProtocol.MoveResponse:X4} op {MallProtocol.OpBuy}: {good.Package.CodeName} count {answer.Count} into {answer.Slots.Count} slot(s)");
        PlaceItems(good.Package, answer, packet);
        window?.Bought(good.Package);
        Unreserve(good);
        purchases.Answered(answer.Count);
        if (!IsDealing)
            SendNextLump();
    }

    void PlaceItems(MallPackage package, ItemAction answer, Packet packet)
    {
        if (World.Inventory is not { } bag)
            return;
        TypeId? last = null;
        foreach (var (slot, index, stack) in MallRules.Placements(package, answer.Slots, answer.Count))
        {
            if (!bag.IsBagSlot(slot) || package.Items[index].AsItem() is not { } item)
                break;
            (item.Stack, item.Durability) = (stack, ShopGood.BoughtDurability(item));
            if (!MallProtocol.TryReadRent(packet, item))
                Log.Warning($"[ZyrMobile] 0x{InventoryProtocol.MoveResponse:X4} op {MallProtocol.OpBuy}: no rent block for slot {slot}");
            bag.Slots[slot] = item;
            bag.RaiseSlotWritten(slot);
            last = item.Ref!.Type;
        }
        bag.NotifyChanged();
        if (last is { } type)
            ZyrSoundFeature.PlayPut(type);
    }
}
