using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>The named exits of all dungeons: map objects that stand for a dungeon in the land.</summary>
public sealed class DungeonExits
{
    public const int MaxRows = 65536;

    const int HeaderLines = 2;

    readonly Dictionary<int, Dictionary<string, DungeonExit>> byDungeon = [];

    /// <summary>Exits with different names, over all dungeons.</summary>
    public int Count => byDungeon.Values.Sum(exits => exits.Count);

    public static string? Text(byte[]? objExt) => objExt == null ? null : ZyrText.Latin1.GetString(objExt);

    /// <summary>The texts of the exit list by region × 65536 + unique number of the object.</summary>
    public static SortedDictionary<uint, (string First, string Second)> ParseObjExt(string? text)
    {
        var rows = new SortedDictionary<uint, (string, string)>();
        foreach (var line in (text ?? "").Split('\n').Skip(HeaderLines))
        {
            if (rows.Count >= MaxRows)
                break;
            // Every second part stands in quotes.
            var parts = line.TrimEnd('\r').Split('"');
            if (parts.Length > 2 && TextCell.TryHex(parts[0], out var key))
                rows[key] = (parts[1], parts.Length > 3 ? parts[3] : "");
        }
        return rows;
    }

    /// <param name="objExt">The exit list.</param>
    /// <param name="regionNvm">The ground of a region; asked once for each.</param>
    /// <param name="objectPaths">The object list.</param>
    /// <param name="dungeonInfo">The dungeon list.</param>
    /// <param name="skipped">Told why a line leads nowhere.</param>
    public static DungeonExits Build(
        string? objExt, Func<ushort, NavMeshRegion?> regionNvm, IReadOnlyDictionary<int, string>? objectPaths,
        IReadOnlyDictionary<int, string>? dungeonInfo, Action<string>? skipped)
    {
        ArgumentNullException.ThrowIfNull(regionNvm);
        var dungeons = new Dictionary<string, int>(StringComparer.OrdinalIgnoreCase);
        foreach (var (id, path) in dungeonInfo ?? new Dictionary<int, string>())
            if (path != "" && (uint)id < MapConstants.DungeonBit)
                dungeons[path] = id | MapConstants.DungeonBit;

        var exits = new DungeonExits();
        var regions = new Dictionary<ushort, NavMeshRegion?>();
        foreach (var (key, (_, name)) in ParseObjExt(objExt))
        {
            if (name == "")
                continue;
            var (region, uid) = ((ushort)(key >> 16), (ushort)key);
            if (!regions.TryGetValue(region, out var nvm))
                regions[region] = nvm = regionNvm(region);
            var place = nvm?.Objects.FindIndex(placed => placed.Uid == uid) ?? -1;
            if (place < 0)
            {
                skipped?.Invoke($"0x{key:X8} \"{name}\": nv_{region:x4}.nvm has no object uid 0x{uid:X4}");
                continue;
            }
            var instance = nvm!.Objects[place];
            var path = objectPaths?.GetValueOrDefault((int)instance.AssetId);
            if (path != null && dungeons.TryGetValue(path, out var dungeon))
            {
                if (!exits.byDungeon.TryGetValue(dungeon, out var named))
                    exits.byDungeon[dungeon] = named = [];
                named[name] = new(region, instance.Yaw, instance.X, instance.Y, instance.Z);
            }
            else
                skipped?.Invoke(
                    $"0x{key:X8} \"{name}\": object {instance.AssetId} ({path ?? "not in object.ifo"}) is no dungeon's .dof");
        }
        return exits;
    }

    /// <summary>The exits of a dungeon region by name.</summary>
    public IReadOnlyDictionary<string, DungeonExit>? For(int dungeonRegion) => byDungeon.GetValueOrDefault(dungeonRegion & 0xFFFF);
}
