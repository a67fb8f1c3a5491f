using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>
/// What the bar's places show. Four pages have ten places each; a page's eleventh, with the server's number 0, is the same on all.
/// The places beside the attack button stand in <see cref="WeaponSetLayout"/>.
/// </summary>
public static class SkillBar
{
    public const int Pages = 4, SlotsOfPage = 10, ExtraIndex = 10;

    const int LastSlot = Pages * SlotsOfPage;
    const uint ActionBits = 0xFFFFFF;

    /// <summary>The highest learned level of a skill.</summary>
    public static SkillInfo? LearnedOfGroup(uint groupId, IReadOnlyList<uint>? learned, Func<uint, SkillInfo?>? lookup)
    {
        SkillInfo? best = null;
        if (groupId != 0 && learned != null && lookup != null)
            for (var i = 0; i < learned.Count; i++)
                if (lookup(learned[i]) is { } skill && skill.GroupId == groupId && (best == null || skill.Level > best.Level))
                    best = skill;
        return best;
    }

    /// <summary>True also for a lower level of a learned skill.</summary>
    public static bool Learned(uint id, IReadOnlyList<uint>? learned, Func<uint, SkillInfo?>? lookup) =>
        id != 0 && learned != null
        && (learned.Contains(id) || lookup?.Invoke(id) is { } skill && LearnedOfGroup(skill.GroupId, learned, lookup)?.Level >= skill.Level);

    /// <param name="itemSkill">Whether an item grants it.</param>
    public static bool Mine(uint id, IReadOnlyList<uint>? learned, Func<uint, SkillInfo?>? lookup, Func<uint, bool>? itemSkill) =>
        id != 0 && (Learned(id, learned, lookup) || itemSkill?.Invoke(id) == true);

    /// <summary>What a place that holds a skill shows: its highest learned level.</summary>
    public static SkillInfo? SlotSkill(uint id, IReadOnlyList<uint>? learned, Func<uint, SkillInfo?>? lookup)
    {
        if (id == 0 || lookup?.Invoke(id) is not { } skill)
            return null;
        return LearnedOfGroup(skill.GroupId, learned, lookup) is { } best && best.Level > skill.Level ? best : skill;
    }

    /// <summary>The skills for a bar that nobody set up: those of the quick places, then what there is to cast.</summary>
    public static List<SkillInfo> Choose(MyCharacter me, SkillTable? table, int max)
    {
        var chosen = new List<SkillInfo>();
        if (table == null)
            return chosen;
        var learned = me.Skills.ToHashSet();
        foreach (var key in me.Hotkeys.OrderBy(key => key.Slot))
            if (learned.Contains(key.Data))
                Add(table.Get(key.Data));
        foreach (var id in me.Skills)
            if (table.Get(id) is { } skill && (skill.ReuseDelayMs > 0 || skill.ConsumeMp > 0))
                Add(skill);
        return chosen;

        void Add(SkillInfo? skill)
        {
            if (skill is { HasIcon: true } && chosen.Count < max && !chosen.Contains(skill))
                chosen.Add(skill);
        }
    }

    public static int ClampPage(int page) => Math.Clamp(page, 0, Pages - 1);

    /// <summary>The server's number of a place.</summary>
    public static int SlotOfIndex(int index, int page) => index >= SlotsOfPage ? 0 : Math.Max(0, index) + FirstSlot(page);

    /// <summary>-1 for a place of another page.</summary>
    public static int IndexOfSlot(int slot, int page)
    {
        if (slot == 0)
            return ExtraIndex;
        var index = slot - FirstSlot(page);
        return index is >= 0 and < SlotsOfPage ? index : -1;
    }

    /// <summary>The skills of a page, null where a place has none; null when the player never set up the bar.</summary>
    public static SkillInfo?[]? BySlot(MyCharacter? me, SkillTable? table, int count, int page)
    {
        if (me == null || table == null || count < 1)
            return null;
        var shown = new SkillInfo?[count];
        var isSetUp = false;
        foreach (var key in me.Hotkeys)
        {
            var counts = key.Type switch
            {
                HotkeyProtocol.KindInventory => key.Data <= InventoryProtocol.LastBagIndex,
                HotkeyProtocol.KindSkill or HotkeyProtocol.KindAction => key.Data != 0,
                _ => false,
            };
            if (!counts)
                continue;
            isSetUp |= key.Slot <= LastSlot;
            if (key.Type == HotkeyProtocol.KindSkill && IndexOfSlot(key.Slot, page) is >= 0 and var index && index < count
                && SlotSkill(key.Data, me.Skills, table.Get) is { HasIcon: true } skill)
                shown[index] = skill;
        }
        return isSetUp ? shown : null;
    }

    /// <summary>0 for none.</summary>
    public static uint ActionAt(MyCharacter? me, int index, int page) =>
        First(me, index, page, key => key.Type == HotkeyProtocol.KindAction)?.Data & ActionBits ?? 0;

    /// <summary>The item's place in the inventory, -1 for none.</summary>
    public static int ItemAt(MyCharacter? me, int index, int page) =>
        First(me, index, page, key => key is { Type: HotkeyProtocol.KindInventory, Data: <= InventoryProtocol.LastBagIndex }) is { } key
            ? (int)key.Data + InventoryProtocol.FirstBagSlot
            : -1;

    public static bool EntryAt(MyCharacter? me, int index, int page, out byte kind, out uint data)
    {
        var key = First(me, index, page, _ => true);
        (kind, data) = (key?.Type ?? HotkeyProtocol.KindEmpty, key?.Data ?? 0);
        return kind != HotkeyProtocol.KindEmpty;
    }

    public static byte KindAt(MyCharacter? me, int index, int page) => EntryAt(me, index, page, out var kind, out _) ? kind : HotkeyProtocol.KindEmpty;

    static int FirstSlot(int page) => ClampPage(page) * SlotsOfPage + 1;

    static Hotkey? First(MyCharacter? me, int index, int page, Func<Hotkey, bool> test)
    {
        var slot = SlotOfIndex(index, page);
        if (me != null)
            foreach (var key in me.Hotkeys)
                if (key.Slot == slot && test(key))
                    return key;
        return null;
    }
}
