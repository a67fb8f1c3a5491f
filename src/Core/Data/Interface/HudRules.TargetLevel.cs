namespace ZyrMobile.Data;

// How the target window shows whether a target is stronger or weaker than the player.
public static partial class HudRules
{
    /// <summary>Pictures and colours by <see cref="LevelClass"/>, from far weaker to far stronger.</summary>
    public static readonly IReadOnlyList<string> LevelGems =
        ["tw_gem_weak2.ddj", "tw_gem_weak1.ddj", "tw_gem_normal.ddj", "tw_gem_strong1.ddj", "tw_gem_strong2.ddj"];
    public static readonly IReadOnlyList<uint> LevelColors = [0xFF87D2FF, 0xFFA5E0CE, 0xFFFFFFFF, 0xFFFFB387, 0xFFFF8787];

    /// <summary>How strong a target is for the player, 0 to 4.</summary>
    public static int LevelClass(int targetLevel, int myLevel) => (targetLevel - myLevel) switch
    {
        < -6 => 0,
        < -3 => 1,
        < 1 => 2,
        <= 5 => 3,
        _ => 4,
    };
}
