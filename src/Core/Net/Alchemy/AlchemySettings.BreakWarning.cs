/*
 * Decides whether the player has to confirm an elixir that may destroy the item, and makes the
 * lines of that question. NeedsConfirm gives the plus that would be reached; ConfirmLines takes it
 * with the item's name and has ImmortalWarning fill both into the game's text or the fallback.
 */
using System.Globalization;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// The warning before an item may break.
public static partial class AlchemySettings
{
    /// <summary>The lowest plus that is warned of.</summary>
    public const int ConfirmMinPlus = 5;

    public const string ConfirmKey = "BRENX_ALCHEMY_IMMORTAL_WARNING";
    /// <summary>
    /// The \n is two characters here, a backslash and an n; ConfirmLines makes a line break of it.
    /// </summary>
    public const string ConfirmFallback = @"Enchanting [%s] to (+%d) without Immortal might result in item destroyal upon failure.\nDo you want to proceed?";

    /// <summary>Whether the player is warned before this elixir: without an option that saves it, the item may break.</summary>
    public static bool NeedsConfirm(ZyrItem? target, ZyrItem? material, Func<uint, string?>? optionName, out int nextPlus)
    {
        nextPlus = 0;
        if (target?.Ref is not { } row || material?.Ref is not { } elixir || target.DisplayPlus < ConfirmMinPlus ||
            !ReinforceRules.IsElixir(elixir.Type) || row.Type.T3 is 7 or 13 or 14 || HasImmortal(target, optionName))
            return false;
        nextPlus = target.DisplayPlus + 1;
        return true;
    }

    /// <summary>
    /// Without optionName no option can be recognised, so the answer is false and NeedsConfirm may
    /// still warn.
    /// </summary>
    public static bool HasImmortal(ZyrItem? item, Func<uint, string?>? optionName) =>
        item != null && optionName != null && item.MagParams.Exists(option => option.Value > 0 && optionName((ushort)option.Type)?.Contains("ATHANASIA") == true);

    public static string ImmortalWarning(string? itemName, int nextPlus, Func<string, string?>? text)
    {
        const string name = "%s", number = "%d";

        if (text?.Invoke(ConfirmKey) is not { Length: > 0 } warning)
            warning = ConfirmFallback;
        // The number is sought only behind the inserted name, so that a "%d" within a name stays
        // as it is: a name of 4 characters put in at 12 starts the search at 16.
        var after = 0;
        if (warning.IndexOf(name) is >= 0 and var at)
        {
            warning = warning[..at] + itemName + warning[(at + name.Length)..];
            after = at + (itemName?.Length ?? 0);
        }
        return warning.IndexOf(number, after) is >= 0 and var plus
            ? warning[..plus] + nextPlus.ToString(CultureInfo.InvariantCulture) + warning[(plus + number.Length)..]
            : warning;
    }

    public static string[] ConfirmLines(string? itemName, int nextPlus, Func<string, string?>? text) =>
        ImmortalWarning(itemName, nextPlus, text).Replace(@"\n", "\n").Replace("\r", "").Split('\n');
}
