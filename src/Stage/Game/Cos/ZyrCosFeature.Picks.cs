using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Gathering pets fetch what lies around. The game says what they go for, the server sends them.
public sealed partial class ZyrCosFeature
{
    readonly PetPicker picker = new();

    /// <summary>Where gathering pets were when they were last in view.</summary>
    readonly Dictionary<uint, Vector3> lastSeen = [];

    /// <summary>Drops that can't be taken yet, because whoever left them still falls.</summary>
    readonly Dictionary<uint, ZyrDropItem> held = [];
    Func<uint, bool>? isHeld;
    Func<uint, uint, BrenxPetFilter.Verdict>? judge;

    /// <summary>A pet is on its way to this drop.</summary>
    public bool ItemClaimed(uint itemUid) => picker.Peek(itemUid, out _, out var claimed) && claimed;

    /// <summary>Lets all gathering pets begin anew, because what they may take has changed.</summary>
    public void FreePickPets()
    {
        foreach (var pet in Roster.All)
            if (pet.Kind == CosKind.PickPet)
                picker.ForgetPet(pet.UniqueId);
    }

    void AttachPicks()
    {
        Listen(() => World.Spawned += OnDrop, () => World.Spawned -= OnDrop);
        Listen(() => World.Despawned += OnDropGone, () => World.Despawned -= OnDropGone);
        Listen(() => World.TeleportStarted += ClearPicks, () => World.TeleportStarted -= ClearPicks);
        Observe(ActionProtocol.DropReleased, packet =>
        {
            if (packet.RemainingRead() >= sizeof(uint) && World.Find(packet.ReadUInt32()) is { Kind: SpawnKind.Item } drop)
                Track(drop, ownerJid: 0);
        });
    }

    void ClearPicks()
    {
        picker.Clear();
        lastSeen.Clear();
        held.Clear();
    }

    void OnDrop(ZyrEntity entity)
    {
        if (entity.Kind != SpawnKind.Item)
            return;
        Track(entity, entity.OwnerJid);
        if (PetPicker.SourceClears(entity.SpawnSource) is not 0 and var bits)
            picker.Unmark(entity.UniqueId, bits);
    }

    void Track(ZyrEntity drop, uint ownerJid)
    {
        var type = World.Data?.GetObject(drop.RefObjId)?.Type ?? default;
        if (picker.Add(drop.UniqueId, type, ownerJid, drop.Position, World.Me?.AccountJid ?? 0, World.PartySharesItems, World.IsPartyMemberJid, drop.RefObjId)
            && drop.Owner.Get<ZyrDropItem>() is { HiddenByDropper: true } hidden)
            held[drop.UniqueId] = hidden;
    }

    void OnDropGone(uint uid)
    {
        picker.Remove(uid);
        held.Remove(uid);
    }

    bool IsHeld(uint uid)
    {
        if (!held.TryGetValue(uid, out var drop))
            return false;
        if (drop.Lives() && drop.HiddenByDropper)
            return true;
        held.Remove(uid);
        return false;
    }

    void SendPickers()
    {
        if (Roster.Count == 0 || picker.Count == 0)
            return;
        picker.Now = Clock.Real;
        // A filter takes the place of what each pet was told.
        if (World.PetFilter?[BrenxPetFilter.Grab] == false)
            return;
        for (var i = 0; i < Roster.Count; i++)
            if (Roster.All[i] is { Kind: CosKind.PickPet, HasSettings: true } pet && (World.PetFilter != null || ((PetPickup)pet.Settings & PetPickup.On) != 0))
                SendPicker(pet);
    }

    void SendPicker(CosInfo pet)
    {
        var body = World.Find(pet.UniqueId);
        if (body != null)
        {
            if (picker.Stuck(pet.UniqueId, body.Position, body.Picking))
            {
                World.Send(CosProtocol.Follow(pet.UniqueId));
                return;
            }
            if (body.Picking)
                return;
            lastSeen[pet.UniqueId] = body.Position;
        }
        if (lastSeen.TryGetValue(pet.UniqueId, out var place) && !picker.Holding(pet.UniqueId, body is { IsMoving: true })
            && Choose(pet, place, World.Player is { Dead: true }, out var item))
            World.Send(CosProtocol.Pickup(pet.UniqueId, item));
    }

    bool Choose(CosInfo pet, Vector3 place, bool ownerDead, out uint item) => World.PetFilter is { } filter
        ? picker.TryPickBrenx(pet.UniqueId, place, ownerDead, filter[BrenxPetFilter.OthersItems], judge ??= Judge, out item, isHeld ??= IsHeld)
        : picker.TryPick(pet.UniqueId, (PetPickup)pet.Settings, place, ownerDead, out item, isHeld ??= IsHeld);

    BrenxPetFilter.Verdict Judge(uint uid, uint refId)
    {
        if (World.PetFilter is not { } filter || World.Find(uid) is not { Kind: SpawnKind.Item } drop
            || (World.Data?.GetObject(drop.RefObjId) ?? World.Data?.GetObject(refId)) is not { } row)
            return BrenxPetFilter.Verdict.Unknown;
        return filter.Judge(BrenxPetFilter.Item.Of(row, row.Item), World.PetFilterMaxDegree);
    }

    /// <summary>It won't answer any more: what it went for is free for another.</summary>
    void ForgetPicker(uint uid)
    {
        picker.ForgetPet(uid);
        picker.ReleaseClaims();
        lastSeen.Remove(uid);
    }

    void OnPickAnswered(CosCommandResult answer)
    {
        if (answer.Command == CosProtocol.PickupCommand)
            picker.Answer(answer.CosUid, answer.Success, answer.ErrorCode, answer.ItemUid);
    }

    /// <summary>One that was told to gather again begins anew.</summary>
    void OnPickupSet(CosInfo pet, CosSettingsResult answer)
    {
        if (answer.Type == CosProtocol.PickupSetting && ((PetPickup)answer.Value & ~(PetPickup)pet.Settings & PetPickup.On) != 0)
        {
            picker.ForgetPet(pet.UniqueId);
            picker.ReleaseClaims();
        }
    }
}
