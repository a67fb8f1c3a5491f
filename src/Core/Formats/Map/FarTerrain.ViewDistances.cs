namespace ZyrMobile.Formats;

// How far one can choose to see, in world units.
public static partial class FarTerrain
{
    /// <summary>By the player's choice of sight range.</summary>
    public static readonly float[] ViewDistances = [1500, 2500, 3500, 4500, 5500, 6500, 7500];
    public const float DefaultViewDistance = 3500;
}
