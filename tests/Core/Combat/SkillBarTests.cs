/*
 * Checks how a place on the skill bar, counted from 1 with ten to a page, leads to a skill, an
 * item or an action. The tests hand SkillBar small made-up inputs and compare its answers, sharing
 * nothing but the Skill lookup.
 */
namespace ZyrMobile.Tests.Core.Combat;

/// <summary>What the places of the bar show.</summary>
public sealed class SkillBarTests
{
    /// <summary>
    /// Ids 10 to 19 form one group with the last digit as level, so 15 outranks 13.
    /// </summary>
    static SkillInfo? Skill(uint id) => id is 0 or > 20 ? null : new() { Id = id, GroupId = id / 10 + 1, Level = (byte)(id % 10) };

    [Fact]
    public void PlacesAreNumberedThroughAllPages()
    {
        // 3 * 10 + 9 + 1 is 40. Index 10 gives slot 0, and -4 counts as index 0.
        Assert.Equal([40, 0, 11], new[] { SkillBar.SlotOfIndex(9, 3), SkillBar.SlotOfIndex(10, 0), SkillBar.SlotOfIndex(-4, 1) });
        Assert.Equal([10, 0, -1], new[] { SkillBar.IndexOfSlot(0, 2), SkillBar.IndexOfSlot(21, 2), SkillBar.IndexOfSlot(31, 2) });
    }

    [Fact]
    public void AHigherLearnedLevelTakesThePlace()
    {
        uint[] learned = [13, 15, 2];
        Assert.Equal((15u, 17u, 2u), (SkillBar.SlotSkill(13, learned, Skill)!.Id, SkillBar.SlotSkill(17, learned, Skill)!.Id, SkillBar.SlotSkill(2, learned, Skill)!.Id));
        Assert.Equal((true, false), (SkillBar.Learned(14, learned, Skill), SkillBar.Learned(17, learned, Skill)));
        Assert.True(SkillBar.Mine(17, learned, Skill, id => id == 17));
    }

    [Fact]
    public void EntriesAreFoundByTheirPlace()
    {
        var me = new MyCharacter();
        me.Hotkeys.AddRange([new(11, HotkeyProtocol.KindInventory, 242), new(12, HotkeyProtocol.KindInventory, 243), new(0, HotkeyProtocol.KindAction, 0x640003E8)]);
        // Value 242 gives the last item slot, 255, and 243 already gives none. The action is the
        // low part, 0x3E8.
        Assert.Equal((255, -1, 1000u), (SkillBar.ItemAt(me, 0, 1), SkillBar.ItemAt(me, 1, 1), SkillBar.ActionAt(me, 10, 1)));
        Assert.Equal((HotkeyProtocol.KindInventory, HotkeyProtocol.KindEmpty), (SkillBar.KindAt(me, 1, 1), SkillBar.KindAt(me, 2, 1)));
    }
}
