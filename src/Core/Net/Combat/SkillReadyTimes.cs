using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>When the skills of a bar can be used again, as far as the bar itself saw them used. Times are seconds of one clock.</summary>
public sealed class SkillReadyTimes
{
    /// <summary>The shortest pause between two uses.</summary>
    public const int LeastMs = 500;

    const int PrunedAt = 256;

    readonly Dictionary<uint, double> readyAt = [];
    readonly List<uint> expired = [];

    public static double SecondsOf(SkillInfo skill) => Math.Max(skill.ReuseDelayMs, LeastMs) / 1000d;

    public void Start(SkillInfo skill, double now)
    {
        if (readyAt.Count >= PrunedAt)
            Prune(now);
        readyAt[skill.Id] = now + SecondsOf(skill);
    }

    /// <summary>Seconds until a skill is ready; 0 or less when it is.</summary>
    public double Left(SkillInfo skill, double now) => readyAt.TryGetValue(skill.Id, out var ready) ? ready - now : 0;

    /// <summary>Forgets what is ready again.</summary>
    public void Prune(double now)
    {
        foreach (var (id, ready) in readyAt)
            if (ready <= now)
                expired.Add(id);
        foreach (var id in expired)
            readyAt.Remove(id);
        expired.Clear();
    }
}
