namespace ZyrMobile.Data;

/// <summary>How the banners in the middle of the screen look, and how long they stay.</summary>
public static partial class NotifyWindow
{
    /// <summary>Height of a line, in desktop pixels.</summary>
    public const int RowHeight = 14;
    public const int MaxTextLength = 1024;

    const byte Opaque = 255;

    static readonly Style notice = new(100, 128, 45, 67, "notice"), warning = new(130, 0, 52, 92, "warning"), quest = new(160, 0, 91, 66, "quest");

    public static Style StyleOf(NotifyKind kind) => kind switch { NotifyKind.Notice => notice, NotifyKind.Quest => quest, _ => warning };

    /// <summary>The box is half as opaque as its text.</summary>
    public static int BackgroundAlpha(int alpha) => 1 + Math.Clamp(alpha, 0, Opaque) / 2;

    /// <summary>Desktop pixels that the lines of a text need.</summary>
    public static int TextHeight(string? text) =>
        string.IsNullOrEmpty(text) ? 0 : RowHeight * (1 + text.AsSpan(0, Math.Min(text.Length, MaxTextLength)).Count('\n'));

    /// <param name="Y">From the top of the HUD to the banner's, in desktop pixels.</param>
    /// <param name="Edge">Picture of the upper and lower frame.</param>
    /// <param name="Side">Picture of the left and right frame.</param>
    public readonly record struct Style(float Y, byte Red, byte Green, byte Blue, string Edge, string Side, string Corner)
    {
        /// <param name="name">Of the game's pictures for such a frame.</param>
        public Style(float y, byte red, byte green, byte blue, string name)
            : this(y, red, green, blue, Picture(name, "edge"), Picture(name, "edge2"), Picture(name, "corner"))
        {
        }

        static string Picture(string name, string part) => $@"interface\ifcommon\com_{name}_{part}.ddj";
    }
}

/// <summary>The three banners in the middle of the screen.</summary>
public enum NotifyKind { Notice, Warning, Quest }
