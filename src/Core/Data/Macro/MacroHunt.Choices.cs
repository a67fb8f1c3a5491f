namespace ZyrMobile.Data;

// What the player can choose for the hunt.
public static partial class MacroHunt
{
    public const string Heading = "Configure Auto-Hunt";
    public const string Description = "Move to the location to hunt in and run Auto-Hunt to begin hunting automatically.";
    public const string PriorityLabel = "Configure Target Priority";

    public static IReadOnlyList<string> Labels { get; } =
        ["Configure Hunting Range", "Configure Berserk Mode", "Configure Auto-Resurrect", "Configure Auto-Return", "Configure Auto-Repair", "Configure Auto-Reverse"];

    /// <summary>The choices of each row.</summary>
    public static IReadOnlyList<IReadOnlyList<string>> Items { get; } =
    [
        [.. RangeMeters.ToArray().Select(static metres => $"{metres} m")],
        ["None", "All", "General", "Champion", "Giant", "Unique", "General (Party)", "Champion (Party)", "Giant (Party)", "Elite", "Strong"],
        ["Use resurrection scroll", "Resurrect in town", "Wait for resurrection"],
        ["In 1 hour", "In 3 hours", "In 5 hours", "In 10 hours", "Unlimited"],
        ["Use Repair Hammer", "Return to town"],
        ["Auto Use Reverse", "Rev. to Recall Loc.", "Rev. to Death Loc."],
    ];

    /// <summary>The check boxes; each is saved with the row of the same place.</summary>
    public static IReadOnlyList<string> Checks { get; } =
        ["Use Energy of Life", $"Auto - Return when HP/MP less than {LowPotions}", "Walk back to center", "Move pet inv. to char (when full)", "Auto Pick Up", "Prefer Stronger Monsters"];

    public static IReadOnlyList<string> PriorityItems { get; } = ["Nearest First", "Stronger First", "Weaker First", "Attackers First"];

    /// <summary>What the times in the row of the return mean. The last one, called unlimited, is a thousand hours.</summary>
    public static IReadOnlyList<int> ReturnSeconds { get; } = [3600, 10_800, 18_000, 36_000, 3_600_000];
}
