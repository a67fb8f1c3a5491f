namespace ZyrMobile.Data;

/// <summary>Notices that the way back to the middle of the hunting range gets nowhere.</summary>
public sealed class MacroWalkBack
{
    float best = float.MaxValue, since = float.MinValue, retryAt = float.MinValue;

    /// <param name="distance">To the middle, in metres.</param>
    public bool Stuck(float now, float distance)
    {
        if (now < retryAt)
            return true;
        if (best - distance > MacroHunt.Progress)
        {
            (best, since) = (distance, now);
            return false;
        }
        if (now - since < MacroHunt.StuckAfter)
            return false;
        (best, retryAt) = (float.MaxValue, now + MacroHunt.RetryAfter);
        return true;
    }

    public void Inside() => best = float.MaxValue;
    public void Reset() => (best, since, retryAt) = (float.MaxValue, float.MinValue, float.MinValue);
}
