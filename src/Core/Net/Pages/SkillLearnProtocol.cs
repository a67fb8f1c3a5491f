namespace ZyrMobile.Net;

/// <summary>Learning skills and raising masteries.</summary>
public static class SkillLearnProtocol
{
    public const ushort LearnSkillResponse = 0xB0A1, RaiseMasteryResponse = 0xB0A2;
}
