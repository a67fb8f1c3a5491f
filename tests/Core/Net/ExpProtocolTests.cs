/*
 * Checks how an experience notice changes a character: Received.Of builds the packet,
 * ExpProtocol.Apply reads it against the level table and limits, and the tests compare the
 * returned value and the character afterwards.
 */
namespace ZyrMobile.Tests.Core.Net;

public sealed class ExpProtocolTests
{
    static readonly LevelTable Levels = LevelTable.Parse(["1\t100", "2\t200", "3\t300", "4\t400"]);
    static readonly ServerLevelLimits ToLevel4 = new(4, 0, 0);

    /// <summary>
    /// Exp starts again in each level: 50 + 260 = 310, less 100 and 200, leaves 10 at level 3. At
    /// the level limit it stops at 399, one short of 400.
    /// </summary>
    [Theory]
    [InlineData(1, 50, 49, 1, 99, 0, false)]
    [InlineData(1, 50, 260, 3, 10, 2, true)] // two levels at once
    [InlineData(4, 390, 50, 4, 399, 0, true)] // no more levels
    [InlineData(3, 10, 5000, 4, 399, 1, true)]
    [InlineData(3, 10, -5, 3, 5, 0, false)]
    [InlineData(3, 10, -220, 1, 90, -2, false)]
    [InlineData(3, 10, -9000, 1, 0, -2, false)]
    public void ExperienceMovesLevels(byte level, ulong exp, long gain, byte levelAfter, ulong expAfter, int levels, bool levelUp)
    {
        var me = new MyCharacter { Level = level, Exp = exp, SkillExp = 350 };
        var notice = Received.Of(ExpProtocol.Update, packet =>
        {
            packet.WriteUInt32(9);
            packet.WriteInt64(gain);
            packet.WriteInt64(100);
            packet.WriteUInt8(0x11);
            packet.WriteUInt32Array<int>([7, 7, 7]);
            if (levelUp)
                packet.WriteUInt16(3);
        });
        Assert.Equal(new(9, gain, 100, levels, (ushort)(levelUp ? 3 : 0), levelUp), ExpProtocol.Apply(notice, me, Levels, ToLevel4));
        // Skill experience of 350 + 100 = 450 keeps 50 after 400 is taken off.
        Assert.Equal((levelAfter, expAfter, 50u, 0), (me.Level, me.Exp, me.SkillExp, notice.RemainingRead()));
    }

    [Fact]
    public void ACutNoticeChangesNothing()
    {
        var me = new MyCharacter { Level = 1, Exp = 50 };
        // The 21 bytes end with the flag byte, though 50 + 100 passes the 100 of level 1 and so
        // calls for a closing ushort.
        var cut = Received.Of(ExpProtocol.Update, [9, 0, 0, 0, 100, 0, 0, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 0, 0, 0]);
        Assert.Throws<EndOfStreamException>(() => ExpProtocol.Apply(cut, me, Levels, ToLevel4));
        Assert.Equal((1, 50ul, 0u), (me.Level, me.Exp, me.SkillExp));
    }
}
