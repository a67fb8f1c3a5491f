namespace ZyrMobile.Data;

/// <summary>How wide tooltips may get, in desktop pixels; the server can set other widths.</summary>
public static class TooltipWidth
{
    public const float WrapPx = 200;
    public const string ItemRow = "CLIENT_ITEM_TOOLTIP_MAX_WIDTH", BuffRow = "CLIENT_BUFF_TOOLTIP_MAX_WIDTH";

    /// <summary>The widths that the server may set.</summary>
    public const int BrenxMinPx = 100, BrenxMaxPx = 1024;

    const int OneRowHeight = 14, ManyRowsPitch = 18;

    public static float ItemWrapPx { get; private set; } = WrapPx;
    public static float BuffWrapPx { get; private set; } = WrapPx;

    public static bool BrenxWidth(string? value, out int px)
    {
        px = value == null ? 0 : ClientSettings.Integer(value);
        if (px is >= BrenxMinPx and <= BrenxMaxPx)
            return true;
        px = 0;
        return false;
    }

    /// <summary>Takes over the widths that the settings hold; a missing or absurd one changes nothing.</summary>
    public static void ApplyBrenx(ClientSettings? settings)
    {
        if (BrenxWidth(settings?.GetString(ItemRow, null), out var item))
            ItemWrapPx = item;
        if (BrenxWidth(settings?.GetString(BuffRow, null), out var buff))
            BuffWrapPx = buff;
    }

    public static void ResetBrenx() => ItemWrapPx = BuffWrapPx = WrapPx;

    /// <summary>The width of a text box around its widest row.</summary>
    public static float Box(float widestRow, float wrap, float min) =>
        Math.Max(Math.Min(Size(wrap), MathF.Ceiling(Size(widestRow)) + 1), Size(min));

    public static int RowPitch(int rows) => rows == 1 ? OneRowHeight : ManyRowsPitch;
    public static int TextHeight(int rows) => rows < 1 ? 0 : RowPitch(rows) * rows;

    static float Size(float value) => value > 0 ? value : 0;
}
