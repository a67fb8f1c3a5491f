namespace ZyrMobile.Net;

/// <summary>A buff as the buff board shows it.</summary>
public readonly record struct BoardBuff
{
    /// <summary>Tells it from the board's other buffs.</summary>
    public uint Key { get; init; }
    public string? Picture { get; init; }
    public string? Name { get; init; }
    public string? Details { get; init; }
    public string? Target { get; init; }

    /// <summary>Clock reading in seconds; 0 for none.</summary>
    public double Ends { get; init; }

    /// <summary>The whole duration in seconds.</summary>
    public double Total { get; init; }
    public bool Endless { get; init; }
    public bool Linked { get; init; }

    /// <summary>Stands in the lower row, among the bad states.</summary>
    public bool Lower { get; init; }
    public bool Premium { get; init; }
    public BuffProtocol.CancelKind Cancel { get; init; }
    public uint SkillId { get; init; }

    /// <summary>The server's number of this one buff.</summary>
    public uint Token { get; init; }
}
