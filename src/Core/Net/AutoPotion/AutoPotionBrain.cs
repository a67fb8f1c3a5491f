using System.Diagnostics.CodeAnalysis;
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Decides when something is drunk for the player, and from which of his quick places.</summary>
/// <param name="cooldowns">When his items can be used again.</param>
/// <param name="drink">Gets the row that wants something.</param>
public sealed class AutoPotionBrain(ItemReuseDelays cooldowns, Action<int> drink)
{
    /// <summary>Abnormal states in which potions of health and pills don't help.</summary>
    public const uint HpBlockedState = 0x20, AbnormalBlockedState = 0x4000;

    const int Potion = 1, Pill = 2;

    readonly Row[] rows = new Row[AutoPotionSettings.Count];

    public AutoPotionSettings Settings { get; private set; } = AutoPotionSettings.Defaults;

    /// <summary>The player changed the settings. Rows that differ are looked at again at once.</summary>
    public void Apply(AutoPotionSettings settings)
    {
        for (var row = 0; row < rows.Length; row++)
            if (settings.Entries[row] != Settings.Entries[row])
                rows[row].NextAt = 0;
        Settings = settings.Clone();
    }

    /// <summary>Begins anew, with settings of the server.</summary>
    public void Reset(AutoPotionSettings settings)
    {
        Array.Clear(rows);
        Settings = settings.Clone();
    }

    /// <summary>Another item's answer is still to come: the row is looked at again at once.</summary>
    public void Retry(int row) => rows[row].NextAt = 0;

    /// <summary>Drinks when something is wanted, and again each period for as long as it is.</summary>
    /// <param name="now">Seconds of a clock that runs on through pauses.</param>
    public void Tick(double now, in AutoPotionVitals vitals)
    {
        for (var i = 0; i < rows.Length; i++)
        {
            ref var row = ref rows[i];
            if (now < row.NextAt)
                continue;
            if (!Settings.Entries[i].Enabled || !vitals.Alive || !Wanted(i, Settings.Entries[i], vitals))
            {
                row = default;
                continue;
            }
            // Another period counts from the next need on.
            if (row.PeriodMs == 0)
                row.PeriodMs = Settings.PeriodMs;
            row.NextAt = now + row.PeriodMs / 1000d;
            if (!Blocked(i, vitals.Abnormal))
                drink(i);
        }
    }

    public static bool Wanted(int row, AutoPotionEntry entry, in AutoPotionVitals vitals) => row switch
    {
        AutoPotionSettings.Hp => IsLow(vitals.Hp, vitals.MaxHp, entry.Percent),
        AutoPotionSettings.Mp => IsLow(vitals.Mp, vitals.MaxMp, entry.Percent),
        _ => vitals.Abnormal != 0,
    };

    /// <summary>Whether the player's state would waste what the row drinks.</summary>
    public static bool Blocked(int row, uint abnormal) => row switch
    {
        AutoPotionSettings.Hp => (abnormal & HpBlockedState) != 0,
        AutoPotionSettings.Abnormal => (abnormal & AbnormalBlockedState) != 0,
        _ => false,
    };

    /// <summary>What a row can drink now.</summary>
    public bool TryPick(int row, MyCharacter? me, Inventory? bag, double now, out AutoPotionUse use)
    {
        use = default;
        if (!TryQuickSlotItem(me, bag, Settings.Entries[row].Slot, out var slot, out var item) || !SendsPlainUse(item.Ref!.Type)
            || cooldowns.LeftMs(ItemReuseDelays.KeyOf(item.Ref), now) > 0
            || cooldowns.IsCooling(PotionCooldowns.CheckedGroup(item.Ref.Type), now))
            return false;
        use = new(row, slot, item);
        return true;
    }

    /// <summary>
    /// The potion or pill that a quick place leads to. Where the belts have none, the first keys of the first one stand
    /// for the places beside the skills: those are what the player sees and fills.
    /// </summary>
    public static bool TryQuickSlotItem(MyCharacter? me, Inventory? bag, int quickSlot, out byte slot, [NotNullWhen(true)] out ZyrItem? item)
    {
        (slot, item) = (0, null);
        if (me == null || bag == null || quickSlot is < 1 or > AutoPotionSettings.MaxSlot)
            return false;
        var place = Held(me, quickSlot, HotkeyProtocol.KindInventory) is <= InventoryProtocol.LastBagIndex and var onBelt ? (int)onBelt + InventoryProtocol.FirstBagSlot : -1;
        if (bag.Get(place) is not { Ref: { } there, Stack: > 0 } || !IsDrinkable(there.Type))
            place = Held(me, WeaponSetLayout.PotionSlot(quickSlot - 1), WeaponSetsProtocol.KindItem) is { } beside ? bag.FindInBag(beside >> WeaponSetsProtocol.RefItemShift) : -1;
        if (bag.Get(place) is not { Ref: { } row, Stack: > 0 } found || !IsDrinkable(row.Type))
            return false;
        (slot, item) = ((byte)place, found);
        return true;
    }

    public static bool IsDrinkable(TypeId type) => type is { IsEtc: true, T3: Potion or Pill };

    /// <summary>Some potions and pills need a target or ask something first.</summary>
    public static bool SendsPlainUse(TypeId type) => IsDrinkable(type) && (type.T3, type.T4) is not ((Potion, 4 or 5 or 6 or 7 or 9 or 10) or (Pill, 7 or 10));

    /// <summary>Saves the quick places again that lead to a place in the bag where something changed.</summary>
    /// <param name="slot">The place, counted from the worn items on.</param>
    /// <param name="refItemId">What they are to hold. Where there is none, they are emptied.</param>
    /// <param name="toFirstStack">Whether any other stack of it will do.</param>
    /// <returns>How many quick places.</returns>
    public static int MoveQuickSlots(MyCharacter? me, Inventory? bag, int slot, uint refItemId, bool toFirstStack, Action<Packet> send)
    {
        if (me == null || bag == null || slot < InventoryProtocol.FirstBagSlot)
            return 0;
        var target = toFirstStack ? bag.FindInBag(refItemId) : bag.IsBagSlot(slot) && bag.Get(slot)?.RefItemId == refItemId ? slot : -1;
        var (kind, data) = target < 0 ? (HotkeyProtocol.KindEmpty, 0u) : (HotkeyProtocol.KindInventory, (uint)(target - InventoryProtocol.FirstBagSlot));
        var moved = 0;
        for (var place = 0; place < HotkeyProtocol.MaxSlots; place++)
            if (me.Hotkeys.Contains(new((byte)place, HotkeyProtocol.KindInventory, (uint)(slot - InventoryProtocol.FirstBagSlot)))
                && HotkeyProtocol.Save(place, kind, data, bag.BagSize) is { } request)
            {
                HotkeyProtocol.Apply(me, place, kind, data);
                send(request);
                moved++;
            }
        return moved;
    }

    static uint? Held(MyCharacter me, int quickSlot, byte kind)
    {
        foreach (var key in me.Hotkeys)
            if (key.Slot == quickSlot && key.Type == kind)
                return key.Data;
        return null;
    }

    // Whoever lacks nothing needs nothing, also at a hundred percent.
    static bool IsLow(uint now, uint most, int percent) => now < most && now <= AutoPotionSettings.Threshold(percent, most);

    /// <param name="NextAt">When the row is looked at again.</param>
    /// <param name="PeriodMs">0 while nothing is wanted.</param>
    record struct Row(double NextAt, int PeriodMs);
}

/// <summary>How the player is.</summary>
/// <param name="Abnormal">The bits of his abnormal states.</param>
public readonly record struct AutoPotionVitals(bool Alive, uint Hp, uint MaxHp, uint Mp, uint MaxMp, uint Abnormal);

/// <param name="Slot">Where the item lies, counted from the worn ones on.</param>
public readonly record struct AutoPotionUse(int Row, byte Slot, ZyrItem Item);
