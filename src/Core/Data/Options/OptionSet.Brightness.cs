namespace ZyrMobile.Data;

// What a brightness makes of colours.
public sealed partial class OptionSet
{
    // From very dark to very light.
    static readonly (float Exponent, float Gain)[] BrightnessCurves = [(1.4f, 0.8f), (1.2f, 0.9f), (1, 1), (0.8f, 1.2f), (0.6f, 1.4f)];

    /// <summary>What becomes of a colour's byte at a brightness, 0 to 65535.</summary>
    public static ushort GammaRampEntry(int level, int index)
    {
        var (exponent, gain) = BrightnessCurves[Math.Clamp(level, 0, BrightnessCurves.Length - 1)];
        var bright = (float)Math.Pow((float)(Math.Clamp(index, 0, 255) / 255d * gain), exponent);
        return (ushort)Math.Clamp((int)(bright * ushort.MaxValue), 0, ushort.MaxValue);
    }

    public static byte GammaRampByte(int level, int index) => (byte)(GammaRampEntry(level, index) >> 8);

    /// <summary>The same for a colour from 0 to 1.</summary>
    public static float GammaRamp(int level, float input) =>
        GammaRampEntry(level, float.IsNaN(input) ? 0 : (int)MathF.Round(Math.Clamp(input, 0, 1) * 255)) / (float)ushort.MaxValue;

    /// <summary>A brightness that changes nothing.</summary>
    public static bool GammaRampIsIdentity(int level)
    {
        for (var i = 0; i < 256; i++)
            if (GammaRampByte(level, i) != i)
                return false;
        return true;
    }
}
