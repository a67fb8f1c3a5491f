namespace ZyrMobile.Data;

// The options as a file.
public sealed partial class OptionSet
{
    const int FileSizeV1 = 273, FileSizeV2 = 275, FileSize = 276;

    public static bool IsFileSize(long length) => length is FileSizeV1 or FileSizeV2 or FileSize;

    public byte[] Save() => [];

    /// <returns>False for anything but a whole file of options; the set then stays as it is.</returns>
    public static bool TryLoad(ReadOnlySpan<byte> bytes, OptionSet into) => false;
}
