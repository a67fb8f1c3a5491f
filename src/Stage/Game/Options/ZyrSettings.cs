using ZyrMobile.Data;

namespace ZyrMobile.Stage.Game.Options;

/// <summary>Frame rate and render quality.</summary>
public static class ZyrSettings
{
    const int UsualHz = 60;

    // How large the world is drawn for each quality; the interface stays sharp.
    static readonly float[] scales = [0.65f, 0.8f, 1];

    public static IReadOnlyList<string> QualityNames { get; } = ["Low", "Medium", "High"];

    /// <summary>0 to 2.</summary>
    public static int Quality
    {
        get => Math.Min((int)ZyrOptions.Current.RenderQuality, scales.Length - 1);
        set
        {
            ZyrOptions.Current.RenderQuality = (byte)Math.Clamp(value, 0, scales.Length - 1);
            ZyrOptions.Save();
            Apply();
        }
    }

    /// <summary>Frames a second to aim for.</summary>
    public static int FrameRate => OptionSet.FrameRateFor(ZyrOptions.Current.FpsLimit, DisplayHz);
    public static int DisplayHz => UsualHz;

    public static float RenderScale(int quality) => scales[Math.Clamp(quality, 0, scales.Length - 1)];

    /// <summary>Also at the program's start.</summary>
    public static void Apply()
    {
    }

    /// <summary>Fills first options with what the player had set before there was a file of them.</summary>
    public static void TakeOldSettings(OptionSet? set)
    {
    }
}
