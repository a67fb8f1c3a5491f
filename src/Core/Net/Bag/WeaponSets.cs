using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>
/// Three sets of weapons, each with its buttons, and the potions that they share. What the player changes waits in
/// <see cref="Pending"/> until it is saved.
/// </summary>
public sealed partial class WeaponSets
{
    readonly byte[] kinds = new byte[WeaponSetLayout.SlotCount];
    readonly uint[] data = new uint[WeaponSetLayout.SlotCount];
    readonly int[] pages = new int[WeaponSetLayout.SetCount];
    readonly List<QuickSlot> pending = [];

    /// <summary>0 to 2.</summary>
    public int Selected { get; private set; }
    public IReadOnlyList<QuickSlot> Pending => pending;

    /// <summary>The server's list has an old layout.</summary>
    public bool ResetNeeded { get; private set; }

    /// <summary>The shown page of a set, 0 or 1.</summary>
    public int Page(int set) => WeaponSetLayout.IsSet(set) ? pages[set] : 0;

    public void Select(int set)
    {
        if (WeaponSetLayout.IsSet(set))
            Selected = set;
    }

    /// <summary>Turns to the selected set's other page and gives it.</summary>
    public int NextPage() => pages[Selected] = 1 - pages[Selected];

    public byte KindAt(int slot) => WeaponSetLayout.IsMobile(slot) ? kinds[slot - WeaponSetLayout.FirstSlot] : (byte)0;
    public uint DataAt(int slot) => WeaponSetLayout.IsMobile(slot) ? data[slot - WeaponSetLayout.FirstSlot] : 0;

    /// <summary>The item in a place, by its reference id.</summary>
    public uint RefAt(int slot) => KindAt(slot) == WeaponSetsProtocol.KindItem ? DataAt(slot) >> WeaponSetsProtocol.RefItemShift : 0;
    public byte PlaceAt(int slot) => KindAt(slot) == WeaponSetsProtocol.KindItem ? (byte)DataAt(slot) : (byte)0;
    public bool IsEmpty => !kinds.AsSpan().ContainsAnyExcept(HotkeyProtocol.KindEmpty);
    public bool HasAnyItem => kinds.AsSpan().Contains(WeaponSetsProtocol.KindItem);
    public uint SkillAt(int set, int page, int index) => OfKind(WeaponSetLayout.SkillSlot(set, page, index), HotkeyProtocol.KindSkill);
    public uint ActionAt(int set, int page, int index) => OfKind(WeaponSetLayout.SkillSlot(set, page, index), HotkeyProtocol.KindAction);

    /// <returns>Whether it changed anything.</returns>
    public bool Put(int slot, byte kind, uint value)
    {
        if (!WeaponSetsProtocol.CanSave(slot, kind, value) || KindAt(slot) == kind && DataAt(slot) == value)
            return false;
        Store(slot, kind, value);
        pending.RemoveAll(each => each.Slot == slot);
        pending.Add(new(slot, kind, value));
        return true;
    }

    public bool PutItem(int slot, byte place, uint refItemId) =>
        refItemId is > 0 and <= WeaponSetsProtocol.MaxRefItemId && Put(slot, WeaponSetsProtocol.KindItem, refItemId << WeaponSetsProtocol.RefItemShift | place);

    public bool PutSkill(int set, int page, int index, uint id) => id != 0 && Put(WeaponSetLayout.SkillSlot(set, page, index), HotkeyProtocol.KindSkill, id);

    /// <param name="action">With its group.</param>
    public bool PutAction(int set, int page, int index, uint action) =>
        Put(WeaponSetLayout.SkillSlot(set, page, index), HotkeyProtocol.KindAction, action);

    public bool Clear(int slot) => Put(slot, HotkeyProtocol.KindEmpty, 0);
    public bool ClearSkill(int set, int page, int index) => Clear(WeaponSetLayout.SkillSlot(set, page, index));

    /// <summary>Takes an action out of all places and gives their number.</summary>
    public int ClearAction(uint actionId)
    {
        const uint idBits = 0xFFFFFF;

        var cleared = 0;
        for (var slot = WeaponSetLayout.FirstSlot; slot < WeaponSetLayout.SlotEnd; slot++)
            if (KindAt(slot) == HotkeyProtocol.KindAction && (DataAt(slot) & idBits) == actionId && Clear(slot))
                cleared++;
        return cleared;
    }

    public bool SwapSkills(int set, int page, int a, int b)
    {
        var (first, second) = (WeaponSetLayout.SkillSlot(set, page, a), WeaponSetLayout.SkillSlot(set, page, b));
        if (first < 0 || second < 0)
            return false;
        var (kind, value) = (KindAt(first), DataAt(first));
        return Put(first, KindAt(second), DataAt(second)) | Put(second, kind, value);
    }

    /// <summary>What a carried item would do to a set.</summary>
    public SetDrop DropFor(int set, RefObject? carried, Func<uint, RefObject?> refOf)
    {
        if (carried == null || !WeaponSetLayout.IsSet(set))
            return SetDrop.None;
        if (WeaponSetRules.IsWeapon(carried.Type))
            return RefAt(WeaponSetLayout.SecondSlot(set)) is not (> 0 and var second) ? SetDrop.Main :
                WeaponSetRules.Fits(carried, refOf(second)) ? SetDrop.MainWithSecond : SetDrop.MainRefused;
        if (!WeaponSetRules.IsSecond(carried.Type))
            return SetDrop.None;
        var main = RefAt(WeaponSetLayout.MainSlot(set));
        return WeaponSetRules.Fits(main > 0 ? refOf(main) : null, carried) ? SetDrop.Second : SetDrop.SecondRefused;
    }

    /// <param name="onSecond">Let go over the second hand.</param>
    public bool Drop(int set, bool onSecond, byte place, ZyrItem item, Func<uint, RefObject?> refOf) => DropFor(set, item.Ref, refOf) switch
    {
        SetDrop.Main or SetDrop.MainWithSecond => PutItem(WeaponSetLayout.MainSlot(set), place, item.RefItemId),
        SetDrop.Second when onSecond => PutItem(WeaponSetLayout.SecondSlot(set), place, item.RefItemId),
        _ => false,
    };

    public void ClearPending() => pending.Clear();
    public void VersionResetSent() => ResetNeeded = false;

    uint OfKind(int slot, byte kind) => KindAt(slot) == kind ? DataAt(slot) : 0;

    void Store(int slot, byte kind, uint value) =>
        (kinds[slot - WeaponSetLayout.FirstSlot], data[slot - WeaponSetLayout.FirstSlot]) = (kind, value);
}

/// <summary>What would happen to an item that is carried over a weapon set.</summary>
public enum SetDrop { None, Main, MainWithSecond, MainRefused, Second, SecondRefused }
