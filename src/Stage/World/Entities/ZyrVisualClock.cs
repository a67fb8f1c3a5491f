namespace ZyrMobile.Stage.World;

/// <summary>The hour by which looks change.</summary>
public static class ZyrVisualClock
{
    const int LastHour = 23;

    static readonly List<ZyrEntity> refits = [];
    static int shownHour;

    /// <summary>0 to 23.</summary>
    public static int Hour { get; private set; }

    /// <summary>The sky tells the time, as a part of the day.</summary>
    internal static void Tell(float timeOfDay) => Hour = float.IsFinite(timeOfDay) ? Math.Clamp((int)(timeOfDay * 24), 0, LastHour) : 0;

    /// <summary>A new stay: its figures were built by the hour of the lobby.</summary>
    internal static void Begin() => shownHour = -1;

    /// <summary>Fits the place where one taps somebody to his new body, in the next frame.</summary>
    public static void RefitNextFrame(ZyrEntity entity)
    {
        if (!refits.Contains(entity))
            refits.Add(entity);
    }

    /// <summary>Once a frame.</summary>
    internal static void Tick(GameData data, IReadOnlyList<ZyrEntity> others, ZyrEntity? me)
    {
        foreach (var entity in refits)
            if (entity.Lives())
                entity.AddPickCollider();
        refits.Clear();
        if (shownHour == Hour)
            return;
        shownHour = Hour;
        Dress(data, me);
        foreach (var entity in others)
            Dress(data, entity);
    }

    static void Dress(GameData data, ZyrEntity? entity)
    {
        if (entity is not { Gone: false, Kind: SpawnKind.Player } || !entity.Avatars.Exists(id => data.VisualChanges.HasTimeRow(data.Items?.Get(id)?.CodeName)))
            return;
        try
        {
            ZyrActors.RedressInPlace(data, entity, quiet: false);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] time look {entity.UniqueId}: {failure.Message}");
        }
    }
}
