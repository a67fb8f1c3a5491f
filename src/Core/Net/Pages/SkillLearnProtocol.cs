using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Learning skills and raising masteries.</summary>
public static class SkillLearnProtocol
{
    public const ushort LearnSkillResponse = 0xB0A1, RaiseMasteryResponse = 0xB0A2;

    /// <param name="Id">The skill or mastery.</param>
    /// <param name="Level">The mastery's new one.</param>
    public readonly record struct LearnResult(bool Success, uint Id, byte Level, ushort Error);

    public static LearnResult ReadSkillLearned(Packet packet) => default;
    public static LearnResult ReadMasteryRaised(Packet packet) => default;

    /// <summary>Text of a refusal; null or empty for one that isn't told.</summary>
    public static string? SkillErrorKey(ushort code) => null;
    public static string? MasteryErrorKey(ushort code) => null;

    /// <summary>Quick places with the level below a skill's; to be asked before <see cref="ApplyLearned"/>.</summary>
    public static IReadOnlyList<int> SlotsOfLevelBelow(MyCharacter? me, SkillTree? tree, uint skillId) => [];
    public static bool ApplyLearned(MyCharacter? me, SkillTree? tree, uint skillId) => false;
    public static void ApplyMastery(MyCharacter? me, uint mastery, byte level)
    {
    }
}
