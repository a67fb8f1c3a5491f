namespace ZyrMobile.Net;

/// <summary>How far the drawn body of somebody whom the stick turns lags behind the way that he faces. All angles in degrees.</summary>
public sealed class YawEase
{
    // Nearer than this it has caught up.
    const float Caught = 0.05f;

    float drawn, last;
    bool isOn;

    /// <summary>The stick turns him now.</summary>
    public bool Easing { get; set; }
    /// <summary>Between −180 and 180.</summary>
    public float Behind { get; private set; }

    /// <param name="yaw">The way that he faces now.</param>
    public void Reset(float yaw) => (isOn, Easing, Behind, last) = (false, false, 0, yaw);

    /// <summary>Another body is drawn.</summary>
    public void Restart() => isOn = false;

    /// <param name="yaw">The way that he faces.</param>
    /// <returns>Whether the body is to be drawn anew, turned by <see cref="Behind"/>.</returns>
    public bool Tick(float yaw, float seconds)
    {
        var from = isOn ? drawn : last;
        last = yaw;
        if (!isOn && !Easing)
            return false;
        isOn = true;
        drawn = OriginTurn.EaseDegrees(from, yaw, seconds);
        Behind = MathF.IEEERemainder(drawn - yaw, 360);
        if (!Easing && MathF.Abs(Behind) < Caught)
            (isOn, Behind) = (false, 0);
        return true;
    }
}

/// <summary>How the drawn body turns after the stick.</summary>
public static class OriginTurn
{
    /// <summary>The shorter turn, above −π and up to π.</summary>
    public static float Shortest(float from, float to) => Shortest(from, to, MathF.Tau);

    public static float EaseDegrees(float drawn, float target, float seconds) =>
        !float.IsFinite(target) ? drawn
        : !float.IsFinite(drawn) || !float.IsFinite(seconds) ? target
        : drawn + Shortest(drawn, target, 360) * Math.Clamp(seconds * MovementTuning.StickTurnShare, 0, 1);

    static float Shortest(float from, float to, float full)
    {
        var turn = MathF.IEEERemainder(to - from, full);
        return turn <= -full / 2 ? full / 2 : turn;
    }
}
