using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Net;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// Keys and the stick.
public sealed partial class ZyrWorld
{
    double stickCancelAt = double.NegativeInfinity;

    /// <summary>Nobody types, and no key is being bound.</summary>
    static bool KeysFree => !SoftKeyboardLift.AnyBoxTyping && !OptionWindow.HoldsKeys;
    static bool TildeTyped() => false;

    void UpdateKeyMap()
    {
        const int actions = 33;
        if (services.ScriptMode || !KeysFree)
            return;
        foreach (var (key, code) in OptionWindow.KeyCodes)
            if (code != 0 && Input.Pressed(key) && Array.IndexOf(ZyrOptions.Current.Keys, code) is >= 0 and < actions and var slot)
                KeySlot(slot);
    }

    /// <param name="slot">Place of the key's action among the options.</param>
    void KeySlot(int slot)
    {
        switch (slot)
        {
            case 0:
                services.MainPopup?.TogglePage(MainPopupPages.Character);
                break;
            case 1:
                services.MainPopup?.Toggle();
                break;
            case 2:
                services.MainPopup?.TogglePage(MainPopupPages.Skill);
                break;
            case 3:
                services.MainPopup?.TogglePage(MainPopupPages.Action);
                break;
            case 12:
                OnExternalAction(ActionProtocol.SitStand);
                break;
            case 13:
                OnExternalAction(ActionProtocol.AutoPickup);
                break;
            case 25:
                KeyEnemyPlayer();
                break;
            case 27 when services.Target is { Kind: SpawnKind.Player } friend:
                Send(ActionProtocol.Assist(friend.UniqueId));
                break;
            case 28 when services.Target is { } seen:
                rig?.TurnToward(seen.Position);
                break;
            default:
                services.OpenMenu(MenuOf(slot));
                break;
        }
    }

    static string? MenuOf(int slot) => slot switch
    {
        4 => "#83", 6 => "#96", 9 => "system.help", 21 => "#123", 23 => "#93", 24 => "#114", 30 => "#99", _ => null,
    };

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
        if (services.NpcWindow is { IsOpen: true } talk)
            talk.Close(tellServer: true);
        else if (services.MainPopup is { IsOpen: true } popup)
            popup.Close();
        else
            return false;
        return true;
    }
}
