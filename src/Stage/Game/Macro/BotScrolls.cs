namespace ZyrMobile.Stage.Game.Macro;

/// <summary>Scrolls whose effects are kept up, whether or not the bot fights.</summary>
sealed class BotScrolls : BotPart, IMacroScrollHost
{
    const int MostUses = 4;

    readonly BotBag bag;
    readonly ScrollWorld sight;
    readonly MacroScrollTimers timers = new();
    readonly List<MacroScrollUse> uses = new(MostUses);
    bool isSaid;

    public BotScrolls(BotContext bot, BotBag bag) : base(bot) => (this.bag, sight) = (bag, new(bot, bag, this));

    public MacroScrollSettings Scrolls { get; } = new();
    public MacroItemBuffs ItemBuffs { get; } = new();
    public bool IsOn => World.ServerConfig?.EnableMacroAutoScroll != false;

    /// <summary>The bot has taken him to a new place, and he hasn't walked since.</summary>
    public bool WasBrought { get; set; }

    public void Load(string json)
    {
        for (var i = 0; i < MacroAutoScroll.SlotCount; i++)
            timers.Stop(i);
        var count = Scrolls.Load(json, IsOn, (place, refItem) => Put(place, FirstStack(refItem)));
        if (count > 0)
            Log.Info($"[ZyrMobile] macro: auto-scroll loaded {count} slot(s): {Scrolls.ToJson()}");
    }

    public ZyrItem? FirstStack(uint refObjId) => World.Inventory?.Get(FirstSlot(refObjId));
    public string? NameOf(RefObject item) => item.NameStrId.Length > 0 ? World.Text(item.NameStrId) : null;

    public bool Put(int index, ZyrItem? item)
    {
        if ((uint)index >= MacroAutoScroll.SlotCount)
            return false;
        var result = MacroAutoScroll.CanPut(IsOn, item?.Ref);
        if (result == MacroAutoScroll.PutResult.NotSupported)
            World.SystemLine(MacroAutoScroll.NotSupported, MacroAutoScroll.NotSupportedArgb);
        if (result != MacroAutoScroll.PutResult.Put)
            return false;
        Scrolls.Slots[index] = item!.RefItemId;
        WasBrought = false;
        timers.Start(index, Now);
        return true;
    }

    public void Clear(int index)
    {
        if ((uint)index >= MacroAutoScroll.SlotCount)
            return;
        Scrolls.Slots[index] = 0;
        timers.Stop(index);
    }

    public void Tick()
    {
        // Death takes the effects away, and the dead read nothing. Whom the bot has brought to town may be asleep until he walks.
        if (!IsOn || World.Me == null || !Bot.Alive || WasBrought && World.InTown)
            return;
        uses.Clear();
        timers.Tick(Now, Scrolls, sight, uses);
        foreach (var use in uses)
        {
            var sent = bag.Send(InventoryProtocol.Use(use.Slot, new(use.TypeId)), use.Slot);
            if (!isSaid)
                Log.Info($"[ZyrMobile] macro: auto-scroll {(sent ? "used" : "held back")} {use.RefObjId} (slot {use.Index + 1}, bag slot {use.Slot})");
            isSaid = true;
        }
    }

    public void OnWalk() => WasBrought = false;
    public override void Arrive() => WasBrought = true;

    public override void LogOut()
    {
        Scrolls.Clear();
        timers.Reset();
        ItemBuffs.Clear();
        isSaid = WasBrought = false;
    }

    /// <summary>Where the first stack of an item lies, or -1.</summary>
    int FirstSlot(uint refItem)
    {
        for (int slot = InventoryProtocol.FirstBagSlot; refItem != 0 && slot < World.Inventory?.BagEnd; slot++)
            if (World.Inventory.Get(slot) is { Stack: > 0 } item && item.RefItemId == refItem)
                return slot;
        return -1;
    }

    sealed class ScrollWorld(BotContext bot, BotBag bag, BotScrolls scrolls) : IMacroScrollWorld
    {
        const int MostBuffs = 64;

        readonly List<SkillInfo> buffs = new(MostBuffs);

        public MacroItemBuffs ItemBuffs => scrolls.ItemBuffs;

        public IReadOnlyList<SkillInfo> MyBuffs
        {
            get
            {
                buffs.Clear();
                bot.World.Buffs?.MacroBuffsOf(bot.World.Me?.UniqueId ?? 0, buffs, MostBuffs);
                return buffs;
            }
        }

        public int FirstSlot(uint refObjId) => scrolls.FirstSlot(refObjId);
        public RefObject? Item(uint refObjId) => bot.World.Data?.Items?.Get(refObjId);
        public SkillInfo? SkillByCode(string? code) => bot.World.Data?.Skills?.Find(code);
        public bool SkillCooling(SkillInfo skill) => !bot.World.SkillReady(skill);
        public bool ItemCooling(RefObject item) => bag.IsCooling(item);
    }
}
