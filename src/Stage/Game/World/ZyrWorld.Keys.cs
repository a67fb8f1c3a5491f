using System.Numerics;

namespace ZyrMobile.Stage.Game;

// Keys and the stick.
public sealed partial class ZyrWorld
{
    /// <summary>Nobody types, and no key is being bound.</summary>
    bool KeysFree => false;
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
    }

    bool StickDirection(out Vector3 direction)
    {
        direction = default;
        return false;
    }

    /// <summary>The stick ends a running action.</summary>
    void StickCancel()
    {
    }

    bool StickPushCancel() => false;

    /// <summary>Closes the uppermost window.</summary>
    bool EscCloseOne() => false;
}
