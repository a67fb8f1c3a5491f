using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Attacks that the rules allow.
public sealed partial class PlayerActions
{
    const uint AttackMotion = 2;

    /// <summary>Attacks whoever is selected.</summary>
    /// <returns>True when he had to be selected for it.</returns>
    public bool AttackTarget()
    {
        if (targeting.Meant is not { Gone: false } prey || prey == my.Figure || !my.Figure.Lives())
            return false;
        if (prey.Kind is SpawnKind.Player or SpawnKind.Cos)
        {
            AttackPk(prey, forced: false, ask: false);
            return false;
        }
        if (prey.Kind is SpawnKind.Guard or SpawnKind.Structure)
            return AttackFortress(prey);
        if (prey.Kind == SpawnKind.Monster && prey.IsAttackable)
            Strike(prey);
        return false;
    }

    /// <summary>Attacks the target if it is that monster, for a macro.</summary>
    public bool Attack(uint uid)
    {
        if (targeting.Target is not { Gone: false, Kind: SpawnKind.Monster, IsAttackable: true } prey || prey.UniqueId != uid
            || my.Figure is not { Gone: false, Dead: false } || !IsFree || !SendAttack(prey))
            return false;
        macroAttackAt = Clock.Real;
        return true;
    }

    /// <summary>Attacks a player or pet if the rules allow it.</summary>
    /// <param name="forced">Although it makes me an offender.</param>
    /// <param name="ask">Asks whether I want that.</param>
    /// <returns>True when he had to be selected for it.</returns>
    public bool AttackPk(ZyrEntity? prey, bool forced, bool ask)
    {
        if (!prey.Lives())
            return false;
        var (verdict, askable, name) = sides.Judge(prey, forced);
        switch (verdict)
        {
            case PkVerdict.Silent when askable && ask:
                AskForcedAttack(prey, name);
                break;
            case PkVerdict.Attack:
                var selects = prey.Kind == SpawnKind.Player && !line.Offline;
                if (selects)
                    targeting.Select(prey, "an attack");
                Strike(prey);
                return selects;
            case PkVerdict.LevelTooLow:
                services.ServerMessage(ServerMessages.Skill, ServerMessages.MyLevelTooLow);
                break;
            case PkVerdict.PartyMemberCos:
                services.ServerMessage(ServerMessages.Skill, SkillUseRules.PartyMemberCosCode);
                break;
            case PkVerdict.CapturedMonster:
                services.Notice(data.Names?.Get("UIIT_MSG_QUEST_ERR_CAPTUREMONSTER_ATTACK"));
                break;
        }
        return false;
    }

    /// <summary>Attacks a guard or structure, unless it is on the player's own side.</summary>
    /// <returns>True when it had to be selected for it.</returns>
    bool AttackFortress(ZyrEntity prey)
    {
        if (!sides.IsFortressPrey(prey))
            return false;
        if (!line.Offline)
            targeting.Select(prey, "an attack");
        Strike(prey);
        return !line.Offline;
    }

    /// <summary>Attacks him by the player's own hand.</summary>
    void Strike(ZyrEntity prey)
    {
        if (IsFree && SendAttack(prey))
            walk.LeaveTap();
    }

    /// <returns>Whether the server was asked.</returns>
    bool SendAttack(ZyrEntity prey)
    {
        if (my.Figure is not { Gone: false } me)
            return false;
        if (line.Offline)
        {
            me.Face(prey.Position - me.Position);
            me.PlayAction(AttackMotion);
            return false;
        }
        if (me.Sitting)
        {
            walk.RequestStandUp();
            return false;
        }
        if (prey.Kind is SpawnKind.Player or SpawnKind.Monster or SpawnKind.Cos)
        {
            if (my.Riding)
                return AttackFromRide(prey);
            if (PkRules.UntouchableRefuses(my.BodyState))
            {
                services.ServerMessage(ServerMessages.Skill, SkillUseRules.UntouchableCode);
                return false;
            }
        }
        return Send(CombatProtocol.Attack(prey.UniqueId));
    }

    /// <summary>A mount fights with the first skill that it has.</summary>
    bool AttackFromRide(ZyrEntity prey) =>
        my.Mover is { } mount && data.GetObject(mount.RefObjId) is { DefaultSkills: [not 0, ..] } && Send(CosProtocol.Attack(mount.UniqueId, prey.UniqueId));
}
