namespace ZyrMobile.Data;

/// <summary>Weapons are put away during an emotion, but for the one that needs them.</summary>
public static class EmotionWeapon
{
    const int ArmedEmotion = 2;

    /// <param name="enter">The emotion begins; else it ends.</param>
    /// <param name="skillLookHides">What a skill made of him has no weapon.</param>
    /// <param name="show">What becomes of the weapon.</param>
    /// <returns>Whether something does.</returns>
    public static bool Apply(bool enter, int emotion, bool skillLookHides, out bool show)
    {
        show = enter ? skillLookHides && emotion == ArmedEmotion : !skillLookHides;
        return skillLookHides || emotion != ArmedEmotion;
    }
}
