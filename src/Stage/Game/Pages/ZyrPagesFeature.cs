namespace ZyrMobile.Stage.Game;

/// <summary>The pages about the player's character, skills and actions.</summary>
public sealed partial class ZyrPagesFeature : WorldFeature
{
    /// <summary>What a player's head mark depends on.</summary>
    /// <param name="Cape">Team in free fights, 0 and 255 for none.</param>
    /// <param name="JobState">4 without a job suit.</param>
    public readonly record struct MarkInputs(byte MarkFlags, byte Cape, byte JobState, bool GuildAtWar);
}
