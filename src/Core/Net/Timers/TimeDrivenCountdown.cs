using System.Globalization;

namespace ZyrMobile.Net;

/// <summary>A box that counts seconds until something happens to the player. Times are milliseconds.</summary>
public sealed class TimeDrivenCountdown
{
    /// <summary>How long whoever fell in the war for the flag waits for his camp, and how that box looks.</summary>
    public const uint FlagWarGoToZoneMs = 10_000;
    public const int FlagWarFlags = 17;

    /// <summary>Whether the box has these buttons.</summary>
    public const int ShowsOkFlag = 256, ShowsCancelFlag = 512;

    public const int TickMs = 1000;
    public const string FlagWarGoToZoneKey = "UIIT_MSG_FLAGWAR_GO_TO_ZONE", SecondKey = "PARAM_SECOND", TitleKey = "UIIT_STT_EVENTGUIDE";

    uint sinceTick;

    public uint Remaining { get; private set; }
    public int Flags { get; private set; }
    public bool Open { get; private set; }

    /// <summary>Whether the first button of the box for the fallen begins to count.</summary>
    public static bool OpensOnRebirthFirstButton(byte myTeam, bool oneIsUp) => !oneIsUp && myTeam != TimerWindowProtocol.NoTeam;

    public void Start(uint ms, int flags) => (Remaining, Flags, Open, sinceTick) = (ms, flags, true, 0);
    public void Close() => Open = false;

    /// <summary>True once a second, when its text has changed or the box has to go.</summary>
    public bool Advance(uint frameMs)
    {
        if (!Open)
            return false;
        sinceTick = (uint)Math.Min((ulong)sinceTick + frameMs, uint.MaxValue);
        if (sinceTick < TickMs)
            return false;
        Open = sinceTick < Remaining;
        Remaining -= Math.Min(sinceTick, Remaining);
        sinceTick = 0;
        return true;
    }

    public static string Text(uint ms, string? second, string? message) => string.Create(CultureInfo.InvariantCulture, $"{ms / TickMs}{second}{message}");

    /// <summary>Sizes of a box around a text.</summary>
    /// <param name="buttons">How many it has; without any their sizes don't matter.</param>
    public static TimeDrivenLayout Layout(int textWidth, int textHeight, int buttons, int buttonWidth, int buttonHeight)
    {
        var width = buttons >= 2 ? Math.Max(textWidth, buttons * buttonWidth + 100) : textWidth;
        var height = textHeight + (buttons >= 1 ? buttonHeight + 70 : 50);
        return new(width + 100, height + 20, width + 65, height - 30, (width - textWidth + 100) / 2, 50, textWidth, textHeight,
            width + 75, 20, 0, -25, width + 90, 30, -6, -30);
    }
}

/// <summary>Desktop pixels. The offsets are from where the layout has the title and the strip to drag the box by.</summary>
public readonly record struct TimeDrivenLayout(int WindowWidth, int WindowHeight, int TileWidth, int TileHeight,
    int MessageX, int MessageY, int MessageWidth, int MessageHeight, int TitleWidth, int TitleHeight, int TitleOffsetX, int TitleOffsetY,
    int DragWidth, int DragHeight, int DragOffsetX, int DragOffsetY);
