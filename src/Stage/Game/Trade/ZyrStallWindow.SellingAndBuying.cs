namespace ZyrMobile.Stage.Game;

// Selling and buying. Each box remembers what it showed, and nothing goes out when that has changed.
public sealed partial class ZyrStallWindow
{
    void AskToAdd(byte bagSlot)
    {
        Unpick();
        if (!Changes || inventory.Get(bagSlot) is not { Ref: { } row } item || IsGood(bagSlot))
            return;
        if (ExchangeProtocol.OfferRefusal(item, ItemSlotRules.UseTimeLeft(item, Clock.Real)) is not 0 and var code)
        {
            Refuse(code);
            return;
        }
        if (stall.FirstFreeSlot() == null)
        {
            TellFull();
            return;
        }
        var group = Context.Data?.StallGroup(row.Type.Value) ?? 0;
        var count = MoneyBoxRules.StallCount(item);
        ui.Money.OpenStall(MoneyBoxKind.StallRegister, item, ui.ItemName(item), count, row.Type.IsEtc ? item.Stack : count, countLeastOne: true,
            Stall.FirstPrice, MoneyBoxRules.StallMost, (taken, price) =>
            {
                if (Changes && inventory.Get(bagSlot) == item && !IsGood(bagSlot) && item.Stack >= taken)
                    Add(bagSlot, (ushort)Math.Min(taken, ushort.MaxValue), price, group);
            });
    }

    void Add(byte bagSlot, ushort count, ulong price, uint group)
    {
        if (group == 0)
            ZyrMobile.Engine.Log.Info("[ZyrMobile] stall: no stall group for this item, 0x70BA 2 not sent");
        else if (stall.FirstFreeSlot() is { } free)
            Context.Send(StallProtocol.Add(free, bagSlot, count, price, group, stall.NetworkRegistered));
        else
            TellFull();
    }

    void AskPrice(byte slot)
    {
        Unpick();
        if (!Changes || stall.Get(slot) is not { } good || inventory.Get(good.BagSlot) is not { } held)
            return;
        ui.Money.OpenStall(MoneyBoxKind.StallRegister, good.Item, ui.ItemName(good.Item), good.Count, held.Stack, countLeastOne: false,
            good.Price, MoneyBoxRules.StallMost, (count, price) =>
            {
                if (Changes && stall.Get(slot) is { } now && IsSame(now, good))
                    Context.Send(StallProtocol.ChangePrice(slot, (ushort)Math.Min(count, ushort.MaxValue), price, stall.NetworkRegistered));
            });
    }

    void TakeBack(byte slot)
    {
        Unpick();
        if (Changes && stall.Get(slot) != null)
            Context.Send(StallProtocol.Remove(slot, stall.NetworkRegistered));
    }

    /// <summary>One buys all that lies in a slot, so that the box shows count and price as they are.</summary>
    void AskBuy(byte slot)
    {
        Unpick();
        if (mine || !IsOpen || stall.Get(slot) is not { } good)
            return;
        var (count, price) = (good.Count, good.Price);
        var name = ui.ItemName(good.Item);
        // The price is that of one. The sum comes first, since a long name runs out of the box.
        if (count > 1)
            name = $"{ui.Gold(StoreRules.Times(count, price))} = {ui.Describe(good.Item, count)}";
        ui.Money.OpenStall(MoneyBoxKind.StallBuy, good.Item, name, count, count, countLeastOne: false, price, price, (_, _) =>
        {
            if (mine || !IsOpen)
                return;
            if (stall.Get(slot) is not { } now || !IsSame(now, good) || now.Count != count || now.Price != price)
                return;
            asked[slot] = now;
            Context.Send(StallProtocol.Buy(slot));
        });
    }

    static bool IsSame(StallGood a, StallGood b) =>
        (a.BagSlot, a.Item.RefItemId, a.Item.Plus, a.Item.Variance) == (b.BagSlot, b.Item.RefItemId, b.Item.Plus, b.Item.Variance) &&
        a.Item.MagParams.SequenceEqual(b.Item.MagParams);
}
