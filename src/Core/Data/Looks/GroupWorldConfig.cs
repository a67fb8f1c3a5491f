/*
 * Builds a table of dungeon groups from tab-separated lines, each setting one field of one group.
 * Parse splits a line, GroupOf finds or creates its group, and Set writes the value, so a group's
 * fields may come in any order. Get then looks a group up by id and gives null for an unknown one.
 */
using System.Globalization;

namespace ZyrMobile.Data;

/// <summary>Groups of dungeons that one may not enter again at once.</summary>
public sealed class GroupWorldConfig
{
    public const string FileName = "groupworld_config_forclient.txt";
    public const int MaxGroups = 256;

    const int Columns = 3, SecondsPerMinute = 60;

    readonly Dictionary<uint, Group> groups = [];

    public sealed class Group(uint id)
    {
        public uint Id => id;

        /// <summary>How long the group stays closed after a visit.</summary>
        public int TotalSeconds { get; internal set; }
        public string SubjectKey { get; internal set; } = "";
        public string ExplanationKey { get; internal set; } = "";

        /// <summary>Path of a picture of the interface.</summary>
        public string Icon { get; internal set; } = "";
    }

    public int Count => groups.Count;
    public Group? Get(uint id) => groups.GetValueOrDefault(id);

    /// <param name="lines">Each sets one field: the group's number, the field and its value.</param>
    public static GroupWorldConfig Parse(IEnumerable<string>? lines)
    {
        var config = new GroupWorldConfig();
        foreach (var line in lines ?? [])
        {
            // Only line ends are trimmed: trimming tabs as well would drop an empty last cell, and
            // the line would be skipped instead of setting an empty value.
            var cells = line.TrimEnd('\r', '\n').Split('\t');
            if (cells.Length >= Columns && int.TryParse(cells[0], CultureInfo.InvariantCulture, out var number) && config.GroupOf((byte)number) is { } group)
                Set(group, cells[1].Trim(), cells[2].Trim());
        }
        return config;
    }

    /// <summary>
    /// Creates a group at its first mention, even when Set then ignores the field.
    /// </summary>
    Group? GroupOf(uint id)
    {
        if (!groups.TryGetValue(id, out var group) && groups.Count < MaxGroups)
            groups.Add(id, group = new(id));
        return group;
    }

    static void Set(Group group, string field, string value)
    {
        switch (field)
        {
            // The bound keeps the product within an int, at most 35791394 minutes; a value that
            // fails leaves TotalSeconds as it was.
            case "TIMEDJOB_COOL_TIME_FORCLIENT" when int.TryParse(value, CultureInfo.InvariantCulture, out var minutes) && minutes <= int.MaxValue / SecondsPerMinute:
                group.TotalSeconds = minutes * SecondsPerMinute;
                break;
            case "TIMEDJOB_SUBJECT_FORCLIENT":
                group.SubjectKey = value;
                break;
            case "TIMEDJOB_EXPANATION_FORCLIENT":
                group.ExplanationKey = value;
                break;
            case "TIMEDJOB_ICONURL_FORCLIENT":
                group.Icon = value;
                break;
        }
    }
}
