using System.Numerics;

namespace ZyrMobile.Net;

/// <summary>Orbs that fly to the player's panel: kinds, and how many a gain is worth.</summary>
public static class VuveKinds
{
    public const int Exp = 0, SkillExp = 1, Berserk = 2, PetExp = 3, Count = 4;

    const int Most = 10, SkillExpOfAnOrb = 100;

    /// <param name="ratio">The gain beside the usual one; each doubling adds an orb.</param>
    public static int Orbs(float ratio)
    {
        if (ratio >= 1)
            return Math.Min(Most, 4 + BitOperations.Log2((uint)MathF.Min(ratio, 1 << Most)));
        return float.IsNaN(ratio) ? 1 : Math.Max(1, 3 - (int)Math.Min(3, (1 - (double)ratio) * 5));
    }

    /// <param name="orbExp">The usual gain at the player's level.</param>
    public static int ExpOrbs(long exp, long orbExp) => exp < 1 || orbExp < 1 ? 0 : Orbs((float)exp / orbExp);
    public static int SkillExpOrbs(long skillExp) => skillExp < 1 ? 0 : Orbs((float)skillExp / SkillExpOfAnOrb);
    public static int PetExpOrbs(long exp, long orbExp) => exp < 1 || orbExp < 1 ? 0 : Orbs(exp / orbExp);
}
