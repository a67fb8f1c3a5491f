using System.Text;

namespace ZyrMobile.Tests.Core.Formats;

/// <summary>Lays out a small file by hand.</summary>
static class FileBytes
{
    public static byte[] Of(Action<BinaryWriter> write)
    {
        var file = new MemoryStream();
        using var writer = new BinaryWriter(file, Encoding.Latin1);
        write(writer);
        return file.ToArray();
    }

    /// <summary>Characters without a length before them.</summary>
    public static void Ascii(this BinaryWriter writer, string text) => writer.Write(Encoding.ASCII.GetBytes(text));

    /// <summary>A 32-bit length and the characters.</summary>
    public static void Text(this BinaryWriter writer, string text)
    {
        writer.Write(text.Length);
        writer.Ascii(text);
    }

    public static void Floats(this BinaryWriter writer, params float[] values)
    {
        foreach (var value in values)
            writer.Write(value);
    }

    public static void Zeros(this BinaryWriter writer, int count) => writer.Write(new byte[count]);
}
