namespace ZyrMobile.Stage.UI;

/// <summary>A bar made of the picture that a layout's control shows: its right edge is cut off, not squeezed.</summary>
public sealed class CosGauge
{
    // Smaller changes can't be seen.
    const float LeastStep = 0.001f;

    readonly Picture picture;
    readonly float fullWidth;
    float shown = -1;

    CosGauge(Picture picture) => (this.picture, fullWidth) = (picture, picture.Rect.SizeDelta.X);

    /// <summary>Null when the control shows no picture.</summary>
    public static CosGauge? Of(UiRect? control) => control?.Owner.Get<Picture>() is { Texture: not null } picture ? new(picture) : null;

    /// <param name="fraction">What is beyond 0 and 1 counts as these.</param>
    public void Set(float fraction)
    {
        fraction = QuickStateRules.GaugeFill(fraction);
        if (MathF.Abs(fraction - shown) < LeastStep)
            return;
        shown = fraction;
        // Whoever lives has something left to see.
        picture.Rect.SizeDelta = picture.Rect.SizeDelta with { X = fraction > 0 ? MathF.Max(1, MathF.Round(fraction * fullWidth)) : 0 };
        picture.Part = Area.One with { Width = fraction };
    }
}
