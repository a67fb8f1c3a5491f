using System.Globalization;
using System.Text;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Stage.Game;

/// <summary>Keeps what led to the last lost connection, in a file and in the log.</summary>
public static class DisconnectReport
{
    public const string FileName = "zyr-disconnect.log";

    /// <summary>Some logs cut longer lines off.</summary>
    public const int MaxLogChunk = 3000;

    public static void Keep(ZyrConnection connection)
    {
        try
        {
            using var report = new StringWriter(CultureInfo.InvariantCulture);
            connection.WriteCloseReport(report);
            Keep(report.ToString());
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] disconnect report", failure);
        }
    }

    public static void Keep(string? report)
    {
        if (string.IsNullOrEmpty(report))
            return;
        try
        {
            File.WriteAllText(Path.Combine(Device.DataFolder, FileName), string.Create(CultureInfo.InvariantCulture, $"{DateTime.Now:yyyy-MM-dd HH:mm:ss}\n{report}"));
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[ZyrMobile] disconnect report file: {failure.Message}");
        }
        var number = 0;
        foreach (var chunk in Chunks(report))
            Log.Warning($"[ZyrMobile] disconnect ({++number})\n{chunk}");
    }

    /// <summary>Whole lines, but for those that are too long by themselves.</summary>
    static IEnumerable<string> Chunks(string report)
    {
        var chunk = new StringBuilder();
        foreach (var line in report.Split('\n'))
        {
            if (chunk.Length > 0 && chunk.Length + line.Length + 1 > MaxLogChunk)
            {
                yield return chunk.ToString();
                chunk.Clear();
            }
            chunk.Append(line.AsSpan(0, Math.Min(line.Length, MaxLogChunk))).Append('\n');
        }
        if (chunk.Length > 0)
            yield return chunk.ToString();
    }
}
