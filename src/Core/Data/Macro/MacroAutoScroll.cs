namespace ZyrMobile.Data;

/// <summary>Which scrolls are used again when their effect ends, and how the player chooses them.</summary>
public static class MacroAutoScroll
{
    public enum PutResult : byte
    {
        /// <summary>The server doesn't allow it.</summary>
        Off,
        NoItem,
        NotSupported,
        Put,
    }

    /// <summary>One thing that a scroll does.</summary>
    /// <param name="Kind">Three letters.</param>
    /// <param name="Code">The code name of what gives the effect.</param>
    public readonly record struct Effect(string Kind, string Code);

    public const int SlotCount = 12, Columns = 2;

    /// <summary>Visible at once.</summary>
    public const int Shown = 6;

    /// <summary>The first place's number in the names of its controls.</summary>
    public const int FirstSlotId = 300;

    // Desktop pixels.
    public const int ColumnWidth = 312, RowPitch = 68, SlotWidth = 300, SlotHeight = 62;

    /// <summary>Seconds between two looks at one scroll.</summary>
    public const float TickSeconds = 1.5f;

    /// <summary>Seconds until the same place may use a scroll again.</summary>
    public const float AfterUseSeconds = 5;

    public const string HuntTab = "Configure Auto-Hunt", ScrollTab = "Configure Auto-Scroll", NoName = "<No name>";
    public const string NotSupported = "Not supported item.";
    public const uint NotSupportedArgb = 0xEF00FF00;

    /// <summary>Kinds of effects: an item's, or a skill's.</summary>
    public const string ItemEffect = "UIU", SkillEffect = "USU";

    // Longer texts come from damaged files.
    const int MostEffects = 64, KindLength = 3;

    public static bool IsSpeedScroll(TypeId type) => type is { IsEtc: true, T3: 13, T4: 1 };
    public static bool IsExpScroll(TypeId type) => type is { IsEtc: true, T3: 13, T4: 14 };
    public static bool Accepts(TypeId type) => IsSpeedScroll(type) || IsExpScroll(type);

    /// <param name="switchOn">The server allows it.</param>
    public static PutResult CanPut(bool switchOn, RefObject? item) =>
        !switchOn ? PutResult.Off : item?.Item == null ? PutResult.NoItem : Accepts(item.Type) ? PutResult.Put : PutResult.NotSupported;

    /// <summary>Null when there is nothing to save.</summary>
    public static string? SaveJson(bool switchOn, MacroScrollSettings? settings) => switchOn ? settings?.ToJson() : null;

    /// <summary>The last row to which a list in columns can be scrolled.</summary>
    public static int ScrollRange(int count, int shown, int columns) => count <= shown ? 0 : (count - shown - 1) / Math.Max(columns, 1) + 1;

    /// <summary>Adds the effects that a description names, as in "[UIU:ITEM_CODE]".</summary>
    public static void Effects(string? description, List<Effect>? into)
    {
        if (into == null || string.IsNullOrEmpty(description))
            return;
        for (var open = description.IndexOf('['); open >= 0 && into.Count < MostEffects; open = description.IndexOf('[', open + 1))
        {
            var colon = description.IndexOf(':', open);
            var end = colon < 0 ? -1 : description.AsSpan(colon).IndexOfAny(',', ']');
            if (end < 0)
                return;
            into.Add(new(description.Substring(open + 1, Math.Min(KindLength, description.Length - open - 1)), description.Substring(colon + 1, end - 1)));
        }
    }
}
