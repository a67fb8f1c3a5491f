using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>
/// When the player may use his items again: by groups, by cool-time keys, which items and skills share, and by the item
/// itself. Times of the clock are in seconds, and the clock must run on through pauses, as the server's does.
/// </summary>
public sealed partial class ItemReuseDelays
{
    public const int JobSuitGroup = 16, MapGroup = 18, MaxEntries = 256, MaxMs = 86_400_000;
    public const string AutomobCodeName = "ITEM_ETC_AUTOMOB";

    const int ShortMs = 1000;

    readonly Dictionary<uint, Entry> groups = [], coolTimes = [], refItems = [];
    readonly List<uint> gone = [];

    /// <summary>The player's own skills, some of which share a key with items.</summary>
    public SkillCoolTimes Skills { get; } = new();

    public bool IsEmpty => groups.Count == 0 && coolTimes.Count == 0 && refItems.Count == 0;

    /// <summary>How much of a pet's time item was used up.</summary>
    public static float UsedUpFraction(ZyrItem? item) =>
        InventoryProtocol.IsPetTimeItem(item) && item!.Ref!.Item is { MaxStack: > 0 and var most } ? Math.Clamp((most - item.Stack) / (float)most, 0, 1) : 0;

    /// <summary>The part of a delay that is left.</summary>
    public float Fraction(ReuseKey key, double now) => Find(key) is { TotalMs: > 0 } entry ? Math.Min(1, entry.Left(now) / (float)entry.TotalMs) : 0;

    public int LeftMs(ReuseKey key, double now) => Find(key)?.Left(now) ?? 0;

    /// <summary>Of the item's own delay, whatever its group does.</summary>
    public int OwnLeftMs(RefObject? row, double now) => row == null ? 0 : LeftMs(OwnKey(row), now);

    public int GroupLeft(int group, double now) => groups.TryGetValue((uint)group, out var entry) ? entry.Left(now) : 0;

    public bool IsCooling(int group, double now) => group >= 1 && GroupLeft(group, now) > 0;

    /// <summary>A job suit's lock is there until a teleport, also after its time.</summary>
    public bool HasGroup(int group, double now) => groups.TryGetValue((uint)group, out var entry) && (group == JobSuitGroup || entry.Left(now) > 0);

    /// <summary>What a slot with the item shows.</summary>
    public float SlotFraction(ZyrItem? item, double now) => KeyOf(item?.Ref) is { IsNone: false } key ? Fraction(key, now) : UsedUpFraction(item);

    /// <summary>What a quick slot shows; false when the item can be used.</summary>
    public bool QuickSlotDelay(RefObject? row, double now, out float fraction, out int leftMs)
    {
        (fraction, leftMs) = (0, 0);
        if (IsEmpty || KeyOf(row) is not { IsNone: false } key)
            return false;
        fraction = Fraction(key, now);
        if (fraction > 0)
            leftMs = LeftMs(key, now);
        return fraction > 0;
    }

    public void Clear()
    {
        groups.Clear();
        coolTimes.Clear();
        refItems.Clear();
        Skills.Clear();
    }

    /// <summary>Forgets what is over; now and then.</summary>
    public void Prune(double now)
    {
        Prune(groups);
        Prune(coolTimes);
        Prune(refItems);
        Skills.Prune(now);

        void Prune(Dictionary<uint, Entry> book)
        {
            foreach (var (key, entry) in book)
                if (entry.Left(now) == 0 && !(book == groups && key == JobSuitGroup))
                    gone.Add(key);
            foreach (var key in gone)
                book.Remove(key);
            gone.Clear();
        }
    }

    /// <summary>An item's own cool time. Short ones may only stand for the time that its first parameter has.</summary>
    static int OwnMs(RefObject row)
    {
        const int leastMs = 100_000;

        if (row.Item is not { CoolTimeMs: > 0 } item)
            return 0;
        var parameter = InventoryProtocol.ItemParam(row, 1);
        return item.CoolTimeMs > ShortMs || parameter <= 0 ? item.CoolTimeMs : parameter < leastMs ? parameter * 1000 : parameter;
    }

    Entry? Find(ReuseKey key)
    {
        var book = key.Store switch { ReuseStore.Group => groups, ReuseStore.CoolTime => coolTimes, ReuseStore.RefItem => refItems, _ => null };
        return book != null && book.TryGetValue(key.Value, out var entry) ? entry : null;
    }

    /// <param name="At">When so much was left.</param>
    readonly record struct Entry(int TotalMs, int LeftAtMs, double At)
    {
        public int Left(double now) => (now - At) * 1000 is > 0 and var elapsed ? (int)Math.Max(0, LeftAtMs - elapsed) : LeftAtMs;
    }
}
