using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What the player tells his pets, gives them and calls them.
public sealed partial class ZyrCosFeature
{
    const byte ItemLine = 5;
    const ushort NameRefused = 0x440E, NotHungry = 0x18B3;
    const int FullPercent = 99, ReleaseBox = 13, CapeSlot = 8;

    /// <summary>Whether a pet may attack somebody.</summary>
    public Func<ZyrEntity?, PkVerdict>? PetAttackTest { get; set; }

    /// <summary>An order by key, to the selected one.</summary>
    public void KeyCommand(CosCommand command) =>
        OnCommand(command == CosCommand.Unsummon && Selected is { IsPet: false } ? CosCommand.Terminate : command);

    public void KeyNextCos() => Roster.SelectNext();

    void AttachKeys()
    {
        foreach (var (key, command) in (ReadOnlySpan<(KeyAction, CosCommand)>)
            [
                (KeyAction.PetWindow, CosCommand.Window), (KeyAction.RidePet, CosCommand.Ride), (KeyAction.DismissPet, CosCommand.Unsummon),
                (KeyAction.PetFollows, CosCommand.Follow), (KeyAction.PetAttacks, CosCommand.Attack), (KeyAction.PetMode, CosCommand.AiMode),
            ])
            Keep(World.OnKey(key, () => KeyCommand(command)));
        Keep(World.OnKey(KeyAction.NextPet, KeyNextCos));
    }

    /// <summary>Uses an item of the bag on the selected pet; false when it isn't for pets.</summary>
    public bool UseItemOnSelected(byte slot, TypeId type)
    {
        if (!CosProtocol.ItemNeedsCos(type))
            return false;
        if (Selected is not { } pet)
            World.SystemLine(World.Text("UIIT_MSG_COSPETERR_CANT_USEITEM", "There is no pet to use the item on."), ItemLine);
        else if (pet.Kind is CosKind.PickPet or CosKind.Mercenary)
            World.SystemLine(World.Text("UIIT_MSG_COSPETERR_CANT_USE_WRONGOBJECT", "The item cannot be used on this pet."), ItemLine);
        else if (CosProtocol.IsFood(type) && pet.Kind == CosKind.AttackPet && pet.Hgp * 100 / CosInfo.FullHgp >= FullPercent)
            World.ServerMessage(ServerMessages.Item, NotHungry);
        else
            World.Send(CosProtocol.UseItemOn(slot, type, pet.UniqueId));
        return true;
    }

    /// <summary>The player puts something on from his bag.</summary>
    /// <param name="gender">The player's.</param>
    public void OnEquipmentDrop(ZyrItem item, int gender)
    {
        if (item.Ref is not { } row || World.Inventory is not { } bag || !CosProtocol.CapeUnsummonsPet(row.Type, row.Gender, gender,
            Roster.First(CosKind.AttackPet) != null, Roster.First(CosKind.Mercenary) != null, bag.Get(CapeSlot) == null))
            return;
        var text = World.Text("UIIT_MSG_COSPETERR_UNSUMMON_FREEBATTLE", "When wearing PvP Suit, growth pets are automatically unsummoned.");
        World.SystemLine(text, ItemLine);
        World.Warn(text);
    }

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

    /// <summary>Those that never come back leave by this.</summary>
    void Release(CosInfo pet)
    {
        switch (pet.Kind)
        {
            case CosKind.Horse:
                World.Send(CosProtocol.Terminate(pet.UniqueId));
                break;
            case CosKind.Mercenary:
                World.Send(CosProtocol.MercenaryLeave());
                break;
            case CosKind.Transport:
                World.AskNumbered(ReleaseBox, World.Text("UIIT_MSG_COS_CLEAN_CONFIRM2", "Will you destroy the selected transport?")!, yes =>
                {
                    if (yes && IsMine(pet.UniqueId))
                        World.Send(CosProtocol.Terminate(pet.UniqueId));
                });
                break;
        }
    }

    void AskName(CosInfo pet) => World.AskText(World.Text("UIIT_STT_COSPET_MAKENAME", "Name your pet.")!, "", CosProtocol.LongestName, numeric: false, typed =>
    {
        if (typed?.Trim() is not { } name)
            return;
        if (!CosProtocol.IsValidName(name))
        {
            World.ServerMessage(ServerMessages.Cos, NameRefused);
            return;
        }
        World.Ask($"{World.Text("UIIT_MSG_COSPET_CHOOSE_NAME", "Confirm pet's name?")}\n{name}", yes =>
        {
            if (yes && IsMine(pet.UniqueId))
                World.Send(CosProtocol.Rename(pet.UniqueId, name));
        });
    });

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
