namespace ZyrMobile.Formats;

/// <summary>How far a plant has faded in or out.</summary>
public struct GrassFade
{
    public const sbyte Hidden = 0, FadingIn = 1, Shown = 2, FadingOut = 3;

    const float Opaque = 255;

    public static GrassFade New => new() { DrawnAlpha = (byte)Opaque };

    public sbyte State { readonly get; private set; }
    /// <summary>From 0 to 255.</summary>
    public float Alpha { readonly get; private set; }
    /// <summary>The last frame that asked, once <see cref="Stamped"/>.</summary>
    public int Frame { readonly get; private set; }
    public bool Stamped { readonly get; private set; }
    public byte DrawnAlpha { readonly get; private set; }

    public readonly byte AlphaByte => (byte)Math.Clamp(Alpha, 0, Opaque);

    /// <param name="dt">Seconds since the last frame.</param>
    public void Advance(float distanceSquared, float dt, int frame)
    {
        var seen = Stamped && Frame + GrassScatter.StaleFrames >= frame;
        (Frame, Stamped) = (frame, true);
        if (Step(distanceSquared, dt > 0 ? dt : 0, seen))
            DrawnAlpha = AlphaByte;
    }

    // True when the drawn alpha has to follow.
    bool Step(float distanceSquared, float dt, bool seen)
    {
        if (distanceSquared < GrassScatter.FadeDistanceSquared)
            switch (State)
            {
                case Hidden when distanceSquared * 1.5f <= GrassScatter.FadeDistanceSquared:
                    return Set(Shown, Opaque);
                case Hidden:
                    return Set(FadingIn, 0);
                case FadingIn:
                    return Alpha + dt * GrassScatter.FadeRate is var risen && risen < Opaque ? Set(FadingIn, risen) : Set(Shown, Opaque);
                case FadingOut:
                    State = FadingIn;
                    return false;
                default:
                    return false;
            }

        if (!seen)
            return Set(Hidden, 0);
        switch (State)
        {
            case FadingIn:
                return Set(FadingOut, Alpha);
            case Shown:
                return Set(FadingOut, Opaque);
            case FadingOut:
                return Alpha - dt * GrassScatter.FadeRate is var sunk && sunk > 0 ? Set(FadingOut, sunk) : Set(Hidden, 0);
            default:
                Alpha = 0;
                return false;
        }
    }

    bool Set(sbyte state, float alpha)
    {
        (State, Alpha) = (state, alpha);
        return true;
    }
}

public static partial class GrassScatter
{
    /// <summary>Plants show within 480 units.</summary>
    public const float FadeDistanceSquared = 230400;
    /// <summary>Alpha a second.</summary>
    public const float FadeRate = 512;
    /// <summary>A plant unseen for more frames doesn't fade out, it is gone.</summary>
    public const int StaleFrames = 50;
}
