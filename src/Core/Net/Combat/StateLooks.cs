namespace ZyrMobile.Net;

/// <summary>What abnormal states do to the motions of a body, by the server's bits.</summary>
public static class StateLooks
{
    public const uint Freeze = 1, Frostbite = 2, Slow = 256;

    /// <summary>How fast time passes for a body; the strongest state counts.</summary>
    public static float TimeScale(uint states) => (states & Frostbite) != 0 ? 0.5f : (states & Slow) != 0 ? 0.75f : 1;
}
