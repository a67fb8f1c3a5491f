/*
 * Computes a scene layer's height, strength or place from its record and either the elapsed
 * milliseconds or the screen size. Nothing is kept between calls, so the caller measures the time
 * for each layer. LightingAlpha shares Fade for its stepped mode; PictureRect and TextRect both
 * place by anchor, minus pivot, plus offset.
 */
namespace ZyrMobile.Data;

/// <summary>How high a scene's bars are, how strong its colours and pictures, and where those stand. Sizes are desktop pixels.</summary>
public static class QuestSceneLayers
{
    const int Full = 255, Over = -1;
    const byte FadesAway = 0, FadesIn = 1, Steady = 2, InSteps = 3;

    /// <summary>
    /// Of 40 pixels over 1000 ms, 250 ms show 10 when coming and 30 when going. Without a duration
    /// the bar is at its end at once.
    /// </summary>
    public static int BarHeight(QsSubTitle? bar, int elapsedMs) =>
        bar == null || bar.Mode == 0 ? 0
        : bar.DurationMs > 0 && elapsedMs < bar.DurationMs
            ? (int)((double)elapsedMs / bar.DurationMs * bar.Pixels) is var risen && bar.Start ? risen : bar.Pixels - risen
        : bar.Start ? bar.Pixels : 0;

    /// <returns>0 to 255; −1 when it is over.</returns>
    public static int LightingAlpha(QsLighting light, int elapsedMs)
    {
        var duration = light.DurationMs;
        if (elapsedMs > duration)
            return Over;
        // The long keeps the product from overflowing. At 250 of 1000 ms 191 is left, so fading in
        // gives 64.
        var left = duration < 1 ? 0 : (int)((duration - (long)elapsedMs) * Full / duration);
        return light.Mode switch
        {
            FadesAway => left,
            FadesIn => Full - left,
            Steady => light.A,
            InSteps => Fade(light.InMs, light.HoldMs, light.OutMs, elapsedMs, staysAfter: true),
            _ => Over,
        };
    }

    /// <param name="staysAfter">Nothing is left at the end, but it isn't over.</param>
    /// <returns>0 to 255; −1 when it is over.</returns>
    public static int Fade(int inMs, int holdMs, int outMs, int elapsedMs, bool staysAfter)
    {
        if (elapsedMs < inMs)
            return (int)((long)elapsedMs * Full / inMs);
        // With 500 in, 1000 hold and 500 out, 1750 ms is 250 into the last step: 255 − 127 = 128.
        var fading = (long)elapsedMs - inMs - holdMs;
        return fading < 0 ? Full : fading >= outMs ? staysAfter ? 0 : Over : (int)(Full - fading * Full / Math.Max(1, outMs));
    }

    /// <summary>As large as fits, in its own proportions.</summary>
    public static (float X, float Y, float Width, float Height) PictureRect(QsTextureFade picture, float screenWidth, float screenHeight)
    {
        if (picture.Width < 1 || picture.Height < 1)
            return default;
        // The smaller ratio lets both sides fit: 1024 × 768 on 1920 × 1080 becomes 1440 × 1080.
        // The offsets X and Y are not scaled.
        var scale = Math.Min(screenWidth / picture.Width, screenHeight / picture.Height);
        float width = (int)(scale * picture.Width), height = (int)(scale * picture.Height);
        return (Anchor(picture.HAnchor, screenWidth) - Pivot(picture.HPivot, width) + picture.X,
            Anchor(picture.VAnchor, screenHeight) - Pivot(picture.VPivot, height) + picture.Y, width, height);
    }

    public static (float X, float Y) TextRect(QsStaticCreateEx text, float screenWidth, float screenHeight) =>
        (Anchor(text.HAnchor, screenWidth) - Pivot(text.HPivot, text.Width) + text.X, Anchor(text.VAnchor, screenHeight) - Pivot(text.VPivot, text.Height) + text.Y);

    /// <summary>
    /// The middle is cut to a whole pixel: 1281 gives 640.
    /// </summary>
    public static float Anchor(byte code, float size) => code switch { 1 => (int)size / 2, 2 => size, _ => 0 };
    public static float Pivot(byte code, float size) => code switch { 1 => MathF.Floor((int)size / 2f), 2 => size, _ => 0 };
}
