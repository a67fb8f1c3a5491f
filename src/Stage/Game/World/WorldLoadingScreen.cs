namespace ZyrMobile.Stage.Game;

/// <summary>The loading picture over the world, until all that one would see stands there.</summary>
public sealed class WorldLoadingScreen(UiRect canvas, WorldLand land)
{
    ZyrLoadingScreen? screen;
    double? objectsWaitSince, fullSince;

    /// <summary>Which picture the next teleport shows: what led to it decides.</summary>
    public int NextPicture { get; set; } = LoadingScreen.ModeEnterWorld;
    public bool IsUp => screen.Lives();

    public void Show(int picture, ushort region)
    {
        (objectsWaitSince, fullSince) = (null, null);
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

    /// <summary>Shows how far the land is. The picture goes once all of it stands there and was seen full.</summary>
    /// <param name="arrived">The player is where he is going to.</param>
    /// <returns>It has just gone.</returns>
    public bool Update(bool arrived)
    {
        if (!screen.Lives())
            return false;
        if (!arrived)
        {
            (fullSince, objectsWaitSince) = (null, null);
            screen.SetProgress(0);
            return false;
        }
        if (land.Busy)
        {
            fullSince = null;
            screen.SetProgress(land.Progress);
            return false;
        }
        if (land.ObjectsMissing && Clock.Real - (objectsWaitSince ??= Clock.Real) < LoadingScreen.LongestObjectsWait)
        {
            fullSince = null;
            return false;
        }
        if (fullSince is not { } since)
        {
            fullSince = Clock.Real;
            screen.SetProgress(1);
            return false;
        }
        if (Clock.Real - since < LoadingScreen.FullSeconds)
            return false;
        screen.Close();
        (screen, fullSince, objectsWaitSince) = (null, null, null);
        ZyrFrameProbe.LoadingScreen = false;
        return true;
    }
}
