/*
 * Gives the player's panel its balance percentages, gauge texts and the tooltip of player kills.
 * The balances come straight from CharacterSheet. One GaugeText writes into room that its caller
 * lends; the other lends it room on the stack and copies the result into a string.
 */
using System.Globalization;
using ZyrMobile.Net;
using static ZyrMobile.Net.ClientIdentification;

namespace ZyrMobile.Data;

// What the player's own panel says.
public static partial class HudRules
{
    /// <summary>
    /// Two numbers of 19 digits with " / " between them take 41 letters, so every gauge fits.
    /// </summary>
    public const int LongestGaugeText = 48;

    const int DailyKills = 15;

    public static int PhysicalBalance(int strength, int level) => CharacterSheet.PhysicalBalance(strength, level);
    public static int MagicalBalance(int intellect, int level) => CharacterSheet.MagicalBalance(intellect, level);

    public static string GaugeText(long value, long max) => new(GaugeText(value, max, stackalloc char[LongestGaugeText]));

    /// <param name="room">For the text: <see cref="LongestGaugeText"/> letters.</param>
    public static ReadOnlySpan<char> GaugeText(long value, long max, Span<char> room)
    {
        // A negative max would put the clamp's bounds in the wrong order, and Clamp would throw.
        var most = Math.Max(0, max);
        room.TryWrite(CultureInfo.InvariantCulture, $"{Math.Clamp(value, 0, most)} / {most}", out var length);
        // The result lies in the caller's room and lasts only as long as that does.
        return room[..length];
    }

    /// <summary>Null for who never killed another player.</summary>
    public static string? PkTooltip(byte daily, ushort total, uint penalty, Func<string, string?>? texts) =>
        daily == 0 && total == 0 && penalty == 0
            ? null
            : GameTextFormat.Fill(Resolve(texts, "UIIT_TOOLTIP_PK_DAY", "Daily PK %d / %d  "), [daily, DailyKills]) + "\n" +
              GameTextFormat.Fill(Resolve(texts, "UIIT_TOOLTIP_PK_PENALTY_TIME", "Murderer level %d (%d level)"),
                  [Math.Min(penalty, int.MaxValue), total]);
}
