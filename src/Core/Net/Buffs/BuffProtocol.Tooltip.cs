using ZyrMobile.Data;

namespace ZyrMobile.Net;

// Lines of a buff's tip.
public static partial class BuffProtocol
{
    static readonly int DurationCode = SkillParams.Code("dura"), HasteCode = SkillParams.Code("hste");

    /// <summary>Adds what a buff does that has no skill of its own.</summary>
    public static void EffectLines(int durationMs, int hastePercent, Func<string, string?>? texts, List<string> lines)
    {
        List<int> parameters = [0];
        if (durationMs > 0)
            parameters.AddRange([DurationCode, durationMs]);
        if (hastePercent != 0)
            parameters.AddRange([HasteCode, hastePercent]);
        SkillParams.ParamLines(parameters, null, buff: true, texts, lines);
    }
}
