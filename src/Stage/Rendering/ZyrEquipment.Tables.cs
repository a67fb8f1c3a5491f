/*
 * Reads the option effects and glows of items from text tables and keeps them until ClientFiles
 * reports a reload, which clears both so that the next use reads them anew.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Stage.Rendering;

/// <summary>What items show beyond their model: tables read when first asked for.</summary>
static partial class ZyrEquipment
{
    static Dictionary<string, List<ItemOptionEffect>>? optionEffects;

    static ZyrEquipment() => ClientFiles.Reloaded += static () => (optionEffects, Glow) = (null, null!);

    /// <summary>Effects of an item by its plus level; null when it has none.</summary>
    public static IReadOnlyList<ItemOptionEffect>? OptionEffects(string? itemCode) => string.IsNullOrEmpty(itemCode)
        ? null
        : (optionEffects ??= Read("itemoptionefp.txt", static () => ItemOptionEffect.Parse(Text("itemoptionefp.txt")), [])).GetValueOrDefault(itemCode);

    public static ItemOptionGlow Glow
    {
        get => field ??= Read("itemoption.txt", static () => ItemOptionGlow.Parse(Text("itemoption.txt"), Text("itemtypenumber.txt")), new ItemOptionGlow());
        private set;
    }

    static string? Text(string file) => ClientFiles.ReadMedia(@"resinfo\" + file) is { } bytes ? ZyrText.Latin1.GetString(bytes) : null;

    /// <summary>
    /// A failure is logged and the fallback returned, which the callers keep like a table: a broken
    /// file costs its effects and one warning, not an exception for each item.
    /// </summary>
    static T Read<T>(string file, Func<T> read, T otherwise)
    {
        try
        {
            return read();
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] {file}: {failure.Message}");
            return otherwise;
        }
    }
}
