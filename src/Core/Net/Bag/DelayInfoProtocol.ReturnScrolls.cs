using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The delay before a scroll takes its reader away, and the small window that counts it.</summary>
public static class DelayInfoProtocol
{
    public const ushort TeleportCancel = 0x705B;
    public const byte StateTeleport = 11;

    /// <summary>Desktop pixels.</summary>
    public const int Width = 192, Height = 36;
    public const int MinMs = 500, MaxMs = 1_800_000;

    public const string WindowPicture = @"interface\ifcommon\com_casting_window.ddj",
        ReturnGaugePicture = @"interface\ifcommon\com_casting_gauge_return.ddj",
        CancelResultKey = "UIIT_MSG_TRANSITION_CANCEL_RESULT";

    // Scrolls of two fourth levels, 1 and 3, whoever sells them.
    const int ScrollMask = 0xEFFC, TeleportScroll = 0x09EC;

    // What the window may show: kind 0 is such a scroll.
    const int ItemCast = 3;

    public static bool IsTeleportScroll(TypeId type) => (type.Value & ScrollMask) == TeleportScroll;

    /// <param name="param1">The scroll's first parameter, its casting time.</param>
    public static int GaugeMs(int param1) => Math.Clamp(param1, MinMs, MaxMs);

    public static float Fill(double elapsedMs, int totalMs) =>
        totalMs < 1 || double.IsNaN(elapsedMs) ? 1 : (float)Math.Clamp(elapsedMs / totalMs, 0, 1);

    public static bool EndsTeleportCast(StateUpdate? state, uint myId) =>
        state is { Type: StateTeleport, Value: 0 } ended && myId != 0 && ended.UniqueId == myId;

    public static Packet Cancel() => new(TeleportCancel);

    /// <summary>Whether I can do nothing else while a delay of that kind runs.</summary>
    public static bool HoldsActions(int kind) => kind is 1 or ItemCast or 4;
}
