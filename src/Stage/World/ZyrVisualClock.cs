namespace ZyrMobile.Stage.World;

/// <summary>The hour by which looks change.</summary>
public static class ZyrVisualClock
{
    /// <summary>0 to 23.</summary>
    public static int Hour { get; private set; }

    /// <summary>Dresses somebody anew in the next frame.</summary>
    public static void RefitNextFrame(ZyrEntity entity) { }
}
