/*
 * Runs a callback against a fresh ByteWriter and returns the bytes it wrote, with extension
 * methods that append runs of floats and zero padding.
 */
using ZyrMobile.Practice;

namespace ZyrMobile.Tests.Core.Formats;

/// <summary>Lays out a small file by hand.</summary>
static class FileBytes
{
    public static byte[] Of(Action<ByteWriter> write)
    {
        var file = new ByteWriter();
        write(file);
        return file.ToArray();
    }

    public static void Floats(this ByteWriter file, params ReadOnlySpan<float> values) => file.Values(values);

    public static void Zeros(this ByteWriter file, int count) => file.Values<byte>(new byte[count]);
}
