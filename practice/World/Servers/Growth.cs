namespace ZyrMobile.Practice.Servers;

/// <summary>
/// How people grow. Up to level 10 all are beginners; later, whoever has twice the level bears twice as much. What hurts or heals
/// people does so in the same measure, so that a fight stays a fight at every level (<see cref="PracticeCharacter.Grown"/>).
/// </summary>
public static class Growth
{
    /// <summary>Of strength, and of intellect.</summary>
    public const int BeginnersPoints = 20;

    /// <summary>For both, with each level.</summary>
    public const ushort PointsPerLevel = 3;

    const int LastBeginner = 10;

    /// <summary>In parts of a beginner.</summary>
    public static float Of(int level) => Math.Max(1, level / (float)LastBeginner);

    /// <summary>What people of a level have, who spent most of its points on strength and the others on intellect.</summary>
    public static ushort Strength(int level) => (ushort)MathF.Round(BeginnersPoints * Of(level));
    public static ushort Intellect(int level) =>
        (ushort)(BeginnersPoints + (level > LastBeginner ? PointsPerLevel * (level - 1) - (Strength(level) - BeginnersPoints) : 0));
}
