namespace ZyrMobile.Data;

// What a tap on a line does.
public static partial class ChatPanelRules
{
    public enum LineTap { None, ShowItem, HideItem, Whisper, HideItemAndWhisper }

    /// <summary>A tap shows the line's item first, then hides it and answers who said it.</summary>
    public static LineTap TapOnLine(bool hasItem, bool itemShownForLine, bool hasSender) =>
        itemShownForLine ? hasSender ? LineTap.HideItemAndWhisper : LineTap.HideItem
        : hasItem ? LineTap.ShowItem
        : hasSender ? LineTap.Whisper
        : LineTap.None;
}
