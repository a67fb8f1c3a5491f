namespace ZyrMobile.Data;

// What is set at first. KeyBindings has the first keys, VideoProfile what a quality means.
public sealed partial class OptionSet
{
    public const byte DefaultBrightness = 2;
    public const int DefaultVolume = 50, DefaultSensitivity = 50;

    /// <summary>Back to the first settings, but for language, sensitivity, render quality and frame rate.</summary>
    public void ResetAll()
    {
        ResetVideo();
        ResetAudio();
        ResetKeys();
        ResetGame();
    }

    public void ResetVideo()
    {
        Profile = 0;
        foreach (var profile in Video)
            Reset(profile);
        ResetView();
    }

    /// <summary>The page's own button: the profile that it shows, and the camera with its sensitivity.</summary>
    public void ResetShownVideo()
    {
        Reset(Current);
        ResetView();
        CameraSensitivity = DefaultSensitivity;
    }

    static void Reset(VideoProfile profile)
    {
        profile.Brightness = DefaultBrightness;
        ApplyPreset(profile, 1);
        profile.Values.CopyTo(profile.UserValues, 0);
    }

    void ResetView() => (Windowed, CameraView) = (false, CameraFree);

    public void ResetAudio()
    {
        MusicVolume = EffectVolume = EnvironmentVolume = DefaultVolume;
        MusicOff = EffectOff = EnvironmentOff = false;
    }

    public void ResetGame()
    {
        Game.AsSpan().Fill(1);
        foreach (var off in (ReadOnlySpan<GameIndex>)[GameIndex.QuickWalk, GameIndex.HideObject, GameIndex.GroundWalk, GameIndex.WindowMode,
            GameIndex.HideAbilityPets, GameIndex.ActionShortcut, GameIndex.CameraRotation2])
            this[off] = false;
    }
}
