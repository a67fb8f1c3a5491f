using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What the player tells his pets to do.
public sealed partial class ZyrCosFeature
{
    readonly SendThrottle pickRefusals = new(gap: 30);

    /// <summary>The pet that the server put into the selected one's place, and since when the player sees it, on <see cref="Clock.UnscaledTime"/>.</summary>
    (CosInfo? Pet, int Frame, double Since) replacement;

    /// <summary>Whether a pet may attack somebody.</summary>
    public Func<ZyrEntity?, PkVerdict>? PetAttackTest { get; set; }

    void OnCommand(CosCommand command)
    {
        if (Selected is not { } pet)
            return;
        switch (command)
        {
            case CosCommand.Window when pet.Kind != CosKind.Mercenary && !IsAway(pet):
                Window?.Toggle();
                break;
            case CosCommand.Ride when pet.CanRide:
                World.Send(CosProtocol.Ride(Riding ? RidingUid : pet.UniqueId, !Riding));
                break;
            case CosCommand.Attack when pet.Kind == CosKind.AttackPet && World.Target is { } prey && MayAttack(prey):
                SendToAttack(pet, prey.UniqueId);
                break;
            case CosCommand.Follow when pet.IsPet:
                World.Send(CosProtocol.Follow(pet.UniqueId));
                pet.RememberedTarget = 0;
                break;
            // A click or key on its way was for the one before, and a horse that is sent away never comes back.
            case CosCommand.Unsummon or CosCommand.Terminate when pet == replacement.Pet && Input.Now - replacement.Since < UiInput.TapPause:
                break;
            case CosCommand.Unsummon when pet.IsPet:
                World.Send(CosProtocol.Unsummon(pet.UniqueId));
                break;
            case CosCommand.Terminate:
                Release(pet);
                break;
            case CosCommand.AiMode when pet.Kind == CosKind.AttackPet:
                World.Send(CosProtocol.Settings(pet.UniqueId, CosProtocol.ModeSetting, pet.Settings == CosInfo.Attacker ? 0 : CosInfo.Attacker));
                break;
        }
    }

    Action<Packet> Replacing(Action<Packet> handler) => packet =>
    {
        var before = Selected;
        handler(packet);
        // His only one may have gone a moment ago.
        if (before != Selected)
            replacement = (Selected, Clock.Frame, double.PositiveInfinity);
    };

    bool MayAttack(ZyrEntity prey)
    {
        if (prey.Kind == SpawnKind.Monster)
            return PkRules.EventMonsterAllows(World.Data?.GetObject(prey.RefObjId));
        if (prey.Kind is not (SpawnKind.Player or SpawnKind.Cos or SpawnKind.Guard))
            return false;
        var verdict = PetAttackTest?.Invoke(prey) ?? PkVerdict.Silent;
        if (verdict == PkVerdict.LevelTooLow)
            World.ServerMessage(ServerMessages.Skill, ServerMessages.MyLevelTooLow);
        return verdict == PkVerdict.Attack;
    }

    void SendToAttack(CosInfo pet, uint prey)
    {
        World.Send(CosProtocol.Attack(pet.UniqueId, prey));
        pet.RememberedTarget = prey;
    }

    /// <summary>Pets that attack join in when the player does.</summary>
    void OnMyCastKept(uint skillId, uint targetUid)
    {
        if (Roster.Count == 0 || targetUid == 0 || World.Data is not { } data || data.Skills?.Get(skillId) is not { } skill)
            return;
        var isAttack = data.Effects.AniSetFor(skill.CodeName, skill.GroupCode, CombatPresenter.AniGroup(World.Player?.Model)) is { AttackSkill: true };
        foreach (var pet in CosAssist.Senders(Roster.All, isAttack, targetUid, World.Find(targetUid) != null, StatesOf))
            SendToAttack(pet, targetUid);
    }

    MotionBits StatesOf(uint uid) => World.Find(uid) is { } pet
        ? CosAssist.States(pet.Dead, ZyrCombatFeature.InAttackState(uid), pet.MotionStates) : CosAssist.OutOfView;

    void ForgetTarget(CosInfo pet)
    {
        var prey = World.Find(pet.RememberedTarget);
        if (CosAssist.Forgets(World.Find(pet.UniqueId) != null, prey != null, prey != null && ZyrEntity.IsCharacterKind(prey.Kind), prey is { Dead: true }))
            pet.RememberedTarget = 0;
    }

    void OnCommandAnswered(Packet packet)
    {
        var answer = CosProtocol.ReadCommandResult(packet);
        OnPickAnswered(answer);
        if (answer.Success || answer.ErrorCode == 0)
            return;
        if (answer.Command != CosProtocol.AttackCommand)
        {
            // A full pet is refused each thing that it tries to fetch, and goes on trying: gold still fits.
            if (answer.Command != CosProtocol.PickupCommand || pickRefusals.May(Clock.Real))
                World.ServerMessage(ServerMessages.Cos, answer.ErrorCode);
            return;
        }
        World.ServerMessage(ServerMessages.Skill, answer.ErrorCode);
        Roster.Get(answer.CosUid)?.RememberedTarget = 0;
    }

    void OnAnswered(Packet packet)
    {
        if (CosProtocol.ReadResult(packet) is { Success: false, ErrorCode: var error })
            World.ServerMessage(ServerMessages.Cos, error);
    }

    void OnSettings(Packet packet)
    {
        var answer = CosProtocol.ReadSettingsResult(packet);
        if (!answer.Success)
            World.ServerMessage(ServerMessages.Cos, answer.ErrorCode);
        else if (Roster.Get(answer.CosUid) is { } pet)
        {
            OnPickupSet(pet, answer);
            (pet.Settings, pet.HasSettings) = (answer.Value, true);
            Roster.NotifyChanged();
        }
    }
}
