namespace ZyrMobile.Net;

// Who was hit by whom decides about the colour of the number over him.
public static partial class HitNumber
{
    /// <summary>0xAARRGGBB. Points won in an arena are blue: nobody takes them for wounds.</summary>
    public const uint ArenaColor = 0xFF3A3AFF;

    const uint Red = 0xFFFF3A3A, Yellow = 0xFFFFD33A, Orange = 0xFFFF713A, White = 0xFFFFFFFF;

    /// <param name="typeOne">The attacker is no character.</param>
    public static uint Color(bool victimIsPlayer, bool typeOne) =>
        typeOne ? victimIsPlayer ? Yellow : Orange : victimIsPlayer ? Red : White;
}

/// <summary>Colours that a server chooses for critical hits and for those that ignore the defence.</summary>
public static class DllHitColors
{
    const byte Critical = 0x02, IgnoresDefense = 0x21;

    /// <summary>The models that players choose from.</summary>
    public static bool IsPlayerModel(uint refObjId) => refObjId is >= 1907 and <= 1932 or >= 14875 and <= 14900;

    /// <param name="ignore">The hit ignored the defence.</param>
    public static uint Recolor(ServerClientConfig? config, in Hit hit, bool victimIsPlayerModel, uint color, out bool ignore)
    {
        ignore = false;
        if (config is not { EnableIgnoreCriticalColor: true })
            return color;
        if (hit.DamageFlags == Critical)
            return victimIsPlayerModel ? config.PlayerCriticalColor : config.MonsterCriticalColor;
        ignore = hit.DamageFlags == IgnoresDefense;
        return ignore && !victimIsPlayerModel ? config.MonsterIgnoreColor : color;
    }
}
