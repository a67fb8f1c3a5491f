namespace ZyrMobile.Stage.World;

/// <summary>Everybody in sight: found by id, listed in no order.</summary>
sealed class EntityTable
{
    readonly List<ZyrEntity> all = [];
    readonly Dictionary<uint, int> places = [];

    /// <summary>Changes as they come and go.</summary>
    public IReadOnlyList<ZyrEntity> All => all;

    public ZyrEntity? Find(uint uid) => places.TryGetValue(uid, out var place) && all[place].Lives() ? all[place] : null;

    public bool Has(uint uid) => places.ContainsKey(uid);

    public void Add(uint uid, ZyrEntity entity)
    {
        places.Add(uid, all.Count);
        all.Add(entity);
    }

    /// <summary>The one that was there; null for an unknown id.</summary>
    public ZyrEntity? Remove(uint uid)
    {
        if (!places.Remove(uid, out var place))
            return null;
        var (removed, last) = (all[place], all[^1]);
        all.RemoveAt(all.Count - 1);
        if (last != removed)
        {
            all[place] = last;
            places[last.UniqueId] = place;
        }
        return removed;
    }
}
