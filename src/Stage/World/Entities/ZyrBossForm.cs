namespace ZyrMobile.Stage.World;

/// <summary>Bosses that change their form in a fight.</summary>
public static class ZyrBossForm
{
    const int MostBosses = 512;

    static readonly Dictionary<ZyrEntity, ModelChange.BossForm> States = [];
    static readonly List<(ZyrEntity Boss, bool Replays)> Changing = [];
    static bool isReplaying;

    /// <summary>Shows the action that changed the form anew.</summary>
    public static Action<ZyrEntity, SkillInfo>? ReplayCast { get; set; }

    /// <summary>To be told before its model is built.</summary>
    /// <param name="form">Counts from 0, the model of its row.</param>
    public static void Spawned(ZyrEntity entity, RefObject? row, int form)
    {
        if (row?.Models is not { Length: > 1 })
            return;
        entity.FormModelPath = ModelChange.SpawnForm(row, form);
        StateOf(entity)?.Form = form;
    }

    public static void CastStarted(ZyrEntity? caster, SkillInfo? skill, SkillAniSet? set)
    {
        if (isReplaying || !caster.Lives() || skill == null)
            return;
        var act = ModelChange.ActR(set);
        var changes = ModelChange.Msch(skill.Params, out var kind, out _);
        if (act is ModelChange.ActBefore or ModelChange.ActAfter || changes && ModelChange.FormOf(kind) != 0)
            StateOf(caster)?.ActionStarted(act, skill.Id, changes, kind);
    }

    public static void CastEnded(ZyrEntity? caster, SkillAniSet? set)
    {
        if (caster.Lives() && States.TryGetValue(caster, out var state))
            state.DecoEnded(ModelChange.ActR(set));
    }

    internal static void BuffDeco(GameData data, ZyrEntity owner, SkillInfo skill, bool started)
    {
        if (!States.TryGetValue(owner, out var state))
            return;
        var act = ModelChange.ActR(data.Effects.AniSetFor(skill.CodeName, skill.GroupCode, null));
        if (started)
            state.BuffStarted(act);
        else
            state.DecoEnded(act);
    }

    /// <summary>Once a frame.</summary>
    internal static void Tick(GameData data)
    {
        if (States.Count == 0)
            return;
        foreach (var (boss, state) in States)
            if (boss.Lives() && state.Tick(out var replays))
                Changing.Add((boss, replays));
        foreach (var (boss, replays) in Changing)
            ChangeForm(data, boss, States[boss], replays);
        Changing.Clear();
        Prune();
    }

    internal static void Clear() => States.Clear();

    static void ChangeForm(GameData data, ZyrEntity boss, ModelChange.BossForm state, bool replays)
    {
        var row = data.GetObject(boss.RefObjId);
        if (ModelChange.FormPath(row, state.Form) is not { } path)
        {
            Log.Warning($"[ZyrMobile] boss form {state.Form} of {row?.CodeName}: no such form");
            return;
        }
        boss.FormModelPath = path;
        ZyrActors.Rebuild(data, boss, "boss form");
        if (!replays || ReplayCast == null || data.Skills?.Get(state.Skill) is not { } skill)
            return;
        isReplaying = true;
        try
        {
            ReplayCast(boss, skill);
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] showing a boss's change again", failure);
        }
        finally
        {
            isReplaying = false;
        }
    }

    static ModelChange.BossForm? StateOf(ZyrEntity boss)
    {
        if (States.TryGetValue(boss, out var state))
            return state;
        if (States.Count >= MostBosses)
            Prune();
        return States.Count >= MostBosses ? null : States[boss] = new();
    }

    static void Prune()
    {
        foreach (var (boss, _) in States)
            if (boss.Gone)
                States.Remove(boss);
    }
}
