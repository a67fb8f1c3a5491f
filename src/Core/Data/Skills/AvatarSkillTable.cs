using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>The skills that avatar items lend their wearer, by item and plus.</summary>
public sealed class AvatarSkillTable
{
    public static readonly AvatarSkillTable Empty = new();

    const string File = "refavatarskill.txt";

    readonly Dictionary<uint, List<(int MinPlus, uint Skill)>> skills = [];
    readonly HashSet<uint> all = [];

    public static AvatarSkillTable Load(GameFileSystem? files)
    {
        var table = new AvatarSkillTable();
        foreach (var row in RefObjectTable.Rows(files, File, leastCells: 4))
        {
            if (!TextCell.TryUInt(row[1], out var item) || !TextCell.TryUInt(row[3], out var skill))
                continue;
            if (!table.skills.TryGetValue(item, out var list))
                table.skills[item] = list = [];
            list.Add((RefObjectTable.Int(row[2]), skill));
            table.all.Add(skill);
        }
        return table;
    }

    public bool IsItemSkill(uint skillId) => all.Contains(skillId);

    /// <summary>The skills of an item at a plus, or null for an item without an entry.</summary>
    public IEnumerable<uint>? Of(uint itemId, int plus) =>
        skills.TryGetValue(itemId, out var list) ? list.Where(each => each.MinPlus <= plus).Select(static each => each.Skill) : null;
}

/// <summary>One quick slot: what kind of thing lies in it, and its id.</summary>
public readonly record struct QuickSlot(int Slot, byte Kind, uint Data);

/// <summary>The places for the skills of a worn avatar item, and what they mean for the quick slots.</summary>
public static class AvatarSkillSlots
{
    public const int Places = 4;

    // Kinds of quick slots that hold skills.
    const byte Skill = 73, AvatarSkill = 25;
    const int MaxSlots = 256;

    /// <summary>Puts an item's skills in their places.</summary>
    /// <returns>How many, or -1 when the item has none at all.</returns>
    public static int Fill(AvatarSkillTable table, Func<uint, SkillInfo?> skills, uint itemId, int plus, uint[] places)
    {
        if (table.Of(itemId, plus) is not { } lent)
            return -1;
        Array.Clear(places);
        var count = 0;
        foreach (var id in lent)
            if (count < Math.Min(places.Length, Places) && skills(id) is not null)
                places[count++] = id;
        return count;
    }

    /// <summary>The skills that may be used now: those of an item that is worn and has time left.</summary>
    /// <param name="usable">Gets them in place of what it holds, since the bot asks all the time.</param>
    public static void MacroSkills(ReadOnlySpan<uint> places, bool worn, long timeLeftMs, List<uint> usable)
    {
        usable.Clear();
        if (!worn || timeLeftMs <= 0)
            return;
        foreach (var id in places)
            if (id != 0)
                usable.Add(id);
    }

    /// <summary>
    /// What changes on the quick slots when skills went: slots with one of them are cleared, those with
    /// another level of one take the given level.
    /// </summary>
    public static List<QuickSlot> Cleanup(IEnumerable<QuickSlot>? hotkeys, IReadOnlyList<uint>? skillIds, Func<uint, SkillInfo?>? skills, int firstSlot, int endSlot)
    {
        var changes = new List<QuickSlot>();
        if (hotkeys is null || skillIds is null || skills is null)
            return changes;
        foreach (var hotkey in hotkeys)
        {
            if (hotkey.Slot < firstSlot || hotkey.Slot >= Math.Min(endSlot, MaxSlots) || hotkey.Kind is not (Skill or AvatarSkill) || hotkey.Data == 0)
                continue;
            if (skillIds.Contains(hotkey.Data))
                changes.Add(new(hotkey.Slot, 0, 0));
            else if (skills(hotkey.Data) is { GroupId: > 0 } held && skillIds.FirstOrDefault(id => skills(id)?.GroupId == held.GroupId) is > 0 and var other)
                changes.Add(hotkey with { Data = other });
        }
        return changes;
    }
}
