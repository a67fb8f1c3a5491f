using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What the server tells of everybody's walks. Mine may have begun before it did.
public sealed partial class PlayerWalk
{
    /// <summary>Takes these packets from now on.</summary>
    void HandleNotices()
    {
        line.On(MovementProtocol.MoveUpdate, packet => OnWalk(MovementProtocol.Read(packet, my.Character.Position.IsDungeon)));
        line.On(MovementProtocol.StopUpdate, packet => OnStopped(MovementProtocol.ReadStop(packet)));
        line.On(MovementProtocol.AngleUpdate, packet =>
        {
            MovementProtocol.ReadAngle(packet, out var turned, out var yaw);
            if (turned != my.UniqueId)
                MoverOf(people.Find(turned))?.ServerAngle(yaw);
        });
        line.On(MovementProtocol.SpeedUpdate, packet =>
        {
            // Riders keep their own speeds: they need them as soon as they get off.
            if (MovementProtocol.ReadSpeed(packet, out var hastened, out var walk, out var run) && people.Find(hastened) is { } entity)
                (ZyrMonsterRide.Mover(entity).WalkSpeed, ZyrMonsterRide.Mover(entity).RunSpeed) = (walk, run);
        });
        line.On(MotionRules.PickUp, packet =>
        {
            if (MotionRules.TryReadPickUp(packet, out var picking, out var angle))
                people.Find(picking)?.PickUp(angle);
        });
        line.Observe(MovementNav.PlacedOpcode, packet =>
        {
            if (MovementNav.ReadPlaced(packet, out var placed, out var region, out var x, out var y, out var z))
                MoverOf(people.Find(placed))?.ServerSource(land.ToScene(region, x, y, z), fromWalk: false);
        });
    }

    /// <summary>Who walks when the server moves somebody: a monster's mount carries it, while riders of their own follow their vehicle.</summary>
    static ZyrEntity? MoverOf(ZyrEntity? entity) => entity?.RidingOn is not { } mount || mount.Gone ? entity : mount.UniqueId == 0 ? mount : null;

    void OnWalk(MovementUpdate update)
    {
        if (people.Find(update.UniqueId) is not { } entity)
            return;
        var way = update.Movement;
        if (way.HasDestination && (entity == my.Figure || entity == my.Mover))
        {
            // Where he is led for a drop or a foe, an older tap would take him past it. His own walks may end elsewhere than he asked, too.
            if (!rtt.Answered(way.DestRegion, way.DestX, way.DestZ, Clock.Real) && isTapOutdated)
                postponedTap = null;
            visit.HasSetOut = true;
        }
        if (MoverOf(entity) is not { } mover)
            return;
        var source = update.HasSource ? land.ToScene(update.SourceRegion, update.SourceX, update.SourceY, update.SourceZ) : mover.Position;
        var isMine = mover == my.Mover;
        if (isMine && KeyWalk.QuickEcho(mover, update.HasSource && !way.HasDestination, source))
        {
            WalkWithoutGoal();
            return;
        }
        if (update.HasSource)
            mover.ServerSource(source, fromWalk: true);
        if (way.HasDestination)
        {
            var goal = land.ToScene(way);
            if (mover == my.Figure && mover.CastHold)
                Log.Info($"[ZyrMobile] my walk came in a cast hold: to {ZyrEntity.Told(goal)}, action state {my.ActionState}");
            mover.MoveTo(goal);
            return;
        }
        if (update.HasSource)
            mover.MoveInDirection(way.Angle, source);
        if (isMine)
            WalkWithoutGoal();
    }

    /// <summary>The point that I tapped before is no goal any more.</summary>
    void WalkWithoutGoal()
    {
        KeyWalk.MyDirectionWalk();
        if (land.Ring is { Frame: ZyrGroundDecal.FrameGround } ring)
            ring.Hide();
    }

    void OnStopped(MovementStop stop)
    {
        if (!float.IsFinite(stop.X) || !float.IsFinite(stop.Y) || !float.IsFinite(stop.Z) || MoverOf(people.Find(stop.UniqueId)) is not { } mover)
            return;
        if (mover == my.Mover)
            KeyWalk.QuickStopped();
        mover.ServerStop(land.ToScene(stop.Region, stop.X, stop.Y, stop.Z), stop.Angle);
    }
}
