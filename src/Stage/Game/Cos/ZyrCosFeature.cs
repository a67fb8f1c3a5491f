using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

/// <summary>The player's pets and vehicles: what the server tells of them, and who rides what.</summary>
public sealed partial class ZyrCosFeature : WorldFeature
{
    public CosRoster Roster => World.Models.Pets;

    /// <summary>Tells all about the selected one; null without an interface.</summary>
    public ZyrCosWindow? Window { get; private set; }

    public CosInfo? Selected => Roster.Selected;

    /// <summary>The cart that carries his trade goods.</summary>
    public CosInfo? Transport => Roster.First(CosKind.Transport);

    public bool IsMine(uint uid) => Find(uid) != null;

    /// <summary>A pet or vehicle of the player.</summary>
    public CosInfo? Find(uint uid) => Roster.Get(uid);

    /// <summary>Closes the pet's window; false when it wasn't open.</summary>
    public bool EscClose() => Window?.CloseIfOpen() ?? false;

    /// <summary>Shows what the transport carries, if there is one.</summary>
    /// <param name="beside">The store that sells to it.</param>
    public void ShowTransport(UiRect? beside)
    {
        if (Transport is not { } cart)
            return;
        Roster.Select(cart.UniqueId);
        Window?.OpenBeside(beside);
    }

    public override void Tick(float deltaTime)
    {
        if (Clock.Frame > replacement.Frame)
            replacement.Since = Math.Min(replacement.Since, Clock.UnscaledTime);
        for (var i = 0; i < Roster.Count; i++)
        {
            var pet = Roster.All[i];
            if (CosProtocol.TickHgp(pet, deltaTime, World.Data, out var hungryNow))
                Roster.NotifyChanged();
            if (hungryNow)
                World.SystemLine(World.Text(CosProtocol.HungryKey, CosProtocol.HungryText), SystemLineKind.Plain);
            if (pet.RememberedTarget != 0)
                ForgetTarget(pet);
        }
        SendPickers();
        TickTimes();
        TickHud();
    }

    protected override void Attached()
    {
        Keep(World.OnEscape(EscapeOrder.Pets, EscClose));
        On(CosProtocol.Information, Replacing(OnInformation));
        On(CosProtocol.Update, Replacing(OnUpdate));
        On(CosProtocol.CommandResponse, OnCommandAnswered);
        On(CosProtocol.TerminateResponse, OnAnswered);
        On(CosProtocol.UnsummonResponse, OnAnswered);
        On(CosProtocol.RenameResponse, OnAnswered);
        On(CosProtocol.SettingsResponse, OnSettings);
        On(CosProtocol.TooFar, packet =>
        {
            if (CosProtocol.TryReadTooFar(packet, out var kind))
                World.Notice(CosProtocol.TooFarText(kind, key => World.Data?.Names?.Get(key)));
        });
        Observe(CombatProtocol.Vitals, OnVitals);
        Observe(PkRules.State, OnState);
        Listen(() => World.BagMoveAnswered += OnItemsMoved, () => World.BagMoveAnswered -= OnItemsMoved);
        Listen(() => World.MyCastKept += OnMyCastKept, () => World.MyCastKept -= OnMyCastKept);
        PetAttackTest ??= World.PetAttackTest;
        Listen(() => World.ItemClaimedByPetSource = ItemClaimed, () => World.ItemClaimedByPetSource = null);
        if (World.MainPopup is { } bag)
        {
            Listen(() => bag.PuttingOn = item => OnEquipmentDrop(item, bag.MyGender?.Invoke() ?? -1), () => bag.PuttingOn = null);
            Listen(() => bag.UseOnCos = UseItemOnSelected, () => bag.UseOnCos = null);
        }
        AttachRides();
        Window = MakeWindow();
        AttachPicks();
        AttachJobs();
        AttachHud();
        AttachKeys();
    }

    protected override void Detached()
    {
        DetachRides();
        ClearPicks();
        timedJobs.Clear();
        DetachHud();
        DisposeWindow();
        PetAttackTest = null;
        Roster.Clear();
    }

    /// <summary>Of a known one only the looks are new.</summary>
    void OnInformation(Packet packet)
    {
        if (World.Data is not { } data)
            return;
        var told = CosProtocol.ReadInfo(packet, data);
        if (Roster.Get(told.UniqueId) is { } known)
        {
            (known.RefObjId, known.Ref) = (told.RefObjId, told.Ref);
            CosProtocol.Compute(known, data);
            Measure(known);
            Roster.Select(known.UniqueId);
            Roster.NotifyChanged();
        }
        else if (Roster.Add(told))
            LinkScroll(told);
        else
            throw new FormatException($"more than {CosRoster.Most} COS at once");
        if (World.Find(told.UniqueId) is { } body)
            (body.Hp, body.ServerHpAt) = (told.Hp, Clock.Time);
    }

    /// <summary>The scroll that called a pet shows it from now on.</summary>
    void LinkScroll(CosInfo pet)
    {
        if (!pet.HasSummonSlot || World.Inventory is not { } bag || bag.Get(pet.SummonSlot) is not { } scroll)
            return;
        // One that was out before may have had the same number.
        bag.FindCosScroll(pet.UniqueId)?.CosUid = 0;
        scroll.CosUid = pet.UniqueId;
        if ((scroll.CosRefObjId, scroll.CosName) == (pet.RefObjId, pet.Name))
            return;
        (scroll.CosRefObjId, scroll.CosName) = (pet.RefObjId, pet.Name);
        bag.NotifyChanged();
    }

    void OnUpdate(Packet packet)
    {
        if (World.Data is not { } data || CosProtocol.ReadUpdate(packet, data) is not { Understood: true } update || Roster.Get(update.UniqueId) is not { } pet)
            return;
        if (update is { Type: CosChange.Exp, ExpChange: not 0 })
            TellExp(update.ExpChange);
        if (update.Type == CosChange.Gone)
        {
            ForgetPicker(pet.UniqueId);
            timedJobs.Remove(pet.UniqueId);
            if (RidingUid == pet.UniqueId)
                SetRide(World.Me?.UniqueId ?? 0, 0);
        }
        Roster.Apply(update, data);
        if (update.Type == CosChange.Reference)
            Measure(pet);
        if (update.Type == CosChange.Name)
        {
            World.Inventory?.FindCosScroll(pet.UniqueId)?.CosName = pet.Name;
            World.CosRenamed(pet.UniqueId, pet.Name);
        }
        if (update is { Type: CosChange.Exp, ExpChange: > 0 })
            World.PetExpGained?.Invoke(pet.UniqueId, update.ExpChange, update.SourceUid, pet.Level);
    }

    /// <summary>One that grows has more health: as a target it would seem unhurt while it dies.</summary>
    void Measure(CosInfo pet)
    {
        if (pet.Ref is { } row && World.Find(pet.UniqueId) is { } body)
            (body.Level, body.MaxHp, body.Hp) = (row.Level, row.MaxHp, pet.Hp);
    }

    void OnItemsMoved(ItemAction answer)
    {
        if (!answer.Success || Roster.Get(answer.CosUid) is not { } pet)
            return;
        var fetched = answer.Op == InventoryProtocol.OpPetPickUp;
        if (fetched || answer.Op == InventoryProtocol.OpPickUpFor)
            picker.Answer(pet.UniqueId, success: true, 0, 0);
        var stackBefore = fetched && pet.Items.GetValueOrDefault(answer.To) is { Ref.Type.IsEtc: true } held ? held.Stack : 0;
        if (!Roster.Apply(answer, World.Inventory, (tab, place) => World.NpcWindow?.Good(tab, place)))
            return;
        if (fetched && ExpMessages.Pickup(answer.Item, stackBefore, row => World.Data?.DisplayName(row), key => World.Text(key, "")) is { } line)
            World.SystemLine(line.Text, line.Type);
        if (answer.Op is InventoryProtocol.OpPetGives or InventoryProtocol.OpPetTakes)
            World.Inventory?.NotifyChanged();
    }

    void OnVitals(Packet packet)
    {
        if (Roster.Count > 0 && CombatProtocol.ReadVitals(packet) is var vitals && Roster.Get(vitals.UniqueId) is { } pet && CosProtocol.ApplyVitals(pet, vitals, World.Data))
            Roster.NotifyChanged();
    }

    void OnState(Packet packet)
    {
        if (Roster.Count == 0 || CombatProtocol.ReadState(packet) is var state && Roster.Get(state.UniqueId) is not { } pet || state is { IsDeath: false, IsAlive: false })
            return;
        pet.Dead = state.IsDeath;
        if (state.IsDeath)
            pet.Hp = 0;
        Roster.NotifyChanged();
    }
}
