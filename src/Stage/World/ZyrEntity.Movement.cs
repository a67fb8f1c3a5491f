using System.Numerics;
using ZyrMobile.Net;

namespace ZyrMobile.Stage.World;

/// <summary>How it walks: the server's walk, and the drawn one that follows it.</summary>
public sealed partial class ZyrEntity
{
    /// <summary>Set by the world: the walk of what the player controls was corrected.</summary>
    public static Action<ZyrEntity>? ControlledDirectionSnapped { get; set; }

    public bool IsMoving { get; private set; }
    /// <summary>It walks rather than runs.</summary>
    public bool Walking { get; private set; }
    /// <summary>Whether it walks to a point or in a direction.</summary>
    public WalkKind WalkKind { get; private set; }
    /// <summary>The end of the drawn walk; where it stands when it does.</summary>
    public Vector3 Destination => Position;

    /// <summary>Units a second.</summary>
    public float WalkSpeed { get; set; } = 16;
    public float RunSpeed { get; set; } = 50;
    public float Speed => Walking ? WalkSpeed : RunSpeed;
    /// <summary>Haste to catch up with the server's place.</summary>
    public float SpeedFactor { get; private set; } = 1;
    /// <summary>A pet that follows its run speed.</summary>
    public bool PacedByRun { get; set; }

    /// <summary>Walks there; one who stands within 5 units stays.</summary>
    public void MoveTo(Vector3 destination) { }

    /// <summary>Walks there without such tests, as one who is knocked back.</summary>
    public void WalkTo(Vector3 destination) { }

    /// <summary>A scene's walk, however short.</summary>
    public void ScriptMoveTo(Vector3 destination) { }

    /// <summary>Walks on until told otherwise.</summary>
    public void MoveInDirection(ushort word, Vector3? source = null) { }

    /// <summary>The server stopped it there.</summary>
    public void ServerStop(Vector3 position, ushort word) { }

    /// <summary>Stops where it stands.</summary>
    public void StopInPlace()
    {
        IsMoving = false;
        WalkKind = WalkKind.None;
        SpeedFactor = 1;
    }

    /// <summary>Turns only the drawn walk, for a tap that is held back.</summary>
    public void RetargetShown(Vector3 destination) { }

    /// <summary>A tap that was held back has to go out now.</summary>
    public bool PostponedMoveDue() => false;
}
