/*
 * Puts a monster on a second entity, which is marked by UniqueId 0 and does the walking. Spawned
 * builds that mount, lets it take over the monster's place and movement, and seats the monster
 * through ZyrRider, which sets the RidingOn that Of and Mover rely on. From then on LateUpdate
 * passes the rider's death, revival, vanishing and hiding on to the mount every frame, and turns
 * the model as its ride type demands.
 */
using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>
/// The mount of a monster that rides. The server knows only the rider, so the mount is an entity without an id; it walks
/// for both, and goes when its rider does.
/// </summary>
[UpdateOrder(late: FrameOrder.Mounts)]
public sealed class ZyrMonsterRide : Component
{
    /// <summary>
    /// Beyond this number a monster simply comes without a mount.
    /// </summary>
    const int MaxRides = 64;
    // In radians, and in units squared.
    const float SmallestTurn = 0.01f * MathF.PI / 180, SmallestMove = 0.000001f;

    /// <summary>
    /// Raised by the constructor and lowered in Destroyed, so it follows the living components.
    /// </summary>
    static int count;

    uint groundTilt;
    /// <summary>
    /// Local rotation of the model as built, which Pose puts back when the heading is to show.
    /// </summary>
    Quaternion builtTurn;
    Vector3 lastPlace;
    /// <summary>
    /// Starting at the maximum makes a ride that has not moved since it came count as long at rest;
    /// the first movement sets it to 0.
    /// </summary>
    float lastYaw, stillFor = float.MaxValue;
    ZyrGroundLean? lean;

    public ZyrMonsterRide() => count++;

    public ZyrEntity Ride { get; private set; } = null!;
    public ZyrEntity Rider { get; private set; } = null!;

    /// <summary>See <see cref="MonsterRides"/>.</summary>
    public byte RideType { get; private set; }

    /// <summary>The ride of a monster; null for all others, riding players too.</summary>
    public static ZyrMonsterRide? Of(ZyrEntity? rider) => rider?.RidingOn is { UniqueId: 0 } mount ? mount.Owner.Get<ZyrMonsterRide>() : null;

    /// <summary>Who moves when the server moves somebody: a monster's mount carries it.</summary>
    public static ZyrEntity Mover(ZyrEntity entity) => entity.RidingOn is { UniqueId: 0 } mount ? mount : entity;

    /// <summary>Gives a monster that has just come what its kind rides.</summary>
    public static ZyrMonsterRide? Spawned(GameData? data, ZyrEntity? monster)
    {
        if (data == null || !monster.Lives() || monster.Kind != SpawnKind.Monster || data.GetObject(monster.RefObjId) is not { } row
            || MonsterRides.InfoOf(data.Effects, row.CodeName, row.OriginCodeName) is not { } info || MonsterRides.RideOf(info) is not { } path)
            return null;
        // A monster that is spawned again must not keep its former mount beside the new one.
        Of(monster)?.Owner.Destroy();
        if (count >= MaxRides)
            return null;
        ZyrModel model;
        try
        {
            // Built before anything is added to the scene, so a failure leaves nothing behind and
            // the monster goes on foot.
            model = ZyrActors.BuildShared(path);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] ride {path} of {row.CodeName}: {failure.Message}");
            return null;
        }
        // Backslashes are no separators on every platform, so they are turned first: a\b\wolf.x
        // gives "wolf".
        var holder = new SceneObject($"Ride {Path.GetFileNameWithoutExtension(path.Replace('\\', '/'))} of {row.CodeName}", monster.Owner.Parent);
        var mount = holder.Add<ZyrEntity>();
        mount.Init(0, SpawnKind.Monster, null, null, model);
        mount.AddPickCollider();
        // Must precede the reading of lastPlace and lastYaw below, or the first Pose would see a
        // jump.
        Place(mount, monster);
        var ride = holder.Add<ZyrMonsterRide>();
        (ride.Ride, ride.Rider, ride.RideType, ride.groundTilt) = (mount, monster, info.RideType, row.GroundTilt);
        (ride.builtTurn, ride.lastPlace, ride.lastYaw) = (model.Transform.LocalRotation, mount.Position, mount.FacingAngle);
        // Types that take the rider's matrix get no lean, since Pose overwrites their model's
        // position and rotation each frame.
        if (GroundLean.Leans(row.Type) && !MonsterRides.TakesRiderMatrix(info.RideType))
        {
            ride.lean = ZyrGroundLean.Attach(mount, row.GroundTilt, ride: true);
            ride.lean?.IsDrawnByRide = MonsterRides.Unturned(info.RideType);
        }
        ZyrRider.Seat(monster, mount, MonsterRides.SeatsOnSaddle(info.RideType));
        ZyrAppear.Begin(mount, ZyrAppear.Seconds);
        return ride;
    }

    protected override void LateUpdate()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.MonsterRide);
        // Destroying the owner takes the mount along, as both sit on the same scene object.
        if (!Rider.Lives())
        {
            Owner.Destroy();
            return;
        }
        if (Rider.Disappearing)
            Ride.Disappear();
        if (Rider.Dead && !Ride.Dead)
            Ride.Die(fell: true);
        else if (!Rider.Dead && Ride.Dead)
            Ride.Revive();
        Ride.Hide(HiddenBy.Sight, ZyrCharacterSightFeature.NotDrawn(Rider));
        if (Ride.Model is { Gone: false } model)
            Pose(model);
    }

    protected override void Destroyed() => count--;

    static void Place(ZyrEntity mount, ZyrEntity monster)
    {
        (mount.WalkSpeed, mount.RunSpeed) = (monster.WalkSpeed, monster.RunSpeed);
        mount.SpawnMotion(monster.Walking, monster.MotionState);
        mount.Teleport(monster.Position);
        mount.Transform.Rotation = monster.Transform.Rotation;
        if (monster.Dead)
            mount.Die(fell: false);
        else if (monster.IsMoving)
        {
            // The destination is handed over before the monster stops; from here the mount carries
            // it there.
            mount.MoveTo(monster.Destination);
            monster.StopInPlace();
        }
    }

    void Pose(ZyrModel model)
    {
        // These models lie exactly where the rider's model is, whatever the mount's own transform
        // says.
        if (MonsterRides.TakesRiderMatrix(RideType))
        {
            if (Rider.Model is { Gone: false } body)
                (model.Transform.Position, model.Transform.Rotation) = (body.Transform.Position, body.Transform.Rotation);
            return;
        }
        if (!MonsterRides.Unturned(RideType))
            return;
        var (place, yaw) = (Ride.Position, Ride.FacingAngle);
        // The remainder takes the short way round the circle: from 6.28 to 0.01 counts as about
        // 0.013, not 6.27.
        var turned = MathF.Abs(MathF.IEEERemainder(yaw - lastYaw, MathF.Tau)) > SmallestTurn;
        stillFor = turned || Vector3.DistanceSquared(place, lastPlace) > SmallestMove ? 0 : stillFor + Clock.Delta;
        (lastPlace, lastYaw) = (place, yaw);
        // Either the heading shows, with the lean's rotation while that still eases, or the world
        // rotation is fixed and the mount's turning has no effect on the model.
        if (MonsterRides.FixedShowsHeading(turned, stillFor, groundTilt))
            model.Transform.LocalRotation = lean is { Easing: true } ? lean.Local : builtTurn;
        else
            model.Transform.Rotation = Quaternion.Identity;
    }
}
