using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Attacks: what the rules about fighting players allow, and what the server is asked.
public sealed partial class ZyrWorld
{
    const uint AttackMotion = 2;

    /// <summary>Fourth type level of pets that one rides.</summary>
    const int HorsePet = 1;

    static readonly Vector4 forcedAttackAskColor = new(1, 0xD6 / 255f, 0x5A / 255f, 1);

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
        // Guards and buildings only fight in a fortress war.
        if (prey.Kind == SpawnKind.Monster && prey.IsAttackable && !ActionBusy && !ActionRefused())
            SendAttack(prey);
        return false;
    }

    /// <summary>Attacks a player or pet if the rules allow it.</summary>
    /// <param name="forced">Although it makes me an offender.</param>
    /// <param name="ask">Asks whether I want that.</param>
    /// <returns>True when he had to be selected for it.</returns>
    bool AttackPk(ZyrEntity? prey, bool forced, bool ask)
    {
        if (!prey.Lives())
            return false;
        PkSelf();
        var (verdict, askable, name) = Judge(prey, forced);
        switch (verdict)
        {
            case PkVerdict.Silent when askable && ask:
                AskForcedAttack(prey, name);
                break;
            case PkVerdict.Attack:
                var selects = prey.Kind == SpawnKind.Player && agent != null;
                if (selects)
                    Select(prey, "an attack");
                if (!ActionBusy && !ActionRefused())
                    SendAttack(prey);
                return selects;
            case PkVerdict.LevelTooLow:
                services.ServerMessage(ServerMessages.Skill, ServerMessages.MyLevelTooLow);
                break;
            case PkVerdict.PartyMemberCos:
                services.ServerMessage(ServerMessages.Skill, SkillUseRules.PartyMemberCosCode);
                break;
            case PkVerdict.CapturedMonster:
                Notice(GameText("UIIT_MSG_QUEST_ERR_CAPTUREMONSTER_ATTACK"));
                break;
        }
        return false;
    }

    (PkVerdict Verdict, bool Askable, string? Name) Judge(ZyrEntity prey, bool forced)
    {
        if (prey.Kind == SpawnKind.Player)
            return PkPlayer(prey.UniqueId) is not { } them ? (PkVerdict.Silent, false, prey.DisplayName)
                : (PkRules.AttackPlayer(pk, them, forced), !forced && PkRules.AttackPlayer(pk, them, forced: true) == PkVerdict.Attack, them.Name);
        if (PkCos(prey) is not { } pet)
            return default;
        var mine = IsMyPet(prey);
        return (PkRules.AttackCos(pk, pet, mine, forced), !forced && PkRules.AttackCos(pk, pet, mine, forced: true) == PkVerdict.Attack,
            pet.Owner?.Name ?? prey.DisplayName);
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

    void AskForcedAttack(ZyrEntity prey, string? name)
    {
        if (messageBox is not { IsOpen: false } box)
            return;
        var uid = prey.UniqueId;
        box.Ask(null, $"[{name}] is an ordinary player.\nAttacking by force makes you an offender,\nand killing makes you a murderer.",
            "Attack anyway?", forcedAttackAskColor, "Attack", "Cancel", yes =>
            {
                if (yes && player.Lives() && Find(uid) is { Gone: false, Dead: false } still)
                    AttackPk(still, forced: true, ask: false);
            });
    }

    /// <summary>A pet with whoever owns and rides it now.</summary>
    PkCharacter? PkCos(ZyrEntity? pet)
    {
        if (pet == null || !pkCharacters.TryGetValue(pet.UniqueId, out var record) || record.IsPlayer)
            return null;
        record.Owner = PkPlayer(record.OwnerUid);
        record.Rider = record.CosType != HorsePet || pet.Rider is not { } rider ? null : rider == player ? PkSelf() : PkPlayer(rider.UniqueId);
        return record;
    }

    /// <summary>May my pet attack it?</summary>
    PkVerdict PetAttackPk(ZyrEntity? prey)
    {
        if (!prey.Lives())
            return PkVerdict.Silent;
        PkSelf();
        return prey.Kind switch
        {
            SpawnKind.Cos => PkRules.PetAttackCos(pk, PkCos(prey), forced: false),
            SpawnKind.Player => PkRules.PetAttackPlayer(pk, PkPlayer(prey.UniqueId), forced: false),
            _ => PkVerdict.Silent,
        };
    }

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
