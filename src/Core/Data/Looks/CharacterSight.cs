namespace ZyrMobile.Data;

/// <summary>Who sees whom.</summary>
public static class CharacterSight
{
    public const int Kinds = 32;

    /// <summary>The key for the next enemy passes over those who can't be seen.</summary>
    public static bool EnemySearchSkips(byte bodyState) => bodyState is 4 or 6 or 7;

    /// <summary>How well somebody finds each kind of hidden things, and how far.</summary>
    /// <param name="onTarget">What lies on the one who is looked at, not on the looker.</param>
    /// <exception cref="ArgumentException">Fewer than 32 places.</exception>
    public static bool DetectLevels(IReadOnlyList<SkillStealth> decos, bool onTarget, Span<uint> levels, Span<uint> ranges)
    {
        if (levels.Length < Kinds || ranges.Length < Kinds)
            throw new ArgumentException("32 slots");
        return false;
    }
}
