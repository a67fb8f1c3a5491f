/*
 * Checks when a macro scroll is used again, how the scroll places are saved and how far their list
 * scrolls. The test class is itself the world that MacroScrollTimers.Tick asks for buffs, items
 * and bag slots. A test therefore steers the timers by changing buffs, bagSlot or ItemBuffs and
 * calling Uses with a later time. The clock is just the number passed in, and a place needs Start
 * before Uses can give true.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Tests.Core.Macro;

public sealed class AutoScrollTests : IMacroScrollWorld
{
    const uint Speed = 1, Exp = 2;

    readonly Dictionary<uint, RefObject> items = new()
    {
        [Speed] = Scroll(Speed, 1, "SKILL_FAST", null), [Exp] = Scroll(Exp, 14, null, "[USU:SKILL_GONE,3][UIU:ITEM_LUCK]"), [3] = new() { Id = 3, CodeName = "ITEM_LUCK" },
    };
    /// <summary>
    /// The buff that is put on later has Id 51, so it passes for this skill through the shared
    /// ActionOverlap 9 and not through its id.
    /// </summary>
    readonly SkillInfo fast = new() { Id = 50, CodeName = "SKILL_FAST", ActionOverlap = 9 };
    readonly List<SkillInfo> buffs = [];
    readonly MacroScrollSettings settings = new();
    readonly MacroScrollTimers timers = new();
    int bagSlot = 20;

    public IReadOnlyList<SkillInfo> MyBuffs => buffs;
    public MacroItemBuffs ItemBuffs { get; } = new();

    public int FirstSlot(uint refObjId) => bagSlot;
    public RefObject? Item(uint refObjId) => items.GetValueOrDefault(refObjId);
    public SkillInfo? SkillByCode(string? code) => code == fast.CodeName ? fast : null;
    public bool SkillCooling(SkillInfo skill) => false;
    public bool ItemCooling(RefObject item) => false;

    static RefObject Scroll(uint id, int t4, string? desc1, string? desc2) =>
        new() { Id = id, Type = new(0, 0, 3, 3, 13, t4), Item = new() { Desc1 = desc1, Desc2 = desc2 } };

    bool Uses(float now)
    {
        var uses = new List<MacroScrollUse>();
        timers.Tick(now, settings, this, uses);
        return uses.Count > 0;
    }

    /// <summary>
    /// Lock ends the writing, and only then can Read take the values out again.
    /// </summary>
    void Report(uint id, uint left)
    {
        var packet = new Packet(MacroItemBuffs.Opcode);
        packet.WriteUInt8Array([3, 1]);
        packet.WriteUInt32Array<uint>([id, left, 0]);
        packet.Lock();
        Assert.True(ItemBuffs.Read(packet));
    }

    [Fact]
    public void ASpeedScrollIsUsedAgainWhenItsBuffEnds()
    {
        settings.Slots[4] = Speed;
        timers.Start(4, 0);
        // Uses changes the timers, so the order of the times matters. The first use comes 1.5
        // seconds after Start, and none follows up to 6 although no buff has appeared yet.
        Assert.Equal([false, false, true, false, false, false], new[] { 0f, 1.4f, 1.5f, 3, 4.5f, 6 }.Select(Uses));
        buffs.Add(new() { Id = 51, ActionOverlap = 9 });
        Assert.False(Uses(10));
        buffs.Clear();
        // A slot of -1 stands for a bag without the scroll, so the ended buff alone is not enough.
        bagSlot = -1;
        Assert.False(Uses(12));
        bagSlot = 20;
        Assert.True(Uses(14));
        timers.Stop(4);
        Assert.False(Uses(40));
    }

    [Fact]
    public void AnExperienceScrollWaitsForItsItemsEffect()
    {
        settings.Slots[0] = Exp;
        timers.Start(0, 0);
        Report(3, 600);
        Assert.False(Uses(2));
        Report(3, 0);
        Assert.True(Uses(4));
        // ITEM_LUCK has run out, but behind a tag other than UIU it no longer leads to a use.
        items[Exp].Item!.Desc2 = "[ABC:ITEM_LUCK]";
        Assert.False(Uses(20));
        for (uint id = 0; id < 70; id++)
            Report(100 + id, 1);
        Assert.Equal(MacroItemBuffs.MaxEntries, ItemBuffs.Count);
    }

    [Fact]
    public void PlacesComeBackAsTheyWereSaved()
    {
        (settings.Slots[0], settings.Slots[11]) = (Speed, uint.MaxValue);
        Assert.Equal("""{"0":1,"1":0,"2":0,"3":0,"4":0,"5":0,"6":0,"7":0,"8":0,"9":0,"10":0,"11":2147483647}""", settings.ToJson());
        // Places 0 and 4 are kept, hence 2. The text "6", the negative number, the id the callback
        // refuses and place 12, past the last one, are dropped, and the old value in place 11 is
        // cleared.
        Assert.Equal(2, settings.Load("""{"0":5,"1":"6","2":-7,"3":8,"4":9,"12":9}""", true, static (_, id) => id != 8));
        Assert.Equal([5, 0, 0, 0, 9, 0, 0, 0, 0, 0, 0, 0], settings.Slots);
        Assert.Equal(0, settings.Load("""{"0":5}""", false, null));
        Assert.True(settings.IsEmpty);
    }

    /// <summary>
    /// The rows left to scroll are the hidden entries divided by the columns, rounded up: 13
    /// entries with 6 shown in 2 columns hide 7, which makes 4 rows.
    /// </summary>
    [Theory]
    [InlineData(12, 6, 2, 3)]
    [InlineData(13, 6, 2, 4)]
    [InlineData(7, 7, 1, 0)]
    [InlineData(8, 7, 1, 1)]
    public void AListScrollsByRows(int count, int shown, int columns, int rows) => Assert.Equal(rows, MacroAutoScroll.ScrollRange(count, shown, columns));
}
