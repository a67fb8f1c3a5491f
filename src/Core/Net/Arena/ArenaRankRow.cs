namespace ZyrMobile.Net;

/// <summary>One of the best in an arena.</summary>
/// <param name="Team"><see cref="DragonTeam"/>, or any other for the tigers.</param>
public readonly record struct ArenaRankRow(byte Team, string Name, uint Score)
{
    public const byte DragonTeam = 1;

    public static ArenaRankRow Empty { get; } = new(0, "", 0);
}
