namespace ZyrMobile.Stage.Game;

/// <summary>Wars between guilds: declaring them, their state and their end.</summary>
public sealed class ZyrGuildWarFeature : WorldFeature
{
    /// <summary>Whether the player fights somebody of a guild for which the test is true.</summary>
    public Func<Func<string, bool>?, bool>? EngagedWithEnemyGuild { get; set; }

    /// <summary>Takes back the question that has this answer.</summary>
    public Func<Action<bool>?, bool>? CloseSimpleBox { get; set; }
}
