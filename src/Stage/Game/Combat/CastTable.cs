/*
 * Keeps the running casts in one list by age and in two indexes, by cast number and by caster,
 * which Add and Remove must keep in step with it. Tick advances the casts and then sweeps out the
 * finished ones; ending a cast only aborts it and leaves its removal to that sweep. A cast that
 * throws is logged and doesn't keep the others from their turn.
 */
namespace ZyrMobile.Stage.Game;

/// <summary>All casts that are being shown: the oldest first, by the server's number, and by caster.</summary>
sealed class CastTable
{
    public const int MaxCasts = 1024;

    /// <summary>
    /// Shared by all callers without casts, so nothing may ever be added to it.
    /// </summary>
    static readonly List<SkillCast> None = [];

    readonly List<SkillCast> all = [];
    readonly Dictionary<uint, SkillCast> byId = [];
    readonly Dictionary<uint, List<SkillCast>> byCaster = [];
    readonly Stack<List<SkillCast>> spare = [];

    /// <summary>
    /// Used by the sweep in Tick: it takes a finished cast out of the indexes while RemoveAll takes
    /// it out of the list.
    /// </summary>
    readonly Predicate<SkillCast> ends;

    public CastTable() => ends = cast =>
    {
        if (cast.Finished)
            Remove(cast);
        return cast.Finished;
    };

    public SkillCast? Find(uint castId) => castId == 0 ? null : byId.GetValueOrDefault(castId);

    /// <summary>His newest one that still runs.</summary>
    public SkillCast? RunningOf(uint caster) => Of(caster).FindLast(static cast => !cast.Finished);

    /// <summary>His oldest one of a skill that still runs: the head of a chain.</summary>
    public SkillCast? HeadOf(uint caster, uint skill) => Of(caster).Find(cast => !cast.Finished && cast.Skill?.Id == skill);

    /// <summary>The oldest gives way when there are too many.</summary>
    public void Add(SkillCast cast)
    {
        // With 1024 casts the first is taken out of list and indexes and then aborted, which
        // leaves room for the new one. Its hits aren't dropped.
        while (all.Count >= MaxCasts)
        {
            var oldest = all[0];
            Remove(oldest);
            all.RemoveAt(0);
            End(oldest, dropHits: false);
        }
        all.Add(cast);
        // Number 0 means none and isn't indexed. A later cast with the same number takes the entry
        // over.
        if (cast.CastId != 0)
            byId[cast.CastId] = cast;
        if (!byCaster.TryGetValue(cast.CasterUid, out var his))
            byCaster[cast.CasterUid] = his = spare.TryPop(out var used) ? used : [];
        his.Add(cast);
    }

    /// <summary>
    /// Goes by index because a cast may add another during its tick: a foreach would throw then,
    /// while this loop reaches the new one in the same frame.
    /// </summary>
    public void Tick(float seconds)
    {
        // One may begin another.
        for (var i = 0; i < all.Count; i++)
            try
            {
                all[i].Tick(seconds);
            }
            catch (Exception failure)
            {
                Log.Error($"[ZyrMobile] cast of {all[i].Skill} failed", failure);
                End(all[i], dropHits: true);
            }
        if (all.Count > 0)
            all.RemoveAll(ends);
    }

    /// <summary>Ends what somebody does, as far as it is a fight.</summary>
    public void EndAttacksOf(uint caster) => EndOf(caster, static cast => !cast.Stalled);

    public void EndOf(uint caster, Predicate<SkillCast>? which = null, bool dropHits = false)
    {
        var his = Of(caster);
        // Without a condition the comparison is null != false, which is true, so all his
        // unfinished casts end.
        for (var i = 0; i < his.Count; i++)
            if (!his[i].Finished && which?.Invoke(his[i]) != false)
                End(his[i], dropHits);
    }

    /// <summary>Takes all away with what they made.</summary>
    public void DropAll()
    {
        for (var i = 0; i < all.Count; i++)
            try
            {
                all[i].Drop();
            }
            catch (Exception failure)
            {
                Failed(all[i], failure);
            }
    }

    public void Clear()
    {
        DropAll();
        all.Clear();
        byId.Clear();
        byCaster.Clear();
    }

    public static void End(SkillCast cast, bool dropHits)
    {
        try
        {
            cast.Abort(dropHits);
        }
        catch (Exception failure)
        {
            Failed(cast, failure);
        }
    }

    List<SkillCast> Of(uint caster) => byCaster.GetValueOrDefault(caster, None);

    void Remove(SkillCast cast)
    {
        // The number may belong to a newer cast by now, whose entry must stay.
        if (byId.GetValueOrDefault(cast.CastId) == cast)
            byId.Remove(cast.CastId);
        if (!byCaster.TryGetValue(cast.CasterUid, out var his) || !his.Remove(cast) || his.Count > 0)
            return;
        // A caster without casts leaves the index, and his emptied list is kept for the next
        // caster.
        byCaster.Remove(cast.CasterUid);
        spare.Push(his);
    }

    static void Failed(SkillCast cast, Exception failure) => Log.Error($"[ZyrMobile] cast of {cast.Skill} could not end", failure);
}
