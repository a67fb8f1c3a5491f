using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// What skills and worn things change about somebody's looks: pieces that a buff puts on, effects that a piece brings along,
/// and the form of a devil spirit with the trail that it leaves.
/// </summary>
public static class ZyrSkillLooks
{
    const string RunSet = "EFFECT_NASRUN_NASRUN_RUN_01", WalkSet = "EFFECT_NASRUN_NASRUN_RUN_02", DevilFamily = "avatar_nasrun";
    const int TrailLevel = 2, WalkTrailLevel = 3;

    // Filled for one entity at a time.
    static readonly List<VisualChangeRow> Wanted = new(4);

    /// <summary>Set with the world's buffs; null before there is a world.</summary>
    public static GameData? Data { get; set; }

    /// <summary>Puts on what goes with an effect set.</summary>
    /// <returns>Null when that is nothing.</returns>
    public static IReadOnlyList<VisualChangeRow>? Put(GameData? data, ZyrEntity? entity, string? set)
    {
        if (!entity.Lives() || data?.VisualChanges.ForSkill(set) is not { Count: > 0 } rows)
            return null;
        entity.SkillLooks.AddRange(rows);
        Redress(data, entity, quiet: false);
        return rows;
    }

    public static void TakeOff(GameData? data, ZyrEntity? entity, IReadOnlyList<VisualChangeRow>? rows, bool quiet)
    {
        if (!entity.Lives() || rows == null)
            return;
        var wasWorn = false;
        foreach (var row in rows)
            wasWorn |= entity.SkillLooks.Remove(row);
        if (wasWorn)
            Redress(data, entity, quiet);
    }

    /// <summary>Brings the model in line with what is worn now.</summary>
    /// <param name="quiet">Without the effects of what ends.</param>
    public static void Redress(GameData? data, ZyrEntity entity, bool quiet)
    {
        try
        {
            ZyrActors.RedressInPlace(data, entity, quiet);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] skill look {entity.UniqueId}: {failure.Message}");
        }
    }

    /// <summary>Gives somebody the effects of what his model wears now, and shows those that he has on it.</summary>
    /// <param name="quiet">Without the effects of what ends.</param>
    public static void Sync(GameData? data, ZyrEntity? entity, bool quiet)
    {
        if (data == null || !entity.Lives())
            return;
        if (!entity.ShowsDieModel)
            Fit(data, entity, quiet);
        foreach (var deco in entity.ConditionDecos)
            deco?.Replay();
        entity.RunEffect?.Replay();
        entity.ApplyDevilWeapon();
    }

    /// <summary>Ends them at once, when another body takes them away.</summary>
    public static void DropWithoutEnd(ZyrEntity? entity)
    {
        if (!entity.Lives())
            return;
        foreach (var deco in entity.ConditionDecos)
            deco?.Drop();
        entity.ConditionDecos.Clear();
        entity.ConditionRows.Clear();
        EndDevilForm(entity);
    }

    /// <summary>Somebody sets out, stops or walks at another pace: a strong devil spirit leaves a trail.</summary>
    public static void Moving(ZyrEntity? entity, bool moving, bool running)
    {
        if (!entity.Lives())
            return;
        var trail = !moving || !entity.DevilForm ? null : (entity.DevilLevel, running) switch
        {
            (TrailLevel or WalkTrailLevel, true) => RunSet,
            (WalkTrailLevel, false) => WalkSet,
            _ => null,
        };
        if (trail == entity.RunEffectSet)
            return;
        entity.RunEffect?.End(endList: true);
        (entity.RunEffect, entity.RunEffectSet) = (null, trail);
        if (Data is { } data)
            entity.RunEffect = ZyrSystemDeco.StartSet(data, entity, trail);
    }

    /// <summary>Motions of a devil spirit, which have its weapon in them.</summary>
    public static bool IsDevilFamily(string? family) =>
        family?.StartsWith(DevilFamily, StringComparison.OrdinalIgnoreCase) == true && family[^1] is >= '1' and <= '3';

    static void Fit(GameData data, ZyrEntity entity, bool quiet)
    {
        Wanted.Clear();
        if (entity.Model.Lives())
            foreach (var piece in entity.Model.Pieces)
                if (piece.Row is { } row && HasEffects(row) && !Wanted.Contains(row))
                    Wanted.Add(row);
        for (var i = entity.ConditionRows.Count - 1; i >= 0; i--)
            if (!Wanted.Contains(entity.ConditionRows[i]))
                Detach(data, entity, i, quiet);
        foreach (var row in Wanted)
            if (!entity.ConditionRows.Contains(row))
                Attach(data, entity, row);
    }

    static bool HasEffects(VisualChangeRow row) =>
        row.ConditionId == VisualChangeTable.ConditionSkill && (row.AvatarParam != 0 || row.SkillName2 != null) || ZyrTimeLooks.HasConditions(row);

    static void Attach(GameData data, ZyrEntity entity, VisualChangeRow row)
    {
        entity.ConditionRows.Add(row);
        if (row.ConditionId == VisualChangeTable.ConditionTime)
        {
            entity.ConditionDecos.Add(ZyrTimeLooks.Attach(data, entity, row));
            return;
        }
        if (row.AvatarParam != 0)
        {
            (entity.DevilLevel, entity.DevilForm) = (row.AvatarParam, true);
            entity.Model?.ShowWeapon(false);
        }
        entity.ConditionDecos.Add(ZyrSystemDeco.StartSet(data, entity, row.SkillName2));
    }

    static void Detach(GameData data, ZyrEntity entity, int index, bool quiet)
    {
        var (row, deco) = (entity.ConditionRows[index], entity.ConditionDecos[index]);
        entity.ConditionRows.RemoveAt(index);
        entity.ConditionDecos.RemoveAt(index);
        if (row.ConditionId == VisualChangeTable.ConditionTime)
        {
            ZyrTimeLooks.Detach(data, entity, row, deco, quiet);
            return;
        }
        if (row.AvatarParam != 0)
            EndDevilForm(entity);
        deco?.End(endList: !quiet);
    }

    static void EndDevilForm(ZyrEntity entity)
    {
        if (!entity.DevilForm)
            return;
        (entity.DevilForm, entity.DevilLevel) = (false, 0);
        entity.Model?.ShowWeapon(true);
        Moving(entity, moving: false, running: false);
    }
}
