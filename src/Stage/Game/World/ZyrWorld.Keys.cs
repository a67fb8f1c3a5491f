using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Net;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// Keys and the stick.
public sealed partial class ZyrWorld
{
    double stickCancelAt = double.NegativeInfinity;

    /// <summary>Nobody types, and no key is being bound.</summary>
    static bool KeysFree => !SoftKeyboardLift.AnyBoxTyping;
    static bool TildeTyped() => false;

    void UpdateKeyMap()
    {
    }

    void UpdateFixedKeys(bool ctrl)
    {
    }

    void UpdateHeldKeys()
    {
    }

    void UpdateStick()
    {
        if (!player.Lives() || !camera.Lives())
            return;
        if (player.Dead || services.ScriptMode || ZyrLoadingScreen.Current != null)
        {
            hud?.Joystick?.Unlock();
            KeyWalk.Walk.Reset();
            return;
        }
        KeyWalk.Frame(StickNow(), camera.Owner, Clock.Delta);
    }

    Vector2 StickNow()
    {
        const float pushed = 0.2f;
        var stick = hud?.Joystick?.Value ?? default;
        return stick.LengthSquared() < pushed * pushed && KeysFree ? new(Axis(Key.Left, Key.Right), Axis(Key.Down, Key.Up)) : stick;

        static int Axis(Key less, Key more) => (Input.Held(more) ? 1 : 0) - (Input.Held(less) ? 1 : 0);
    }

    bool StickDirection(out Vector3 direction)
    {
        direction = default;
        return false;
    }

    /// <summary>The stick ends a running action.</summary>
    void StickCancel()
    {
        const double pause = 2;
        if (ActionBusy || Clock.Time - stickCancelAt < pause || !ZyrCombatFeature.InAttackState(me.UniqueId) || ActionRefused())
            return;
        Send(CombatProtocol.CancelAction());
        stickCancelAt = Clock.Time;
    }

    bool StickPushCancel()
    {
        if (actionState != Cancellable || ActionRefused())
            return false;
        CancelAction();
        stickCancelAt = Clock.Time;
        return true;
    }

    /// <summary>Closes the uppermost window.</summary>
    bool EscCloseOne()
    {
        if (services.NpcWindow is not { IsOpen: true } talk)
            return false;
        talk.Close(tellServer: true);
        return true;
    }
}
