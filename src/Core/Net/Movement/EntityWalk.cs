using System.Numerics;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>
/// Walks somebody twice: where the server has him (synced), and where he is drawn (shown). The shown one
/// turns and walks by himself, hurries when he is behind, and jumps only when both are too far apart.
/// Orders are here, places and each frame's step in the other files. Without ground, ways are straight and
/// heights stay.
/// </summary>
public sealed partial class EntityWalk(IWalkBody body) : IKeyWalkMover
{
    // A walk in a direction aims so far ahead.
    const float DirectionReach = 100_000;

    readonly IWalkBody body = body ?? throw new ArgumentNullException(nameof(body));

    Vector3 synced, syncWay, syncEnd;
    bool hasSynced, syncMoving;
    NavPlace syncNav = new();

    /// <summary>The yaw to which he turns over time.</summary>
    float? turnTo;

    /// <summary>Only who walks on in a direction, and by nobody's hand here, chases his place. Any other walk ends it.</summary>
    Chase? chase;

    bool moving;
    // Where he is meant to get, and where walls let him.
    Vector3 shownEnd, shownStop, shownWay;
    NavPlace shownNav = new();

    /// <summary>The land, once there is some.</summary>
    public IWalkGround? Ground { get; set; }

    /// <summary>Units a second.</summary>
    public float WalkSpeed { get; set; } = MovementTuning.WalkSpeed;
    public float RunSpeed { get; set; } = MovementTuning.RunSpeed;
    /// <summary>He walks rather than runs.</summary>
    public bool Walking { get; private set; }
    public float Speed => Walking ? WalkSpeed : RunSpeed;
    /// <summary>Haste to catch up.</summary>
    public float SpeedFactor { get; private set; } = 1;

    public Vector3 Position => body.Position;
    public Vector3 SyncedPosition => synced;
    public WalkKind WalkKind { get; private set; }
    public bool IsMoving => moving;
    /// <summary>End of the drawn walk; where he stands when there is none.</summary>
    public Vector3 Destination => moving ? shownEnd : body.Position;
    public Vector3 ShownWay => shownWay;
    public float FacingAngle => body.Yaw;
    public float SyncedAngle => SkillFacing.TryAngleOf(syncWay.X, syncWay.Z, out var yaw) ? yaw : body.Yaw;

    /// <summary>Walks there. Who stands within 5 units of it stays.</summary>
    public void MoveTo(Vector3 destination)
    {
        if (body.Dead)
            return;
        KnowSynced();
        if (moving || Vector3.DistanceSquared(synced, destination) > MovementTuning.ShortestWalk * MovementTuning.ShortestWalk)
            WalkTo(destination);
    }

    /// <summary>The same for a scene, however short the way.</summary>
    public void ScriptMoveTo(Vector3 destination)
    {
        if (!body.Dead)
            WalkTo(destination);
    }

    /// <summary>The same for the dead, too: a blow throws them.</summary>
    public void WalkTo(Vector3 destination)
    {
        KnowSynced();
        // A chase would steer him past the point.
        chase = null;
        (syncEnd, shownEnd, syncMoving, WalkKind) = (destination, destination, true, WalkKind.Point);
        syncWay = Way.Flat(destination - synced);
        Hurry();
        AimShown(destination);
    }

    /// <summary>Walks on until told otherwise.</summary>
    /// <param name="word">The server's angle.</param>
    public void MoveInDirection(ushort word, Vector3? source = null)
    {
        if (!body.Dead)
            WalkOn(Way.OfWord(word), source ?? synced);
    }

    /// <summary>The server stopped him there.</summary>
    public void ServerStop(Vector3 position, ushort word)
    {
        StopBoth();
        if (!body.IsSteered)
        {
            (turnTo, SpeedFactor) = (null, 1);
            Face(Way.OfWord(word));
        }
        ServerSource(position, false);
        grounded = null;
        body.GaitChanged();
    }

    public void StopInPlace()
    {
        var moved = moving;
        StopBoth();
        if (moved)
            body.GaitChanged();
    }

    /// <summary>Ends the drawn walk only.</summary>
    public void StopShown()
    {
        moving = false;
        if (!syncMoving)
            WalkKind = WalkKind.None;
    }

    /// <summary>Turns only the drawn walk, for a tap that was held back.</summary>
    public void RetargetShown(Vector3 destination)
    {
        if (body.Dead)
            return;
        EndChase();
        WalkKind = WalkKind.Point;
        AimShown(destination, turnsAtOnce: true);
    }

    /// <summary>Whether a tap that was held back must go out now.</summary>
    public bool PostponedMoveDue() => MovementSync.PostponedDue(synced, syncMoving, syncEnd, shownEnd);

    public void SetWalking(bool walking)
    {
        if (Walking == walking)
            return;
        Walking = walking;
        if (moving)
            body.GaitChanged();
        else
            ResumeShown();
    }

    /// <summary>Draws on a walk that a cast or a fight had held, also when the server's has ended meanwhile.</summary>
    /// <returns>Whether he sets out.</returns>
    public bool ResumeShown()
    {
        if (moving || !syncMoving && WalkKind != WalkKind.Point || body.IsHeld || body.IsRiding || body.Dead)
            return false;
        if (WalkKind == WalkKind.Point)
            Hurry();
        AimShown(shownEnd);
        return true;
    }

    public void Face(Vector3 direction)
    {
        // Nearly no direction turns nobody.
        if (direction.X * direction.X + direction.Z * direction.Z >= 0.0001f && SkillFacing.TryAngleOf(direction.X, direction.Z, out var yaw))
            body.Yaw = yaw;
    }

    /// <summary>Turns toward a point by at most so many radians.</summary>
    public void TurnToward(Vector3 point, float step)
    {
        var way = point - body.Position;
        if (SkillFacing.TryAngleOf(way.X, way.Z, out var wanted))
            body.Yaw = SkillFacing.Turn(body.Yaw, wanted, step);
    }

    /// <summary>The server tells which way he faces: he turns there over time.</summary>
    public void ServerAngle(float yaw)
    {
        if (body.Dead || !float.IsFinite(yaw))
            return;
        // His way to a point stays, or he would never get there.
        if (WalkKind == WalkKind.Point)
        {
            if (!moving)
                turnTo = yaw;
            return;
        }
        // Who chases his place turns by himself.
        if (chase == null)
            BeginTurn(yaw);
        syncWay = Way.OfYaw(yaw);
    }

    public void KeyTurnDown()
    {
        if (WalkKind == WalkKind.Point)
            StopInPlace();
        WalkKind = WalkKind.Direction;
    }

    public void KeyFaceShown(float yaw)
    {
        if (float.IsFinite(yaw))
            SteerShown(Way.OfYaw(yaw));
    }

    public void KeyFaceSynced(float yaw)
    {
        if (float.IsFinite(yaw))
            syncWay = Way.OfYaw(yaw);
    }

    public void KeySyncedWay(Vector3 way)
    {
        if (Way.Flat(way) is var flat && flat != default)
            syncWay = flat;
    }

    public void KeyFactor(float factor)
    {
        if (factor >= 0 && float.IsFinite(factor))
            SpeedFactor = factor;
    }

    void KnowSynced()
    {
        if (!hasSynced)
            (synced, hasSynced) = (body.Position, true);
    }

    void StopBoth()
    {
        (moving, syncMoving, WalkKind) = (false, false, WalkKind.None);
        EndChase();
    }

    void WalkOn(Vector3 way, Vector3 from)
    {
        KnowSynced();
        (WalkKind, SpeedFactor, syncWay, syncEnd, syncMoving) = (WalkKind.Direction, 1, way, from, true);
        AimShown(body.Position + way * DirectionReach);
        chase = body.IsSteered ? null : new Chase();
    }

    // Both places are to arrive together.
    void Hurry() => SpeedFactor = MovementSync.SpeedFactor(Way.FlatDistance(synced, syncEnd), Way.FlatDistance(body.Position, shownEnd));

    void AimShown(Vector3 destination, bool turnsAtOnce = false)
    {
        shownEnd = destination;
        var way = destination - body.Position;
        if (SkillFacing.TryAngleOf(way.X, way.Z, out var yaw))
        {
            turnTo = turnsAtOnce ? null : yaw;
            if (turnsAtOnce)
                body.Yaw = yaw;
            else if (body.IsHeld)
                SetShownWay(Way.Flat(way)); // for when he may go on
        }
        if (body.IsHeld)
            return;
        shownWay = Way.Flat(way);
        onMesh = Ground != null && shownNav.Find(Ground.World, body.Position);
        FindStop();
        if (moving)
            return;
        moving = true;
        body.WalkBegan();
    }

    // Turns the drawn walk at once.
    void SteerShown(Vector3 direction)
    {
        if (Way.Flat(direction) is var way && way == default)
            return;
        turnTo = null;
        Face(way);
        SetShownWay(way);
        body.Turned();
    }

    void SetShownWay(Vector3 way)
    {
        shownWay = way;
        if (WalkKind != WalkKind.Direction)
            return;
        shownEnd = body.Position + way * DirectionReach;
        FindStop();
    }

    // On the mesh each step finds the walls by itself.
    void FindStop()
    {
        shownStop = onMesh || Ground == null ? shownEnd : Ground.WalkStop(body.Position, shownEnd, surface);
        wallsVersion = Ground?.Version ?? 0;
    }
}
