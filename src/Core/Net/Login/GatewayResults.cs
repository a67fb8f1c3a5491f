namespace ZyrMobile.Net;

/// <summary>The gateway's word on the version of the game files.</summary>
public sealed class PatchResult
{
    public const byte TooNew = 1, UpdateNeeded = 2, NoDownloadServer = 3, NotInService = 4, TooOld = 5;

    public bool Success { get; set; }
    public byte ErrorCode { get; set; }
    public PatchUpdate? Update { get; set; }

    /// <summary>Why the offered update could not be read.</summary>
    public string? UpdateError { get; set; }
}

public sealed class ShardListResult
{
    public List<Farm> Farms { get; } = [];
    public List<Shard> Shards { get; } = [];
    public int TrailingBytes { get; set; }
}

/// <summary>A group of game servers.</summary>
public sealed class Farm
{
    public byte Id { get; set; }
    public string Name { get; set; } = "";
}

/// <summary>A game server.</summary>
public sealed class Shard
{
    const string Tag = "#$T";

    public ushort Id { get; set; }
    public string Name { get; set; } = "";
    public ushort Online { get; set; }
    public ushort Capacity { get; set; }
    public bool IsOperating { get; set; }
    public byte FarmId { get; set; }
    public bool Tagged { get; set; }

    /// <summary>The name up to its tag.</summary>
    public static string? TakeTag(string? name, out bool tagged)
    {
        var at = name?.IndexOf(Tag, StringComparison.Ordinal) ?? -1;
        tagged = at >= 0;
        return tagged ? name![..at] : name;
    }
}

/// <summary>The gateway's word on an account.</summary>
public sealed class LoginResult
{
    public bool Success { get; set; }

    /// <summary>Proves the login to the agent server.</summary>
    public uint Token { get; set; }
    public string AgentHost { get; set; } = "";
    public ushort AgentPort { get; set; }

    public byte ErrorCode { get; set; }
    public uint MaxAttempts { get; set; }
    public uint FailedAttempts { get; set; }
    public byte BlockKind { get; set; }
    public string? BlockReason { get; set; }

    /// <summary>Year, month, day, hour, minute and second.</summary>
    public ushort[]? BlockEnd { get; set; }
}

public sealed record Notice(string Subject, string Body, DateTime Date);
