/*
 * Checks the numbers and texts of the character sheet, the table of levels, and the answer to a
 * raised stat. The sheet's functions are pure, and take their patterns and limits from the caller.
 * The level table is read from UTF-16 text with its byte order mark, and the stat answer is first
 * read from a packet and then applied to the character.
 */
using System.Text;

namespace ZyrMobile.Tests.Core.Net.Pages;

public sealed class CharacterSheetTests
{
    /// <summary>
    /// The rows fit a base of 28 + 4 × level, which is 32 at level 1. Magic is 20 of 32, so 62 with
    /// the fraction dropped; physical loses only two thirds of what is missing, 100 − 25 = 75. Both
    /// stop at 120.
    /// </summary>
    [Theory]
    [InlineData(1, 20, 20, 75, 62)]
    [InlineData(2, 20, 20, 70, 55)]
    [InlineData(100, 300, 300, 80, 70)]
    [InlineData(1, 50, 50, 120, 120)]
    public void BalanceTellsHowStatsSuitTheLevel(int level, int strength, int intellect, int physical, int magical)
    {
        Assert.Equal(physical, CharacterSheet.PhysicalBalance(strength, level));
        Assert.Equal(magical, CharacterSheet.MagicalBalance(intellect, level));
    }

    [Fact]
    public void TextsFollowTheGamesPatterns()
    {
        Assert.Equal("Niveau 37", CharacterSheet.LevelText("Niveau %d", 37));
        Assert.Equal("Lv. 37", CharacterSheet.LevelText("Lv.", 37));
        Assert.Equal("37", CharacterSheet.LevelText("", 37));
        // Only %d is a place for the number; without it the number goes behind the text, and
        // braces stay as they are.
        Assert.Equal("{x} 37", CharacterSheet.LevelText("{x}", 37));
        Assert.Equal("1200 / 1200", CharacterSheet.VitalText(1500, 1200));
        Assert.Equal("", CharacterSheet.VitalText(5, 0));
        Assert.Equal((0.375f, "37% (1200)"), CharacterSheet.JobProgress(1200, 3200));
        // A need of -1 shows a full bar, instead of a division by a negative number.
        Assert.Equal((1, "100%"), CharacterSheet.JobProgress(1200, -1));
        Assert.Equal("UIIT_STT_CLASS_EU_THIEF_3", CharacterSheet.JobTitleKey(2, 3, european: true));
        Assert.Null(CharacterSheet.JobTitleKey(4, 1, european: false));
    }

    [Fact]
    public void LevelsNeedAllTheirColumns()
    {
        // Only level 3 counts, spaces and all: the first row is a comment, level 4 lacks its last
        // column, and 256 does not fit in a byte.
        var levels = LevelRows.Parse([0xFF, 0xFE, .. Encoding.Unicode.GetBytes(
            "//1\t0\t9\t0\t0\t0\t1\t1\t1\r\n 3 \t0\t7\t0\t0\t0\t10\t20\t-1\r\n4\t0\t7\t0\t0\t0\t10\t20\r\n256\t0\t7\t0\t0\t0\t1\t2\t3\r\n")]);
        Assert.Equal(1, levels.Count);
        // Level 0 costs nothing though it has no row, while another level without a row gives
        // null, a cost not known.
        Assert.Equal((0u, 7u, null), (levels.MasteryCost(0), levels.MasteryCost(3), levels.MasteryCost(4)));
        Assert.Equal([10, 20, -1, 0], new byte[] { 1, 2, 3, 4 }.Select(job => levels.JobExpToNext(job, 3)));
    }

    [Fact]
    public void ARaisedStatCostsAPoint()
    {
        var me = new MyCharacter { StatPoints = 1 };
        Assert.False(StatProtocol.Apply(Answer(2, 0x01, 0x28), me));
        Assert.Equal((false, 0x2801), Answer(2, 0x01, 0x28));
        // An error cut to one byte is still a refusal, with the error 0.
        Assert.Equal((false, 0), Answer(2, 7));
        Assert.Equal((false, 0), Answer());
        Assert.Equal(1, me.StatPoints);
        Assert.True(StatProtocol.Apply(Answer(1), me));
        // A second success with no points left must leave them at 0, not go below.
        Assert.True(StatProtocol.Apply(Answer(1), me));
        Assert.Equal(0, me.StatPoints);

        static (bool Success, ushort Error) Answer(params byte[] bytes) => StatProtocol.ReadResult(Received.Of(StatProtocol.StrengthResponse, bytes));
    }
}
