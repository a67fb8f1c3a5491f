/*
 * Checks skill parameters, C-style game texts, skill rows and their scrambled storage, item
 * tooltips, prices and the choice of worn pieces. Parameter and row tests work on small lists
 * built here. Tooltip tests load GameData from the PracticeFiles fixture, which xUnit creates once
 * and shares among the tests of this class. They then change rows of the game data they loaded to
 * force the case they need.
 */
using ZyrMobile.Practice;

namespace ZyrMobile.Tests.Core.Files;

public sealed class SkillAndItemTests(PracticeFiles practice) : IClassFixture<PracticeFiles>
{
    static int C(string letters) => SkillParams.Code(letters);

    [Fact]
    public void ParametersAreFoundByCode()
    {
        // Four letters are packed with the first in the highest byte, so "bbuf" is 0x62627566. An
        // empty or a five-letter text gives 0.
        Assert.Equal((1650619750, 0, 0), (C("bbuf"), C(""), C("abcde")));
        // One flat list holds each code followed by its values. The last reqi has one value
        // instead of two, to test a list that is cut short.
        int[] list = [C("pmhp"), 1, 100, C("lnks"), 5, 6, 7, C("hste"), 0, C("hst2"), 3, C("reqi"), 6, 2, C("reqi"), 4];
        Assert.Equal((1, true, 6), (SkillParams.ActionMark(list), SkillParams.SelfDestructs(list), SkillParams.LinkMax(list)));
        Assert.True(SkillParams.Link(list, out var fourth) && fourth == 7);
        Assert.True(SkillParams.SpeedBuff(list, out var speeds) && speeds);
        var items = new List<(int, int)>();
        // The call returns false for the cut-short entry, yet still adds both pairs, the missing
        // count read as 0.
        Assert.False(SkillParams.RequiredItems(list, items));
        Assert.Equal([(6, 2), (4, 0)], items);
        Assert.Equal(default, SkillParams.Stealth(null));
        // The unknown code and the 0 must not match, though the list does hold a 0 as the value of
        // hste.
        Assert.False(SkillParams.HasAny(list, C("none"), 0));
    }

    [Theory]
    [InlineData("%d%% of %5d|%-4u|%04d", "3% of    -7|9   |-012")]
    [InlineData("%+d %x %.3d", "+3 fffffff9 009")]
    [InlineData("%q %I64d %", "%q 3 %")]
    [InlineData("%S, %s: 5%%Str", "3, -7: 5%Str")]
    [InlineData("50% damage %d, %02d:%02d", "50% damage 3, -7:09")]
    [InlineData("%d%d%d%d%d", "3-79-12")]
    [InlineData(null, "")]
    public void GameTextsAreFilledAsInC(string? format, string filled) => Assert.Equal(filled, GameTextFormat.Fill(format, [3, -7, 9, -12]));

    /// <summary>
    /// Builds a row of 118 cells: the id in 1, the code name in 3, the next skill in 9, two target
    /// marks in 22 and 33, and parameters from 68 on.
    /// </summary>
    static string Skill(int id, int next, params object[] parameters)
    {
        var cells = Enumerable.Repeat("0", 118).ToArray();
        (cells[0], cells[1], cells[3], cells[9], cells[22], cells[33]) = ("1", $"{id}", $"S{id}", $"{next}", "1", "1");
        for (var i = 0; i < parameters.Length; i++)
            cells[68 + i] = $"{parameters[i]}";
        return string.Join('\t', cells);
    }

    [Fact]
    public void SkillRowsTellTheirChainAndFlags()
    {
        // Skills 1, 2 and 3 form a chain whose end points to itself, and 4 and 5 point to each
        // other, so following the chain must stop in both cases. The comment and the short row are
        // dropped.
        var table = SkillTable.Parse([Skill(1, 2, C("getv"), C("STDU")), Skill(2, 3, 1701213281), Skill(3, 3), Skill(4, 5), Skill(5, 4), "//", "1\t9"]);
        // Skills 2 and 3 have 1 as their root. The root itself holds 0, and so does skill 4 in the
        // closed ring.
        Assert.Equal((5, 0u, 1u, 1u, 0u), (table.Count, table.Get(1)!.ChainRoot, table.Get(2)!.ChainRoot, table.Get(3)!.ChainRoot, table.Get(4)!.ChainRoot));
        Assert.Equal((true, true, false), (table.Get(1)!.HasGetvExtra, table.Find("S2")!.HasAtfe, table.Get(3)!.HasAtfe));
        // Cell 22 gives bit 0 and cell 33 bit 11, counted from cell 22.
        Assert.Equal(1 | 1 << 11, table.Get(1)!.TargetColumns);
        // The zeros after the last parameter aren't kept, so two of the fifty cells remain.
        Assert.Equal(2, table.Get(1)!.Params.Length);
    }

    [Fact]
    public void ScrambledFilesReadBack()
    {
        // A length of 1003 is no multiple of 4 or 8, so the odd bytes at the end are covered too.
        byte[] plain = [.. Enumerable.Range(0, 1003).Select(static i => (byte)i)];
        var stored = SkillDataCrypto.Scramble(plain);
        Assert.NotEqual(plain[..100], stored[4..104]);
        // Descramble works in place and returns where the contents begin, which is why the same
        // array is sliced afterwards. For data that isn't scrambled it returns 0.
        Assert.Equal(plain, stored[SkillDataCrypto.Descramble(stored, stored.Length)..]);
        Assert.Equal(0, SkillDataCrypto.Descramble(plain, plain.Length));
    }

    [Fact]
    public void TooltipsSayWhatPlayersAskOfAnItem()
    {
        var game = GameData.Load(practice.Files);
        var row = game.GetObject(Names.Objects.Sword)!;
        var item = new ZyrItem { RefItemId = row.Id, Ref = row, Plus = 3, Durability = 40, Variance = ulong.MaxValue };
        // The required level is raised above the viewer's level 5, so that line must appear in the
        // warning colour.
        row.Item!.ReqLevels[0] = 9;
        var lines = ItemTooltip.Lines(item, game.Names!.Get, game.DisplayName, new() { Level = 5 }, ItemTooltipData.Load(practice.Files), game);
        Assert.Equal("Reed Sword (+3)", lines[0].Text);
        Assert.Contains(lines, static line => line.Text.Contains("26 ~ 35 (+100%)"));
        Assert.Contains(lines, static line => line.Text.EndsWith("40 / 75"));
        Assert.Contains(lines, static line => line.Text.EndsWith(" 9") && line.Color == 0xFFFF4A4A);
        Assert.Contains(lines, static line => line.Text.StartsWith("Light enough"));
        // A scroll names its skill where others have their description.
        var scroll = game.GetObject(Names.Objects.HasteScroll)!;
        Assert.Contains(ItemTooltip.Lines(new() { RefItemId = scroll.Id, Ref = scroll, Stack = 1 }, game.Names.Get, game.DisplayName, new() { Level = 5 }, ItemTooltipData.Load(practice.Files), game),
            static line => line.Text.StartsWith("For those who are late"));
        // Nobody wants to learn at his stall what can't be sold there.
        var collar = game.GetObject(Names.Objects.Collar)!;
        Assert.Contains(ItemTooltip.Lines(new() { RefItemId = collar.Id, Ref = collar, Stack = 1 }, game.Names.Get, game.DisplayName, null, null, game), static line => line.Text == "This can't be traded.");
        // Everything that can be traded needs a stall group other than 0.
        Assert.DoesNotContain(game.Items!.All, thing => thing.Item is { CanTrade: true } && game.StallGroup(thing.Type.Value) == 0);

        var texts = new List<string>();
        SkillParams.Lines(game.Skills!.Get(Names.Skills.Haste), game.Skills.Get, null, false, null, texts);
        Assert.Equal(["Speed +30%", "Duration 10 Minute"], texts);
    }

    [Fact]
    public void ASetCountsItsRingOnEitherHandOnce()
    {
        const int set = 1;

        var game = GameData.Load(practice.Files);
        var sword = new ZyrItem { Ref = game.GetObject(Names.Objects.Sword)! };
        var ring = new ZyrItem { Ref = new() { Id = 1, Type = new(0, 0, 3, 1, 5, 3), Item = new() { SetId = set } } };
        sword.Ref.Item!.SetId = set;
        // The ring is worn in slot 11, in slot 12 or in both. Each case must show two pieces,
        // sword and ring; counting the slots apart would make three of the last.
        foreach (var hands in new int[][] { [11], [12], [11, 12] })
            Assert.Contains(ItemTooltip.Lines(sword, null, null, null, ItemTooltipData.Load(practice.Files), game, slot => slot == 6 ? sword : hands.Contains(slot) ? ring : null),
                static line => line.Text.Contains("(2 / "));
    }

    [Fact]
    public void PricesAreWrittenForReading()
    {
        // A bare number gets a colon, thousands separators, the currency and a colour of its own.
        // A price in another currency keeps both its text and the colour passed in.
        Assert.Equal(("Price : 12,345,678 Gold", 0xFF62F5B1), (TooltipGoldPrice.Apply("Price 12345678", -1, null).Text, TooltipGoldPrice.Apply("Price 12345678", -1, null).Color));
        Assert.Equal(new TooltipLine("Price 50 Silk", 7), TooltipGoldPrice.Apply("Price 50 Silk", 7, null));
    }

    [Fact]
    public void WornPiecesShareTheBodyByPriority()
    {
        static VisualChangeRow Row(uint slot, int priority, uint overlap = 0, int group = 0, string? family = null) =>
            new() { Slot = slot, Priority = priority, OverlapSlot = overlap, OverlapSlotGroup = group, AnimationName = family };
        var table = new VisualChangeTable();
        // In slot 1 the lower priority number wins, 2 over 5, and the winner supplies the
        // animation name. The two pieces that overlap slot 4 in the same group 9 both stay, and a
        // piece without a row isn't shown.
        Assert.Equal([false, true, true, true, false], table.Worn(
            [new(Row(1, 5)), new(Row(1, 2, family: "cape")), new(Row(6, 6, 4, 9)), new(Row(12, 7, 4, 9)), new((VisualChangeRow?)null)], out var family));
        Assert.Equal("cape", family);
        // Hours from 20 to 4 run across midnight, so 2 is inside and 12 is not.
        Assert.True(VisualChangeTable.HourMatches(20, 4, 2) && !VisualChangeTable.HourMatches(20, 4, 12));
        Assert.Equal((16, 0), (TextCell.Int(" 0x10 "), TextCell.Int("x")));
    }
}
