using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game.Macro;

/// <summary>Drinks for the player and his pets, whether or not the bot fights.</summary>
sealed class BotPotions(BotContext bot, BotBag bag) : BotPart(bot)
{
    const int MostUses = 8, MostPets = 16;

    /// <summary>Seconds between two lines in the log about the same abnormal states.</summary>
    const float UniversalLogEvery = 60;

    // Those that a universal pill cures, from the lowest bit.
    static readonly string[] universalNames = ["Freezing", "Frostbite", "ElectricShock", "Burn", "Poisoning", "Zombie"];

    readonly List<MacroPotionUse> uses = new(MostUses);
    readonly Dictionary<uint, uint> petAbnormal = new(MostPets);
    readonly HashSet<int> saidEmpty = [];
    float checkedAt, universalLogAt = LongAgo;
    uint universalBits = uint.MaxValue;
    bool startSaid, drinkSaid;

    public MacroPotionSettings Settings { get; private set; } = new();
    public bool AllRows => BrenxSwitches.AutoPotionExtension(World.ClientSettings);

    public void Load(string json)
    {
        Settings.Load(json, bag.Has);
        Refresh();
        if (Settings.Active)
            Start("config");
    }

    /// <summary>Takes back what was not saved.</summary>
    public void Revert(string json)
    {
        // A saved text says nothing of what was empty.
        Settings = new() { Active = Settings.Active };
        Load(json);
    }

    /// <summary>Fills the rows that it may choose for by itself.</summary>
    public void Refresh() => MacroPotionChecks.Refresh(Settings, bag.Look(), Bot.MyLevel, AllRows);

    public void Start(string why)
    {
        Settings.Active = true;
        if (startSaid)
            return;
        startSaid = true;
        var rows = MacroPotion.Rows.Zip(Settings.Rows).Where(static each => each.Second.Enabled)
            .Select(static each => $"{each.First.Name} {each.Second.Percent}% item {each.Second.RefObjId}").DefaultIfEmpty("none");
        Log.Info($"[ZyrMobile] macro: auto-potion on ({why}), auto-detect {Settings.AutoDetect}, level {Bot.MyLevel}, rows on: {string.Join(", ", rows)}");
    }

    public void Tick()
    {
        if (Now - checkedAt < MacroPotion.TickSeconds)
            return;
        checkedAt = Now;
        if (!Settings.Active || World.Me == null)
            return;
        Refresh();
        var items = bag.Look();
        SayEmptyRows(items);
        var state = State();
        uses.Clear();
        MacroPotionChecks.Tick(Settings, state, items, bag.Cools, uses, AllRows);
        foreach (var use in uses)
        {
            if (MacroPotion.Rows[use.Row].Kind == MacroPotionKind.Universal)
                LogUniversal(state, use);
            var type = new TypeId(use.TypeId);
            var drunk = bag.Send(use.CosUid != 0 ? CosProtocol.UseItemOn(use.Slot, type, use.CosUid) : InventoryProtocol.Use(use.Slot, type), use.Slot);
            if (!drinkSaid)
                Log.Info($"[ZyrMobile] macro: auto-potion {(drunk ? "used" : "held back")} {MacroPotion.Rows[use.Row].Name} (slot {use.Slot}, hp {state.Hp}/{state.MaxHp}, mp {state.Mp}/{state.MaxMp})");
            drinkSaid = true;
            if (!drunk)
                return;
        }
    }

    public void OnVitals(Packet packet)
    {
        if (Bot.Pets is not { Roster.Count: > 0 } mine || CombatProtocol.ReadVitals(packet) is not { Abnormal: { } states } vitals || !mine.IsMine(vitals.UniqueId))
            return;
        // Whoever calls many pets in a night leaves their states behind.
        if (petAbnormal.Count >= MostPets && !petAbnormal.ContainsKey(vitals.UniqueId))
            petAbnormal.Clear();
        petAbnormal[vitals.UniqueId] = states;
    }

    public override void LogOut()
    {
        Settings = new();
        (startSaid, drinkSaid, universalBits, universalLogAt) = (false, false, uint.MaxValue, LongAgo);
        saidEmpty.Clear();
        petAbnormal.Clear();
    }

    MacroPotionState State()
    {
        World.MyVitals(out var hp, out var maxHp, out var mp, out var maxMp);
        return new(Bot.Alive, hp, maxHp, mp, maxMp, World.Buffs?.StatesOf(World.Me?.UniqueId ?? 0) ?? 0,
            StateOf(Bot.FirstPet(CosKind.AttackPet)), StateOf(Bot.FirstPet(CosKind.Transport) ?? Bot.FirstPet(CosKind.Horse)));
    }

    MacroPotionPet StateOf(CosInfo? pet) => pet is not { Dead: false } ? default
        : new(true, pet.UniqueId, pet.Hp, pet.Ref?.MaxHp ?? 0, pet.Hgp, petAbnormal.GetValueOrDefault(pet.UniqueId), World.Find(pet.UniqueId) != null);

    void LogUniversal(in MacroPotionState state, in MacroPotionUse use)
    {
        if (state.Abnormal == universalBits && Now - universalLogAt < UniversalLogEvery)
            return;
        (universalBits, universalLogAt) = (state.Abnormal, Now);
        var (slot, states) = (use.Slot, state.Abnormal);
        var item = bag.Look().Find(each => each.Slot == slot);
        Log.Info($"[ZyrMobile] macro: Universal Pill for abnormal 0x{states:X8} ({string.Join("|", universalNames.Where((_, bit) => (states >> bit & 1) != 0))}), "
            + $"hp {state.Hp}/{state.MaxHp}, mp {state.Mp}/{state.MaxMp}, item {item.Ref?.Id} slot {slot}, {item.Count} left");
    }

    /// <summary>Tells the log once why a row stays empty that the bot was to fill.</summary>
    void SayEmptyRows(List<MacroBagItem> items)
    {
        if (!Settings.AutoDetect)
            return;
        for (var i = 0; i < MacroPotion.RowCount; i++)
            if (Settings.Rows[i] is { Enabled: true, RefObjId: 0 } && saidEmpty.Add(i))
            {
                var info = MacroPotion.Rows[i];
                var fitting = items.Where(item => info.Accepts(item.Ref!.Type)).ToLookup(item => MacroPotionChecks.LevelAllows(item.Ref!, Bot.MyLevel));
                Log.Info($"[ZyrMobile] macro: auto-detect left {info.Name} empty — {fitting[true].Count()} item(s) in the bag fit it, {fitting[false].Count()} above level {Bot.MyLevel}");
            }
    }
}
