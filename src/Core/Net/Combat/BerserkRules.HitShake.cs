namespace ZyrMobile.Net;

// Heavy blows shake the picture, with rage and without.
public static partial class BerserkRules
{
    /// <summary>How long skills shake it whose script says so.</summary>
    public const int SkillShakeMs = 500;

    /// <summary>How the player's own blows shake the picture; false when they don't.</summary>
    /// <param name="berserk">He rages.</param>
    public static bool HitShake(bool critical, bool berserk, out float amplitude, out int lengthMs, out int stepMs)
    {
        (amplitude, lengthMs, stepMs) = (critical, berserk) switch
        {
            (true, true) => (200f, 500, 25),
            (false, false) => (0f, 0, 0),
            _ => (50f, 500, 20),
        };
        return amplitude > 0;
    }
}
