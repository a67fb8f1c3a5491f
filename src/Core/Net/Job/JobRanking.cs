namespace ZyrMobile.Net;

/// <summary>A place in a ranking of the league.</summary>
/// <param name="Name">The alias.</param>
/// <param name="Value">Experience in the ranking of activity, gold in that of contributions.</param>
/// <param name="Country">1 for Europe; told for activity only.</param>
public readonly record struct JobRankRow(byte Rank, string Name, byte Level, uint Value, byte Country);

/// <summary>The rankings that the server has sent so far.</summary>
public sealed class JobRanking
{
    readonly Dictionary<(byte Job, byte Kind), JobRankRow[]> lists = [];

    public void Set(byte job, byte kind, JobRankRow[]? rows)
    {
        if (JobProtocol.IsJob(job) && kind <= JobProtocol.RankContribution)
            lists[(job, kind)] = rows ?? [];
    }

    public JobRankRow[] Rows(byte job, byte kind) => lists.GetValueOrDefault((job, kind)) ?? [];
    public bool Has(byte job, byte kind) => Rows(job, kind).Length > 0;
    public void Clear() => lists.Clear();
}
