using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Net;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Taps on the world, and the pointer over it.
public sealed partial class ZyrWorld
{
    /// <summary>Selects, talks, attacks, picks up or walks.</summary>
    void OnTapped(Vector2 screen)
    {
    }

    void OnDoubleTapped(Vector2 screen)
    {
    }

    void OnLongPressed(Vector2 screen)
    {
    }

    /// <summary>Moves the hover.</summary>
    void OnWorldPressed(Vector2 screen)
    {
    }

    ZyrEntity? EntityAt(Vector2 screen, out RayHit? ground, out bool tappedMe)
    {
        (ground, tappedMe) = (null, false);
        return null;
    }

    ZyrEntity? HoverEntityAt(Vector2 screen) => null;
    HoverPick HoverPickOf(ZyrEntity? entity) => default;

    /// <summary>Walks up to somebody, then talks to him.</summary>
    void ClickTalker(ZyrEntity talker)
    {
    }

    void TalkTo(ZyrEntity talker)
    {
    }

    void MoveTo(Vector3 point)
    {
    }

    void SendClick(Vector3 point)
    {
    }

    void RequestStandUp()
    {
    }

    MotionBits MyStates => MotionBits.None;

    void UpdatePostponedTap()
    {
    }

    void UpdatePendingClick()
    {
    }
}
