namespace ZyrMobile.Net;

// Colours of the numbers over those who are hit, 0xAARRGGBB.
public static partial class HitNumber
{
    /// <summary>Points won in an arena are blue: nobody takes them for wounds.</summary>
    public const uint ArenaColor = 0xFF3A3AFF;

    const uint Red = 0xFFFF3A3A, Yellow = 0xFFFFD33A, Orange = 0xFFFF713A, White = 0xFFFFFFFF;

    /// <param name="typeOne">The attacker is no character.</param>
    public static uint Color(bool victimIsPlayer, bool typeOne) =>
        typeOne ? victimIsPlayer ? Yellow : Orange : victimIsPlayer ? Red : White;
}
