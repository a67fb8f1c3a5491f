namespace ZyrMobile.Effects;

/// <summary>Fades whom the camera follows: while it looks up from below him, and from so near that one would look into his head.</summary>
public sealed class CameraFade
{
    /// <summary>Below this pitch, in radians, he hides the view.</summary>
    public const float HidePitch = -0.9f;
    /// <summary>Fades a second.</summary>
    public const float Speed = 2;

    // Units from him between which he fades.
    const float InsideHead = 6, ClearOfHead = 9.5f;

    const int Opaque = 255;

    int start = Opaque, target = Opaque;
    float progress = 1;

    /// <summary>0 to 255.</summary>
    public int Alpha { get; private set; } = Opaque;
    public bool Done { get; private set; } = true;
    /// <summary>The side to which it fades or has faded.</summary>
    public bool Hidden { get; private set; }

    /// <summary>What to draw him with; null as he always is.</summary>
    public int? Drawn => Done && Alpha > 0 ? null : Alpha;

    public static bool Hides(float pitch) => pitch < HidePitch;

    /// <summary>How much of him is seen from that near, 0 to 1.</summary>
    public static float NearShare(float distance) => Math.Clamp((distance - InsideHead) / (ClearOfHead - InsideHead), 0, 1);

    public void Set(bool hidden)
    {
        if (hidden == Hidden)
            return;
        (Hidden, start, target, progress, Done) = (hidden, Alpha, hidden ? 0 : Opaque, 0, false);
    }

    public void Step(float seconds)
    {
        if (Done)
            return;
        progress += seconds > 0 ? Math.Min(Speed * seconds, 1) : 0;
        if (progress < 1)
            Alpha = Math.Clamp((int)(start + (double)progress * (target - start)), 0, Opaque);
        else
            (progress, Alpha, Done) = (1, target, true);
    }

    public void Reset() => (Alpha, start, target, progress, Done, Hidden) = (Opaque, Opaque, Opaque, 1, true, false);
}
