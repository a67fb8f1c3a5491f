using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>What the player carries, and using it no sooner than the server allows.</summary>
sealed class BotBag : BotPart
{
    const int MostItems = 96;

    readonly List<MacroBagItem> items = new(MostItems);
    readonly MacroItemHold hold = new();

    public BotBag(BotContext bot) : base(bot) => (Cools, Has) = (IsCooling, refItem => MacroPotionChecks.FirstSlotOf(Look(), refItem) >= 0);

    // Kept, so that the rules can ask in every step.
    public Func<RefObject, bool> Cools { get; }
    public Func<uint, bool> Has { get; }

    /// <summary>All items in it now. The list is used again by the next look.</summary>
    public List<MacroBagItem> Look()
    {
        items.Clear();
        if (World.Inventory is not { } inventory)
            return items;
        for (int slot = InventoryProtocol.FirstBagSlot; slot < inventory.BagEnd; slot++)
            if (inventory.Get(slot) is { Ref: { } row } item)
                items.Add(new((byte)slot, row, item.Stack));
        return items;
    }

    /// <summary>The first item of a kind, or -1.</summary>
    public int First(Func<TypeId, bool> kind)
    {
        foreach (var item in Look())
            if (item.Count > 0 && kind(item.Ref!.Type))
                return item.Slot;
        return -1;
    }

    public int Count(Func<TypeId, bool> kind)
    {
        var count = 0;
        foreach (var item in Look())
            if (kind(item.Ref!.Type))
                count += item.Count;
        return count;
    }

    /// <summary>The type of what a hand holds.</summary>
    public TypeId? TypeIn(byte slot) => World.Inventory?.Get(slot)?.Ref?.Type;

    /// <summary>His weapon needs arrows or the like, and none are at hand.</summary>
    public bool LacksAmmo =>
        MacroAmmo.Missing(TypeIn(WeaponSetRules.WeaponSlot), TypeIn(WeaponSetRules.SecondSlot), World.Inventory?.Get(WeaponSetRules.SecondSlot)?.Stack ?? 0);

    public bool IsCooling(RefObject? item)
    {
        const float second = 1000;

        if (item == null)
            return false;
        var key = ItemReuseDelays.KeyOf(item);
        return hold.Holding(key, World.ReuseDelays.LeftMs(key, Clock.Real) / second, Now) || hold.Holding(MacroItemHold.KeyOf(item), 0, Now);
    }

    public bool Use(int slot)
    {
        if (World.Inventory?.Get(slot)?.Ref is not { } item || IsCooling(item))
            return false;
        return (Bot.Alive || MacroHunt.IsResurrectionScroll(item.Type)) && Send(InventoryProtocol.Use((byte)slot, item.Type), (byte)slot);
    }

    /// <summary>Uses the item of a slot as a request says.</summary>
    public bool Send(Packet request, byte slot)
    {
        if (World.IsHeld(Holds.UseByItself) || !World.TrySend(request))
            return false;
        if (World.Inventory?.Get(slot)?.Ref is { } item)
            hold.Sent(MacroItemHold.KeyOf(item), Now);
        return true;
    }

    public void OnUseAnswered(Packet packet) => hold.OnAnswer(packet, World.Inventory, Now);

    /// <summary>What was used holds nothing back any more, but for the delays that still run.</summary>
    public void ForgetUses() => hold.Clear();

    public override void LogOut() => ForgetUses();
}
