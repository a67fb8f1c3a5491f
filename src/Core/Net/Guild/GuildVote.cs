namespace ZyrMobile.Net;

/// <summary>A running vote; only masters are elected.</summary>
public sealed class GuildRelation
{
    public uint Id { get; set; }
    public byte Kind { get; set; }

    /// <summary>Milliseconds left when the server told it.</summary>
    public uint Value { get; set; }

    /// <summary>The candidates are known.</summary>
    public bool Loaded { get; set; }

    /// <summary>Ballots name a candidate by his place here.</summary>
    public List<VoteCandidate> Candidates { get; } = [];
}

public sealed class VoteCandidate
{
    public uint MemberId { get; set; }
    public byte Votes { get; set; }
}
