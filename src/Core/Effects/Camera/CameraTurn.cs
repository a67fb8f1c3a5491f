namespace ZyrMobile.Effects;

/// <summary>Turns the camera softly to look somewhere, the shorter way round. Angles are radians.</summary>
public sealed class CameraTurn
{
    /// <summary>How far it turns while the player drags, for each pixel of a screen with 96 dots an inch.</summary>
    public const float RadiansPerPixel = 0.005f;
    /// <summary>The steepest pitch.</summary>
    public const float MaxPitch = 1.0707964f;
    /// <summary>15 degrees.</summary>
    public const float TargetPitch = 0.2617994f;
    /// <summary>The part of the whole turn that a second makes.</summary>
    public const float StepsPerSecond = 1.2f;
    /// <summary>How fast the view that stays behind him follows: he steers by the keys for left and right.</summary>
    public const float BehindDegreesPerSecond = 150;
    public const float TwoPi = MathF.Tau, Pi = MathF.PI;

    bool turnsYaw, turnsPitch;
    float yawTarget, pitchTarget, yawStep, pitchStep;

    public bool Running => turnsYaw || turnsPitch;

    /// <summary>The yaw that looks from one place to another.</summary>
    public static float YawTo(float fromX, float fromZ, float toX, float toZ) => MathF.Atan2(toX - fromX, toZ - fromZ);

    /// <param name="targetPitch">0 leaves the pitch as it is.</param>
    /// <returns>The yaw from which to go on: the same direction, counted so that the way is short.</returns>
    public float Start(float yaw, float pitch, float targetYaw, float targetPitch, float framesPerSecond)
    {
        var frames = float.IsFinite(framesPerSecond) ? Math.Max(framesPerSecond, 1) : 1;
        (yaw, yawTarget) = (Wrap(Finite(yaw)), Wrap(Finite(targetYaw)));
        (pitch, pitchTarget) = (Finite(pitch), float.IsFinite(targetPitch) ? targetPitch : TargetPitch);
        turnsYaw = yaw != yawTarget;
        if (turnsYaw)
            yawStep = ShortWay(ref yaw, ref yawTarget) * StepsPerSecond / frames;
        turnsPitch = pitchTarget != 0;
        if (turnsPitch)
            pitchStep = ShortWay(ref pitch, ref pitchTarget) * StepsPerSecond / frames;
        return yaw;
    }

    /// <summary>The next frame's angles.</summary>
    public void Step(ref float yaw, ref float pitch)
    {
        Step(ref turnsPitch, ref pitch, pitchTarget, pitchStep);
        Step(ref turnsYaw, ref yaw, yawTarget, yawStep);
    }

    public void Stop() => turnsYaw = turnsPitch = false;

    /// <summary>The same direction within one turn.</summary>
    public static float Wrap(float angle) => angle - TwoPi * (MathF.Truncate(angle / TwoPi) - (angle < 0 ? 1 : 0));

    /// <summary>Counts one of two angles a turn less, so that the way between them is the shorter one.</summary>
    /// <returns>That way.</returns>
    public static float ShortWay(ref float value, ref float target)
    {
        if (target - value > Pi)
            target -= TwoPi;
        else if (target - value < -Pi)
            value -= TwoPi;
        return target - value;
    }

    static float Finite(float value) => float.IsFinite(value) ? value : 0;

    static void Step(ref bool isOn, ref float value, float target, float step)
    {
        if (!isOn)
            return;
        // Fewer than none are left where something else has turned it beyond its target.
        var stepsLeft = step == 0 ? 0 : (target - value) / step;
        isOn = stepsLeft >= 1;
        value = isOn ? value + step : target;
    }
}
