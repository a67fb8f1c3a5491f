namespace ZyrMobile.Stage.UI;

// The known way to ask for Escape and Enter; <see cref="OpenWindows"/> decides.
public sealed partial class ZyrNumPad
{
    static ZyrNumPad? open;

    /// <summary>Whether a pad shows: it gets all keys. One that was hidden with the interface below it gets none.</summary>
    internal static bool IsAnyOpen => open is { IsOpen: true };

    public static bool BackTaken => OpenWindows.EscapeTaken;
    public static bool EnterDown => OpenWindows.EnterDown;
    public static bool EnterHeld => OpenWindows.EnterHeld;

    static bool IsDesktop => !EngineHost.Options.Phone;

    public static bool TakeBack() => OpenWindows.TakeEscape();
    public static bool TakeEnter() => OpenWindows.TakeEnter();
    public static bool TakeSubmit() => OpenWindows.TakeSubmit();
    public static void SwallowEnter() => OpenWindows.SwallowEnter();
    public static void EditSubmitted() => OpenWindows.TextSubmitted();
    public static void HoldEnter(bool on) => OpenWindows.HoldEnter(on);
    public static void ResetKeys() => OpenWindows.ResetKeys();
}
