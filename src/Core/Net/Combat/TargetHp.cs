using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>The HP that a gauge over or beside somebody shows.</summary>
public static class TargetHp
{
    /// <param name="refMaxHp">Of his kind.</param>
    /// <param name="partyMark">1 for a monster that takes a party.</param>
    public static uint Max(uint refMaxHp, bool monster, byte rarity, byte partyMark)
    {
        if (!monster)
            return refMaxHp;
        ulong factor = MonsterRarity.Kind(rarity) switch
        {
            MonsterRarity.Champion => 2,
            MonsterRarity.Giant => 20,
            MonsterRarity.Titan => 100,
            MonsterRarity.Elite => 4,
            MonsterRarity.Strong => 30,
            _ => 1,
        };
        return uint.CreateSaturating(refMaxHp * factor * (partyMark == 1 ? 10ul : 1));
    }

    public static float Fraction(uint shown, uint max) => max == 0 ? 0 : Math.Min(shown, max) / (float)max;
}
