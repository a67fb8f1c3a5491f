using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>Keeps somebody in the saddle of what he rides, and lets both share their motions.</summary>
[UpdateOrder(late: FrameOrder.Riders)]
public sealed class ZyrRider : Component
{
    /// <summary>Height of the seat on what has no saddle.</summary>
    public const float FallbackSeat = 17;

    const int MaxLinks = 32;

    // Motions that one plays because the other does.
    readonly List<(ZyrEntity Owner, BanAnimation Own, BanAnimation Clip)> links = [];

    bool onSaddle;
    // The models for which the saddle was looked up and the riding motion chosen.
    ZyrModel? seatModel, posedModel;
    string? saddle;
    uint pose;

    /// <summary>Somebody mounted or dismounted; whoever sets it clears it.</summary>
    public static Action<ZyrEntity>? RideChanged { get; set; }

    public ZyrEntity? Rider { get; private set; }
    public ZyrEntity? Vehicle { get; private set; }

    /// <param name="saddle">Else he is where the vehicle is.</param>
    /// <returns>Null when one of them is missing.</returns>
    public static ZyrRider? Seat(ZyrEntity? rider, ZyrEntity? vehicle, bool saddle)
    {
        if (!rider.Lives() || !vehicle.Lives() || rider == vehicle)
            return null;
        var seat = rider.Owner.Get<ZyrRider>() ?? rider.Owner.Add<ZyrRider>();
        (seat.Rider, seat.Vehicle, seat.onSaddle) = (rider, vehicle, saddle);
        (seat.seatModel, seat.posedModel, seat.saddle) = (null, null, null);
        var mounts = rider.RidingOn == null;
        rider.Teleport(seat.SeatPosition);
        rider.RidingOn = vehicle;
        if (mounts)
            Changed(rider);
        seat.Follow(rider, vehicle);
        return seat;
    }

    /// <summary>The server lets him down: he stands on the ground where the vehicle is.</summary>
    public void Dismount() => End(Vehicle);

    /// <summary>Ends the ride where he is: he comes down to the ground.</summary>
    public void Unseat() => End(Rider);

    /// <summary>A motion began of somebody who rides or is ridden: the other joins in where that fits.</summary>
    /// <param name="own">Null when it lacks the motion itself.</param>
    /// <param name="group">That of a skill; null for any other motion.</param>
    internal static void Played(ZyrEntity entity, BanAnimation? own, uint type, float blendInMs, float blendOutMs, string? group, float speed)
    {
        if (Of(entity) is not { } seat || seat.OtherOf(entity) is not { } other)
            return;
        var (isRidden, isCast) = (other == seat.Rider, group != null);
        if (!(isRidden ? RideMotions.ReachesRider(other.Kind == SpawnKind.Player, isCast) : RideMotions.ReachesVehicle(isCast)))
            return;
        if (other.PlayLinked(type, blendInMs, blendOutMs, isRidden && isCast ? ZyrModel.RideGroup : group, speed) is { } clip && own != null)
            seat.Remember(entity, own, clip);
    }

    internal static void Stopped(ZyrEntity entity, BanAnimation own, float blendOutMs)
    {
        if (Of(entity) is not { links.Count: > 0 } seat)
            return;
        for (var i = seat.links.Count - 1; i >= 0; i--)
            if (seat.links[i] is var link && link.Owner == entity && link.Own == own)
            {
                seat.links.RemoveAt(i);
                seat.OtherOf(entity)?.StopLinked(link.Clip, blendOutMs);
            }
    }

    /// <summary>Somebody was thrown down or died. What the other does by itself goes on.</summary>
    internal static void StoppedAll(ZyrEntity entity)
    {
        if (Of(entity) is not { } seat)
            return;
        seat.links.Clear();
        if (seat.OtherOf(entity) is not { Dead: false } other)
            return;
        other.StopAllLinked();
        other.RestartLoops();
        seat.posedModel = null;
    }

    protected override void LateUpdate()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Rider);
        if (!Rider.Lives())
            Destroy();
        else if (Vehicle.Lives())
            Follow(Rider, Vehicle);
        else
            Unseat();
    }

    protected override void Destroyed() => Rider = Vehicle = null;

    Vector3 SeatPosition
    {
        get
        {
            var vehicle = Vehicle!;
            if (!onSaddle)
                return vehicle.Position;
            if (vehicle.Model != seatModel)
                (seatModel, saddle) = (vehicle.Model, FindSaddle(vehicle.Model));
            return saddle != null && seatModel.Lives() && seatModel.Skeleton?.PositionOf(saddle) is { } place
                ? place : vehicle.Position + new Vector3(0, FallbackSeat, 0);
        }
    }

    static string? FindSaddle(ZyrModel? model) => !model.Lives() || model.Skeleton is not { } skeleton ? null
        : skeleton.BindModel.ContainsKey(MonsterRides.SaddleBone) ? MonsterRides.SaddleBone
        : skeleton.BindModel.Keys.FirstOrDefault(static bone => bone.Equals(MonsterRides.SaddleBone, StringComparison.OrdinalIgnoreCase));

    static ZyrRider? Of(ZyrEntity entity) => (entity.RidingOn != null ? entity : entity.Rider)?.Owner.Get<ZyrRider>();

    ZyrEntity? OtherOf(ZyrEntity entity) => (entity == Rider ? Vehicle : Rider) is { Gone: false } other ? other : null;

    void Remember(ZyrEntity owner, BanAnimation own, BanAnimation clip)
    {
        links.RemoveAll(static link => link.Owner.Model is not { Gone: false, Animator: { Gone: false } animator } || !animator.IsPlaying(link.Own));
        if (links.Count >= MaxLinks)
            links.RemoveAt(0);
        links.Add((owner, own, clip));
    }

    static void Changed(ZyrEntity rider)
    {
        try
        {
            RideChanged?.Invoke(rider);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] rider look {rider.UniqueId}: {failure.Message}");
        }
    }

    void Follow(ZyrEntity rider, ZyrEntity vehicle)
    {
        rider.Transform.Position = SeatPosition;
        rider.Transform.Rotation = vehicle.Transform.Rotation;
        rider.Feet.Transform.Position = vehicle.Position;
        if (onSaddle)
            ZyrLeanFrame.Copy(vehicle, rider);
        Pose(rider, vehicle);
    }

    void Pose(ZyrEntity rider, ZyrEntity vehicle)
    {
        if (rider.Model is not { Gone: false } model)
            return;
        if (rider.IsDown || rider.Dead)
        {
            posedModel = null; // he sits up again afterwards
            return;
        }
        var wanted = !vehicle.IsMoving ? ZyrAnimationType.Stand : vehicle.Walking ? ZyrAnimationType.Walk : ZyrAnimationType.Run;
        if (model == posedModel && wanted == pose)
            return;
        (posedModel, pose) = (model, wanted);
        if (!model.Play(wanted, ZyrModel.RideGroup, loop: true))
            model.Play(ZyrAnimationType.Stand, ZyrModel.RideGroup, loop: true);
    }

    /// <param name="at">Where he comes to stand.</param>
    void End(ZyrEntity? at)
    {
        var rider = Rider;
        // A horse that fell with him gets up.
        foreach (var link in links)
            if (link.Owner == rider && Vehicle.Lives())
                Vehicle.StopLinked(link.Clip, MotionRules.BlendMs);
        (Rider, Vehicle) = (null, null);
        if (rider.Lives())
        {
            if (onSaddle)
                ZyrLeanFrame.Release(rider, straighten: true);
            rider.RidingOn = null;
            rider.Teleport(at.Lives() ? at.Position : rider.Position);
            rider.Feet.Transform.Position = rider.Position;
            Changed(rider);
        }
        Destroy();
    }
}
