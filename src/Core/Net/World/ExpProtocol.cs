using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <param name="SourceUid">Where it came from.</param>
/// <param name="Exp">Below 0 for a loss, as are the levels.</param>
/// <param name="LevelUp">The next level's experience was reached, also at the highest level.</param>
public readonly record struct ExpGain(uint SourceUid, long Exp, long SkillExp, int LevelsGained, ushort StatPoints, bool LevelUp);

/// <summary>Experience that the player's character won or lost.</summary>
public static class ExpProtocol
{
    public const ushort Update = 0x3056;

    /// <summary>Skill experience that makes a skill point.</summary>
    public const uint SkillExpPerPoint = 400;

    /// <summary>Changes the character. A packet that ends early changes nothing.</summary>
    public static ExpGain Apply(Packet packet, MyCharacter me, LevelTable levels, ServerLevelLimits? limits = null)
    {
        var source = packet.ReadUInt32();
        var gain = packet.ReadInt64();
        var skillGain = packet.ReadInt64();
        var extras = packet.ReadUInt8();
        if ((extras & 15) == 1)
            packet.ReadUInt32();
        if (extras >> 4 == 1)
            packet.ReadUInt64();
        var levelUp = ReachesNextLevel(me.Level, me.Exp, gain, levels);
        var statPoints = levelUp ? packet.ReadUInt16() : (ushort)0;

        var before = me.Level;
        var total = (Int128)me.Exp + gain;
        if (levelUp)
            total = Rise(me, total, levels, (limits ?? ServerLevelLimits.Current).MaxLevel);
        else if (total < 0)
            total = Fall(me, total, levels);
        me.Exp = ulong.CreateSaturating(total);
        me.SkillExp = unchecked(me.SkillExp + (uint)skillGain) % SkillExpPerPoint;
        return new(source, gain, skillGain, me.Level - before, statPoints, levelUp);
    }

    public static bool ReachesNextLevel(byte level, ulong exp, long gain, LevelTable? levels) =>
        gain > 0 && levels?.ExpToNext(level) is > 0 and var needed && (Int128)exp + gain >= needed;

    static Int128 Rise(MyCharacter me, Int128 total, LevelTable levels, int maxLevel)
    {
        while (levels.ExpToNext(me.Level) is > 0 and var needed && total >= needed)
        {
            // Experience waits just below the next level where there is none.
            if (me.Level == maxLevel)
                return needed - 1;
            if (me.Level == byte.MaxValue)
                break;
            total -= needed;
            me.Level++;
        }
        return total;
    }

    static Int128 Fall(MyCharacter me, Int128 total, LevelTable levels)
    {
        while (total < 0 && me.Level > 1)
            total += levels.ExpToNext(--me.Level);
        return Int128.Max(total, 0);
    }
}
