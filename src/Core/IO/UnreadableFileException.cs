namespace ZyrMobile.IO;

/// <summary>A game file is there and can't be read: another program holds it, rights are missing or the disk is damaged.</summary>
public sealed class UnreadableFileException(string path, Exception cause) : IOException($"{path} can't be read: {cause.Message}", cause)
{
    public string Path { get; } = path;
}
