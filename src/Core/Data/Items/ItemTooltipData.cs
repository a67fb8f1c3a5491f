using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>The tables that item tooltips read beside the item itself.</summary>
public sealed class ItemTooltipData
{
    public static readonly ItemTooltipData Empty = new();

    public MagicOptionTable Options { get; private init; } = MagicOptionTable.Empty;
    public ItemSetTable Sets { get; private init; } = new();
    /// <summary>The group that an item is listed under, by item code.</summary>
    public IReadOnlyDictionary<string, string> Groups { get; private init; } = new Dictionary<string, string>();
    public AvatarSkillTable AvatarSkills { get; private init; } = AvatarSkillTable.Empty;
    public MagicOptionGroups OptionGroups { get; private init; } = MagicOptionGroups.Empty;

    public static ItemTooltipData Load(GameFileSystem? files)
    {
        if (files is null)
            return new();
        var groups = new Dictionary<string, string>();
        foreach (var row in RefObjectTable.Rows(files, "item_grouping.txt", leastCells: 3))
            if (TextCell.Key(row[1]) is { } code && TextCell.Key(row[2]) is { } name)
                groups[code] = name;
        return new()
        {
            Options = MagicOptionTable.Load(files),
            Sets = ItemSetTable.Parse(RefObjectTable.TextLines(files.Read("Media", RefObjectTable.TextDataDir + ItemSetTable.File))),
            Groups = groups,
            AvatarSkills = AvatarSkillTable.Load(files),
            OptionGroups = MagicOptionGroups.Load(files),
        };
    }
}
