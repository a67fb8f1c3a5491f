using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Where the delay of an item is kept.</summary>
public enum ReuseStore : byte { None, Group, CoolTime, RefItem }

/// <param name="Value">A group, a cool-time key or the id of an item's row.</param>
public readonly record struct ReuseKey(ReuseStore Store, uint Value)
{
    public static readonly ReuseKey None;

    public bool IsNone => Store == ReuseStore.None;

    public override string ToString() => $"{Store} {Value}";
}

// Which items wait together, and how long.
public sealed partial class ItemReuseDelays
{
    const int AutomobGroup = 17, WarpGroup = 29, LongWarpGroup = 30, OtherGroup = 31, LastDrinkGroup = 14;

    // Kinds of other items.
    const int Potion = 1, Pill = 2, Hunting = 3, Call = 6, Warp = 12, Scroll = 13;
    const int FirstScrollGroup = 19;
    static readonly int[] scrolls = [1, 2, 3, 6, 7, 8, 9, 10, 11];

    /// <summary>Where an item's delay is kept.</summary>
    public static ReuseKey KeyOf(RefObject? row)
    {
        if (row == null)
            return ReuseKey.None;
        var type = row.Type;
        if (JobSuitRules.IsSuit(type))
            return type.T4 is >= 1 and <= 3 ? Group(JobSuitGroup) : OwnKey(row);
        if (!type.IsEtc)
            return OwnKey(row);
        return (type.T3, type.T4) switch
        {
            (Potion, 3) when OwnMs(row) > 0 => OwnKey(row),
            (Potion or Pill, _) => PotionCooldowns.CheckedGroup(type) is not 0 and var group ? Group(group) : OwnKey(row),
            (Hunting, 2) => row.CodeName == AutomobCodeName ? Group(AutomobGroup) : ReuseKey.None,
            (Scroll, var kind) when OwnMs(row) == 0 => ScrollGroup(kind) is not 0 and var group ? Group(group) : ReuseKey.None,
            (Warp, 3) => Group(WarpGroup),
            (Warp, 1) => Group(LongWarpGroup),
            (Warp, 2) => ReuseKey.None,
            (Call, not 2) => Group(OtherGroup),
            _ => OwnKey(row),
        };

        static ReuseKey Group(int group) => new(ReuseStore.Group, (uint)group);
    }

    /// <summary>How long a group waits; what is drunk has its times in <see cref="PotionCooldowns"/>.</summary>
    static int GroupMs(int group) => group switch
    {
        JobSuitGroup => 600_000,
        AutomobGroup or WarpGroup => 3_600_000,
        LongWarpGroup => 1_200_000,
        _ => ShortMs,
    };

    static int ScrollGroup(int kind) => Array.IndexOf(scrolls, kind) is >= 0 and var at ? FirstScrollGroup + at : 0;

    static ReuseKey OwnKey(RefObject row) =>
        row.Item is { CoolTimeKey: not 0 } item ? new(ReuseStore.CoolTime, item.CoolTimeKey) : new(ReuseStore.RefItem, row.Id);
}
