using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Potions and pills cool down in groups: what was drunk holds back all of its group.</summary>
public static class PotionCooldowns
{
    /// <summary>Abnormal states that lengthen the delays of potions.</summary>
    public const uint HpDelayState = 0x200000, MpDelayState = 0x400000;

    const int Potion = 1, Pill = 2, SlowCountry = 1;
    const int ShortMs = 1000, PercentMs = 4000, SlowCountryMs = 15_000, StateMs = 4000;

    /// <summary>The server may set another one.</summary>
    public static int PurificationPillMs { get; set; } = 20_000;

    /// <summary>The group that holds an item back; 0 for none.</summary>
    public static int CheckedGroup(TypeId type) => type is not { IsEtc: true } ? 0 : (type.T3, type.T4) switch
    {
        (Potion, >= 1 and <= 5 and var kind) => kind,
        (Potion, 7) => 6,
        (Potion, 9) => 7,
        (Pill, 1) => 13,
        (Pill, 6) => 14,
        (Pill, 7) => 15,
        _ => 0,
    };

    /// <summary>Which group a used item starts, if any.</summary>
    /// <param name="country">The player's.</param>
    /// <param name="abnormal">His abnormal states.</param>
    /// <param name="hasCoolTime">The item has started a cool time of its own.</param>
    public static bool StartedBy(TypeId type, bool healsByPercent, int country, uint abnormal, out int group, out int ms, bool hasCoolTime)
    {
        (group, ms) = (CheckedGroup(type), 0);
        if (group == 0 || group == 3 && hasCoolTime)
        {
            group = 0;
            return false;
        }
        var drink = healsByPercent ? PercentMs : country == SlowCountry ? SlowCountryMs : ShortMs;
        ms = group switch
        {
            1 => drink + ((abnormal & HpDelayState) != 0 ? StateMs : 0),
            2 => drink + ((abnormal & MpDelayState) != 0 ? StateMs : 0),
            3 => drink,
            13 => PurificationPillMs,
            _ => ShortMs,
        };
        return true;
    }
}
