/*
 * Keeps the party members the bot looks after and saves them as JSON. Add and Load refuse a name
 * that is already listed, and every change made here ends in Renumber, because an entry's UniqueId
 * is just its place plus a fixed base. Entries is open to callers, so whoever changes it directly
 * has to call Renumber too. ToJson and Load share their keys, with members under "0", "1" and so
 * on.
 */
using System.Globalization;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>What the bot does for one member of the party.</summary>
public sealed class MacroPartyBuffEntry
{
    /// <summary>
    /// Shifts when an earlier entry is removed, so it can't identify a member for long.
    /// </summary>
    public int UniqueId { get; set; }
    public string Name { get; set; } = "";

    /// <summary>He is invited as soon as he is in sight.</summary>
    public bool AutoInvite { get; set; } = true;

    /// <summary>In the order they were added.</summary>
    public List<uint> Skills { get; } = [];
}

/// <summary>Party members whom the bot strengthens and revives.</summary>
public sealed class MacroPartyBuffs
{
    public enum AddResult : byte { Added, Empty, Listed, Full }

    const int MaxNameChars = 64;
    const string CountKey = "count", IdKey = "UniqueId", NameKey = "Name", InviteKey = "AutoInvite", SkillsKey = "skills";

    public List<MacroPartyBuffEntry> Entries { get; } = [];

    public MacroPartyBuffEntry? Find(string? name)
    {
        foreach (var entry in Entries)
            if (entry.Name == name)
                return entry;
        return null;
    }

    public AddResult Add(string? name)
    {
        if (string.IsNullOrEmpty(name))
            return AddResult.Empty;
        if (Find(name) != null)
            return AddResult.Listed;
        if (Entries.Count >= MacroSkills.MaxPartyNames)
            return AddResult.Full;
        Entries.Add(new() { Name = name });
        Renumber();
        return AddResult.Added;
    }

    public void Remove(MacroPartyBuffEntry? entry)
    {
        if (entry != null && Entries.Remove(entry))
            Renumber();
    }

    /// <summary>Adds a skill, or takes it away; false when there is no room for it.</summary>
    public static bool Toggle(MacroPartyBuffEntry? entry, uint skillId)
    {
        // Remove tests and takes away at once, so a full list can still lose a skill. Null and 0
        // change nothing and return true, since false means no room.
        if (entry == null || skillId == 0 || entry.Skills.Remove(skillId))
            return true;
        if (entry.Skills.Count >= MacroSkills.MaxPartySkills)
            return false;
        entry.Skills.Add(skillId);
        return true;
    }

    public void Renumber()
    {
        for (var i = 0; i < Entries.Count; i++)
            Entries[i].UniqueId = MacroSkills.PartyFirstUniqueId + i;
    }

    /// <summary>Takes a saved text; nothing else stays.</summary>
    public void Load(string? json)
    {
        // Cleared before parsing, so an unreadable text leaves an empty list.
        Entries.Clear();
        if (JsonValue.Parse(json) is not { IsObject: true } saved)
            return;
        var count = Math.Clamp(saved.Int(CountKey, 0), 0, MacroSkills.MaxPartyNames);
        for (var i = 0; i < count; i++)
            if (saved[Key(i)] is { IsObject: true } each && each[NameKey]?.String is { Length: > 0 } name)
            {
                // Cut before the search, so two long names with the same first 64 characters count
                // as one, and the first is kept.
                if (name.Length > MaxNameChars)
                    name = name[..MaxNameChars];
                if (Find(name) != null)
                    continue;
                // A missing invite flag reads as off, though a new entry starts with it on.
                var entry = new MacroPartyBuffEntry { Name = name, AutoInvite = each.Int(InviteKey, 0) != 0 };
                // The saved order is kept while zeros, negatives and repeats are dropped: 5, 5, 0,
                // 7 becomes 5, 7.
                foreach (var skill in each[SkillsKey]?.Items ?? [])
                    if (skill.AsInt(0) is > 0 and var id && !entry.Skills.Contains((uint)id) && entry.Skills.Count < MacroSkills.MaxPartySkills)
                        entry.Skills.Add((uint)id);
                Entries.Add(entry);
            }
        // Places close up over skipped members: if only "0" and "2" are usable, they get places 0
        // and 1.
        Renumber();
    }

    public string ToJson()
    {
        var json = JsonValue.NewObject().Add(CountKey, Entries.Count);
        for (var i = 0; i < Entries.Count; i++)
        {
            var skills = JsonValue.NewArray();
            foreach (var skill in Entries[i].Skills)
                skills.Add(JsonValue.Of(skill));
            // The id is written from the place; Load doesn't read it back but numbers afresh.
            json.Add(Key(i), JsonValue.NewObject().Add(IdKey, MacroSkills.PartyFirstUniqueId + i).Add(NameKey, JsonValue.Of(Entries[i].Name))
                .Add(InviteKey, Entries[i].AutoInvite ? 1 : 0).Add(SkillsKey, skills));
        }
        return json.ToString();
    }

    static string Key(int place) => place.ToString(CultureInfo.InvariantCulture);
}
