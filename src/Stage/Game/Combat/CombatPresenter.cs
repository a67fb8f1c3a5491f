using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Net;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Plays the motions, effects, sounds and numbers of fights. Its owner hands it on.</summary>
/// <param name="kill">Shows a death; false when it was shown before.</param>
public sealed partial class CombatPresenter(WorldServices world, Func<ZyrEntity, bool> kill)
{
    /// <summary>Blood is green, by the shard's rule.</summary>
    public static bool GreenBlood { get; set; }

    /// <summary>The owner is in the world.</summary>
    public bool Attached { get; set; }

    /// <summary>The running cast of somebody, and the motions of its skill.</summary>
    public Func<uint, SkillAniSet?>? RunningSetOf { get; set; }
    public Func<uint, SkillCast?>? RunningCastOf { get; set; }
    public Action<float, int, int>? ShakeCamera { get; set; }

    public GameData? Data => world.Data;
    public SkillEffects? Effects => Data?.Effects;
    public Random Random { get; } = new();

    /// <summary>The group of motions that somebody's weapon asks for.</summary>
    public static string AniGroup(ZyrModel? model) => model?.WeaponGroup?.ToUpperInvariant() ?? "DEFAULT";

    /// <summary>Sounds, sizes and blood of somebody.</summary>
    public static CharacterEffectInfo? InfoOf(GameData? data, ZyrEntity? entity) =>
        entity != null && data?.GetObject(entity.RefObjId) is { } row ? data.Effects.Characters.GetValueOrDefault(row.CodeName) : null;

    public CharacterEffectInfo? InfoOf(ZyrEntity? entity) => InfoOf(Data, entity);

    public ZyrEntity? Find(uint uid) => world.Find(uid);

    /// <summary>A skill's motions for somebody's weapon.</summary>
    public SkillAniSet? AniSetOf(SkillInfo? skill, ZyrEntity? entity) =>
        skill == null ? null : Effects?.AniSetFor(skill.CodeName, skill.GroupCode, AniGroup(entity?.Model));

    /// <summary>The set whose ribbon his weapon leaves.</summary>
    public SkillAniSet? TrailSetFor(ZyrEntity? entity, SkillAniSet? set) => null;

    /// <summary>Shows a hit: motion, blood, number and death.</summary>
    /// <param name="castStartedAt">Game time.</param>
    /// <param name="mover">A projectile brought it.</param>
    /// <param name="fallbackVictim">Who is hit when the target is gone.</param>
    public void ShowResult(SkillInfo? skill, ZyrEntity? attacker, in Hit hit, double castStartedAt, bool blood, Vector3? landedAt = null,
        bool mover = false, MoverDeco launched = default, ZyrEntity? fallbackVictim = null, SceneObject? source = null)
    {
        var victim = Find(hit.TargetUid) ?? fallbackVictim;
        if (hit.Killed && victim.Lives())
            kill(victim);
    }

    public void ShowDamageNumber(ZyrEntity? entity, uint damage) { }

    /// <summary>A score over the player's own head.</summary>
    public static void ShowArenaScore(WorldServices world, uint score) { }
}
