using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The line that tells how a tab stands; arguments may be keys of names.</summary>
public readonly record struct AlchemyHelp(string Key, params object?[] Args);

/// <summary>
/// A tab of the alchemy window that turns items into others: which items lie on it, whether it can begin, and what it
/// asks the server for. <see cref="AlchemyTabFlow"/> runs it.
/// </summary>
public abstract class AlchemyTab
{
    /// <summary>No place takes the item.</summary>
    public const int NoSlot = 100;

    /// <summary>The item lies on the tab already.</summary>
    public const int AlreadyThere = 1;

    const int Materials = 11;

    protected AlchemyTab(AlchemyTabContext context, int slots)
    {
        Context = context;
        Slots = new AlchemySlot[slots];
        for (var i = 0; i < slots; i++)
            Slots[i] = new();
    }

    public AlchemySlot[] Slots { get; }

    /// <summary>Keys of the button's label and of its explanation.</summary>
    public string ButtonKey { get; protected set; } = "";
    public abstract string ButtonTipKey { get; }
    public bool ButtonEnabled { get; internal set; }

    /// <summary>The server goes on with what is left.</summary>
    public virtual bool More => false;

    /// <summary>Whether the job may be begun now.</summary>
    public abstract bool CanStart { get; }
    public abstract AlchemyHelp Help { get; }

    /// <summary>The place over which the result is shown; −1 for none.</summary>
    public abstract int EffectSlot { get; }

    protected AlchemyTabContext Context { get; }
    protected abstract string StartKey { get; }

    public static bool IsTablet(TypeId type) => type is { IsEtc: true, T3: Materials, T4: 3 };
    public static bool IsMaterial(TypeId type) => type is { IsEtc: true, T3: Materials, T4: 4 };
    public static bool IsElement(TypeId type) => type is { IsEtc: true, T3: Materials, T4: 5 };

    public static bool IsIngredient(TypeId type) => IsTablet(type) || IsMaterial(type) || IsElement(type);

    /// <summary>Shows the tab as if it had just been opened.</summary>
    public virtual void Show()
    {
        Clear();
        (ButtonKey, ButtonEnabled) = (StartKey, false);
    }

    /// <summary>Puts an item of the bag where it belongs.</summary>
    /// <returns>0, or why not: a number of <see cref="ReinforceRules"/>, <see cref="AlreadyThere"/> or <see cref="NoSlot"/>.</returns>
    public int Drop(ZyrItem? item, byte bagSlot)
    {
        if (item?.Ref is not { } row || Route(row, bagSlot) is not (>= 0 and var slot) || slot >= Slots.Length)
            return NoSlot;
        if (Validate(slot, row, bagSlot) is not 0 and var refusal)
            return refusal;
        if (slot == 0)
            Clear();
        Put(slot, item, bagSlot);
        return 0;
    }

    /// <summary>Whether an item of the bag would be taken.</summary>
    public bool Accepts(ZyrItem? item, byte bagSlot) =>
        item?.Ref is { } row && Route(row, bagSlot) is >= 0 and var slot && slot < Slots.Length && Validate(slot, row, bagSlot) == 0;

    public abstract void TakeOut(int slot);

    /// <summary>Asks the server to begin; null when nothing can be asked.</summary>
    public abstract Packet? Request();

    /// <summary>Asks the server to stop; null for what can't be stopped.</summary>
    public virtual Packet? CancelPacket() => null;

    public virtual void Succeeded(uint value)
    {
    }

    public virtual void Failed() => (ButtonKey, ButtonEnabled) = (StartKey, false);

    /// <summary>What is used up goes; the tab is ready for another time.</summary>
    public virtual void Next()
    {
        Follow();
        if (!More)
            ButtonKey = StartKey;
        for (var i = 0; i < Slots.Length; i++)
            if (Slots[i].Shape == AlchemySlotShape.Filled && LiveCount(i) == 0)
                TakeOut(i);
            else
                Slots[i].Shown?.Stack = (ushort)LiveCount(i);
    }

    /// <summary>Items may have been moved in the bag since they were put here.</summary>
    public void Follow()
    {
        foreach (var slot in Slots)
            if (slot.Item != null && Context.Bag is { } bag && bag.Get(slot.BagSlot) != slot.Item)
                slot.BagSlot = bag.BagSlots.FirstOrDefault(place => bag.Get(place) == slot.Item);
    }

    /// <summary>How many pieces of a place's item are still in the bag; what the player has put on isn't.</summary>
    public int LiveCount(int slot) => (uint)slot < (uint)Slots.Length && Slots[slot] is { Item: { } item, BagSlot: not 0 } held && Context.Bag?.Get(held.BagSlot) == item ? item.Stack : 0;

    public bool Holds(byte bagSlot) => bagSlot != 0 && Array.Exists(Slots, slot => slot.BagSlot == bagSlot);

    protected abstract void Clear();
    protected abstract int Route(RefObject item, byte bagSlot);
    protected abstract int Validate(int slot, RefObject item, byte bagSlot);

    protected virtual void Put(int slot, ZyrItem item, byte bagSlot) => Slots[slot].Fill(item, bagSlot);

    protected int FirstEmpty() => Array.FindIndex(Slots, static slot => slot.IsEmpty);

    /// <summary>Places of the bag whose items the server is asked to use.</summary>
    protected List<byte> BagSlotsFrom(int first)
    {
        Follow();
        var places = new List<byte>(Slots.Length);
        for (var i = first; i < Slots.Length; i++)
            if (Slots[i] is { Shape: AlchemySlotShape.Filled, BagSlot: not 0 and var place })
                places.Add(place);
        return places;
    }

    protected int CountInBag(string codeName)
    {
        var count = 0;
        foreach (var (_, item) in BagItems(codeName))
            count += item.Stack;
        return count;
    }

    /// <summary>Puts what pays for the job into the first place, if the bag has any.</summary>
    protected void LoadRondo(string codeName)
    {
        foreach (var (place, item) in BagItems(codeName))
        {
            Put(0, item, place);
            return;
        }
    }

    IEnumerable<(byte Place, ZyrItem Item)> BagItems(string codeName)
    {
        foreach (var place in Context.Bag?.BagSlots ?? [])
            if (Context.Bag!.Get(place) is { } item && item.Ref?.CodeName == codeName)
                yield return (place, item);
    }
}
