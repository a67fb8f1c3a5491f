using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

/// <summary>What somebody does for the league.</summary>
sealed class Work
{
    public byte Job { get; set; }

    /// <summary>The name that he works under.</summary>
    public string Alias { get; set; } = "";

    /// <summary>By job, the first for traders; level 0 for one that he never had.</summary>
    public JobRecord[] Records { get; init; } = new JobRecord[JobProtocol.Hunter];
    public JobRecord Now => Job == JobProtocol.NoJob ? default : Records[Job - 1];

    /// <summary>Gold that the league owes him for this week.</summary>
    public uint Reward { get; set; }
}
