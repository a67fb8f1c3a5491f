namespace ZyrMobile.Stage.Game;

/// <summary>Choices that the server keeps for each character, and alerts about great monsters.</summary>
public sealed class ZyrGameSettingsFeature : WorldFeature
{
    /// <summary>The choice to see answer time and frame rate.</summary>
    public const int FpsPing = 0;

    /// <summary>One of the player's choices, by its number.</summary>
    public bool PageOn(int slot) => slot == FpsPing;

    /// <summary>A great monster of this kind has come.</summary>
    public void UniqueSpawned(uint refObjId) { }
}
