/*
 * Checks the learning of skills and masteries: what the tree demands, how it is told in tooltips,
 * which bytes go out and come back, and how AutoUp spends points by itself. The tests share one
 * small tree and one table of levels, both read only. Their numbers are chosen to lie on a limit
 * or just below it, so a changed cell in a row can turn several tests. AutoUp only proposes
 * requests; the tests play the server and change the character themselves.
 */
namespace ZyrMobile.Tests.Core.Net.Pages;

public sealed class SkillLearningTests
{
    /// <summary>
    /// 257 fills two bytes, so a request or answer that mixed up their order or dropped one would
    /// show. Slash and Whirl are ids of chains, and also of the first skill in each.
    /// </summary>
    const uint Blades = 257, Slash = 11, Whirl = 21;

    // A slash with three levels, and a whirl that takes its second, strength and five points.
    static readonly SkillTree tree = SkillTree.Parse(
    [
        Row(11, Slash, 1, (36, 1)), Row(12, Slash, 2, (36, 3)), Row(13, Slash, 3, (36, 7), (38, 0)),
        Row(21, Whirl, 1, (36, 3), (38, 25), (40, 11), (43, 2), (46, 5), (53, 16), (50, 2), (51, 7)),
    ], [$"{Blades}\t0\tSN_BLADES\t2\t0\t0\t1\t0\t0\t0\t0\t0\t0"], []);

    /// <summary>
    /// Raising a mastery costs 4 from level 1 and 9 from level 3. Level 2 has no row, so its cost
    /// is unknown.
    /// </summary>
    static readonly LevelRows levels = LevelRows.Parse([0xFF, 0xFE, .. System.Text.Encoding.Unicode.GetBytes("1\t0\t4\t0\t0\t0\t0\t0\t0\r\n3\t0\t9\t0\t0\t0\t0\t0\t0\r\n")]);

    /// <summary>
    /// Each of the first four rows lacks just one thing, and by the least: mastery 2 of 3, slash
    /// level 1 of 2, strength 24 of 25, points 4 of 5. The fifth meets the limits exactly. Even a
    /// refusal names the next skill; only when nothing is left is it null.
    /// </summary>
    [Theory]
    [InlineData(SkillTree.LearnCheck.Mastery, 2, 30, 9, 12u)]
    [InlineData(SkillTree.LearnCheck.Skill, 3, 30, 9, 11u)]
    [InlineData(SkillTree.LearnCheck.Strength, 3, 24, 9, 12u)]
    [InlineData(SkillTree.LearnCheck.SkillPoints, 3, 25, 4, 12u)]
    [InlineData(SkillTree.LearnCheck.Yes, 3, 25, 5, 12u)]
    [InlineData(SkillTree.LearnCheck.NothingLeft, 3, 25, 5, 21u)]
    public void ASkillIsLearnedOnceAllItTakesIsThere(SkillTree.LearnCheck expected, byte mastery, int strength, int points, uint learned)
    {
        var who = new SkillLearner([learned], new Dictionary<uint, byte> { [Blades] = mastery }, strength, 0, points);
        Assert.Equal(expected, tree.CanLearn(Whirl, who, out var next));
        Assert.Equal(expected == SkillTree.LearnCheck.NothingLeft ? null : tree.Get(21), next);
    }

    [Fact]
    public void ATooltipTellsWhatLearningAndUsingTakes()
    {
        var who = new SkillLearner([11], new Dictionary<uint, byte> { [Blades] = 3 }, 20, 0, 9);
        var conditions = new List<SkillTree.Condition>();
        tree.Conditions(tree.Get(21)!, who, static key => key == "SN_BLADES" ? "Blades" : null, conditions);
        // The needed skill shows as CODE_12, the name in its row, because the lookup knows only
        // the mastery's name. Skill 11 is level 1 of that chain, so level 2 is not met.
        Assert.Equal([("Mastery level : Blades Lv 3", true), ("Str : 25", false), ("Required skill1 : CODE_12 Lv 2", false), ("Required skillpoint : 5", true)],
            conditions.Select(static each => (each.Text, each.Met)));
        var lines = new List<string>();
        SkillTree.HeaderLines(tree.Get(21)!, null, lines);
        Assert.Equal(["Consumed MP: 16", "Used weapon: PARAM_WEAPON_SWORD, UIO_NEWCHAR_STT_EU_ONEHANDSWORD"], lines);
    }

    [Fact]
    public void WhatASkillWantsWornIsNamedAndFound()
    {
        var wants = SkillParams.Code("reqi");
        var items = new List<(int, int)>();
        // A sword, or a blade, whose type is only told with the first.
        Assert.Equal("UIIT_STT_EU_REQUIRE_ITEM: PARAM_WEAPON_SWORD, PARAM_WEAPON_BLADE",
            SkillTree.RequiredItemsText([wants, 6, 2, wants, 0, 3], null, items, out var essential));
        // One of the named weapons is enough: the worn one matches the blade, 6 and 3, while 6 and
        // 4 matches neither.
        Assert.True(SkillTree.RequiredItemsWorn(items, essential, static slot => slot == 6 ? new(0, 0, 3, 1, 6, 3) : null));
        Assert.False(SkillTree.RequiredItemsWorn(items, essential, static slot => slot == 6 ? new(0, 0, 3, 1, 6, 4) : null));

        // A suit counts when nothing of it is missing.
        Assert.NotNull(SkillTree.RequiredItemsText([wants, 3, 0, SkillParams.Code("reqn")], null, items, out essential));
        Assert.True(essential && SkillTree.RequiredItemsWorn(items, essential, static _ => new(0, 0, 3, 1, 3, 1)));
        Assert.False(SkillTree.RequiredItemsWorn(items, essential, static slot => slot == 2 ? null : new(0, 0, 3, 1, 3, 1)));
        Assert.Null(SkillTree.RequiredItemsText([], null, items, out _));
    }

    /// <summary>
    /// A mastery at 0 rises even without points, since that step costs 0. From 1 it takes the 4 of
    /// the table: 4 points are enough, 3 are not.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 0, true)]
    [InlineData(1, 2, 4, true)]
    [InlineData(1, 2, 3, false)]
    [InlineData(2, 9, 99, false)] // nobody knows its cost
    [InlineData(3, 3, 99, false)] // as high as the character
    public void AMasteryGrowsUpToItsCharacter(byte mastery, int level, int points, bool can) =>
        Assert.Equal(can, SkillTree.CanRaiseMastery(mastery, level, points, levels.MasteryCost(mastery), ServerLevelLimits.Stock));

    [Fact]
    public void WhatWasLearnedTakesThePlaceOfTheLevelBelow()
    {
        Assert.Equal([12, 0, 0, 0], SkillLearnProtocol.LearnSkill(12).Bytes());
        Assert.Equal([1, 1, 0, 0, 1], SkillLearnProtocol.RaiseMastery(Blades).Bytes());

        var learned = SkillLearnProtocol.ReadSkillLearned(Received.Of(0xB0A1, 1, 12, 0, 0, 0));
        var me = new MyCharacter { Skills = { 11, 21 }, Hotkeys = { new(53, HotkeyProtocol.KindSkill, 11), new(54, HotkeyProtocol.KindSkill, 21), new(3, HotkeyProtocol.KindSkill, 11) } };
        // Slot 3 holds skill 11 as well but is not named. The slots are asked for before
        // ApplyLearned, while 11 is still among the skills.
        Assert.Equal([53], SkillLearnProtocol.SlotsOfLevelBelow(me, tree, learned.Id));
        Assert.True(SkillLearnProtocol.ApplyLearned(me, tree, learned.Id));
        Assert.Equal([21u, 12u], me.Skills);
        // A repeated answer changes nothing, because skill 12 is there already.
        Assert.False(SkillLearnProtocol.ApplyLearned(me, tree, learned.Id));

        var raised = SkillLearnProtocol.ReadMasteryRaised(Received.Of(0xB0A2, 1, 1, 1, 0, 0, 8));
        Assert.Equal((true, Blades, 8), (raised.Success, raised.Id, raised.Level));
        Assert.Equal("UIIT_STT_SKILL_POINT_INSUFFICIENCY", SkillLearnProtocol.SkillErrorKey(SkillLearnProtocol.ReadSkillLearned(Received.Of(0xB0A1, 2, 0x0A, 0x34)).Error));
        // With only one of the two error bytes the answer gives the default: no success, no id, no
        // error.
        Assert.Equal(default, SkillLearnProtocol.ReadSkillLearned(Received.Of(0xB0A1, 2, 0x0A)));
    }

    [Fact]
    public void PointsAreSpentOneRequestAtATime()
    {
        var auto = new AutoUp();
        var me = new MyCharacter { Level = 5, StatPoints = 2, SkillPoints = 4, Skills = { 11 }, Masteries = { [Blades] = 1 } };
        var world = new AutoUpWorld { Me = me, StatsOn = true, MasterySkillOn = true, Tree = tree, Levels = levels, Strength = 30 };
        auto.ClickStat(strength: true, on: true);
        auto.ClickMastery(Blades, true);
        Assert.True(auto.ClickSkill(Blades, true));
        Assert.False(auto.ClickSkill(Blades, true)); // asked already
        auto.Confirm(Blades, yes: true);

        Assert.Equal(new(AutoUp.Pending.Stat, 1), auto.Tick(0, world));
        // The first request has no answer yet, so nothing else may go out, however ready the
        // mastery is.
        Assert.Equal(default, auto.Tick(1000, world));
        auto.StatReply(ok: false);
        Assert.Equal(default, auto.Tick(50, world)); // too soon

        // The refused stat is not asked for again, though two stat points are left; the mastery is
        // next, and its 4 points are just there.
        Assert.Equal(new(AutoUp.Pending.Mastery, Blades), auto.Tick(1100, world));
        auto.MasteryReply(ok: true);
        // AutoUp does not change the character on a reply, so the test does what the server's news
        // would do. The next level would cost 9, more than the 4 points left, so the mastery waits
        // from here on.
        me.Masteries[Blades] = 3;

        // Skills wait for the town; the next slash takes none of the points that a whirl would.
        Assert.Equal(default, auto.Tick(2000, world));
        world = world with { InTown = true };
        Assert.Equal(new(AutoUp.Pending.Skill, 12), auto.Tick(2100, world));

        // No answer is as good as a refusal, until the mastery has grown.
        Assert.Equal(default, auto.Tick(5100, world));
        me.Masteries[Blades] = 4;
        Assert.Equal(new(AutoUp.Pending.Skill, 12), auto.Tick(5200, world));
    }

    /// <summary>
    /// Builds a row of the skill table with 66 cells, zero unless named. The cells used above are
    /// 36 for the mastery level, 38 strength, 40 and 43 the needed chain and its level, 46 skill
    /// points, 53 the MP used, 50 and 51 the weapons.
    /// </summary>
    static string Row(int id, uint chain, int level, params (int Cell, int Value)[] more)
    {
        var cells = Enumerable.Repeat("0", 66).ToArray();
        cells[3] = $"CODE_{id}";
        // The caller's cells come last and overwrite the ones set here, as the whirl does with the
        // 255 in cells 50 and 51.
        foreach (var (cell, value) in new[] { (0, 1), (1, id), (2, (int)chain), (7, level), (34, (int)Blades), (50, 255), (51, 255), (57, 1), (60, (int)chain) }.Concat(more))
            cells[cell] = $"{value}";
        return string.Join('\t', cells);
    }
}
