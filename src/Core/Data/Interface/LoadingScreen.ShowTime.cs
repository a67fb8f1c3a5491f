namespace ZyrMobile.Data;

// How long the picture stays once the player has arrived, in seconds.
public static partial class LoadingScreen
{
    /// <summary>For which things that still miss on the map hold it.</summary>
    public const double LongestObjectsWait = 10;

    /// <summary>For which its gauge is seen full; a frame at least.</summary>
    public const double FullSeconds = 0;
}
