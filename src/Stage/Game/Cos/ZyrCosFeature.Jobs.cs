namespace ZyrMobile.Stage.Game;

// What pets can do for a time only, and those that serve for a time only.
public sealed partial class ZyrCosFeature
{
    readonly Dictionary<uint, CosTimedJobs> timedJobs = [];
    readonly List<uint> leftJobs = new(2);

    /// <summary>Up to when time was counted, in whole seconds from the first count on.</summary>
    double countedTo;

    public bool HasTimedJobs(uint cosUid) => timedJobs.TryGetValue(cosUid, out var jobs) && jobs.Count > 0;

    /// <summary>Null for a pet that never had one.</summary>
    public CosTimedJobs? TimedJobsOf(CosInfo pet) => timedJobs.GetValueOrDefault(pet.UniqueId);

    /// <summary>Counts down what a gathering pet can do.</summary>
    public void RunCosTimer(uint cosUid, long ms)
    {
        if (Roster.Get(cosUid) is { Kind: CosKind.PickPet } pet && TimedJobsOf(pet)?.Tick(ms) == true)
            Roster.NotifyChanged();
    }

    void AttachJobs()
    {
        countedTo = Clock.Real;
        Listen(() => World.TeleportStarted += timedJobs.Clear, () => World.TeleportStarted -= timedJobs.Clear);
        On(CosTimedJobs.Started, packet =>
        {
            var (uid, job) = CosTimedJobs.ReadStarted(packet);
            if (job.Seconds <= 0 || World.Find(uid) == null || Roster.Get(uid) == null)
                return;
            if (!timedJobs.TryGetValue(uid, out var jobs))
                timedJobs[uid] = jobs = new();
            jobs.Insert(job.JobId, job.Key, job.Seconds);
            Roster.NotifyChanged();
        });
        On(CosTimedJobs.Changed, packet =>
        {
            var (uid, job) = CosTimedJobs.ReadChanged(packet);
            if (JobsInView(uid)?.SetSeconds(job.Key, job.Seconds) == true)
                Roster.NotifyChanged();
        });
        On(CosTimedJobs.Ended, packet =>
        {
            var (uid, _, key) = CosTimedJobs.ReadEnded(packet);
            if (JobsInView(uid)?.Remove(key) == true)
                Roster.NotifyChanged();
        });
    }

    CosTimedJobs? JobsInView(uint uid) => World.Find(uid) != null && Roster.Get(uid) is { } pet ? TimedJobsOf(pet) : null;

    void TickTimes()
    {
        if (Clock.Real < countedTo + CosRent.TickSeconds)
            return;
        var passed = Math.Floor(Clock.Real - countedTo);
        countedTo += passed;
        for (var i = 0; i < Roster.Count; i++)
            RunCosTimer(Roster.All[i].UniqueId, (long)(passed * 1000));
        foreach (var uid in timedJobs.Keys)
            if (Roster.Get(uid) == null)
                leftJobs.Add(uid);
        foreach (var uid in leftJobs)
            timedJobs.Remove(uid);
        leftJobs.Clear();

        if (World.Inventory is { } bag && AnyExpires(bag.Slots))
            bag.NotifyChanged();
        for (var i = 0; i < Roster.Count; i++)
            if (AnyExpires(Roster.All[i].Items))
                Roster.NotifyChanged();
    }

    /// <summary>Counts down the rented scrolls among things that somebody carries.</summary>
    static bool AnyExpires(Dictionary<byte, ZyrItem> things)
    {
        var expired = false;
        foreach (var item in things.Values)
            expired |= CosRent.Tick(item, Clock.Real) == 0;
        return expired;
    }
}
