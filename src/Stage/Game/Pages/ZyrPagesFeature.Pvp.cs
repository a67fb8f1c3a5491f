namespace ZyrMobile.Stage.Game;

// Fights between teams, which players join by putting on a cape.
public sealed partial class ZyrPagesFeature
{
    /// <summary>A switch between fighting and not fighting players runs.</summary>
    public bool ModeChanging => false;

    public void ToggleFreePvp(bool fortressWarHere)
    {
    }
}
