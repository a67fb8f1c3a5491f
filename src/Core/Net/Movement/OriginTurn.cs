namespace ZyrMobile.Net;

/// <summary>How the drawn body turns after the stick.</summary>
public static class OriginTurn
{
    // The share of what is left that it turns in a second.
    const float RotateSpeed = 8;

    /// <summary>The shorter turn, above −π and up to π.</summary>
    public static float Shortest(float from, float to) => Shortest(from, to, MathF.Tau);

    public static float Ease(float drawn, float target, float seconds) => Ease(drawn, target, seconds, MathF.Tau);

    public static float EaseDegrees(float drawn, float target, float seconds) => Ease(drawn, target, seconds, 360);

    static float Shortest(float from, float to, float full)
    {
        var turn = MathF.IEEERemainder(to - from, full);
        return turn <= -full / 2 ? full / 2 : turn;
    }

    static float Ease(float drawn, float target, float seconds, float full) =>
        !float.IsFinite(target) ? drawn
        : !float.IsFinite(drawn) || !float.IsFinite(seconds) ? target
        : drawn + Shortest(drawn, target, full) * Math.Clamp(seconds * RotateSpeed, 0, 1);
}
