using System.Runtime.InteropServices;

namespace ZyrMobile.Net;

/// <summary>How many linked buffs of each skill the player has out, and how many he may have.</summary>
public sealed class SkillLinkCounts
{
    public const int MaxEntries = 256;

    readonly Dictionary<uint, (int Max, int Count)> skills = [];

    public int Count => skills.Count;

    public bool Has(uint skill) => skills.ContainsKey(skill);

    /// <param name="linkMax">0 for a skill without links.</param>
    public void Traced(uint skill, int linkMax, int count)
    {
        if (Has(skill))
            Recount(skill, count);
        else if (linkMax != 0 && skills.Count < MaxEntries)
            skills.Add(skill, (linkMax, count));
    }

    public void Recount(uint skill, int count)
    {
        if (count < 1)
            skills.Remove(skill);
        else if (skills.TryGetValue(skill, out var entry))
            skills[skill] = entry with { Count = count };
    }

    public void ResetCounts()
    {
        foreach (var skill in skills.Keys)
            CollectionsMarshal.GetValueRefOrNullRef(skills, skill).Count = 0;
    }

    /// <summary>The number on a skill's place: how many are out, or how many may still be. -1 for none.</summary>
    public int SlotNumber(uint skill, int linkMax, bool first) =>
        linkMax == 0 ? -1
        : !skills.TryGetValue(skill, out var entry) ? linkMax
        : first ? entry.Count
        : entry.Max - entry.Count;

    public void Clear() => skills.Clear();
}

/// <summary>Where that number's digits stand on a place.</summary>
public static class SkillLinkDigits
{
    public const int Size = 8, Step = 5, RightInset = 6, Top = 2;

    /// <summary>Left edge of one digit of several.</summary>
    public static float X(int i, int n, float width) => width - RightInset - (n - 1 - i) * Step;
}
