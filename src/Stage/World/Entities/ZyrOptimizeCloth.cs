namespace ZyrMobile.Stage.World;

/// <summary>Dresses players by their side in fights of many, where the player chose so.</summary>
public static class ZyrOptimizeCloth
{
    const int MostPlayers = 1024, OwnClothes = -1;

    static readonly Dictionary<ZyrEntity, (int Cloth, VisualChangeRow? Row)> Players = [];

    /// <summary>What the choice depends on; null for those who keep their clothes.</summary>
    public static Func<ZyrEntity, OptimizeCloth.Inputs?>? InputsOf { get; set; }

    internal static GameData? Data { get; set; }

    public static void Spawned(ZyrEntity entity)
    {
        Tracked(entity);
        Apply(entity);
    }

    public static void Tracked(ZyrEntity entity)
    {
        if (entity.Kind != SpawnKind.Player)
            return;
        if (Players.Count >= MostPlayers)
            Prune();
        if (Players.Count < MostPlayers)
            Players.TryAdd(entity, (OwnClothes, null));
    }

    /// <summary>He left.</summary>
    public static void Forget(ZyrEntity entity) => Players.Remove(entity);

    /// <summary>Gives its own clothes back.</summary>
    public static void Undress(ZyrEntity entity)
    {
        if (!Players.TryGetValue(entity, out var worn))
            return;
        if (worn.Row != null)
            entity.SkillLooks.Remove(worn.Row);
        Players[entity] = (OwnClothes, null);
    }

    public static void Apply(ZyrEntity entity)
    {
        if (!entity.Lives() || !Pick(entity))
            return;
        try
        {
            ZyrActors.RedressInPlace(Data, entity, quiet: false);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] battle outfit {entity.UniqueId}: {failure.Message}");
        }
    }

    /// <summary>Chooses its clothes anew; true when they changed.</summary>
    public static bool Pick(ZyrEntity entity)
    {
        if (!Players.TryGetValue(entity, out var worn) || InputsOf?.Invoke(entity) is not { } inputs ||
            OptimizeCloth.Pick(inputs with { Current = worn.Cloth }) is not { } cloth || cloth == worn.Cloth)
            return false;
        if (worn.Row != null)
            entity.SkillLooks.Remove(worn.Row);
        var row = cloth == OwnClothes ? null : Data?.VisualChanges.OptimizeCloth(cloth);
        if (row != null)
            entity.SkillLooks.Add(row);
        // Without such an outfit in the game he wears his own.
        Players[entity] = (row == null ? OwnClothes : cloth, row);
        return row != null || worn.Row != null;
    }

    /// <param name="gated">Only while uniforms are worn at all.</param>
    /// <param name="myTeam">255 for none.</param>
    internal static void RedressAll(bool gated, byte myTeam, bool warHere)
    {
        if (gated && !OptimizeCloth.RedressGate(myTeam, warHere))
            return;
        Prune();
        foreach (var entity in Players.Keys.ToList())
            Apply(entity);
    }

    internal static void Clear() => Players.Clear();

    static void Prune()
    {
        foreach (var (entity, _) in Players)
            if (entity.Gone)
                Players.Remove(entity);
    }
}
