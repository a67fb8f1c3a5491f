namespace ZyrMobile.Net;

/// <summary>How the number over somebody who was hit looks. Colours are 0xAARRGGBB.</summary>
public static class HitNumber
{
    public const byte Plain = 0, Critical = 1, Blocking = 2, Resist = 3;
    public const uint ArenaColor = Red;

    const uint Red = 0xFFFF3A3A, Yellow = 0xFFFFD33A, Orange = 0xFFFF713A, White = 0xFFFFFFFF;
    const byte MayResist = 0x10;

    public static byte Mode(in Hit hit) =>
        (hit.DamageFlags & MayResist) != 0 && hit.Extra == 0 ? Resist
        : hit.IsBlocked ? Blocking
        : hit.Kind is Hit.Plain or Hit.Thrown && hit.IsCritical ? Critical
        : Plain;

    public static bool HasDigits(in Hit hit) => hit.Damage != 0 && Mode(hit) is Plain or Critical;

    public static bool IsShown(in Hit hit) => hit.Damage != 0 || Mode(hit) != Plain;

    /// <param name="typeOne">The attacker is no character.</param>
    public static uint Color(bool victimIsPlayer, bool typeOne) =>
        typeOne ? victimIsPlayer ? Yellow : Orange : victimIsPlayer ? Red : White;
}

/// <summary>How such a number rises and fades.</summary>
public static class HitNumberMotion
{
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
        var time = Math.Min(age, 1);
        alpha = (byte)(Math.Min(2 - 2 * time, 1) * 255);
        var size = (mode is HitNumber.Blocking or HitNumber.Resist ? 2 : 1) + (dllStyle ? 0.05f : 0);
        var (width, height) = (screenWidth / FullWidth, screenHeight / FullHeight);
        (scaleX, scaleY) = (width * size, height * size);
        var way = dllStyle ? height + (down ? 2 : 1.5f) : height;
        offsetY = (down ? way : -way) * time * Rise;
        return true;
    }
}
