using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What Escape does when no window took it.
public sealed partial class ZyrWorld
{
    /// <summary>Id of the button that opens the system menu.</summary>
    const string SystemMenu = "#126";

    // Boxes and windows had the key before.
    void UpdateEscape()
    {
        if (services.ScriptMode || SoftKeyboardLift.AnyBoxTyping || OpenWindows.EscapeEndedTyping || !ZyrNumPad.TakeBack())
            return;
        // Without a system menu, this is the way out.
        if (!EscEndWalk() && !services.OpenMenu(SystemMenu))
            Leave(null);
    }

    /// <summary>Stops a walk that goes on by itself; false when there was none.</summary>
    bool EscEndWalk()
    {
        if (autoPath.Busy)
        {
            autoPath.Stop("Escape");
            return true;
        }
        if (hud?.Joystick is not { Locked: true } joystick)
            return false;
        joystick.Unlock();
        return true;
    }
}
