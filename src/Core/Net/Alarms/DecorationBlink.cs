namespace ZyrMobile.Net;

/// <summary>A glow that comes in one period and goes in the next.</summary>
public struct DecorationBlink
{
    /// <summary>Of the game's own icons.</summary>
    public const int AlarmPeriodMs = 500;

    public static DecorationBlink Start => new() { Rising = true };

    public byte Alpha { get; private set; }
    public bool Rising { get; private set; }

    public void Step(int elapsedMs, int periodMs)
    {
        if (periodMs < 1)
            return;
        var change = (int)((long)Math.Clamp(elapsedMs, 0, periodMs) * byte.MaxValue / periodMs);
        var alpha = Rising ? Alpha + change : Alpha - change;
        if (Rising ? alpha >= byte.MaxValue : alpha < 0)
            Rising = !Rising;
        Alpha = (byte)Math.Clamp(alpha, 0, byte.MaxValue);
    }
}
