namespace ZyrMobile.IO;

/// <summary>One loader's reusable read buffer; it grows in steps of 1 MiB.</summary>
public sealed class LoadReadBuffer
{
    public const int Step = 1_048_576;

    public static readonly Func<int, byte[]> Grow = static length =>
        new byte[length <= Array.MaxLength / Step * Step ? (length + Step - 1) / Step * Step : length];

    byte[]? bytes;

    public byte[]? Bytes => bytes;
    public int Capacity => bytes?.Length ?? 0;

    /// <summary>Reads a file to the buffer's start; its length is negative when there is none.</summary>
    public int Read(GameFileSystem files, string archive, string relativePath)
    {
        ArgumentNullException.ThrowIfNull(files);
        return files.ReadInto(archive, relativePath, ref bytes, Grow);
    }
}
