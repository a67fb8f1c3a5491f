/*
 * Covers the game guide from its tables to the menu: headings that open and close, quests offered
 * by level and progress, moments in play that call up a page, the bits that remember unlocked
 * pages, and tips for level and country. `quests` is parsed first and handed to `guide`, and the
 * tests share both without changing them. Menus, event tables and tip pickers are made inside each
 * test, because they differ or keep state between calls.
 */
using KestravaSecurityApi;
using ZyrMobile.Tests.Core.Net;

namespace ZyrMobile.Tests.Core.Data;

public sealed class GameGuideTests
{
    /// <summary>
    /// One quest row. The page key is made from the id, and that is how a guide row with PAGE_1
    /// finds quest 1.
    /// </summary>
    static string Quest(uint id, string code, int level) => $"1\t{id}\t{code}\t{level}\t0\tSN\tSN\t0\tPAGE_{id}\t0\t0";

    /// <summary>
    /// The second list names the quests that follow one that is done. QSP_KT_EXINVENTORY_3 stands
    /// behind both QNO_A and QNO_AHEAD, so that either of them can be tried as the way to it.
    /// </summary>
    static readonly QuestData quests = QuestData.Parse(
        [Quest(1, "QNO_A", 5), Quest(2, "QNO_AHEAD", 15), Quest(3, "QNO_FAR", 16), Quest(4, "QSP_OWN", 6), Quest(5, "QNO_AFTER", 1), Quest(6, "QSP_KT_EXINVENTORY_3", 1)],
        ["QNO_A\t0\t3\tQNO_AFTER,QSP_KT_EXINVENTORY_3", "QNO_AHEAD\t0\t3\tQSP_KT_EXINVENTORY_3"], [], [], []);

    /// <summary>
    /// Needs `quests`, so it must stay below it. Rows that are switched off, have no numeric id,
    /// are commented out or are too short stand among the good ones, and each would show up in the
    /// menu if it were let through. The texts repeat one word 20 times, so the result doesn't
    /// depend on which of those columns is read.
    /// </summary>
    static readonly GameGuideData guide = GameGuideData.ParseShared(
    [
        "1\t1\t0\t0\t0\txxx\tHEAD", "1\t2\t0\t1\t1\tA\tA", "1\t3\t0\t1\t1\tB\tB", "1\t4\t0\t0\t0\txxx\tOTHER", "1\t5\t0\t1\t4\tC\tC",
        "0\t6\t0\t0\t0\txxx\tOFF", "1\tx\t0\t0\t0\txxx\tBAD", "// 1\t7\t0\t0\t0\t0\t0", "1\t8\t0\t0",
        "1\t50001\t0\t1\t50000\tE\tE", "1\t50002\t0\t1\t50000\tE\tE", "1\t50003\t0\t1\t50000\tE\tE",
        "1\t100000\t0\t0\t0\txxx\tQUESTS", "1\t100001\t0\t1\t100000\tPAGE_1\tSN", "1\t100003\t0\t1\t100000\tPAGE_3\tSN",
    ], quests, TextTable.ParseGroups((TextFiles.Help, ["1\tA\t" + string.Join('\t', Enumerable.Repeat("help", 20))]), (TextFiles.Quest, ["1\tPAGE_1\t" + string.Join('\t', Enumerable.Repeat("quest", 20)), "1\tHIDDEN\t" + string.Join('\t', Enumerable.Repeat("quest", 20))])));

    [Fact]
    public void TheMenuOpensOneHeadingAtATime()
    {
        var menu = new GuideMenu();
        menu.Build(GuideMenu.TabHelp, guide, null);
        Assert.Equal([1, 4], Shown());
        // The entries under a heading come out in the reverse order of the table, 3 before 2.
        // Opening heading 4 afterwards closes heading 1, and a second click on 4 closes it again.
        menu.ClickMain(menu.Find(1));
        Assert.Equal([1, 3, 2, 4], Shown());
        menu.ClickMain(menu.Find(4));
        Assert.Equal([1, 4, 5], Shown());
        menu.ClickSub(menu.Find(5));
        Assert.Equal([5u], menu.All.Where(static slot => slot.Lit).Select(static slot => slot.Id));
        menu.ClickMain(menu.Find(4));
        Assert.Equal([1, 4], Shown());

        // The lowest bit stands for page 50001, so 0b101 shows 50001 and 50003. They are visible
        // without a click, as their parent 50000 has no row of its own.
        menu.Build(GuideMenu.TabGuide, guide, new() { EventMask = 0b101 });
        Assert.Equal([50001, 50003], Shown());

        // At level 5 the page of quest 1 is listed and that of quest 3, which needs level 16, is
        // not.
        menu.Build(GuideMenu.TabQuest, guide, new() { Level = 5 });
        menu.ClickMain(menu.Find(100000));
        Assert.Equal([100000, 100001], Shown());
        Assert.Equal((1u, GuideMenu.QuestAtMyLevel), (menu.Shown[1].QuestId, menu.Shown[1].Color));
        // HIDDEN has a text, but no guide row asks for it, so it isn't kept.
        Assert.Equal(("help", "quest", null), (guide.Text("A"), guide.Text("PAGE_1"), guide.Text("HIDDEN")));

        IEnumerable<int> Shown() => menu.Shown.Select(static slot => (int)slot.Id);
    }

    [Fact]
    public void QuestsAreNamedBeforeTheirTime()
    {
        // At level 5 quests up to level 15 are named, which leaves out number 3 with its 16.
        // Quests 5 and 6 wait for the ones before them, and quest 1 stays listed even when it is
        // completed.
        Assert.Equal([1, 2], Candidates([], []));
        Assert.Equal([1, 2, 5, 6], Candidates([1], []));
        // Active quests are added at the end whatever their level, so 3 appears after all. An id
        // without a quest, like 99, is dropped.
        Assert.Equal([1, 2, 6, 3], Candidates([2], [3, 99]));

        static IEnumerable<int> Candidates(uint[] completed, uint[] active) =>
            GuideRules.QuestCandidates(guide.Quests, 5, completed, active).Select(static quest => (int)quest.Id);
    }

    [Fact]
    public void PagesAndNamesFitThePlayer()
    {
        var row = new GameGuideRow(50001, 1, 0, "OWN", "ZYR_GGW_MENU_EVE_ACTION");
        // Without a country (-1) the row's own key is used. Otherwise the key is made from the
        // name: MENU_ falls out and the country is added.
        Assert.Equal(["OWN", "ZYR_GGW_EVE_ACTION_CHINA", "ZYR_GGW_EVE_ACTION_EUROPE"], new[] { -1, 0, 1 }.Select(country => GuideRules.PageKey(row, country)));
        // Every character is 10 wide and the dots aren't counted, so "abcd" keeps three letters in
        // 30. The smiley takes two chars, which makes its text 5 long and gives it a width of 20;
        // a cut there would split the pair, so it goes back to "a".
        Assert.Equal(["abc", "abc...", "a..."], new[] { "abc", "abcd", "a\U0001F600bc" }.Select(static text => GuideRules.Ellipsize(text, text.Length == 5 ? 20 : 30, static _ => 10)));
        // What doesn't fit on 11 lines is divided by the step and rounded up: 30 - 11 = 19, and 19
        // / 4 gives 5.
        Assert.Equal([0, 1, 19, 5], new[] { (11, 1), (12, 1), (30, 1), (30, 4) }.Select(static list => GuideMenu.ScrollMax(list.Item1, 11, list.Item2)));
    }

    [Fact]
    public void MomentsLeadToPages()
    {
        // Six of the ten rows survive. Dropped are the second page for kind 1 and condition 5, the
        // row that is switched off, the quest whose code gives 0 and the kind that isn't a number.
        var table = EventGuideTable.Parse(
        [
            "1\t0\t0\t1\t5\t0\t50001", "1\t0\t0\t1\t5\t0\t50009", "0\t0\t0\t1\t6\t0\t50002", "1\t0\t0\t4\t1\t0\t50003", "1\t0\t0\t9\t4\t1\t50004", "1\t0\t0\t2\tQNO_A\t0\t50005",
            "1\t0\t0\t2\tNONE\t0\t50006", "1\t0\t0\t3\tNPC_SMITH\t0\t50007", "1\t0\t0\tx\t1\t0\t50008", "1\t0\t0\t6\t2\t0\t50010",
        ], static code => code == "QNO_A" ? 77u : 0);
        Assert.Equal(6, table.Count);
        // The third value holds the bits of the pages already unlocked. With bit 0 set 50001 isn't
        // shown again, while 50003 needs that bit. 50004 comes after a death even though its own
        // bit, 8, is set.
        Assert.Equal([50001, 0, 0, 50003, 0, 50004, 50005, 50010], new (uint Kind, uint Condition, ulong Has, bool Died)[]
            { (1, 5, 0, false), (1, 5, 1, false), (4, 1, 0, false), (4, 1, 1, false), (9, 4, 8, false), (9, 4, 8, true), (2, 77, 0, false), (6, 2, 0, false) }
            .Select(each => (int)table.Trigger(each.Kind, each.Condition, each.Has, each.Died)));
        // Page 50007 is bit 6, so it stays away once that bit is set. Codes are compared with
        // regard to case.
        Assert.Equal((50007u, 0u, 0u), (table.TriggerNpc("NPC_SMITH", 0), table.TriggerNpc("NPC_SMITH", 1 << 6), table.TriggerNpc("npc_smith", 0)));
        Assert.Equal([true, false, true], new ushort[] { 0x6150, 0x61A8, 0x8123 }.Select(EventGuideTable.OutsideTownBoxes));
    }

    [Fact]
    public void PagesAreAskedForAndUnlocked()
    {
        Assert.Null(EventGuideTable.BuildRequest(0));
        // 50009 is bit 8, or 256, and the lowest byte goes first, so the second byte is 1.
        Assert.Equal([0, 1, 0, 0, 0, 0, 0, 0], EventGuideTable.BuildRequest(50009)!.GetBytes());
        // There are 64 pages, 50001 to 50064; a number on either side of them gives no bit.
        Assert.Equal((1UL << 63, 0UL, 0UL), (EventGuideTable.RequestBits(50064), EventGuideTable.RequestBits(50065), EventGuideTable.RequestBits(50000)));

        Assert.True(GuideRules.ReadEventGuideResponse(Answer(1, 0, 1, 0, 0, 0, 0, 0, 0), out var bits, out _));
        // 50073 would be bit 72. C# shifts a ulong by the count modulo 64, which would turn that
        // into bit 8, the one that is set here, so the range has to be checked before the shift.
        Assert.Equal((256UL, true, false), (bits, GuideRules.EventUnlocked(bits, 50009), GuideRules.EventUnlocked(bits, 50073)));
        // Success promises eight bytes and only four follow: the answer is refused and the bits
        // are 0. A first byte of 2 brings an error number instead.
        Assert.False(GuideRules.ReadEventGuideResponse(Answer(1, 1, 1, 1, 1), out bits, out _));
        Assert.False(GuideRules.ReadEventGuideResponse(Answer(2, 5, 0), out _, out var error));
        Assert.Equal((0UL, 5), (bits, error));

        static Packet Answer(params byte[] body) => Received.Of(GuideRules.EventGuideResponse, body);
    }

    [Fact]
    public void ThingsAndStatesBecomeConditions()
    {
        var scroll = new TypeId(0, 0, 3, 3, 3, 2);
        // The same scroll gives 2 or 3 depending on the last level of what it calls, and 0 when it
        // calls nothing. Another kind of item gives 0 even if it calls the same thing.
        Assert.Equal([1, 0, 2, 3, 0], new (TypeId Item, TypeId? Calls)[]
            { (new(0, 0, 3, 1, 6, 2), null), (scroll, null), (scroll, new(0, 1, 1, 2, 3, 1)), (scroll, new(0, 1, 1, 2, 3, 2)), (new(0, 0, 3, 3, 1, 1), new(0, 1, 1, 2, 3, 1)) }
            .Select(static each => (int)EventGuideTriggers.ItemCondition(each.Item, each.Calls)));
        // The highest level that isn't above the player's own is taken, so 35 gives 30. A player
        // below them all gets the lowest.
        Assert.Equal(["COS_30", "COS_10", "COS", null], new (string? Levels, byte Mine)[] { ("10,30,60,", 35), ("10,30,60,", 1), ("", 1), (",", 1) }
            .Select(static each => EventGuideTriggers.SummonedCode("COS", each.Levels, each.Mine, static _ => true)));
        // The order of the candidates matters, not just which ones there are. If nothing applies,
        // the answer is a single 0, and a condition that is already 4 stays alone although the
        // other signs are there too.
        Assert.Equal([1, 4, 2, 3], States(0, 5, 1, 99, true));
        Assert.Equal([0], States(0, 4, 0, 100, false));
        Assert.Equal([4], States(4, 5, 1, 1, true));

        static int[] States(uint condition, byte vuve, uint points, uint hp, bool abnormal)
        {
            // The caller provides the room and gets back how much of it was filled. Only that part
            // is copied to an array, since a span can't go through Select.
            Span<uint> into = stackalloc uint[EventGuideTriggers.MaxStates];
            return [.. into[..EventGuideTriggers.StateCandidates(condition, true, vuve, points, hp, 100, abnormal, into)].ToArray().Select(static state => (int)state)];
        }
    }

    [Fact]
    public void TipsFitWhoPlays()
    {
        // The second row has an empty column, which is skipped, and its id is in hex: 0x1F is 31.
        // The second tip with id 9 is dropped.
        var table = MessageTipTable.ParseShared(["1\t9\t3\t10\t20\t0\tANY", "1\t\t0x1F\t0\t1\t99\t0\tEAST", "1\t9\t3\t1\t99\t0\tDOUBLE", "0\t5\t3\t1\t99\t0\tOFF", "", "1\t40\t3\t1\t99\t0\txxx"], null);
        Assert.Equal([9u, 31u, 40u], table.Rows.Select(static row => row.Id));
        // Both ends of a level range belong to it: ANY, from 10 to 20, is in the pool at 20 and at
        // 10 but not at 21. A 3 in the country column fits both countries.
        Assert.Equal((3, 2, 2), (table.Pool(20, 0).Count, table.Pool(21, 0).Count, table.Pool(10, 1).Count));
        var picker = new MessageTipPicker();
        Assert.Null(picker.Pick(table, false, 15, 0, 0));
        // The level rises from 15 to 75, yet ANY, which ends at 20, comes back at the last pick.
        // The picker keeps the three tips it found at level 15 and takes the random number modulo
        // 3. The tip marked xxx gives null.
        Assert.Equal(["ANY", "EAST", null, "ANY"], new[] { 0, 1, 2, 3 }.Select(random => picker.Pick(table, true, (byte)(15 + random * 20), 0, random)));
    }
}
