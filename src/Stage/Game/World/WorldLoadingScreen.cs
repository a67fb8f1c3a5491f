using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.Game;

/// <summary>The loading picture over the world, until all that one would see stands there.</summary>
public sealed class WorldLoadingScreen(UiRect canvas, WorldLand land)
{
    /// <summary>Seconds for which things that still miss on the map hold it.</summary>
    const double LongestObjectsWait = 10;

    ZyrLoadingScreen? screen;
    double? objectsWaitSince;
    bool seenFull;

    /// <summary>Which picture the next teleport shows: what led to it decides.</summary>
    public int NextPicture { get; set; } = LoadingScreen.ModeEnterWorld;
    public bool IsUp => screen.Lives();

    public void Show(int picture, ushort region)
    {
        (objectsWaitSince, seenFull) = (null, false);
        try
        {
            screen = ZyrLoadingScreen.Show(canvas, picture, region);
            ZyrFrameProbe.LoadingScreen = true;
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] loading screen", failure);
        }
    }

    /// <summary>Shows how far the land is. The picture goes once all of it stands there and was seen full for a frame.</summary>
    /// <param name="arrived">The player is where he is going to.</param>
    /// <returns>It has just gone.</returns>
    public bool Update(bool arrived)
    {
        if (!screen.Lives())
            return false;
        if (!arrived)
        {
            (seenFull, objectsWaitSince) = (false, null);
            screen.SetProgress(0);
            return false;
        }
        if (land.Busy)
        {
            seenFull = false;
            screen.SetProgress(land.Progress);
            return false;
        }
        if (land.ObjectsMissing && Clock.Real - (objectsWaitSince ??= Clock.Real) < LongestObjectsWait)
        {
            seenFull = false;
            return false;
        }
        if (!seenFull)
        {
            seenFull = true;
            screen.SetProgress(1);
            return false;
        }
        screen.Close();
        (screen, seenFull, objectsWaitSince) = (null, false, null);
        ZyrFrameProbe.LoadingScreen = false;
        return true;
    }
}
