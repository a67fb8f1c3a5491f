using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Game.Audio;

namespace ZyrMobile.Stage.Game.Options;

/// <summary>Frame rate and render quality.</summary>
public static class ZyrSettings
{
    const string QualityKey = "ZyrMobile.Quality";
    const int UsualHz = 60, PhoneQuality = 1, DesktopQuality = 2;

    public static IReadOnlyList<string> QualityNames { get; } = ["Low", "Medium", "High"];

    /// <summary>0 to 2.</summary>
    public static int Quality
    {
        get => Math.Min((int)ZyrOptions.Current.RenderQuality, OptionSet.RenderScales.Count - 1);
        set
        {
            ZyrOptions.Current.RenderQuality = (byte)Math.Clamp(value, 0, OptionSet.RenderScales.Count - 1);
            ZyrOptions.Save();
            Apply();
        }
    }

    /// <summary>Frames a second to aim for.</summary>
    public static int FrameRate => OptionSet.FrameRateFor(ZyrOptions.Current.FpsLimit, DisplayHz);
    public static int DisplayHz => EngineHost.Current?.Window.RefreshRate ?? UsualHz;

    public static float RenderScale(int quality) => OptionSet.RenderScales[Math.Clamp(quality, 0, OptionSet.RenderScales.Count - 1)];

    /// <summary>Also at the program's start.</summary>
    public static void Apply()
    {
        Cameras.Scale = RenderScale(Quality);
        // Without a display, whoever runs the program sets its pace.
        if (EngineHost.Current is { Window.IsHeadless: false } host)
            (host.TargetFrameRate, host.HiddenFrameRate) = (ZyrOptions.Current.FpsLimit == 0 ? 0 : FrameRate, OptionSet.HiddenFps);
    }

    /// <summary>Fills first options with what the player had set before there was a file of them.</summary>
    public static void TakeOldSettings(OptionSet? set)
    {
        if (set == null)
            return;
        var old = Preferences.Current;
        set.RenderQuality = (byte)Math.Clamp(old.Get(QualityKey, ZyrPlatform.IsDesktop ? DesktopQuality : PhoneQuality), 0, OptionSet.RenderScales.Count - 1);
        if (old.Has(ZyrAudio.MusicKey))
            set.MusicVolume = OptionSet.VolumeOfGain(ZyrAudio.MusicVolume);
        if (old.Has(ZyrAudio.SoundKey))
            set.EffectVolume = (int)Math.Clamp(MathF.Round(ZyrAudio.SoundVolume * OptionSet.VolumeMax), 0, OptionSet.VolumeMax);
    }
}
