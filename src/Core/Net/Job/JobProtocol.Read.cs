using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>What the league answered; fields that an answer lacks are 0 or null.</summary>
public readonly record struct JobAnswer(bool Ok, ushort Error = 0, byte Job = 0, byte Level = 0, byte Kind = 0, uint Experience = 0, uint Gold = 0, string? Alias = null);

/// <summary>How far somebody has come, or came, in a job.</summary>
public readonly record struct JobRecord(byte Level, uint Experience);

// Each reader gives false for an answer that is cut short or that nobody understands.
public static partial class JobProtocol
{
    const byte Accepted = 1, Refused = 2;
    const int MaxName = 64; // bytes

    public static bool ReadJoin(Packet packet, out JobAnswer answer) =>
        Read(packet, out answer, static read => new(true, Job: read.U8(), Level: read.U8(), Experience: read.U32()));

    public static bool ReadLeave(Packet packet, out JobAnswer answer) => Read(packet, out answer, static _ => new(true));

    public static bool ReadAlias(Packet packet, out JobAnswer answer) =>
        Read(packet, out answer, static read => new(true, Kind: read.U8(), Alias: read.Text(MaxName)));

    public static bool ReadOutcome(Packet packet, out JobAnswer answer) =>
        Read(packet, out answer, static read => new(true, Kind: read.U8(), Gold: read.U32()));

    /// <param name="records">By job, the first for traders; filled on success.</param>
    public static bool ReadPreviousJob(Packet packet, out JobAnswer answer, Span<JobRecord> records)
    {
        var read = new KeepReader(packet);
        if (!ReadResult(read, out answer))
            return false;
        if (!answer.Ok)
            return true;
        Span<JobRecord> told = [new(read.U8(), read.U32()), new(read.U8(), read.U32()), new(read.U8(), read.U32())];
        if (read.Missed)
            return false;
        told.CopyTo(records);
        return true;
    }

    /// <param name="ranking">Keeps the rows.</param>
    public static bool ReadRanking(Packet packet, JobRanking ranking, out JobAnswer answer)
    {
        const int shortestRow = 8;

        var read = new KeepReader(packet);
        if (!ReadResult(read, out answer) || !answer.Ok)
            return !read.Missed && answer.Error != 0;
        answer = answer with { Job = read.U8(), Kind = read.U8() };
        var isActivity = answer.Kind == RankActivity;
        var rows = new JobRankRow[answer.Kind <= RankContribution ? read.Count(isActivity ? shortestRow + 1 : shortestRow) : 0];
        for (var i = 0; i < rows.Length && !read.Missed; i++)
            rows[i] = new(read.U8(), read.Text(MaxName), read.U8(), read.U32(), isActivity ? read.U8() : (byte)0);
        if (read.Missed || answer.Kind > RankContribution)
            return false;
        ranking.Set(answer.Job, answer.Kind, rows);
        return true;
    }

    /// <summary>The player's level or experience in his job has changed.</summary>
    public static bool ReadUpdate(Packet packet, out JobRecord now)
    {
        var read = new KeepReader(packet);
        read.Skip(1); // the job, which doesn't change by this
        now = new(read.U8(), read.U32());
        return !read.Missed;
    }

    static bool Read(Packet packet, out JobAnswer answer, Func<KeepReader, JobAnswer> readRest)
    {
        var read = new KeepReader(packet);
        if (!ReadResult(read, out answer))
            return false;
        if (!answer.Ok)
            return true;
        var whole = readRest(read);
        answer = read.Missed ? default : whole;
        return !read.Missed;
    }

    static bool ReadResult(KeepReader read, out JobAnswer answer)
    {
        var result = read.U8();
        answer = new(result == Accepted, result == Refused ? read.U16() : (ushort)0);
        return !read.Missed && result is Accepted or Refused;
    }
}
