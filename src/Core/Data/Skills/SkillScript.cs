namespace ZyrMobile.Data;

/// <summary>What a skill shows at one moment of a phase.</summary>
public sealed class SkillEventList
{
    public List<SkillEffectRow> Rows { get; } = [];
    public bool Damage { get; private set; }
    /// <summary>Something flies to the target and brings the damage with it.</summary>
    public bool CarriesDamage { get; private set; }

    internal void Add(SkillEffectRow row)
    {
        Rows.Add(row);
        Damage |= row.DamageEvent;
        CarriesDamage |= row.Flies;
    }
}

/// <summary>A skill's effects by phase and moment: what a cast plays.</summary>
public sealed class SkillScript
{
    public const int MaxEvents = 32;

    const int CastPhases = 3;

    public static readonly SkillScript Empty = new();

    SkillScript()
    {
    }

    /// <summary>By phase, then by moment; null where a moment shows nothing.</summary>
    public SkillEventList?[][] Phases { get; } = [[], [], []];
    /// <summary>What buffs and decorations show once, and as long as they last.</summary>
    public List<SkillEffectRow> ActStart { get; } = [];
    public List<SkillEffectRow> ActLoop { get; } = [];
    /// <summary>Moments that deal damage.</summary>
    public int DamageEvents { get; private set; }
    public int HitSlots { get; private set; }

    public static SkillScript Build(IReadOnlyList<SkillEffectRow>? rows)
    {
        if (rows is null or [])
            return Empty;
        var script = new SkillScript { HitSlots = Math.Min(SkillEffects.DamageRowCount(rows), byte.MaxValue) };
        foreach (var row in rows)
            script.Add(row);
        script.DamageEvents = script.Phases.Sum(static moments => moments.Count(static moment => moment is { Damage: true }));
        return script;
    }

    void Add(SkillEffectRow row)
    {
        if (row.Phase == SkillAniType.ActL)
            ActLoop.Add(row);
        else if (row.Phase == SkillAniType.ActS)
            ActStart.Add(row);
        else if (row.Phase is >= 0 and < CastPhases && row.HitIndex is >= 0 and < MaxEvents)
        {
            ref var moments = ref Phases[row.Phase];
            if (moments.Length <= row.HitIndex)
                Array.Resize(ref moments, row.HitIndex + 1);
            (moments[row.HitIndex] ??= new()).Add(row);
        }
    }
}
