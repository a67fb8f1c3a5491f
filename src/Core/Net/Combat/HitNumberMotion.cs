namespace ZyrMobile.Net;

/// <summary>How the number over somebody who was hit rises and fades.</summary>
public static class HitNumberMotion
{
    /// <summary>How long it is seen; in the second half it fades.</summary>
    public const float SeenSeconds = 1;

    // It ends a while after.
    const float Seconds = 3, DamageStyleSeconds = 5, Rise = 50, FullWidth = 1600, FullHeight = 1200;

    /// <param name="age">In seconds.</param>
    /// <param name="dllStyle">The damage style that a server can choose.</param>
    /// <param name="down">It sinks instead.</param>
    /// <returns>False once it is over.</returns>
    public static bool Frame(float age, byte mode, float screenWidth, float screenHeight, bool dllStyle, bool down,
        out byte alpha, out float scaleX, out float scaleY, out float offsetY)
    {
        (alpha, scaleX, scaleY, offsetY) = (0, 0, 0, 0);
        if (!float.IsFinite(age) || age < 0)
            age = 0;
        if (age > (dllStyle ? DamageStyleSeconds : Seconds))
            return false;
        var time = Math.Min(age / SeenSeconds, 1);
        alpha = (byte)(Math.Min(2 - 2 * time, 1) * 255);
        var size = HitNumber.Size(mode) + (dllStyle ? 0.05f : 0);
        var (width, height) = (screenWidth / FullWidth, screenHeight / FullHeight);
        (scaleX, scaleY) = (width * size, height * size);
        var way = dllStyle ? height + (down ? 2 : 1.5f) : height;
        offsetY = (down ? way : -way) * time * Rise;
        return true;
    }
}
