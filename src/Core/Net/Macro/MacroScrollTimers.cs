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
    public bool Running(int i) => false;

    public void Start(int i, float now)
    {
    }

    public void Stop(int i)
    {
    }

    public void Reset()
    {
    }

    public void Tick(float now, MacroScrollSettings? settings, IMacroScrollWorld? world, List<MacroScrollUse>? uses)
    {
    }
}
