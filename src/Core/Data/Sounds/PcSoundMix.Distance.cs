namespace ZyrMobile.Data;

// How far off sounds of the world are heard.
public static partial class PcSoundMix
{
    /// <summary>World units: farther sounds aren't even chosen.</summary>
    public const float CullDistance = 600;

    /// <summary>As loud as can be up to the first distance, silent from the second on.</summary>
    public const float Near = 100, Far = 300;

    /// <summary>Who is taller carries farther: as if so near that this height were seen.</summary>
    public const float TallHeight = 200, TallReach = 40;

    public static int DistanceVolume(float distance) => distance switch
    {
        <= Near => MaxVolume,
        < Far => (int)(((distance - Near) / (Near - Far) + 1) * -MinVolume) + MinVolume,
        _ => MinVolume,
    };

    /// <summary>Factor on the distance of somebody of a height.</summary>
    public static float TallFactor(float height) => height > TallHeight && float.IsFinite(height) ? TallReach / height : 1;
}
