namespace ZyrMobile.Net;

/// <summary>
/// The hits that the server has told of one cast, and which of them have been shown. Their numbers go on from block to block;
/// the cast's k-th moment with damage shows hit k on all its targets.
/// </summary>
public sealed class CastHits(OwedDeaths deaths)
{
    readonly List<SkillAction> blocks = new(2);
    readonly List<bool> shown = [];
    // Most casts owe nothing and kill nobody.
    List<int>? owed;
    List<(int Hit, int Target, uint Uid)>? killing;

    public int Count => shown.Count;

    /// <summary>The block with which the cast began, if it had hits.</summary>
    public SkillAction? First => blocks.FirstOrDefault();

    /// <returns>False for a block without hits.</returns>
    public bool Add(SkillAction? block)
    {
        if (block is not { HitCount: > 0, TargetCount: > 0 })
            return false;
        for (var hit = 0; hit < block.HitCount; hit++)
            for (var target = 0; target < block.TargetCount; target++)
                if (block.TryGet(hit, target, out var found) && found is { Killed: true, TargetUid: not 0 })
                {
                    (killing ??= []).Add((Count + hit, target, found.TargetUid));
                    deaths.Add(found.TargetUid);
                }
        blocks.Add(block);
        for (var hit = 0; hit < block.HitCount; hit++)
            shown.Add(false);
        return true;
    }

    /// <summary>The block of a hit and the hit's number in it; null past the last one.</summary>
    public SkillAction? BlockOf(int hit, out int inBlock)
    {
        inBlock = hit;
        if (hit < 0)
            return null;
        foreach (var block in blocks)
        {
            if (inBlock < block.HitCount)
                return block;
            inBlock -= block.HitCount;
        }
        return null;
    }

    /// <summary>Claims a hit for whoever shows it now or later; false when somebody has, or it is not there.</summary>
    public bool Take(int hit)
    {
        if (hit < 0 || hit >= Count || shown[hit])
            return false;
        return shown[hit] = true;
    }

    /// <summary>Its moment has passed before the server told it.</summary>
    public void Owe(int hit)
    {
        if (hit >= 0 && owed?.Contains(hit) != true)
            (owed ??= []).Add(hit);
    }

    /// <summary>An owed hit that is there by now; false for none.</summary>
    public bool TryTakeOwed(out int hit)
    {
        hit = -1;
        for (var i = owed?.Count - 1 ?? -1; i >= 0; i--)
            if (owed![i] < Count)
            {
                hit = owed[i];
                owed.RemoveAt(i);
                return true;
            }
        return false;
    }

    /// <summary>The hit is shown on that target: a death that waited for it may come.</summary>
    public void Shown(int hit, int target)
    {
        for (var at = 0; at < killing?.Count; at++)
            if (killing[at].Hit == hit && killing[at].Target == target)
            {
                deaths.Remove(killing[at].Uid);
                killing.RemoveAt(at);
                return;
            }
    }

    /// <summary>Nothing of it will be shown any more.</summary>
    public void Drop()
    {
        for (var hit = 0; hit < Count; hit++)
            shown[hit] = true;
        owed?.Clear();
        foreach (var (_, _, uid) in killing ?? [])
            deaths.Remove(uid);
        killing?.Clear();
    }
}
