using ZyrMobile.Engine;
using ZyrMobile.Stage.Game;

namespace ZyrMobile.Stage.UI;

// Decides which of many open windows gets the Back (Escape) or Enter key: the first that asks in a frame. An open
// number pad takes both.
public sealed partial class ZyrNumPad
{
    static int backFrame = -1, enterFrame = -1, editFrame = -1; // in which frame a key was taken last
    static int enterHolders;

    static ZyrNumPad? open;

    static bool IsDesktop => !EngineHost.Options.Phone;

    // One that was hidden with the interface below it takes no keys.
    static bool IsAnyOpen => open is { IsOpen: true };

    public static bool BackTaken => backFrame == Clock.Frame || IsAnyOpen || ZyrCursor.BackTaken;

    /// <summary>On the desktop, whether Enter went down in this frame.</summary>
    public static bool EnterDown => IsDesktop && (Input.Pressed(Key.Enter) || Input.Pressed(Key.KeypadEnter));

    /// <summary>On the desktop, whether a box waits for Enter or took it in this frame.</summary>
    public static bool EnterHeld => IsDesktop && (enterHolders > 0 || enterFrame == Clock.Frame);

    /// <summary>True for the one who may act on the Back key.</summary>
    public static bool TakeBack()
    {
        if (!Input.Pressed(Key.Escape) || BackTaken)
            return false;
        backFrame = Clock.Frame;
        return true;
    }

    /// <summary>True for the one who may act on Enter; never while a text is being typed.</summary>
    public static bool TakeEnter()
    {
        if (!EnterDown || enterFrame == Clock.Frame || editFrame == Clock.Frame || IsAnyOpen || SoftKeyboardLift.AnyBoxTyping)
            return false;
        enterFrame = Clock.Frame;
        return true;
    }

    /// <summary>Whether a text that was submitted counts: on the desktop only when its Enter is still free.</summary>
    public static bool TakeSubmit()
    {
        if (!IsDesktop)
            return true;
        if (enterFrame == Clock.Frame)
            return false;
        enterFrame = Clock.Frame;
        return true;
    }

    public static void SwallowEnter()
    {
        if (IsDesktop)
            enterFrame = Clock.Frame;
    }

    /// <summary>Says that a text was submitted: its Enter is for nobody else.</summary>
    public static void EditSubmitted() => editFrame = Clock.Frame;

    /// <summary>Counts the boxes that wait for Enter.</summary>
    public static void HoldEnter(bool on) => enterHolders = Math.Max(0, enterHolders + (on ? 1 : -1));

    public static void ResetKeys() => (enterHolders, backFrame, enterFrame) = (0, -1, -1);
}
