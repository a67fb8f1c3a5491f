/*
 * Decides when each scroll slot of the bot should be used, and leaves the using to the caller.
 * Start makes a slot run, and Tick asks UseItem about each running slot that is due and collects
 * the answers. UseItem looks at the bag, the cooldowns and the effects already on the player
 * through IMacroScrollWorld. The arrays share one index, the slot's place in the settings.
 */
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>A scroll to use now.</summary>
/// <param name="Index">Its place in the settings.</param>
/// <param name="Slot">Its place in the bag.</param>
public readonly record struct MacroScrollUse(int Index, byte Slot, ushort TypeId, uint RefObjId);

/// <summary>What the auto scroll sees of the world.</summary>
public interface IMacroScrollWorld
{
    /// <summary>The first stack of an item in the bag, or -1.</summary>
    int FirstSlot(uint refObjId);
    RefObject? Item(uint refObjId);
    SkillInfo? SkillByCode(string? code);
    bool SkillCooling(SkillInfo skill);
    bool ItemCooling(RefObject item);

    /// <summary>The list is used again by the next question.</summary>
    IReadOnlyList<SkillInfo> MyBuffs { get; }
    MacroItemBuffs ItemBuffs { get; }
}

/// <summary>Through which the page of the scrolls changes them.</summary>
public interface IMacroScrollHost
{
    MacroScrollSettings Scrolls { get; }
    ZyrItem? FirstStack(uint refObjId);
    string? NameOf(RefObject item);
    bool Put(int index, ZyrItem item);
    void Clear(int index);
}

/// <summary>When each scroll is due. Times are in seconds of the bot's clock.</summary>
public sealed class MacroScrollTimers
{
    /// <summary>
    /// The time of last use outlives Stop and Start, so switching a slot off and on does not
    /// shorten the wait after a use.
    /// </summary>
    readonly float[] due = new float[MacroAutoScroll.SlotCount], lastUse = new float[MacroAutoScroll.SlotCount];
    readonly bool[] running = new bool[MacroAutoScroll.SlotCount];
    /// <summary>
    /// Filled afresh by each EffectOn, to spare a new list each time.
    /// </summary>
    readonly List<MacroAutoScroll.Effect> effects = new(8);

    public MacroScrollTimers() => Reset();

    public bool Running(int i) => (uint)i < (uint)running.Length && running[i];
    /// <summary>
    /// The first try comes one tick after the start, not at once; starting again puts it off.
    /// </summary>
    public void Start(int i, float now) => (running[i], due[i]) = (true, now + MacroAutoScroll.TickSeconds);
    public void Stop(int i) => running[i] = false;

    /// <summary>
    /// The last uses become minus infinity, since a 0 would count as a use at the start of the
    /// clock and hold scrolls back. The due times may stay, because Start sets them before they are
    /// read.
    /// </summary>
    public void Reset()
    {
        Array.Clear(running);
        Array.Fill(lastUse, float.NegativeInfinity);
    }

    /// <summary>
    /// Adds to the list without clearing it, so the caller empties it between calls.
    /// </summary>
    public void Tick(float now, MacroScrollSettings? settings, IMacroScrollWorld? world, List<MacroScrollUse>? uses)
    {
        if (settings == null || world == null || uses == null)
            return;
        for (var i = 0; i < running.Length; i++)
        {
            if (!running[i] || now < due[i])
                continue;
            // Set before the try and counted from now: a scroll that can't be used waits a full
            // tick, and ticks missed during a pause are not made up for.
            due[i] = now + MacroAutoScroll.TickSeconds;
            if (UseItem(i, now, settings.Slots[i], world, out var use))
                uses.Add(use);
        }
    }

    /// <summary>
    /// True means that the scroll should be used now and that the use is already noted, so ask only
    /// when it will be acted on. The index is not checked.
    /// </summary>
    public bool UseItem(int i, float now, uint refObjId, IMacroScrollWorld? world, out MacroScrollUse use)
    {
        use = default;
        // Id 0 is an empty slot. A bag place of -1 or above 255 is refused, since the use carries
        // it as a byte.
        if (refObjId == 0 || now - lastUse[i] < MacroAutoScroll.AfterUseSeconds || world?.Item(refObjId) is not { Item: { } info } scroll
            || world.FirstSlot(refObjId) is not (>= 0 and <= byte.MaxValue and var slot) || world.ItemCooling(scroll))
            return false;
        // A speed scroll names its skill in Desc1 and waits for that skill's cooldown and for
        // linked buffs. An experience scroll is judged by its effects, and refused when none can
        // be recognised, as nothing would tell whether it still works. Other kinds are refused.
        if (MacroAutoScroll.IsSpeedScroll(scroll.Type))
        {
            if (world.SkillByCode(info.Desc1) is not { } skill || world.SkillCooling(skill) || BuffOn(world, skill))
                return false;
        }
        else if (!MacroAutoScroll.IsExpScroll(scroll.Type) || EffectOn(world, scroll, out var hasEffect) || !hasEffect)
            return false;
        // Noted before the server answers, so the next try waits AfterUseSeconds even if the use
        // fails.
        lastUse[i] = now;
        use = new(i, (byte)slot, scroll.Type.Value, refObjId);
        return true;
    }

    public static bool BuffOn(IMacroScrollWorld world, SkillInfo skill)
    {
        var buffs = world.MyBuffs;
        for (var i = 0; i < buffs.Count; i++)
            if (Linked(skill, buffs[i]))
                return true;
        return false;
    }

    /// <param name="hasEffect">The scroll does something that can be recognised.</param>
    public bool EffectOn(IMacroScrollWorld world, RefObject scroll, out bool hasEffect)
    {
        hasEffect = false;
        effects.Clear();
        // Desc2 may list several effects; one that is on is enough to return true.
        MacroAutoScroll.Effects(scroll.Item?.Desc2, effects);
        foreach (var (kind, code) in effects)
        {
            var skill = kind == MacroAutoScroll.SkillEffect ? world.SkillByCode(code) : null;
            // A skill effect counts only when its code is found, an item effect in any case.
            hasEffect |= skill != null || kind == MacroAutoScroll.ItemEffect;
            if (skill != null ? BuffOn(world, skill) : kind == MacroAutoScroll.ItemEffect && ItemBuffOn(world, scroll.Id, code))
                return true;
        }
        return false;
    }

    public static bool ItemBuffOn(IMacroScrollWorld world, uint scrollId, string code)
    {
        // Matches the scroll itself by id, or another item whose code name is the one the effect
        // gives.
        for (var i = 0; i < world.ItemBuffs.Count; i++)
            if (world.ItemBuffs[i] == scrollId || world.Item(world.ItemBuffs[i])?.CodeName == code)
                return true;
        return false;
    }

    /// <summary>Of two such buffs one takes the other's place.</summary>
    public static bool Linked(SkillInfo? a, SkillInfo? b) => a != null && b != null && (a.Id == b.Id || a.ActionOverlap != 0 && a.ActionOverlap == b.ActionOverlap);
}
