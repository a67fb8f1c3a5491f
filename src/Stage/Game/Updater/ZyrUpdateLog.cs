using System.Diagnostics;
using System.Globalization;
using System.Text;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Stage.Game.Updater;

/// <summary>What an install, update or repair did, line by line, to be read afterwards. It never fails its callers.</summary>
public sealed class ZyrUpdateLog(string folder)
{
    public const string FileName = "zyr-update.log", OldFileName = "zyr-update.old.log";
    public const long MaxBytes = 32 << 20;

    const int BufferSize = 65_536, FlushMs = 999;

    readonly Lock gate = new();
    readonly string old = Path.Combine(folder, OldFileName);
    readonly Stopwatch sinceFlush = Stopwatch.StartNew();
    StreamWriter? writer;
    bool wasOpen, broken;

    public string FilePath { get; } = Path.Combine(folder, FileName);

    public void Write(string line)
    {
        lock (gate)
            Guard(() =>
            {
                if (writer?.BaseStream.Length > MaxBytes)
                    End();
                writer ??= Open();
                writer.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{DateTime.Now:yyyy-MM-dd HH:mm:ss.fff}  {line}"));
                // The reason of a failure must be on disk before anyone looks for it.
                if (sinceFlush.ElapsedMilliseconds <= FlushMs && !line.Contains("FAIL"))
                    return;
                writer.Flush();
                sinceFlush.Restart();
            });
    }

    public void Flush()
    {
        lock (gate)
            Guard(() => writer?.Flush());
    }

    /// <summary>A later line opens the file again.</summary>
    public void Close()
    {
        lock (gate)
            Guard(End);
    }

    void Guard(Action step)
    {
        if (broken)
            return;
        try
        {
            step();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or NotSupportedException)
        {
            broken = true;
            Log.Warning($"[ZyrMobile] update log {FilePath}: {failure.Message}");
        }
    }

    void End()
    {
        writer?.Dispose();
        writer = null;
    }

    StreamWriter Open()
    {
        // A worker may have a last word when the folder is gone already: it stays gone.
        if (!wasOpen)
            Directory.CreateDirectory(folder);
        wasOpen = true;
        if (new FileInfo(FilePath) is { Exists: true, Length: > MaxBytes })
            File.Move(FilePath, old, overwrite: true);
        var file = new FileStream(FilePath, FileMode.Append, FileAccess.Write, FileShare.Read);
        var opened = new StreamWriter(file, new UTF8Encoding(false), BufferSize);
        opened.WriteLine();
        opened.WriteLine($"==== {EngineHost.Options.Title} {Device.Version} on {Device.Model} ({Device.System})");
        return opened;
    }
}
