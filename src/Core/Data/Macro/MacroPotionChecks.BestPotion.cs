namespace ZyrMobile.Data;

// Which potions the bot takes where the player leaves that to it.
public static partial class MacroPotionChecks
{
    /// <summary>Drops what has run out, and finds the best potions where the player leaves that to the bot.</summary>
    /// <param name="extension">The server has all rows.</param>
    /// <returns>Whether a row has changed.</returns>
    public static bool Refresh(MacroPotionSettings? settings, IReadOnlyList<MacroBagItem>? bag, int level, bool extension)
    {
        if (settings == null || bag == null)
            return false;
        var changed = false;
        for (var i = 0; i < MacroPotion.RowCount; i++)
        {
            var (info, row) = (MacroPotion.Rows[i], settings.Rows[i]);
            if (!extension && MacroPotion.IsExtensionRow(info.Id))
                continue;
            if (row.RefObjId != 0 && FirstSlotOf(bag, row.RefObjId) < 0)
            {
                row.RefObjId = 0;
                changed = true;
            }
            if (!settings.AutoDetect || row.RefObjId != 0 || Best(info, bag, level) is not { } best)
                continue;
            (row.RefObjId, row.Enabled) = (best.Id, true);
            changed = true;
        }
        return changed;
    }

    /// <summary>Whether the player may drink it at his level.</summary>
    public static bool LevelAllows(RefObject item, int level) => (item.Item?.ReqLevel ?? 0) <= level;

    static RefObject? Best(MacroPotionRowInfo info, IReadOnlyList<MacroBagItem> bag, int level)
    {
        RefObject? best = null;
        for (var i = 0; i < bag.Count; i++)
            if (bag[i] is { Count: > 0, Ref: { } item } && info.Accepts(item.Type) && LevelAllows(item, level)
                && (best == null || (item.Item?.ItemClass ?? 0) > (best.Item?.ItemClass ?? 0)))
                best = item;
        return best;
    }
}
