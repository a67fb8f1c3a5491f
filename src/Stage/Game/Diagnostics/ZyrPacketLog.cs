using System.Globalization;
using System.Text;
using KestravaSecurityApi;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// What developers note down while a world runs, packets among it. Lines gather in memory and reach the file in batches;
/// a log that nobody writes to makes no file.
/// </summary>
public sealed class ZyrPacketLog : IDisposable
{
    public const string FileName = "zyr-packets.log", OldFileName = "zyr-packets.old.log";
    public const long MaxBytes = 8 << 20;

    const int MaxPending = 1 << 18;
    const double FlushSeconds = 2;

    readonly StringBuilder pending = new();
    bool hasHeader;
    double nextFlush;

    /// <summary>Names the player in the log's first line.</summary>
    public Func<string?>? Who { get; set; }

    /// <summary>Packets that carry logins or what players say are named without their bytes.</summary>
    public void Write(Packet? packet, string? note)
    {
        if (packet == null)
            return;
        var bytes = PacketTrace.IsSensitive(packet.Opcode) ? "[not kept]" : BitConverter.ToString(packet.GetBytes()).Replace('-', ' ');
        Text($"0x{packet.Opcode:X4} {bytes}{(string.IsNullOrEmpty(note) ? "" : $"  !! {note}")}");
    }

    public void Text(string text)
    {
        if (!hasHeader)
            pending.AppendLine(CultureInfo.InvariantCulture, $"---- {DateTime.Now:yyyy-MM-dd HH:mm:ss} {Who?.Invoke()}");
        hasHeader = true;
        pending.AppendLine(CultureInfo.InvariantCulture, $"{DateTime.Now:HH:mm:ss.fff} {text}");
        if (pending.Length > MaxPending)
            Save();
        else
            Flush();
    }

    /// <summary>Called every frame; writes every few seconds.</summary>
    public void Flush()
    {
        if (Clock.UnscaledTime >= nextFlush)
            Save();
    }

    public void Dispose() => Save();

    // A disk that takes no log must not disturb the game: the lines are lost.
    void Save()
    {
        nextFlush = Clock.UnscaledTime + FlushSeconds;
        if (pending.Length == 0)
            return;
        try
        {
            var path = Path.Combine(Device.DataFolder, FileName);
            if (new FileInfo(path) is { Exists: true, Length: > MaxBytes })
                File.Move(path, Path.Combine(Device.DataFolder, OldFileName), overwrite: true);
            File.AppendAllText(path, pending.ToString());
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
        }
        pending.Clear();
    }
}
