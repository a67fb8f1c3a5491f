namespace ZyrMobile.Data;

/// <summary>How long a walk may take, and how often it may be planned anew without coming nearer.</summary>
public sealed class AutoPathReplanBudget
{
    public const int MaxReplans = 5;
    /// <summary>Units by which the rest must shrink to count as progress.</summary>
    public const float ProgressStep = 50;
    /// <summary>It may take three times as long as the way needs, within these limits.</summary>
    public const float SpeedFactor = 3, MinSeconds = 60, MaxSeconds = 900;
    /// <summary>Units a second.</summary>
    public const float SlowestSpeed = 10;

    float mark = float.PositiveInfinity, speed = SlowestSpeed, start;

    public float Deadline { get; private set; } = float.PositiveInfinity;
    public int Replans { get; private set; }
    /// <summary>The shortest rest so far.</summary>
    public float Best { get; private set; } = float.PositiveInfinity;

    public void Begin(float distance, float speed, float now)
    {
        var known = Finite(distance) && distance >= 0;
        start = Finite(now) ? now : 0;
        this.speed = speed >= SlowestSpeed && Finite(speed) ? speed : SlowestSpeed;
        Best = mark = known ? distance : float.PositiveInfinity;
        Replans = 0;
        Deadline = start + Seconds(known ? distance : 0);
    }

    /// <param name="length">Of the way that was found.</param>
    public void Planned(float length, float now)
    {
        if (Finite(length) && length >= 0 && Finite(now))
            Deadline = MathF.Max(Deadline, MathF.Min(start + MaxSeconds, now + Seconds(length)));
    }

    public bool TryReplan(float distance, float now)
    {
        if (Expired(now))
            return false;
        if (Finite(distance) && distance >= 0)
        {
            Best = MathF.Min(Best, distance);
            if (distance < mark - ProgressStep)
                (mark, Replans) = (distance, 0);
        }
        if (Replans >= MaxReplans)
            return false;
        Replans++;
        return true;
    }

    public bool Expired(float now) => !Finite(now) || Deadline < now;

    public float Seconds(float distance) => Math.Clamp(distance / speed * SpeedFactor, MinSeconds, MaxSeconds);

    public static bool Finite(float v) => float.IsFinite(v);
}
