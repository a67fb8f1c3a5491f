namespace ZyrMobile.Data;

/// <summary>Which scrolls are used again when their effect ends.</summary>
public static class MacroAutoScroll
{
    public enum PutResult : byte { Off, NoItem, NotSupported, Put }

    public const int SlotCount = 12;
    public const string NotSupported = "Not supported item.";
    public const uint NotSupportedArgb = 0xEF00FF00;

    /// <param name="switchOn">The server allows it.</param>
    public static PutResult CanPut(bool switchOn, RefObject? item) => PutResult.Off;

    /// <summary>Null when there is nothing to save.</summary>
    public static string? SaveJson(bool switchOn, MacroScrollSettings? settings) => null;
}
