using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Attacks on players and their pets: what the rules allow, and the question before one attacks the innocent.
public sealed partial class ZyrWorld
{
    /// <summary>Fourth type level of pets that one rides.</summary>
    const int HorsePet = 1;

    static readonly Vector4 forcedAttackAskColor = new(1, 0xD6 / 255f, 0x5A / 255f, 1);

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
            SpawnKind.Guard when IsFortressPrey(prey) => PkVerdict.Attack,
            _ => PkVerdict.Silent,
        };
    }
}
