namespace ZyrMobile.Formats;

/// <summary>One running clip of a model.</summary>
public sealed class AniMotion
{
    public const int Looping = 0, BlendingIn = 3, Playing = 4, BlendingOut = 5, Stopping = 9;

    public BanAnimation Clip { get; internal set; } = null!;
    public bool Loop { get; internal set; }
    /// <summary>One of the constants of this class.</summary>
    public int State { get; internal set; }
    public float Weight { get; internal set; }
    public float Speed { get; internal set; }
    /// <summary>Play time of a one-shot.</summary>
    public float TimeMs { get; internal set; }
    /// <summary>The time within the clip at which the model is posed.</summary>
    public float SampleMs { get; internal set; }
    /// <summary>A one-shot that stays on its last frame.</summary>
    public bool Hold { get; internal set; }

    public bool Finished => !Loop && (State == BlendingOut || Hold && TimeMs >= Clip.DurationMs);

    /// <summary>Grows with every start.</summary>
    internal long Serial { get; set; }
    /// <summary>Weight that a loop moves to over <see cref="BlendMs"/>.</summary>
    internal float Target { get; set; }
    /// <summary>What is left of a loop's blend; a one-shot's blend-in.</summary>
    internal float BlendMs { get; set; }
    internal float BlendOutMs { get; set; }
    /// <summary>Weight lost per millisecond while fading.</summary>
    internal float Fade { get; set; }
    /// <summary>The loop runs with the model's shared clock.</summary>
    internal bool Synced { get; set; }
    /// <summary>Key events before this time were told.</summary>
    internal uint KeysFrom { get; set; }
}

/// <summary>A key event that a motion passed.</summary>
/// <param name="Word">The event's own value, such as which foot steps.</param>
public readonly record struct AniKeyHit(BanAnimation Clip, uint Type, uint TimeMs, uint Word);
