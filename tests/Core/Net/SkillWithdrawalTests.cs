/*
 * Checks how learned skills and masteries are taken back: how far each may go down, what is
 * refunded or charged, and how the server's answer changes the skill list and the quick slots. The
 * tests share a small tree built from table rows by Row. In it learned holds the third slash and
 * the whirl, which keeps the slash from falling below level 2.
 */
namespace ZyrMobile.Tests.Core.Net;

public sealed class SkillWithdrawalTests
{
    // A slash with three levels, and a whirl that needs its second; both belong to a mastery.
    static readonly SkillTree tree = SkillTree.Parse([Row(11, 11, 1, 1), Row(12, 11, 2, 3), Row(13, 11, 3, 7), Row(21, 21, 1, 6, needs: 11, neededLevel: 2)], [], []);

    static readonly IReadOnlyList<TreeSkill> learned = [tree.Get(13)!, tree.Get(21)!];

    [Fact]
    public void NothingGoesThatAnotherSkillRestsOn()
    {
        // Skill 13 is at level 3 and the whirl needs level 2 of that chain, so one level can go.
        // Nothing rests on 21, so its single level can go too. Skill 12 is a lower level than the
        // one learned and gives 0.
        Assert.Equal((1, 1, 0), (SkillWithdrawal.SkillLimit(tree.Get(13), learned), SkillWithdrawal.SkillLimit(tree.Get(21), learned), SkillWithdrawal.SkillLimit(tree.Get(12), learned)));
        Assert.Equal(SkillWithdrawal.SlotState.Kept, SkillWithdrawal.StateOf(tree.Get(12), learned));
        // Skill 13 needs mastery level 7: from 10 three levels can go, from 7 none.
        Assert.Equal((3, 0), (SkillWithdrawal.MasteryLimit(257, 10, learned), SkillWithdrawal.MasteryLimit(257, 7, learned)));

        var box = new SkillEditProtocol.RemovalBox(5, limit: 3, potions: 2);
        // The smaller of limit and potions counts, here 2, so the third step is refused and the
        // target is 5 - 2 = 3.
        Assert.True(box.TakeOneMore() && box.TakeOneMore() && !box.TakeOneMore());
        Assert.Equal((3, 2), (box.Target, box.Max));
    }

    [Fact]
    public void PointsComeBackAndGoldIsTaken()
    {
        // Two levels at 5 points each.
        Assert.Equal(10u, SkillWithdrawal.SkillPointsBack(tree, tree.Get(13)!, 2));
        Assert.Equal(5u, SkillWithdrawal.MasteryPointsBack(3, 3, static level => (uint)level + 1));
        // Four fifths are shown; 7 gives 5.6, which comes out as 6.
        Assert.Equal((800u, 6u), (SkillWithdrawal.NpcPointsShown(1000), SkillWithdrawal.NpcPointsShown(7)));
        Assert.Equal(59_000, SkillWithdrawal.MasteryGoldCost(21, 2, 100));
    }

    [Fact]
    public void WhatIsLeftTakesThePlaceOfWhatWasLearned()
    {
        var answer = SkillEditProtocol.ReadSkillAnswer(Received.Of(0xB202, 1, 12, 0, 0, 0));
        List<uint> skills = [13, 21];
        // The answer names the level that remains. Chain finds the learned skill of the same
        // group, 13, which is removed before 12 is added at the end.
        Assert.True(SkillEditProtocol.ApplySkill(skills, answer.Id, Chain));
        Assert.Equal([21, 12], skills);
        Hotkey[] keys = [new(53, HotkeyProtocol.KindSkill, 13), new(54, HotkeyProtocol.KindSkill, 21), new(3, HotkeyProtocol.KindSkill, 13)];
        Assert.Equal([new(53, HotkeyProtocol.KindSkill, 12)], SkillWithdrawal.QuickSlotsAfter(keys, tree, 12));

        // A skill's last level is gone altogether.
        Assert.True(SkillEditProtocol.ApplySkill(skills, 21, Chain));
        Assert.Equal([12], skills);
        Assert.Equal([new(54, HotkeyProtocol.KindEmpty, 0)], SkillWithdrawal.QuickSlotsAfter(keys, tree, 21));

        Assert.Equal(0x7805, SkillEditProtocol.ReadSkillAnswer(Received.Of(0xB202, 2, 5, 0x78)).Error);
        Assert.True(SkillEditProtocol.ReadSkillAnswer(Received.Of(0xB202, 3)).Ignored);
        Assert.Throws<EndOfStreamException>(() => SkillEditProtocol.ReadMasteryAnswer(Received.Of(0xB203, 1, 1, 1, 0, 0)));
        Assert.Equal([9, 0, 0, 0, 13, 0, 0, 0, 2], SkillEditProtocol.WithdrawSkill(9, 13, 2).Bytes());

        static uint Chain(uint id) => tree.Get(id)?.GroupId ?? 0;
    }

    static string Row(int id, int chain, int level, int masteryLevel, int needs = 0, int neededLevel = 0)
    {
        var cells = Enumerable.Repeat("0", 66).ToArray();
        // These are the columns SkillTree.Parse reads. 257 is the mastery asked for above, and the
        // 5 is the price of a level in skill points.
        foreach (var (cell, value) in new[] { (0, 1), (1, id), (2, chain), (7, level), (34, 257), (36, masteryLevel), (40, needs), (43, neededLevel), (46, 5) })
            cells[cell] = $"{value}";
        return string.Join('\t', cells);
    }
}
