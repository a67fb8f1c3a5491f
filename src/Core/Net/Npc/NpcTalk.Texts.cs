/*
 * Builds the texts of talk lines: Lookup asks the caller's delegate for a translated template, an
 * English one steps in when there is none, and GameTextFormat.FillByKind puts in strings and
 * numbers, which are passed as two separate lists.
 */
using System.Globalization;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What lines say.
public static partial class NpcTalk
{
    /// <summary>
    /// The invariant culture keeps the number's form the same whatever the device's language; a
    /// null text leaves "3. " for number 3.
    /// </summary>
    public static string Numbered(int number, string? text) => string.Create(CultureInfo.InvariantCulture, $"{number}. {text}");

    /// <param name="text">Gives the texts of keys.</param>
    public static string TeleportLine(string? place, ulong fee, Func<string, string?>? text) => GameTextFormat.FillByKind(fee != 0
        ? Lookup(text, "UIIT_CTL_TELEPORT_RESULT") ?? "Teleport to [%s]area. [%d]Gold"
        : Lookup(text, "UIIT_CTL_TELEPORT_FREE_RESULT") ?? "Teleport to [%s]area.", [place], [fee]);

    public static string SafeTradeLine(byte done, byte allowed, Func<string, string?>? text) =>
        GameTextFormat.FillByKind(Lookup(text, "UIIT_MSG_SAFETRADE_PROGRESS_NUMBER") ?? "Safe Trade Attempts [%d]/[%d]", [], [done, allowed]);

    /// <summary>Null for a text that doesn't exist.</summary>
    public static string? Lookup(Func<string, string?>? text, string key)
    {
        // The delegate is the caller's code. If it throws, the line falls back to its English
        // template instead of breaking the talk.
        try
        {
            // A missing delegate, a null and an empty text all end as null, so that one ?? at the
            // caller covers them.
            return text?.Invoke(key) is { Length: > 0 } found ? found : null;
        }
        catch (Exception)
        {
            return null;
        }
    }
}
