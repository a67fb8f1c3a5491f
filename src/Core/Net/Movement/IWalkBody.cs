using System.Numerics;
using ZyrMobile.Formats;

namespace ZyrMobile.Net;

/// <summary>Whose walk an <see cref="EntityWalk"/> is: where he is drawn, what hinders him, and who wants to know of it.</summary>
public interface IWalkBody
{
    Vector3 Position { get; set; }
    /// <summary>Which way he faces, in radians: 0 is −z, a quarter turn +x.</summary>
    float Yaw { get; set; }

    bool Dead { get; }
    /// <summary>A mount carries him.</summary>
    bool IsRiding { get; }
    bool IsKnockedDown { get; }
    /// <summary>A cast holds him where he stands.</summary>
    bool IsHeld { get; }
    /// <summary>The player steers him: his character, or else the mount that carries it.</summary>
    bool IsSteered { get; }
    /// <summary>The player's character or mount, which get on along walls.</summary>
    bool IsPlayers { get; }
    /// <summary>Gates and event objects keep the height that the server gave them.</summary>
    bool Floats { get; }

    /// <summary>He sets out: what he did ends, and he walks or runs.</summary>
    void WalkBegan();
    /// <summary>He stands, or moves in another way.</summary>
    void GaitChanged();
    /// <summary>His walk turned him.</summary>
    void Turned();
    /// <summary>He jumped to where the server has him.</summary>
    void Snapped(in WalkJump jump);
    /// <summary>No walk leads to where the server has him: he was put there.</summary>
    /// <param name="from">Where the server had him before.</param>
    void PutThere(Vector3 from, Vector3 told, MovementNav.Source how);
}

/// <param name="Why">What made both places be compared.</param>
/// <param name="OnMesh">The server's place is on the navigation mesh.</param>
/// <param name="SyncMoving">The server has him walking.</param>
/// <param name="WalksOn">He is steered in a direction and will go on; whoever steers him is told before.</param>
public readonly record struct WalkJump(Vector3 From, Vector3 To, string Why, bool OnMesh, bool SyncMoving, bool WalksOn);

/// <summary>The land under a walk.</summary>
public interface IWalkGround
{
    NavWorld World { get; }
    /// <summary>Changes with the ground's heights and walls.</summary>
    int Version { get; }

    /// <summary>The floor nearest to a height.</summary>
    float HeightAt(Vector3 position, float hint);
    /// <summary>How far a straight walk gets.</summary>
    /// <param name="surface">What carries the walker; null when it isn't known.</param>
    Vector3 WalkStop(Vector3 from, Vector3 to, object? surface);
    /// <summary>The height of somebody who walks, in every frame.</summary>
    /// <param name="surface">Kept from frame to frame.</param>
    bool TryWalkY(Vector3 position, float currentY, ref object? surface, out float y);
}
