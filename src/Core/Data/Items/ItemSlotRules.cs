using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>What a slot says about whether its item can be used.</summary>
public enum ItemSlotMark { None, Warning, Broken, Disabled }

/// <summary>What the slot of an item shows of its state. Clocks are in seconds.</summary>
public static partial class ItemSlotRules
{
    /// <summary>Over the icons of dead pets and tired spirits.</summary>
    public const uint DeadTint = 0x80004B7E;

    /// <summary>Over the icons of locked items and of those whose rent is over.</summary>
    public const uint Shade = 0x80000000;

    const int PeriodRent = 1, MeterRent = 2, SpiritWorks = 1, PetSummoned = 2, PetDead = 4, BestDegree = 20, LastSweepFrame = 239;

    /// <summary>0 not begun, 1 running, 2 ended, 3 no rent at all.</summary>
    public static int RentState(ZyrItem? item, long now)
    {
        if (item == null || now < 0 || (item.RentType & (PeriodRent | MeterRent)) == 0)
            return 3;
        var state = 3;
        if ((item.RentType & PeriodRent) != 0)
        {
            if (now < item.RentPeriodBegin)
                return 0;
            if (now > item.RentPeriodEnd)
                return 2;
            state = now > item.RentPeriodBegin && now < item.RentPeriodEnd ? 1 : 3;
        }
        return (item.RentType & MeterRent) == 0 ? state : RentMeterLeft(item) > 0 ? 1 : 2;
    }

    /// <summary>Milliseconds until a rent ends; null for what isn't rented.</summary>
    /// <param name="now">Server time.</param>
    public static long? RentLeft(ZyrItem item, long now)
    {
        if (RentState(item, now) is var state && state is not (0 or 1))
            return state == 2 ? 0 : null;
        var period = (item.RentType & PeriodRent) != 0 ? (item.RentPeriodEnd - Math.Max(now, item.RentPeriodBegin)) * 1000 : long.MaxValue;
        return Math.Min(period, (item.RentType & MeterRent) != 0 ? RentMeterLeft(item) : long.MaxValue);
    }

    /// <summary>Milliseconds.</summary>
    public static long RentMeterLeft(ZyrItem item) => item.RentMeterMs < 0 ? item.RentMeterRate * 1000L : item.RentMeterMs;

    /// <summary>Counts a rent by meter down; true when it has just run out.</summary>
    public static bool RentMeterTick(ZyrItem item, long serverNow, double clock)
    {
        if ((item.RentType & MeterRent) == 0)
            return false;
        if (RentState(item, serverNow) != 1)
        {
            item.RentMeterBase = double.NaN;
            return false;
        }
        var passed = Passed(item.RentMeterBase, clock);
        if (passed < 0)
            item.RentMeterBase = clock;
        if (passed <= 0)
            return false;
        item.RentMeterMs = Math.Max(0, RentMeterLeft(item) - passed);
        item.RentMeterBase += passed / 1000.0;
        return item.RentMeterMs == 0;
    }

    public static bool RentShaded(ZyrItem? item, long now) => item is { RentType: not 0 } && RentState(item, now) is 0 or 2;

    /// <summary>Milliseconds of use that are left, counted down since the last call.</summary>
    public static long UseTimeLeft(ZyrItem? item, double clock)
    {
        if (item == null)
            return 0;
        var passed = Passed(item.UseTimeBase, clock);
        if (passed < 0)
            item.UseTimeBase = clock;
        else if (passed > 0)
        {
            item.UseTimeLeftMs = Math.Max(0, item.UseTimeLeftMs - passed);
            item.UseTimeBase += passed / 1000.0;
        }
        return Math.Max(0, item.UseTimeLeftMs);
    }

    /// <summary>ARGB; 0 for none.</summary>
    public static uint Tint(ZyrItem? item, long useTimeLeftMs) => item != null &&
        (DevilSpirit.IsSpirit(item) ? item.CosState == SpiritWorks && useTimeLeftMs < 1 : item.CosState == PetDead) ? DeadTint : 0;

    public static bool PetOut(ZyrItem? item) => item is { CosState: PetSummoned } && !DevilSpirit.IsSpirit(item);
    public static bool SpiritGlows(ZyrItem? item, long useTimeLeftMs) => item is { CosState: SpiritWorks } && useTimeLeftMs > 0 && DevilSpirit.IsSpirit(item);

    /// <summary>The degree that stones and elixirs show, 1 to 20; 0 for none.</summary>
    public static int DegreeBadge(RefObject? row)
    {
        if (row is not { Type: { IsEtc: true } type, Item: { } item } || (type.T3, type.T4) is not ((11, 1 or 2 or 3 or 5 or 7) or (10, 2)))
            return 0;
        var degree = item.ItemClass & 0xFF;
        return degree <= BestDegree ? degree : 0;
    }

    /// <summary>The picture of the cool-down's sweep for the part that is left; −1 for none.</summary>
    public static int CooldownFrame(float fraction) => fraction > 0 ? (int)(LastSweepFrame - Math.Min(fraction, 1) * LastSweepFrame) : -1;

    /// <summary>The number over an icon that shows one, see <see cref="RefObject.SlotShowsCount"/>; −1 for none.</summary>
    public static int Count(ZyrItem? item) => item?.Stack ?? -1;

    /// <summary>Whole milliseconds; −1 when there is nothing to count from.</summary>
    static long Passed(double from, double clock) => double.IsFinite(from) && clock >= from ? (long)((clock - from) * 1000) : -1;
}

// Which items show over their icons how many there are.
public sealed partial class RefObject
{
    // The only stackable other-items that may hide their count: third level 13, fourth 15.
    const int HidingTypeMask = 0xFF80, HidingType = 0x7E80;
    const int HideCount = 2;

    /// <summary>Whether a slot writes the stack's count over the icon.</summary>
    public bool SlotShowsCount => Type.IsEtc && Item is { MaxStack: > 1 } && !HidesCount;

    /// <summary>How many there are matters to nobody.</summary>
    public bool HidesCount => Type.IsEtc && (Type.Value & HidingTypeMask) == HidingType && (Item?.Params[5] & HideCount) > 0;
}
