namespace ZyrMobile.Data;

// What counts as stuck.
public static partial class MacroHunt
{
    /// <summary>Seconds without progress until a walk or a target counts as stuck.</summary>
    public const float StuckAfter = 3;

    /// <summary>Seconds until a stuck walk is tried again.</summary>
    public const float RetryAfter = 10;

    /// <summary>Metres that count as progress.</summary>
    public const float Progress = 0.1f;
}
