/*
 * Uses a skill on the current target. UseSkill gathers the user's state and the kind of target,
 * lets SkillUseRules decide, and then reports a refusal, plays it offline, or sends the request. A
 * teleport skill takes another way: AimTeleport finds a reachable point and leaves it with
 * moveGate, which gives it back once the player's states allow. SendPointSkill writes requests
 * that are aimed at the ground.
 */
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Skills: whether the selected one fits, and where those lead that teleport.
public sealed partial class ZyrWorld
{
    /// <summary>
    /// Largest X or Z that SendPointSkill sends outside dungeons.
    /// </summary>
    const float LastPlace = 1919.99f;

    bool UseSkill(SkillInfo? skill) => UseSkill(skill, ownedTest: true);

    /// <param name="ownedTest">Only one that I learned or that an item grants.</param>
    /// <returns>Whether it was used.</returns>
    bool UseSkill(SkillInfo? skill, bool ownedTest)
    {
        if (skill == null || !player.Lives() || ActionRefused())
            return false;
        PkSelf();
        var (kind, record) = SkillTarget();
        var user = new SkillUser(me.UniqueId, myBodyState, CoolingDown: !services.SkillReady(skill), NotMine: ownedTest && !IsMine(skill),
            Riding, me.IsGm, ActionBusy);
        var decision = SkillUseRules.Decide(skill, user, pk, kind, record, target?.UniqueId ?? 0, forced: false);
        switch (decision.Verdict)
        {
            case SkillVerdict.Silent:
                return false;
            case SkillVerdict.Message:
                services.ServerMessage(ServerMessages.Skill, decision.Code);
                return false;
            // Stands after the refusals and before the teleport, so offline every skill that
            // passes, teleports included, just starts its cooldown and plays a motion.
            case var _ when agent == null:
                SkillSlots?.StartCooldown(skill);
                player.PlayAction(AttackMotion);
                return true;
            case SkillVerdict.Teleport:
                AimTeleport(skill.Id);
                moveGate.ActionSent();
                return true;
            default:
                SendAction(SkillUseRules.Request(skill.Id, decision.WithTarget, decision.Target));
                return true;
        }
    }

    bool IsMine(SkillInfo skill) => SkillBar.Mine(skill.Id, me.Skills, id => data.Skills?.Get(id), id => services.MainPopup?.IsItemSkill(id) == true);

    (SkillTargetKind Kind, PkCharacter? Record) SkillTarget() => target switch
    {
        null => (SkillTargetKind.None, null),
        { Kind: SpawnKind.Player } => (SkillTargetKind.Player, PkPlayer(target.UniqueId)),
        { Kind: SpawnKind.Cos } => (SkillTargetKind.Cos, PkCos(target)),
        { Kind: SpawnKind.Monster } when !PkRules.EventMonsterAllows(data.GetObject(target.RefObjId)) => (SkillTargetKind.EventMonster, null),
        _ => (SkillTargetKind.Other, null),
    };

    /// <summary>Aims where the stick points, or else where the camera looks; it goes out when I may walk.</summary>
    void AimTeleport(uint skillId)
    {
        if (!StickDirection(out var way))
            way = Way.Flat(camera.Transform.Forward);
        // The camera may give no level direction, for instance when it looks straight down; the
        // player's own facing then decides.
        if (way == default)
            way = -player!.Transform.Forward;
        if (!TeleportPoint(way, out var point))
            return;
        // The point is stored first and asked for at once. If the gate holds it back, nothing is
        // sent here.
        moveGate.SkillAt(point, skillId);
        if (moveGate.TryTakeClick(MyStates, out point))
            SendClick(point);
    }

    /// <summary>The farthest point that way to which one could walk.</summary>
    bool TeleportPoint(Vector3 way, out Vector3 point)
    {
        var from = point = player!.Position;
        if (!TeleportAim.FallbackTarget(from, way.X, way.Z, out var to))
            return false;
        // From a place known to the navigation the walk is followed through collisions and ends
        // where it stops; from elsewhere WalkStop finds the end.
        if (ZyrNavigation.Locate(from, out var state))
        {
            TeleportAim.CollisionWalk(ZyrNavigation.World, ref state, to.X, to.Z);
            point = new(state.X, state.Y, state.Z);
        }
        else
            point = ZyrNavigation.WalkStop(from, to);
        return true;
    }

    /// <summary>Casts at a point of the ground.</summary>
    void SendPointSkill(uint skill, Vector3 at)
    {
        if (agent == null)
            return;
        // X and Z count from the region's corner and are clamped, so 1920.3 becomes 1919.99 and
        // -0.1 becomes 0. The height is taken from the scene point instead.
        var region = PlaceOf(at, out var local);
        if (!me.Position.IsDungeon)
            (local.X, local.Z) = (Math.Clamp(local.X, 0, LastPlace), Math.Clamp(local.Z, 0, LastPlace));
        Send(SkillUseRules.PointRequest(skill, (ushort)region, local.X, at.Y, local.Z));
    }
}
