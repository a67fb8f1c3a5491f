using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Plays the motions, effects, sounds and numbers of fights. Its owner hands it on.</summary>
/// <param name="kill">Shows a death; false when it was shown before.</param>
public sealed partial class CombatPresenter(WorldServices world, Func<ZyrEntity, bool> kill)
{
    const int MaxDecos = 64;
    const uint VuveDecoId = 0x80000000, RunningSkillFallback = 0xFFFFFFFF;

    // What somebody's blows look like beside his weapon: filled for one question at a time.
    readonly List<SkillInfo> decoSkills = new(8);
    readonly List<SkillAniSet> decos = new(8);
    readonly List<uint> decoIds = new(8);

    /// <summary>Blood is green, by the shard's rule.</summary>
    public static bool GreenBlood { get; set; }

    /// <summary>The owner is in the world: what lands later still shows.</summary>
    public bool Attached { get; set; } = true;

    /// <summary>The running cast of somebody, and the motions of its skill.</summary>
    public Func<uint, SkillAniSet?>? RunningSetOf { get; set; }
    public Func<uint, SkillCast?>? RunningCastOf { get; set; }
    public Action<float, int, int>? ShakeCamera { get; set; }

    public GameData? Data => world.Data;

    public SkillEffects? Effects
    {
        get
        {
            if (Data is not { Effects: { } effects } data)
                return null;
            if (!effects.Indexed && data.Skills != null)
                effects.IndexSkills(data.Skills);
            return effects;
        }
    }

    public Random Random { get; } = new();

    /// <summary>The group of motions that somebody's weapon asks for.</summary>
    public static string AniGroup(ZyrModel? model) => model?.WeaponGroup is not { Length: > 0 } group ? "DEFAULT"
        : group.Equals("blade", StringComparison.OrdinalIgnoreCase) ? "SWORD"
        : group.Equals("tblade", StringComparison.OrdinalIgnoreCase) ? "SPEAR"
        : group.ToUpperInvariant();

    /// <summary>Sounds, sizes and blood of somebody.</summary>
    public static CharacterEffectInfo? InfoOf(GameData? data, ZyrEntity? entity)
    {
        if (entity == null || data?.GetObject(entity.RefObjId) is not { } row)
            return null;
        return MonsterRides.InfoOf(data.Effects, row.CodeName, row.OriginCodeName);
    }

    public CharacterEffectInfo? InfoOf(ZyrEntity? entity) => InfoOf(Data, entity);

    public ZyrEntity? Find(uint uid) => uid == 0 ? null : world.Find(uid);

    /// <summary>A skill's motions for somebody's weapon.</summary>
    public SkillAniSet? AniSetOf(SkillInfo? skill, ZyrEntity? entity) =>
        skill == null ? null : Effects?.AniSetFor(skill.CodeName, skill.GroupCode, AniGroup(entity?.Model));

    /// <summary>The set whose ribbon his weapon leaves.</summary>
    public SkillAniSet? TrailSetFor(ZyrEntity? entity, SkillAniSet? set)
    {
        var worn = DecosOf(entity);
        if (set != null && (worn.Count == 0 || worn[^1] != set))
            worn.Add(set);
        return SkillEffects.PickDeco(worn, SkillEffects.HasTrail);
    }

    /// <summary>What a projectile will show where it hits.</summary>
    public MoverDeco DamageDecoAtLaunch(ZyrEntity? attacker)
    {
        DecosOf(attacker);
        return PickDeco(SkillEffects.HasDamageEffect, firstOfEquals: false) is >= 0 and var picked
            ? new(true, decos[picked].DamageEffect, decoIds[picked])
            : new(true, null, 0);
    }

    /// <summary>The looks that buffs, rage and the running cast lend somebody's blows. The list is used again.</summary>
    public List<SkillAniSet> DecosOf(ZyrEntity? entity)
    {
        decos.Clear();
        decoIds.Clear();
        if (entity == null)
            return decos;
        if (Effects is { } effects && world.Buffs is { } buffs)
        {
            decoSkills.Clear();
            buffs.SkillsOf(entity.UniqueId, decoSkills, MaxDecos, runningOnly: true);
            foreach (var skill in decoSkills)
                Add(effects.AniSetFor(skill.CodeName, skill.GroupCode, null), skill.Id);
        }
        Add(ZyrBerserkFeature.DecoOf(entity), VuveDecoId);
        if (RunningCastOf?.Invoke(entity.UniqueId) is { Set: { } running } cast)
            Add(running, cast.Skill?.Id ?? RunningSkillFallback);
        else
            Add(RunningSetOf?.Invoke(entity.UniqueId), RunningSkillFallback);
        return decos;

        void Add(SkillAniSet? set, uint id)
        {
            if (set == null)
                return;
            decos.Add(set);
            decoIds.Add(id);
        }
    }

    /// <summary>The one of the highest priority among <see cref="DecosOf"/>; −1 for none.</summary>
    int PickDeco(Func<SkillAniSet, bool> test, bool firstOfEquals)
    {
        var best = -1;
        for (var i = 0; i < decos.Count; i++)
            if (decoIds[i] != 0 && test(decos[i])
                && (best < 0 || decos[i].Priority > decos[best].Priority || !firstOfEquals && decos[i].Priority == decos[best].Priority))
                best = i;
        return best;
    }
}
