using System.Collections.Concurrent;

namespace ZyrMobile.Engine;

/// <summary>
/// Replaces small files whole or not at all, whenever the program or the computer may stop. Copies of the program that share
/// a data folder take turns.
/// </summary>
public static class WholeFile
{
    // As Windows, Linux and macOS name a file that another program holds.
    const int SharingViolation = unchecked((int)0x80070020), LinuxHeld = 11, MacHeld = 35;

    const int LongestWaitMs = 2000, LongestScanMs = 500, LookAgainMs = 5;

    /// <summary>Files that stayed as they were all that time, as for lack of rights: no further save stops the picture for them.</summary>
    static readonly ConcurrentDictionary<string, bool> Stuck = new();

    /// <exception cref="IOException">It can't be written; the file is as it was.</exception>
    /// <exception cref="UnauthorizedAccessException">The same, for lack of rights.</exception>
    public static void Write(string path, ReadOnlySpan<byte> bytes)
    {
        using var turn = Turn(path);
        WriteInTurn(path, bytes);
    }

    /// <summary>Keeps others from the file until it is disposed: for whoever writes what he has read before.</summary>
    internal static FileStream Turn(string path)
    {
        for (var end = Environment.TickCount64 + LongestWaitMs; ; Thread.Sleep(LookAgainMs))
            try
            {
                return new(path + ".turn", FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException held) when (held.HResult is SharingViolation or LinuxHeld or MacHeld && Environment.TickCount64 < end)
            {
                // Nobody holds it for longer than he needs to write a small file.
            }
    }

    /// <param name="last">Keeps the file that was there before.</param>
    internal static void WriteInTurn(string path, ReadOnlySpan<byte> bytes, string? last = null)
    {
        var next = path + ".next";
        using (var file = new FileStream(next, FileMode.Create, FileAccess.Write))
        {
            file.Write(bytes);
            file.Flush(flushToDisk: true);
        }
        for (var end = Environment.TickCount64 + (Stuck.ContainsKey(path) ? 0 : LongestScanMs); ; Thread.Sleep(LookAgainMs))
            try
            {
                if (File.Exists(path))
                    File.Replace(next, path, last);
                else
                    File.Move(next, path);
                Stuck.TryRemove(path, out _);
                return;
            }
            catch (Exception held) when (held is IOException or UnauthorizedAccessException && File.Exists(next))
            {
                // Virus scanners look at what was just written.
                if (Environment.TickCount64 < end)
                    continue;
                Stuck[path] = true;
                throw;
            }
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
