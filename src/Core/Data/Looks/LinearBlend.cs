/*
 * Moves a value in a straight line from Start to Target: Aim sets the goal, then each Step
 * advances Elapsed and derives Current from it.
 */
namespace ZyrMobile.Data;

/// <summary>A value that moves to another at an even pace.</summary>
/// <param name="duration">Seconds that it takes.</param>
public sealed class LinearBlend(float value, float duration)
{
    const float LongestStep = 3;

    public float Start { get; private set; } = value;
    public float Current { get; private set; } = value;
    public float Target { get; private set; } = value;
    public float Duration { get; } = Math.Max(0, duration);
    /// <summary>
    /// Starts full, so nothing runs before the first Aim.
    /// </summary>
    public float Elapsed { get; private set; } = Math.Max(0, duration);

    public bool Running => Elapsed < Duration;

    public void Aim(float target)
    {
        (Start, Target, Elapsed) = (Current, target, 0);
        // Without a duration Step does nothing, so the value must jump here.
        if (Duration <= 0)
            Current = target;
    }

    /// <returns>Whether it was still moving.</returns>
    public bool Step(float seconds)
    {
        if (!Running)
            return false;
        // Zero, negative or NaN time adds nothing; with duration 2, 0.5 seconds from 0 towards 10
        // gives 2.5.
        Elapsed = Math.Min(Elapsed + (seconds > 0 ? Math.Min(seconds, LongestStep) : 0), Duration);
        var share = Elapsed / Duration;
        Current = share * Target + (1 - share) * Start;
        return true;
    }
}
