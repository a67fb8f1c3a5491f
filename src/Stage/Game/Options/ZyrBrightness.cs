using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Stage.Game.Options;

/// <summary>The brightness that the player chose, as a table of new values for a colour's 256 levels.</summary>
public static class ZyrBrightness
{
    const int Levels = 256;

    static bool isPlain = true;

    static ZyrBrightness() => Gpu.Stopping += static () => (Ramp, Applied) = (null, -1);

    /// <summary>−1 until one is.</summary>
    public static int Applied { get; private set; } = -1;
    public static Texture? Ramp { get; private set; }

    /// <summary>Pictures have to go through the table.</summary>
    public static bool Active => Applied >= 0 && !isPlain && Ramp.Lives();

    public static void Apply(int level)
    {
        level = Math.Clamp(level, 0, OptionSet.BrightnessKeys.Count - 1);
        if (level == Applied && (isPlain || Ramp.Lives()))
            return;
        (Applied, isPlain) = (level, OptionSet.GammaRampIsIdentity(level));
        if (isPlain)
            return;
        try
        {
            var pixels = new byte[Levels * 4];
            for (var i = 0; i < Levels; i++)
                pixels.AsSpan(i * 4, 4).Fill(OptionSet.GammaRampByte(level, i));
            if (!Ramp.Lives())
                Ramp = new("brightness ramp", Levels, 1, filter: GpuFilter.Point);
            Ramp.Upload(0, pixels);
        }
        catch (Exception failure)
        {
            Log.Warning("[ZyrMobile] the brightness ramp cannot be made: " + failure.Message);
            Ramp?.Destroy();
            Ramp = null;
        }
    }
}
