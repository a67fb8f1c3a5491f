/*
 * Works out the player's balance percentages, gauge texts and the tooltip of player kills. Both
 * balances hand Balance an amount times 100 and what the level expects. It divides them and caps
 * the percentage.
 */
using System.Globalization;
using static ZyrMobile.Net.ClientIdentification;

namespace ZyrMobile.Data;

// What the player's own panel says.
public static partial class HudRules
{
    const int MostBalance = 120, DailyKills = 15;

    /// <summary>Percent of the physical damage that a character of this level should do.</summary>
    public static int PhysicalBalance(int strength, int level)
    {
        // At level 1 this is 48; strength 20 then counts as 20 + 2 + 14 = 36, which gives 75
        // percent.
        var expected = (float)(((level - 1) * 7 + 56) * 0.8571428656578064);
        return Balance((strength + 2 * level + 14) * 100L, expected);
    }

    /// <summary>
    /// Level 1 expects 32, so intellect 20 gives 62.5, cut to 62.
    /// </summary>
    public static int MagicalBalance(int intellect, int level) => Balance(intellect * 100L, (level + 7) * 5 * 0.8);

    public static string GaugeText(long value, long max)
    {
        var most = Math.Max(0, max);
        return string.Create(CultureInfo.InvariantCulture, $"{Math.Clamp(value, 0, most)} / {most}");
    }

    /// <summary>Null for who never killed another player.</summary>
    public static string? PkTooltip(byte daily, ushort total, uint penalty, Func<string, string?>? texts) =>
        daily == 0 && total == 0 && penalty == 0
            ? null
            : GameTextFormat.Fill(Resolve(texts, "UIIT_TOOLTIP_PK_DAY", "Daily PK %d / %d  "), [daily, DailyKills]) + "\n" +
              GameTextFormat.Fill(Resolve(texts, "UIIT_TOOLTIP_PK_PENALTY_TIME", "Murderer level %d (%d level)"),
                  [Math.Min(penalty, int.MaxValue), total]);

    /// <summary>
    /// Without a positive expectation the division would make no sense, so the cap is the answer.
    /// </summary>
    static int Balance(long amount, double expected) => expected <= 0 ? MostBalance : (int)Math.Min(MostBalance, amount / expected);
}
