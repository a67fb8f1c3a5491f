using System.Globalization;
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Something that a pet can do for a time only.</summary>
/// <param name="Key">Its place among the pet's jobs; see <see cref="CosTimedJobs.InventoryJob"/>.</param>
/// <param name="Seconds">Left.</param>
public readonly record struct CosTimedJob(uint JobId, byte Key, int Seconds);

/// <summary>What one pet can do for a time only.</summary>
public sealed class CosTimedJobs
{
    public const ushort Started = 0x325C, Changed = 0x325D, Ended = 0x325E;
    public const byte InventoryJob = 1;

    const int Most = 32, Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;

    /// <summary>The one job that players never see.</summary>
    const uint Unseen = 22_926;

    readonly SortedList<byte, CosTimedJob> jobs = [];

    public int Count => jobs.Count;

    /// <summary>The jobs that have a row in the pet's window.</summary>
    public IReadOnlyList<byte> RowKeys => jobs.ContainsKey(InventoryJob) ? [InventoryJob] : [];

    public bool TryGet(byte key, out CosTimedJob job) => jobs.TryGetValue(key, out job);

    /// <summary>False when it has that job already, or too many.</summary>
    public bool Insert(uint jobId, byte key, int seconds) => jobId != Unseen && jobs.Count < Most && jobs.TryAdd(key, new(jobId, key, seconds));

    public bool SetSeconds(byte key, int seconds)
    {
        if (!jobs.TryGetValue(key, out var job))
            return false;
        jobs[key] = job with { Seconds = Math.Max(0, seconds) };
        return true;
    }

    public bool Remove(byte key) => jobs.Remove(key);

    /// <summary>Counts down by whole seconds; what is left of the last one is not kept.</summary>
    /// <returns>Whether it changed anything.</returns>
    public bool Tick(long elapsedMs)
    {
        var passed = (int)Math.Clamp(elapsedMs / 1000, 0, int.MaxValue);
        var changed = false;
        for (var i = 0; i < jobs.Count; i++)
        {
            var job = jobs.GetValueAtIndex(i);
            var left = Math.Max(0, job.Seconds - passed);
            changed |= left != job.Seconds;
            jobs.SetValueAtIndex(i, job with { Seconds = left });
        }
        return changed;
    }

    /// <summary>Where a row stands in the pet's window.</summary>
    public static int RowY(int index) => (index + 1) * 35 + 80;

    /// <summary>How long a job still lasts, by its two or three greatest units; null when it is over.</summary>
    public static string? RowTime(long seconds, Func<string, string?>? text)
    {
        return seconds switch
        {
            <= 0 => null,
            < Minute => Part(seconds, "PARAM_SECOND", "Second"),
            < Hour => Minutes(),
            < Day => $"{Hours()} {Minutes()}",
            _ => $"{Part(seconds / Day, "PARAM_DAY", "Day")} {Hours()} {Minutes()}",
        };

        string Hours() => Part(seconds % Day / Hour, "PARAM_HOUR", "Hour");
        string Minutes() => Part(seconds % Hour / Minute, "PARAM_MINUTE", "Minute");
        string Part(long count, string key, string fallback) => count.ToString(CultureInfo.InvariantCulture) + CosRent.T(text, key, fallback);
    }

    /// <summary>The same for the row of its skill.</summary>
    public static string? SkillRowTime(long seconds, Func<string, string?>? text) => RowTime(seconds, text);

    /// <summary>Reads which pet can do something from now on.</summary>
    public static (uint CosUid, CosTimedJob Job) ReadStarted(Packet packet)
    {
        Require(packet, 13);
        var (pet, job, seconds) = (packet.ReadUInt32(), packet.ReadUInt32(), packet.ReadInt32());
        return (pet, new(job, packet.ReadUInt8(), seconds));
    }

    /// <summary>Reads how long a job lasts from now on.</summary>
    public static (uint CosUid, CosTimedJob Job) ReadChanged(Packet packet) => ReadStarted(packet);

    public static (uint CosUid, uint JobId, byte Key) ReadEnded(Packet packet)
    {
        Require(packet, 9);
        return (packet.ReadUInt32(), packet.ReadUInt32(), packet.ReadUInt8());
    }

    static void Require(Packet packet, int bytes)
    {
        if (packet.RemainingRead() < bytes)
            throw new EndOfStreamException("timed job packet too short");
    }
}
