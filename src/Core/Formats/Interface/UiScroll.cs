namespace ZyrMobile.Formats;

/// <summary>What a scroll bar, slider or number field holds: a value that its operations keep in a range.</summary>
public sealed class UiScroll
{
    public int Min { get; set; }
    public int Max { get; set; }
    public int Step { get; set; } = 1;
    public int Value { get; set; }

    public long Range => (long)Max - Min;

    /// <returns>Whether the value changed, as for the operations below.</returns>
    public bool SetRange(int min, int max, int step, bool keepValue)
    {
        (Min, Max, Step) = (min, Math.Max(min, max), Math.Max(0, step));
        return Set(keepValue ? Value : min);
    }

    public bool Set(int value) => Store(value);

    /// <summary>One step up or down, by the sign of the direction.</summary>
    public bool StepBy(int direction) => Store(Value + (long)Step * Math.Sign(direction));

    /// <summary>How far along its track the thumb stands.</summary>
    public int ThumbOffset(int trackLength) =>
        trackLength < 1 || Min >= Max ? 0 : (int)((Int128)trackLength * ((long)Value - Min) / Range);

    /// <summary>The value for a place on the track.</summary>
    public int ValueAt(double offset, int trackLength)
    {
        if (trackLength < 1 || Min >= Max || double.IsNaN(offset))
            return Min;
        var above = Math.Round(Math.Clamp(offset, 0, trackLength) / trackLength * Range, MidpointRounding.AwayFromZero);
        return (int)Math.Clamp(Min + above, Min, Max);
    }

    bool Store(long value)
    {
        var clamped = (int)Math.Max(Min, Math.Min(Max, value));
        var changed = clamped != Value;
        Value = clamped;
        return changed;
    }
}
