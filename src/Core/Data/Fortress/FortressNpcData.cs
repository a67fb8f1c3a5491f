using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <param name="TaxedStores">The kinds of shops that pay its tax, a bit each.</param>
/// <param name="ApplyCost">Gold that an application for its war costs.</param>
/// <param name="OfficialCode">Code name of who takes those applications.</param>
public sealed record FortressRow(uint Id, string CodeName, string NameKey, ushort TaxedStores, uint ApplyCost, string OfficialCode);

/// <summary>Something that can be made in a fortress.</summary>
/// <param name="Minutes">That one of it takes.</param>
public sealed record FortressForgeRow(uint Fortress, uint Item, uint Minutes);

/// <summary>A blessing that a fortress sells for gold and guild points.</summary>
public sealed record FortressBuffRow(uint Id, uint Fortress, uint Skill, uint Gold, uint Gp);

/// <param name="World">The game world that it is.</param>
/// <param name="DailyCount">How often it can be made on a day.</param>
public sealed record FortressDungeonRow(uint Fortress, ushort World, uint DailyCount, uint Gold, uint Gp);

/// <summary>What the game's files know of the services of fortresses.</summary>
public sealed class FortressNpcData
{
    public const string FortressFile = "siegefortress.txt", ForgeFile = "siegefortressitemforge.txt", BuffFile = "refsiegeblessbuff.txt", DungeonFile = "refsiegedungeon.txt",
        WorldFile = FortressWorlds.WorldFile;

    readonly SortedDictionary<uint, FortressRow> fortresses = [];
    readonly Dictionary<(uint Fortress, uint Item), FortressForgeRow> forge = [];
    readonly Dictionary<uint, List<uint>> smith = [], trainer = [];
    readonly Dictionary<uint, List<FortressBuffRow>> buffs = [];
    readonly Dictionary<uint, FortressDungeonRow> dungeons = [];
    readonly Dictionary<ushort, ushort> worldLimits = [];

    /// <summary>By their ids.</summary>
    public IReadOnlyCollection<FortressRow> Fortresses => fortresses.Values;

    /// <param name="isTrainerItem">Whether the trainer makes an item, not the smith.</param>
    /// <param name="unread">Told of each table that can't be read; the others' services stay.</param>
    public static FortressNpcData Load(GameFileSystem? files, Func<uint, bool> isTrainerItem, Action<string> unread)
    {
        return files == null ? new() : Parse(Lines(FortressFile), Lines(ForgeFile), Lines(BuffFile), Lines(DungeonFile), Lines(WorldFile), isTrainerItem);

        IEnumerable<string> Lines(string file) => FortressTable.Readable(file, () => FortressTable.Lines(files, file), unread);
    }

    /// <summary>Where a table names something twice, the first one counts.</summary>
    public static FortressNpcData Parse(IEnumerable<string>? fortressLines, IEnumerable<string>? forgeLines, IEnumerable<string>? buffLines, IEnumerable<string>? dungeonLines,
        IEnumerable<string>? worldLines, Func<uint, bool> isTrainerItem)
    {
        var data = new FortressNpcData();
        foreach (var cells in FortressTable.InService(fortressLines, 14))
            if (TextCell.TryUInt(cells[1], out var id) && id != 0)
                data.fortresses.TryAdd(id, new(id, cells[2], TextCell.Key(cells[4]) ?? "", (ushort)RefObjectTable.Int(cells[10]), TextCell.UInt(cells[11]), cells[13]));
        foreach (var cells in FortressTable.InService(forgeLines, 6))
            if (TextCell.TryUInt(cells[1], out var fortress) && TextCell.TryUInt(cells[2], out var item)
                && data.forge.TryAdd((fortress, item), new(fortress, item, TextCell.UInt(cells[5]))))
                ListOf(isTrainerItem(item) ? data.trainer : data.smith, fortress).Add(item);
        foreach (var cells in FortressTable.InService(buffLines, 6))
            if (TextCell.TryUInt(cells[1], out var id) && TextCell.TryUInt(cells[2], out var fortress))
                ListOf(data.buffs, fortress).Add(new(id, fortress, TextCell.UInt(cells[3]), TextCell.UInt(cells[4]), TextCell.UInt(cells[5])));
        foreach (var cells in FortressTable.InService(dungeonLines, 6))
            if (TextCell.TryUInt(cells[1], out var fortress))
                data.dungeons.TryAdd(fortress, new(fortress, (ushort)RefObjectTable.Int(cells[2]), TextCell.UInt(cells[3]), TextCell.UInt(cells[4]), TextCell.UInt(cells[5])));
        foreach (var cells in FortressTable.Rows(worldLines, 5))
            if (TextCell.TryUInt(cells[0], out var world))
                data.worldLimits.TryAdd((ushort)world, (ushort)RefObjectTable.Int(cells[4]));
        return data;
    }

    public FortressRow? Fortress(uint id) => fortresses.GetValueOrDefault(id);

    /// <summary>Where somebody takes applications for the war; the first of several fortresses, 0 for none.</summary>
    /// <param name="npcCode">His code name.</param>
    public uint FortressOfOfficial(string? npcCode)
    {
        if (!string.IsNullOrEmpty(npcCode))
            foreach (var (id, row) in fortresses)
                if (row.OfficialCode == npcCode)
                    return id;
        return 0;
    }

    public bool HasForge(uint fortress) => smith.ContainsKey(fortress) || trainer.ContainsKey(fortress);

    /// <summary>What the smith of a fortress makes, in the order of the game's files.</summary>
    public IReadOnlyList<uint> SmithItems(uint fortress) => smith.GetValueOrDefault(fortress) ?? [];
    public IReadOnlyList<uint> TrainerItems(uint fortress) => trainer.GetValueOrDefault(fortress) ?? [];
    public FortressForgeRow? Forge(uint fortress, uint item) => forge.GetValueOrDefault((fortress, item));
    public IReadOnlyList<FortressBuffRow> Buffs(uint fortress) => buffs.GetValueOrDefault(fortress) ?? [];
    public FortressDungeonRow? Dungeon(uint fortress) => dungeons.GetValueOrDefault(fortress);

    /// <summary>How many may be in a game world; 0 when that isn't known.</summary>
    public ushort WorldLimit(ushort world) => worldLimits.GetValueOrDefault(world);

    static List<T> ListOf<T>(Dictionary<uint, List<T>> all, uint fortress) => all.TryGetValue(fortress, out var list) ? list : all[fortress] = [];
}
