using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Taps on the ground, and skills that lead to a point.
public sealed partial class PlayerWalk
{
    const float LastPlace = 1919.99f;

    static bool GroundWalkOn => ZyrPlatform.IsDesktop || ZyrOptions.Get(OptionSet.GameIndex.GroundWalk);

    /// <param name="ground">Null at the sky: he walks that way.</param>
    public void TapGround(Vector2 screen, RayHit? ground)
    {
        visit = default;
        services.RaiseGroundTapped();
        LeaveAwaitedTalk();
        if (!GroundWalkOn && gate.PendingSkill == 0 || TapStandsUp())
            return;
        if (ground is not { } hit)
        {
            CancelAction();
            // Until he may walk, the click leads nowhere.
            if (IsOpen)
            {
                TakenOver?.Invoke("a tap walks");
                // He runs on, only another way: a stop would come after it.
                if (UnlockStick())
                    KeyWalk.Walk.Reset();
            }
            KeyWalk.ClickOnNothing(camera.RayAt(screen).Direction);
        }
        else if (IsNearNpc(hit.Point))
            CancelAction();
        else
        {
            KeyWalk.Walk.ClickedGround();
            land.Ring?.ShowAt(hit.Point);
            TapWalk(hit.Point);
        }
    }

    /// <summary>Aims a skill where the stick points, or else where the camera looks; it goes out when I may walk.</summary>
    public void AimSkill(uint skillId)
    {
        var figure = my.Figure!;
        if (!StickDirection(out var way))
            way = Way.Flat(camera.Transform.Forward);
        if (way == default)
            way = -figure.Transform.Forward;
        if (!FarthestPoint(figure.Position, way, out var point))
            return;
        gate.SkillAt(point, skillId);
        if (gate.TryTakeClick(MyStates, out point))
            SendClick(point);
    }

    /// <summary>The farthest point that way to which one could walk.</summary>
    static bool FarthestPoint(Vector3 from, Vector3 way, out Vector3 point)
    {
        point = from;
        if (!TeleportAim.FallbackTarget(from, way.X, way.Z, out var to))
            return false;
        if (ZyrNavigation.Locate(from, out var state))
        {
            TeleportAim.CollisionWalk(ZyrNavigation.World, ref state, to.X, to.Z);
            point = new(state.X, state.Y, state.Z);
        }
        else
            point = ZyrNavigation.WalkStop(from, to);
        return true;
    }

    bool IsNearNpc(Vector3 point)
    {
        for (var i = 0; i < people.All.Count; i++)
            if (people.All[i] is { Gone: false, Kind: SpawnKind.Npc or SpawnKind.Guard } npc && GroundTapRules.NearNpc(point, npc.Position))
                return true;
        return false;
    }

    /// <summary>Whoever is getting up already goes where he taps, as soon as he stands.</summary>
    bool TapStandsUp() => !standUp.IsPending && StandsUp();

    void TapWalk(Vector3 point)
    {
        TakenOver?.Invoke("a tap walks");
        EndAutoRun();
        if (TapStandsUp())
            return;
        CancelAction();
        // Where this one has to wait, the older one would go out just before it.
        postponedTap = null;
        gate.Click(point);
        AskClick();
    }

    void AskClick()
    {
        if (!ride.IsPending && gate.TryTakeClick(MyStates, out var point) && GoesOut(point))
            SendClick(point);
    }

    /// <summary>False when my shown walk only turns there, and the server is asked later.</summary>
    bool GoesOut(Vector3 point)
    {
        postponedTap = null;
        if (my.Mover is not { } mover || !CanWalk)
            return false;
        // A walk that leads there already spares the tap, but no skill.
        if (gate.PendingSkill != 0 || MovementSync.ClickGoesOut(mover.Position, mover.IsMoving, mover.Destination, point))
            return true;
        (postponedTap, isTapOutdated) = (point, false);
        mover.RetargetShown(point);
        return false;
    }

    void SendClick(Vector3 point)
    {
        if (gate.TakeSkill() is not 0 and var skill)
            CastAt(skill, point);
        else
            MoveTo(point);
    }

    /// <summary>Casts at a point of the ground.</summary>
    void CastAt(uint skill, Vector3 point)
    {
        if (line.Offline)
            return;
        if (land.PlaceOf(point, out var local) is not (>= 0 and var region))
            return;
        if (!my.Character.Position.IsDungeon)
            (local.X, local.Z) = (Math.Clamp(local.X, 0, LastPlace), Math.Clamp(local.Z, 0, LastPlace));
        line.Send(SkillUseRules.PointRequest(skill, (ushort)region, local.X, point.Y, local.Z));
    }

    /// <summary>Forgets where a tap led, with the skill that was to go there, and whom he would have met.</summary>
    void DropTap()
    {
        visit = default;
        postponedTap = null;
        gate.DropClick();
    }

    /// <summary>He goes for somebody or something instead of where a waiting tap leads. A skill that waits stays.</summary>
    public void LeaveTap()
    {
        isTapOutdated = true;
        if (gate.PendingSkill == 0)
            gate.DropClick();
    }
}

public sealed partial class ZyrNpcWindow
{
    /// <summary>A tap on the ground ends a talk: the server is asked to, and its answer closes the window.</summary>
    public void GroundTapped()
    {
        if (Npc != null && view.Stands)
            context.Send(NpcProtocol.Close(Npc.UniqueId));
    }
}
