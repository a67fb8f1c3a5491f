namespace ZyrMobile.Net;

/// <summary>The spot above the stick that locks it. All lengths are units of the big controls.</summary>
public static class AutoRunLock
{
    /// <summary>From the stick's ring to the middle of the spot.</summary>
    public const float Gap = 108;

    /// <summary>From the middle of the stick up to that of the spot.</summary>
    public const float SpotDistance = 212;
    public const float SpotSize = 84, ReachRadius = 52.5f, LineWidth = 3;

    const float Travel = 85.8f;

    public enum Stage : byte
    {
        None,

        /// <summary>The stick is pushed up so far that the spot shows.</summary>
        Shown,

        /// <summary>Letting go now locks the stick.</summary>
        Armed,
    }

    /// <param name="dx">From the middle of the stick to the finger.</param>
    /// <param name="dy">Grows upwards.</param>
    public static Stage DragStage(float dx, float dy)
    {
        if (!float.IsFinite(dx) || !float.IsFinite(dy))
            return Stage.None;
        if (dx * dx + (dy - SpotDistance) * (dy - SpotDistance) <= ReachRadius * ReachRadius)
            return Stage.Armed;
        return dy > 0 && dy >= Math.Abs(dx) && dx * dx + dy * dy >= Travel * Travel ? Stage.Shown : Stage.None;
    }
}
