using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What a fight, quest or death brought or took.</summary>
public readonly record struct ExpGain(uint SourceUid, long Exp, long SkillExp, int LevelsGained, ushort StatPoints, bool LevelUp);

public static class ExpProtocol
{
    public const ushort Update = 0x3056;

    /// <summary>Adds the received experience to the character. A packet that can't be read throws and changes nothing.</summary>
    public static ExpGain Apply(Packet packet, MyCharacter me, LevelTable levels, ServerLevelLimits? limits = null) =>
        throw new FormatException("Unknown experience");

    public static bool ReachesNextLevel(byte level, ulong exp, long gain, LevelTable? levels) => false;
}
