/*
 * Keeps scroll effects going by reading scrolls from the bag when their timers ask for it. Each
 * place in Scrolls holds an item id, with 0 for empty, and has a timer of the same index;
 * PutScroll and ClearScroll change both together. TickScrolls lets the timers fill scrollUses,
 * with ScrollWorld answering for buffs, bag and cooldowns, and sends the result through SendUse.
 * ScrollHost offers the same settings and methods through IMacroScrollHost.
 */
namespace ZyrMobile.Stage.Game.Macro;

// Scrolls whose effects are kept up, whether or not the bot fights.
public sealed partial class ZyrMacroFeature
{
    const int MostScrollUses = 4;

    readonly MacroScrollTimers scrollTimers = new();
    readonly List<MacroScrollUse> scrollUses = new(MostScrollUses);
    ScrollWorld? scrollWorld;
    bool scrollSaid;

    public MacroScrollSettings Scrolls { get; } = new();
    public MacroItemBuffs ItemBuffs { get; } = new();

    void ApplyScrolls()
    {
        // Timers of the former settings stop first; each scroll that is loaded starts its own
        // again through PutScroll.
        for (var i = 0; i < MacroAutoScroll.SlotCount; i++)
            scrollTimers.Stop(i);
        var count = Scrolls.Load(store.Get(MacroConfigType.AutoScroll), ScrollOn, (place, refItem) => PutScroll(place, FirstScrollStack(refItem)));
        if (count > 0)
            Log.Info($"[ZyrMobile] macro: auto-scroll loaded {count} slot(s): {Scrolls.ToJson()}");
    }

    void ResetScrolls()
    {
        Scrolls.Clear();
        scrollTimers.Reset();
        ItemBuffs.Clear();
        scrollSaid = false;
    }

    /// <summary>
    /// No JSON means there is nothing to save, which counts as success.
    /// </summary>
    bool SaveScrolls() => MacroAutoScroll.SaveJson(Switches is { EnableMacroAutoScroll: true }, Scrolls) is not { } json || Save(MacroConfigType.AutoScroll, json);

    bool PutScroll(int place, ZyrItem? item)
    {
        // The cast turns a negative place into a huge number, -1 into 4294967295, so one
        // comparison refuses both ends.
        if ((uint)place >= MacroAutoScroll.SlotCount)
            return false;
        var result = MacroAutoScroll.CanPut(ScrollOn, item?.Ref);
        // Only this refusal is told to the player; others just return false.
        if (result == MacroAutoScroll.PutResult.NotSupported)
            World.SystemLine(MacroAutoScroll.NotSupported, MacroAutoScroll.NotSupportedArgb);
        if (result != MacroAutoScroll.PutResult.Put)
            return false;
        Scrolls.Slots[place] = item!.RefItemId;
        scrollTimers.Start(place, Now);
        return true;
    }

    void ClearScroll(int place)
    {
        if ((uint)place >= MacroAutoScroll.SlotCount)
            return;
        Scrolls.Slots[place] = 0;
        scrollTimers.Stop(place);
    }

    /// <summary>Where the first stack of an item lies, or -1.</summary>
    int FirstScrollSlot(uint refItem)
    {
        // An id of 0 skips the loop. Without an inventory the comparison with null is false, so
        // the result is -1 as well.
        for (int slot = InventoryProtocol.FirstBagSlot; refItem != 0 && slot < World.Inventory?.BagEnd; slot++)
            if (World.Inventory.Get(slot) is { Stack: > 0 } item && item.RefItemId == refItem)
                return slot;
        return -1;
    }

    ZyrItem? FirstScrollStack(uint refItem) => World.Inventory?.Get(FirstScrollSlot(refItem));

    void TickScrolls()
    {
        // Death takes the effects away, and the dead read nothing.
        if (!ScrollOn || World.Me == null || !Alive)
            return;
        scrollUses.Clear();
        // Works on the list cleared just above; a use left in it would be sent again.
        scrollTimers.Tick(Now, Scrolls, scrollWorld ??= new(this), scrollUses);
        // Unlike with potions, a scroll that is held back does not stop those after it.
        foreach (var use in scrollUses)
        {
            var sent = SendUse(InventoryProtocol.Use(use.Slot, new(use.TypeId)), use.Slot);
            // Only the first use after a reset is logged. Index 0 appears as slot 1.
            if (!scrollSaid)
                Log.Info($"[ZyrMobile] macro: auto-scroll {(sent ? "used" : "held back")} {use.RefObjId} (slot {use.Index + 1}, bag slot {use.Slot})");
            scrollSaid = true;
        }
    }

    sealed class ScrollWorld(ZyrMacroFeature bot) : IMacroScrollWorld
    {
        const int MostBuffs = 64;

        /// <summary>
        /// Filled anew by each read of MyBuffs, so a list handed out earlier changes with it.
        /// </summary>
        readonly List<SkillInfo> buffs = new(MostBuffs);

        public MacroItemBuffs ItemBuffs => bot.ItemBuffs;

        public IReadOnlyList<SkillInfo> MyBuffs
        {
            get
            {
                // Cleared first, so the list is empty when World has no buffs to give.
                buffs.Clear();
                bot.World.Buffs?.MacroBuffsOf(bot.World.Me?.UniqueId ?? 0, buffs, MostBuffs);
                return buffs;
            }
        }

        public int FirstSlot(uint refObjId) => bot.FirstScrollSlot(refObjId);
        public RefObject? Item(uint refObjId) => bot.World.Data?.Items?.Get(refObjId);
        public SkillInfo? SkillByCode(string? code) => bot.World.Data?.Skills?.Find(code);
        public bool SkillCooling(SkillInfo skill) => !bot.World.SkillReady(skill);
        public bool ItemCooling(RefObject item) => bot.ItemCooling(item);
    }

    sealed class ScrollHost(ZyrMacroFeature bot) : IMacroScrollHost
    {
        public MacroScrollSettings Scrolls => bot.Scrolls;
        public ZyrItem? FirstStack(uint refObjId) => bot.FirstScrollStack(refObjId);
        /// <summary>
        /// Null when the item has no name id, so the caller must be ready for a missing name.
        /// </summary>
        public string? NameOf(RefObject item) => item.NameStrId.Length > 0 ? bot.World.Text(item.NameStrId) : null;
        public bool Put(int index, ZyrItem item) => bot.PutScroll(index, item);
        public void Clear(int index) => bot.ClearScroll(index);
    }
}
