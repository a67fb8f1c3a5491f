using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Attacks, and what the server is asked for them.
public sealed partial class ZyrWorld
{
    const uint AttackMotion = 2;

    /// <summary>Attacks whoever is selected.</summary>
    /// <returns>True when he had to be selected for it.</returns>
    bool AttackTarget()
    {
        if (target is not { Gone: false } prey || prey == player || !player.Lives())
            return false;
        if (prey.Kind is SpawnKind.Player or SpawnKind.Cos)
        {
            AttackPk(prey, forced: false, ask: false);
            return false;
        }
        if (prey.Kind is SpawnKind.Guard or SpawnKind.Structure)
            return AttackFortress(prey);
        if (prey.Kind == SpawnKind.Monster && prey.IsAttackable && !ActionBusy && !ActionRefused())
            SendAttack(prey);
        return false;
    }

    /// <returns>Whether the server was asked.</returns>
    bool SendAttack(ZyrEntity prey)
    {
        if (!player.Lives())
            return false;
        if (agent == null)
        {
            player.Face(prey.Position - player.Position);
            player.PlayAction(AttackMotion);
            return false;
        }
        if (player.Sitting)
        {
            RequestStandUp();
            return false;
        }
        if (prey.Kind is SpawnKind.Player or SpawnKind.Monster or SpawnKind.Cos)
        {
            if (Riding)
                return AttackFromRide(prey);
            if (PkRules.UntouchableRefuses(myBodyState))
            {
                services.ServerMessage(ServerMessages.Skill, SkillUseRules.UntouchableCode);
                return false;
            }
        }
        return SendAction(CombatProtocol.Attack(prey.UniqueId));
    }

    /// <summary>A mount fights with the first skill that it has.</summary>
    bool AttackFromRide(ZyrEntity prey) =>
        player?.RidingOn is { Gone: false } mount && data.GetObject(mount.RefObjId) is { DefaultSkills: [not 0, ..] }
        && SendAction(CosProtocol.Attack(mount.UniqueId, prey.UniqueId));

    /// <summary>A double tap attacks at once.</summary>
    void DoubleClick(ZyrEntity prey)
    {
        PkSelf();
        switch (DoubleClickRules.For(prey.Kind, prey == player))
        {
            case DoubleClickRules.Branch.Cos when PkRules.DoubleClickCos(pk, PkCos(prey), IsMyPet(prey), forced: false):
            case DoubleClickRules.Branch.Monster when PkRules.EventMonsterAllows(data.GetObject(prey.RefObjId)):
                break;
            case DoubleClickRules.Branch.Player when PkRules.DoubleClickPlayer(pk, PkPlayer(prey.UniqueId), forced: false):
                if (agent != null)
                    Select(prey, "a double tap");
                break;
            default:
                return;
        }
        if (!ActionBusy && !ActionRefused())
            SendAttack(prey);
    }

    /// <summary>Sends what walking has to wait for.</summary>
    bool SendAction(KestravaSecurityApi.Packet request)
    {
        if (!TrySend(request))
            return false;
        moveGate.ActionSent();
        return true;
    }
}
