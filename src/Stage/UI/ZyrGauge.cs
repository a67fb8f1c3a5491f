namespace ZyrMobile.Stage.UI;

/// <summary>A bar that is filled from the left, with a number over it.</summary>
public sealed class ZyrGauge : Component
{
    long value = long.MinValue, max = long.MinValue;
    bool showsNumbers;
    float fraction = -1;

    /// <summary>The filled part.</summary>
    public Picture? Fill { get; private set; }
    public PcText? Text { get; private set; }

    /// <summary>The part of the picture that a full gauge shows.</summary>
    public Area UvBase { get; set; } = Area.One;

    /// <summary>The caller places the gauge's rectangle.</summary>
    public static ZyrGauge Create(UiRect parent, string? texturePath, Vector4 fallback, float fontSize)
    {
        var rect = ZyrUi.Rect(parent, "Gauge");
        var fill = ZyrUi.Rect(rect, "Fill");
        fill.Pivot = new(0, 0.5f);
        fill.Fill();
        var picture = fill.Owner.Add<Picture>(picture =>
        {
            (picture.Texture, picture.TakesTouches) = (ZyrUiTextures.Get(texturePath), false);
            if (picture.Texture == null)
                picture.Color = fallback;
        });
        var text = ZyrUi.Label(rect, "", (int)MathF.Round(fontSize), Alignment.MiddleCenter, Vector4.One);
        text.Rect.Fill();
        text.Wrap = false;
        ZyrUi.Shade(text);
        return rect.Owner.Add<ZyrGauge>(gauge => (gauge.Fill, gauge.Text) = (picture, text));
    }

    public void Set(long value, long max, bool showNumbers)
    {
        if (value == this.value && max == this.max && showNumbers == showsNumbers)
            return;
        (this.value, this.max, showsNumbers) = (value, max, showNumbers);
        SetFraction(max < 1 ? 0 : (float)Math.Clamp(value / (double)max, 0, 1));
        if (!showNumbers)
            Text?.Text = "";
        else if (max > 0)
            Text?.Write($"{value:N0} / {max:N0}");
        else
            Text?.Write($"{value:N0}");
    }

    public void SetFraction(float fraction)
    {
        fraction = float.IsNaN(fraction) ? 0 : Math.Clamp(fraction, 0, 1);
        if (Fill is not { Gone: false } || Space.Near(fraction, this.fraction))
            return;
        this.fraction = fraction;
        Fill.Rect.AnchorMax = new(fraction, 1);
        Fill.Rect.OffsetMax = default;
        // Cut, not squeezed.
        Fill.Part = UvBase with { Width = fraction * UvBase.Width };
        Fill.IsEnabled = fraction > 0;
    }
}
