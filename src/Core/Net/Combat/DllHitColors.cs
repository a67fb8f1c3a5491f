namespace ZyrMobile.Net;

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
