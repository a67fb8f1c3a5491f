using System.Globalization;
using KestravaSecurityApi;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// What went wrong on the wire while a character plays, each with the packets that led to it: what the server refused,
/// what could not be read, what was not expected. Every record is on the disk before the game goes on. Main thread only.
/// </summary>
public static class ZyrErrorLog
{
    public const string FileName = "zyr-errors.log", OldFileName = "zyr-errors.old.log";
    public const long MaxBytes = 4 << 20;
    public const int MaxRecordsPerSession = 300, MaxUnexpectedPerSession = 20;

    const int MostShownBytes = 128;

    static ZyrConnection? connection;
    static string? character;
    static int records, dropped, unexpected;

    static string Path => System.IO.Path.Combine(Device.DataFolder, FileName);

    /// <summary>A character begins to play.</summary>
    public static void Begin(ZyrConnection agent, string? name)
    {
        Close();
        records = unexpected = 0;
        (connection, character) = (agent, name);
        ServerMessages.Refused += OnRefused;
        ZyrCrashReports.WorldBegan(agent, name);
    }

    /// <summary>The character has left; what the lobby records from here on counts against the same numbers.</summary>
    public static void End()
    {
        Close();
        ZyrCrashReports.WorldEnded();
    }

    /// <param name="kind">What was asked for, such as "item".</param>
    public static void Refusal(string kind, ushort code) => Write($"refused ({kind}) code 0x{code:X4} ({code})", connection);

    /// <summary>The server refused something by a message of a group.</summary>
    public static void OnRefused(int group, ushort code) => Refusal(group switch
    {
        ServerMessages.Item => "item",
        ServerMessages.Skill => "skill",
        ServerMessages.Action => "action",
        ServerMessages.Cos => "COS",
        _ => $"type {group}",
    }, code);

    /// <param name="where">Which reader gave up.</param>
    public static void ReadFailure(string where, Packet? packet, Exception? failure) => Write(
        $"could not read {(packet == null ? "?" : $"0x{packet.Opcode:X4}")} ({where}): {(failure == null ? "?" : $"{failure.GetType().Name}: {failure.Message}")}",
        connection);

    /// <summary>Doesn't count against the other records, but soon says no more.</summary>
    public static void Unexpected(string what)
    {
        if (unexpected == MaxUnexpectedPerSession)
            return;
        unexpected++;
        Append($"unexpected: {what}", connection);
    }

    public static void LobbyFailure(Exception? failure, ZyrConnection? agent) =>
        Write($"lobby request failed: {ZyrConnection.Describe(failure) ?? "?"}", agent);

    /// <summary>The first bytes of a packet, for a text.</summary>
    public static string Bytes(Packet? packet)
    {
        var bytes = packet?.GetBytes() ?? [];
        return BitConverter.ToString(bytes, 0, Math.Min(bytes.Length, MostShownBytes)) + (bytes.Length > MostShownBytes ? "…" : "");
    }

    static void Close()
    {
        ServerMessages.Refused -= OnRefused;
        if (dropped > 0)
        {
            Append($"session end: {dropped} more records were not written", null);
            records = 1; // this one: the lobby may write again
        }
        (connection, character) = (null, null);
        dropped = 0;
    }

    static void Write(string line, ZyrConnection? traced)
    {
        if (records == MaxRecordsPerSession)
        {
            dropped++;
            return;
        }
        records++;
        Append(line, traced);
    }

    static void Append(string line, ZyrConnection? traced)
    {
        try
        {
            if (new FileInfo(Path) is { Exists: true, Length: > MaxBytes })
                File.Move(Path, System.IO.Path.Combine(Device.DataFolder, OldFileName), overwrite: true);
            using var file = new StreamWriter(Path, append: true);
            file.WriteLine(string.Create(CultureInfo.InvariantCulture, $"==== {DateTime.Now:yyyy-MM-dd HH:mm:ss.fff} {character}: {line}"));
            traced?.Trace.WriteTo(file);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"[ZyrMobile] error log: {failure.Message}");
        }
    }
}
