namespace ZyrMobile.Engine;

/// <summary>Replaces small files whole or not at all, whenever the program or the computer may stop.</summary>
public static class WholeFile
{
    /// <param name="last">Keeps the file that was there before.</param>
    /// <exception cref="IOException">It can't be written; the file is as it was.</exception>
    /// <exception cref="UnauthorizedAccessException">The same, for lack of rights.</exception>
    public static void Write(string path, ReadOnlySpan<byte> bytes, string? last = null)
    {
        var next = path + ".next";
        using (var file = new FileStream(next, FileMode.Create, FileAccess.Write))
        {
            file.Write(bytes);
            file.Flush(flushToDisk: true);
        }
        if (File.Exists(path))
            File.Replace(next, path, last);
        else
            File.Move(next, path);
    }

    /// <summary>Keeps a damaged file out of the way, for whoever may still read it.</summary>
    /// <returns>Where it is now.</returns>
    public static string SetAside(string path)
    {
        var aside = $"{path}.damaged-{DateTime.UtcNow:yyyyMMdd-HHmmss}";
        File.Move(path, aside, overwrite: true);
        return aside;
    }
}
