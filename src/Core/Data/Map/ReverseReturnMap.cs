using ZyrMobile.Formats;

namespace ZyrMobile.Data;

/// <summary>The points to which an item may bring one back: their icons on the map and what each offers.</summary>
public sealed class ReverseReturnMap
{
    public const string IconDdj = @"interface\worldmap\map\xy_returnicon.ddj", IconFocusDdj = @"interface\worldmap\map\xy_returnicon_focus.ddj",
        IconPressDdj = @"interface\worldmap\map\xy_returnicon_press.ddj", ChoiceDdj = @"interface\worldmap\map\map_return.ddj";
    /// <summary>An icon is touched within a square around its pixel.</summary>
    public const float MarkerHalf = 16, MarkerShift = 0.5f;
    public const int BlinkMilliseconds = 500;
    public const int ChoiceWidth = 155, ChoiceHeight = 22, ChoiceFirstY = 1, ChoiceBelow = 4;
    public const int MaxMarkers = 1024, MaxChoices = 64;

    const int NoGroup = -1, Shown = 1;

    readonly Dictionary<uint, OptionalTeleportRow> byId = [];
    readonly ILookup<int, OptionalTeleportRow> groups;

    public ReverseReturnMap(IEnumerable<OptionalTeleportRow>? rows)
    {
        var all = rows?.ToList() ?? [];
        foreach (var row in all)
            byId.TryAdd((uint)row.Id, row);
        groups = all.ToLookup(static row => row.Group);
        Markers = [.. byId.Values.Where(static row => row.Active == Shown).OrderBy(static row => (uint)row.Id).Take(MaxMarkers)];
    }

    public static ReverseReturnMap Empty { get; } = new(null);

    public IReadOnlyList<OptionalTeleportRow> Markers { get; }

    public OptionalTeleportRow? Get(int id) => byId.GetValueOrDefault((uint)id);

    /// <summary>Where a marked point leads: the places of its group, or itself.</summary>
    public List<OptionalTeleportRow> Choices(OptionalTeleportRow? point)
    {
        if (point == null || Get(point.Id) is not { } row)
            return [];
        return row.Group == NoGroup ? [row]
            : [.. groups[row.Group].Select(each => Get(each.Id)).OfType<OptionalTeleportRow>().Where(static each => each.Active != Shown).Take(MaxChoices)];
    }

    public static bool Hits(float px, float py, float x, float y) =>
        MathF.Abs(x - px + MarkerShift) < MarkerHalf && MathF.Abs(y - py + MarkerShift) < MarkerHalf;

    public static void ChoicesAt(float px, float py, out int x, out int y) =>
        (x, y) = ((int)MathF.Floor(px - MarkerHalf - MarkerShift), (int)MathF.Floor(py + MarkerHalf - MarkerShift) + ChoiceBelow);

    public static int ChoiceY(int index) => index * ChoiceHeight + ChoiceFirstY;
    public static int ChoicesHeight(int count) => Math.Max(0, count) * ChoiceHeight;

    /// <summary>The icon's picture holds two frames side by side.</summary>
    public static float FrameU(int frame) => (frame & 1) == 1 ? 0.5f : 0;
}
