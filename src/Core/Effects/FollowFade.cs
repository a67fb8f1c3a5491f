namespace ZyrMobile.Effects;

/// <summary>The alpha of a decoration on its way from one value to another.</summary>
public readonly record struct FollowFade
{
    const float Full = 255;

    readonly float from, to, ms, elapsedMs;

    FollowFade(float from, float to, float ms, float elapsedMs) =>
        (this.from, this.to, this.ms, this.elapsedMs) = (from, to, ms, elapsedMs);

    /// <summary>0 to 255.</summary>
    public float Alpha => Finished ? to : from + (to - from) * elapsedMs / ms;
    public bool Finished => elapsedMs >= ms;
    public bool FadedOut => Finished && to == 0;

    public FollowFade In(int ms) => new(0, Full, ms, 0);

    /// <summary>Without a time everything stays as it is.</summary>
    public FollowFade Out(int ms) => ms > 0 ? new(Full, 0, ms, 0) : this;

    public FollowFade Step(float seconds) => seconds > 0 ? new(from, to, ms, Math.Min(ms, elapsedMs + seconds * 1000)) : this;
}
