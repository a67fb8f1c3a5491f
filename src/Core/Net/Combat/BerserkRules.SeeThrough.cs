namespace ZyrMobile.Net;

// Those whose bodies are drawn see-through.
public static partial class BerserkRules
{
    /// <summary>How much of them shows, 0 to 1.</summary>
    public const float SeeThroughAlpha = 80 / 255f;
}
