using System.Runtime.InteropServices;
using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>What the readers of models share beyond the plain bounded reader.</summary>
static class FormatReading
{
    /// <summary>The next values as they lie in the file (little-endian, packed).</summary>
    public static T[] Values<T>(this ZyrBinaryReader reader, int count) where T : unmanaged
    {
        var bytes = (long)count * Marshal.SizeOf<T>();
        reader.Ensure(bytes > int.MaxValue ? int.MaxValue : (int)bytes);
        return MemoryMarshal.Cast<byte, T>(reader.Span((int)bytes)).ToArray();
    }

    public static float[] FiniteFloats(this ZyrBinaryReader reader, int count, string what)
    {
        var at = reader.Position;
        var values = reader.Values<float>(count);
        var bad = FirstNotFinite(values);
        return bad < 0 ? values : throw new FormatException($"{what}: value {bad} at {at + bad * 4} is not finite");
    }

    public static float FiniteFloat(this ZyrBinaryReader reader, string what)
    {
        var value = reader.F32();
        return float.IsFinite(value) ? value : throw new FormatException($"{what} at {reader.Position - 4} is not finite");
    }

    /// <summary>An empty text stands for none.</summary>
    public static string? OptionalString(this ZyrBinaryReader reader)
    {
        var text = reader.String();
        return text.Length == 0 ? null : text;
    }

    public static int FirstNotFinite(ReadOnlySpan<float> values)
    {
        // x - x is 0 for every finite x and not a number otherwise, so that one sum tells of the whole span.
        var sum = 0f;
        foreach (var value in values)
            sum += value - value;
        if (sum == 0)
            return -1;
        for (var i = 0; i < values.Length; i++)
            if (!float.IsFinite(values[i]))
                return i;
        return -1;
    }
}
