namespace ZyrMobile.Data;

/// <summary>The height of a head, which sinks and rises evenly when somebody sits down, falls or grows.</summary>
public struct HeightLerp
{
    const float LongestStep = 3, ShortestTime = 0.001f;

    float from, to, progress, rate;

    public float Value { get; private set; }
    public bool Done { get; private set; }

    /// <summary>Rests at a height.</summary>
    /// <param name="seconds">That a change takes.</param>
    public static HeightLerp At(float value, float seconds)
    {
        var height = new HeightLerp();
        height.Set(value, seconds);
        return height;
    }

    public void Set(float value, float seconds)
    {
        (Value, from, to, progress, Done) = (value, value, value, 1, true);
        rate = RateOf(seconds);
    }

    /// <summary>Moves on from the present height, as fast as before.</summary>
    public void Aim(float height)
    {
        (from, to, progress, Done) = (Value, height, 0, false);
        if (!(rate > 0))
            rate = 1;
    }

    public void Aim(float height, float seconds)
    {
        rate = RateOf(seconds);
        Aim(height);
    }

    /// <returns>Whether it was still moving.</returns>
    public bool Tick(float seconds)
    {
        if (Done || !(seconds > 0))
            return false;
        progress += Math.Min(seconds, LongestStep) * rate;
        if (progress < 1)
            Value = from + progress * (to - from);
        else
            (Value, progress, Done) = (to, 1, true);
        return true;
    }

    static float RateOf(float seconds) => seconds >= ShortestTime ? 1 / seconds : 1;
}
