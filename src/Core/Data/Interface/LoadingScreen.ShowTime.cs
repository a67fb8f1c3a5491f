namespace ZyrMobile.Data;

// How long the picture stays, in seconds.
public static partial class LoadingScreen
{
    /// <summary>For which entering the world waits for the files of the land around; later ones are read when they are needed.</summary>
    public const double LongestFileWait = 10;

    // Once the player has arrived:

    /// <summary>For which things that still miss on the map hold it.</summary>
    public const double LongestObjectsWait = 10;

    /// <summary>For which its gauge is seen full; a frame at least.</summary>
    public const double FullSeconds = 0;
}
