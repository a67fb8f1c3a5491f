namespace ZyrMobile.Stage.Game;

/// <summary>Choices that the server keeps for each character, and alerts about great monsters.</summary>
public sealed class ZyrGameSettingsFeature : WorldFeature
{
    /// <summary>The choice to see answer time and frame rate.</summary>
    public const int FpsPing = 0;

    /// <summary>The choices to be told of blows that pass every defence, and of critical ones.</summary>
    public const int IgnoreNotices = 6, CriticalNotices = 7;

    /// <summary>One of the player's choices, by its number.</summary>
    public bool PageOn(int slot) => slot is FpsPing or IgnoreNotices or CriticalNotices;

    /// <summary>A great monster of this kind has come.</summary>
    public void UniqueSpawned(uint refObjId) { }
}
