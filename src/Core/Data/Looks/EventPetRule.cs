using ZyrMobile.IO;
using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>Pets stay out of sight while their owner fights in an arena.</summary>
public static partial class EventPetRule
{
    const int MaxRegionRows = 100_000;

    public static bool Hidden(bool battleEvent, CosKind kind) => battleEvent && kind is CosKind.PickPet or CosKind.AttackPet;

    /// <summary>The regions of arena maps, from the region table.</summary>
    public static HashSet<ushort> ArenaRegions(byte[]? regionTable)
    {
        var regions = new HashSet<ushort>();
        foreach (var row in TextRows.Read(regionTable).Take(MaxRegionRows))
            if (row.Count > 3 && SpanNumber.TryParse(row[0], out ushort region) && row[3].Trim() is "ARENA_SCORE" or "ARENA_OCCUPY" or "ARENA_FLAG")
                regions.Add(region);
        return regions;
    }
}
