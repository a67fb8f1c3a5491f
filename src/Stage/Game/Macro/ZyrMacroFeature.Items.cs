/*
 * Uses up bag items for the player: potions and pills for him and his pets, and the loot of a full
 * pet bag. CheckPotions takes a snapshot of the bag and the vitals, has MacroPotionChecks fill a
 * list of uses and sends them in turn through SendUse. SendUse notes what went out in itemHold,
 * which ItemCooling asks before the next use. The bag list is shared scratch, renewed by several
 * methods. AttachItems must run before the first potion check, since it sets the delegate that is
 * handed to the rules.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game.Macro;

// Potions, ammunition, and what has to be done with items between fights.
public sealed partial class ZyrMacroFeature
{
    /// <summary>
    /// The first two only size their lists in advance, and the lists may grow past them. MostPets
    /// is also the count at which OnVitals empties petAbnormal.
    /// </summary>
    const int MostBagItems = 96, MostUses = 8, MostPets = 16;

    // Refusals of an item that was used too early.
    const ushort NotYet = 0x18BF, StillCooling = 0x185B;

    /// <summary>Seconds between two lines in the log about the same abnormal states.</summary>
    const float UniversalLogEvery = 60;
    const float NotDue = -1;

    // Those that a universal pill cures, from the lowest bit.
    static readonly string[] universalNames = ["Freezing", "Frostbite", "ElectricShock", "Burn", "Poisoning", "Zombie"];

    /// <summary>
    /// Filled slots in slot order, only as fresh as the last FillBag. A use that is sent does not
    /// lower the counts in here.
    /// </summary>
    readonly List<MacroBagItem> bag = new(MostBagItems);
    readonly List<MacroPotionUse> uses = new(MostUses);
    /// <summary>
    /// Abnormal states by the unique id of the pet, as last reported. A pet without an entry counts
    /// as having none.
    /// </summary>
    readonly Dictionary<uint, uint> petAbnormal = new(MostPets);
    readonly HashSet<int> saidEmpty = [];
    readonly MacroItemHold itemHold = new();
    Func<RefObject, bool> itemCooling = null!;
    Func<uint, bool> inBag = null!;
    float potionAt, universalLogAt = LongAgo, ammoMoveAt = LongAgo, actionsAt, petAt;
    /// <summary>
    /// States at the last logged pill. All bits set stands for nothing logged yet.
    /// </summary>
    uint universalBits = uint.MaxValue;
    /// <summary>
    /// drinkSaid limits the potion log to the first use after a reset. petMoving stays true from a
    /// full pet bag until MovePetItem finds nothing more it can move.
    /// </summary>
    bool drinkSaid, petMoving;

    /// <summary>
    /// ResetItems puts a new object here, so a reference kept from before no longer reaches the
    /// settings in use.
    /// </summary>
    public MacroPotionSettings Potion { get; private set; } = new();
    bool AllPotions => BrenxSwitches.AutoPotionExtension(World.ClientSettings);

    void AttachItems()
    {
        (itemCooling, inBag) = (ItemCooling, InBag);
        Observe(CombatProtocol.Vitals, OnVitals);
        Observe(InventoryProtocol.UseResponse, OnUseAnswered);
    }

    void ResetItems()
    {
        Potion = new();
        (potionSaid, drinkSaid, universalBits, universalLogAt) = (false, false, uint.MaxValue, LongAgo);
        saidEmpty.Clear();
        petAbnormal.Clear();
        itemHold.Clear();
    }

    /// <summary>Looks into the bag anew.</summary>
    void FillBag()
    {
        // Cleared before the inventory is looked at, so without an inventory the bag is empty and
        // searches give -1.
        bag.Clear();
        if (World.Inventory is not { } inventory)
            return;
        for (int slot = InventoryProtocol.FirstBagSlot; slot < inventory.BagEnd; slot++)
            if (inventory.Get(slot) is { Ref: { } row } item)
                bag.Add(new((byte)slot, row, item.Stack));
    }

    bool InBag(uint refItem)
    {
        // Renews the shared list. Calling this from within a loop over bag would make that loop
        // throw.
        FillBag();
        return MacroPotionChecks.FirstSlotOf(bag, refItem) >= 0;
    }

    /// <summary>The first item of a kind, or -1.</summary>
    int FirstInBag(Func<TypeId, bool> kind)
    {
        FillBag();
        foreach (var item in bag)
            if (item.Count > 0 && kind(item.Ref!.Type))
                return item.Slot;
        return -1;
    }

    /// <summary>
    /// Adds up stacks without a FillBag of its own, so the caller decides how fresh the answer is.
    /// Stacks of 50 and 20 give 70.
    /// </summary>
    int CountInBag(Func<TypeId, bool> kind)
    {
        var count = 0;
        foreach (var item in bag)
            if (kind(item.Ref!.Type))
                count += item.Count;
        return count;
    }

    void CheckPotions()
    {
        if (!UsesIzyrPotion || Now - potionAt < MacroPotion.TickSeconds)
            return;
        // Set before the remaining checks, so even a look that does nothing uses up the interval.
        potionAt = Now;
        if (!Potion.Active || World.Me == null)
            return;
        FillBag();
        // The rows are refreshed from the new bag first. Only then can SayEmptyRows tell which
        // stayed empty, and Tick choose from current rows.
        MacroPotionChecks.Refresh(Potion, bag, MyLevel, AllPotions);
        SayEmptyRows();
        var state = PotionState();
        uses.Clear();
        MacroPotionChecks.Tick(Potion, state, bag, itemCooling, uses, AllPotions);
        foreach (var use in uses)
        {
            // Logged before sending, so the count in the line is the one before this use.
            if (MacroPotion.Rows[use.Row].Kind == MacroPotionKind.Universal)
                LogUniversal(state, use);
            var type = new TypeId(use.TypeId);
            // A CosUid other than 0 names the pet that gets the item; with 0 the player uses it
            // himself.
            var drunk = SendUse(use.CosUid != 0 ? CosProtocol.UseItemOn(use.Slot, type, use.CosUid) : InventoryProtocol.Use(use.Slot, type), use.Slot);
            if (!drinkSaid)
                Log.Info($"[ZyrMobile] macro: auto-potion {(drunk ? "used" : "held back")} {MacroPotion.Rows[use.Row].Name} (slot {use.Slot}, hp {state.Hp}/{state.MaxHp}, mp {state.Mp}/{state.MaxMp})");
            drinkSaid = true;
            // Once one use is held back the rest are dropped. The next tick judges them anew
            // instead of sending them late.
            if (!drunk)
                return;
        }
    }

    MacroPotionState PotionState()
    {
        World.MyVitals(out var hp, out var maxHp, out var mp, out var maxMp);
        return new(Alive, hp, maxHp, mp, maxMp, World.Buffs?.StatesOf(World.Me?.UniqueId ?? 0) ?? 0,
            PotionPet(FirstPet(CosKind.AttackPet)), PotionPet(FirstPet(CosKind.Transport) ?? FirstPet(CosKind.Horse)));
    }

    /// <summary>
    /// The pattern catches both no pet and a dead one, and gives the default state. The last value
    /// tells whether the pet is in sight.
    /// </summary>
    MacroPotionPet PotionPet(CosInfo? pet) => pet is not { Dead: false } ? default
        : new(true, pet.UniqueId, pet.Hp, pet.Ref?.MaxHp ?? 0, pet.Hgp, petAbnormal.GetValueOrDefault(pet.UniqueId), World.Find(pet.UniqueId) != null);

    CosInfo? FirstPet(CosKind kind)
    {
        // Without pets the count is null, the comparison is false and the loop is skipped.
        var all = pets?.Invoke()?.Roster.All;
        for (var i = 0; i < all?.Count; i++)
            if (all[i].Kind == kind)
                return all[i];
        return null;
    }

    void OnVitals(Packet packet)
    {
        // Keeps states of the player's own pets only; his own come from World.Buffs in
        // PotionState.
        if (pets?.Invoke() is not { Roster.Count: > 0 } mine || CombatProtocol.ReadVitals(packet) is not { Abnormal: { } states } vitals || !mine.IsMine(vitals.UniqueId))
            return;
        // Whoever calls many pets in a night leaves their states behind.
        if (petAbnormal.Count >= MostPets && !petAbnormal.ContainsKey(vitals.UniqueId))
            petAbnormal.Clear();
        petAbnormal[vitals.UniqueId] = states;
    }

    void LogUniversal(in MacroPotionState state, in MacroPotionUse use)
    {
        // Silent while the same states last, until UniversalLogEvery has passed; changed states
        // are logged at once.
        if (state.Abnormal == universalBits && Now - universalLogAt < UniversalLogEvery)
            return;
        (universalBits, universalLogAt) = (state.Abnormal, Now);
        // Copied because a lambda cannot capture an in parameter.
        var (slot, states) = (use.Slot, state.Abnormal);
        var item = bag.Find(each => each.Slot == slot);
        // Each name belongs to the bit of its index: states 0x5 has bits 0 and 2 and gives
        // "Freezing|ElectricShock".
        Log.Info($"[ZyrMobile] macro: Universal Pill for abnormal 0x{states:X8} ({string.Join("|", universalNames.Where((_, bit) => (states >> bit & 1) != 0))}), "
            + $"hp {state.Hp}/{state.MaxHp}, mp {state.Mp}/{state.MaxMp}, item {item.Ref?.Id} slot {slot}, {item.Count} left");
    }

    /// <summary>Tells the log once why a row stays empty that the bot was to fill.</summary>
    void SayEmptyRows()
    {
        if (!Potion.AutoDetect)
            return;
        for (var i = 0; i < MacroPotion.RowCount; i++)
            if (Potion.Rows[i] is { Enabled: true, RefObjId: 0 } && saidEmpty.Add(i))
            {
                var info = MacroPotion.Rows[i];
                // Split by whether the level allows the item. A side with no items yields an empty
                // sequence, so its count is 0.
                var fitting = bag.Where(item => info.Accepts(item.Ref!.Type)).ToLookup(item => MacroPotionChecks.LevelAllows(item.Ref!, MyLevel));
                Log.Info($"[ZyrMobile] macro: auto-detect left {info.Name} empty — {fitting[true].Count()} item(s) in the bag fit it, {fitting[false].Count()} above level {MyLevel}");
            }
    }

    bool ItemCooling(RefObject? item)
    {
        const float second = 1000;

        if (item == null)
            return false;
        var key = ItemReuseDelays.KeyOf(item);
        // The time left comes in milliseconds and itemHold takes seconds: 1500 becomes 1.5.
        return itemHold.Holding(key, World.ReuseDelays.LeftMs(key, Clock.Real) / second, Now);
    }

    bool SendUse(Packet request, byte slot)
    {
        // Nothing is noted for a request that did not go out, so the item is not held for it.
        if (!World.TrySend(request))
            return false;
        if (World.Inventory?.Get(slot)?.Ref is { } item)
            itemHold.Sent(ItemReuseDelays.KeyOf(item), Now);
        return true;
    }

    void OnUseAnswered(Packet packet)
    {
        // Other errors leave the hold alone. The refusal is passed on with its time only, without
        // an item.
        if (packet.RemainingRead() >= 3 && InventoryProtocol.ReadUse(packet) is { Success: false, ErrorCode: NotYet or StillCooling })
            itemHold.Refused(Now);
    }

    bool UseBagItem(int slot)
    {
        if (World.Inventory?.Get(slot)?.Ref is not { } item || ItemCooling(item))
            return false;
        // A dead player may use nothing but a resurrection scroll.
        return (Alive || MacroHunt.IsResurrectionScroll(item.Type)) && SendUse(InventoryProtocol.Use((byte)slot, item.Type), (byte)slot);
    }

    bool AmmoMissing() => MacroAmmo.Missing(TypeIn(WeaponSetRules.WeaponSlot), TypeIn(WeaponSetRules.SecondSlot), World.Inventory?.Get(WeaponSetRules.SecondSlot)?.Stack ?? 0);

    /// <summary>A pet has picked something up: when its bag is full, the player takes what it has.</summary>
    void OnPetCommand(Packet packet)
    {
        if (!HuntOn || !huntActive.PetToBag || petMoving || packet.RemainingRead() <= 1 || CosProtocol.ReadCommandResult(packet).Command != CosProtocol.PickupCommand
            || FirstPet(CosKind.PickPet) is not { InventorySize: > 0 } pet || World.Inventory?.FirstFreeBagSlot == null)
            return;
        // One free slot in the pet's bag is enough to leave it alone. For a full one petAt is set
        // back by a whole interval, so the first move need not wait.
        for (byte slot = 0; slot < pet.InventorySize; slot++)
            if (!pet.Items.ContainsKey(slot))
                return;
        (petMoving, petAt) = (true, Now - MacroHunt.PetMoveEvery);
    }

    void MovePetItem()
    {
        // Moves one item per call, from the last slot down. When the hunt is off, the pet is gone,
        // its bag is empty or the player's is full, the moving ends.
        petAt = Now;
        if (HuntOn && FirstPet(CosKind.PickPet) is { } pet && World.Inventory?.FirstFreeBagSlot is { } free)
            for (var slot = pet.InventorySize - 1; slot >= 0; slot--)
                if (pet.Items.ContainsKey((byte)slot))
                {
                    World.Send(CosProtocol.CosToBag(pet.UniqueId, (byte)slot, free));
                    return;
                }
        petMoving = false;
    }
}
