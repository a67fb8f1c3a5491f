using ZyrMobile.Data;

namespace ZyrMobile.Stage.Game.Options;

/// <summary>What the player has set.</summary>
public static class ZyrOptions
{
    public static OptionSet Current { get; } = new();
}

public sealed class OptionSet
{
    /// <summary>Of the game's texts, as <see cref="TextLanguage"/> numbers them.</summary>
    public byte Language { get; set; } = TextLanguage.Current;

    /// <summary>The first title of a run has the hour and the effects of its script.</summary>
    public bool HighSettingIntro { get; set; } = true;
}
