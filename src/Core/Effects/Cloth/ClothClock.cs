namespace ZyrMobile.Effects;

/// <summary>Time and movement of a cloth's owner.</summary>
public static class ClothClock
{
    /// <summary>Frame time at the pace of the owner's motions.</summary>
    public static int Ms(int frameMs, float timeScale)
    {
        if (frameMs <= 0 || timeScale <= 0 && float.IsFinite(timeScale))
            return 0;
        return float.IsFinite(timeScale) ? (int)Math.Min((double)frameMs * timeScale, int.MaxValue) : frameMs;
    }

    /// <summary>Units that the owner moves in a frame.</summary>
    public static float Push(bool moving, float speed, float seconds) =>
        moving && speed > 0 && seconds > 0 && float.IsFinite(speed) && float.IsFinite(seconds) ? speed * seconds : 0;
}
