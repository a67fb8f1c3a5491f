using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Where effects appear, and their sounds. What an effect row made is added to the lists called "made".</summary>
public sealed partial class CombatPresenter
{
    /// <summary>A bone of somebody's model.</summary>
    public static SceneObject? Bone(ZyrEntity? entity, string? name) => name == null ? null : entity?.Model?.Skeleton?.Bones.GetValueOrDefault(name);

    /// <summary>Where arrows leave.</summary>
    public static SceneObject ArrowBone(ZyrModel model) => model.Owner;

    public void PlayOnCaster(SkillEffectRow? row, SkillAniSet? set, ZyrEntity? caster, List<SkillCast.Tagged>? made, bool castList) { }
    public void PlayOnTarget(SkillEffectRow? row, ZyrEntity? target, ZyrEntity? caster, List<SkillCast.Tagged>? made) { }

    /// <summary>Where the blow comes from.</summary>
    public void PlayOnSource(SkillEffectRow? row, ZyrEntity? victim, ZyrEntity? caster, List<SkillCast.Tagged>? made) { }

    /// <summary>Where the blow lands.</summary>
    public void PlayDamagePos(SkillEffectRow? row, ZyrEntity? target, ZyrEntity? caster, uint shotMotion, int hitIndex, List<SkillCast.Tagged>? made) { }

    /// <summary>One effect that follows somebody.</summary>
    public static ZyrEffect? PlayFollow(GameData data, SkillEffectRow row, ZyrEntity entity, bool loop = false, bool targetColumn = false) => null;

    /// <summary>One effect that stays where he is now.</summary>
    public static ZyrEffect? PlayAtTargetPoint(GameData data, SkillEffectRow row, ZyrEntity entity) => null;

    /// <summary>A model in place of an effect.</summary>
    public static ZyrModel? PlayFollowModel(GameData data, SkillEffectRow row, ZyrEntity entity) => null;
    public static ZyrModel? PlayMoverModel(ZyrEntity? entity, SkillEffectRow row) => null;

    /// <summary>Size of the effects on somebody.</summary>
    public static float EffectScale1100(ZyrEntity? entity) => 1;
    public static void SetEffectScale1100(ZyrEntity? entity, float scale) { }
    public static void ForgetEffectScales() { }

    /// <summary>What a projectile will show where it hits.</summary>
    public MoverDeco DamageDecoAtLaunch(ZyrEntity? attacker) => default;

    public float WaistHeight(SkillEffectRow? row, ZyrEntity? caster, ZyrEntity? target) => 0;

    /// <summary>Plays an effect by its name, such as that of a new level.</summary>
    /// <param name="loops">Gets those that last.</param>
    public bool PlaySystem(string? name, ZyrEntity? entity, List<ZyrEffect>? loops = null, float loopSeconds = 0) => false;

    /// <summary>Sounds may wait until <see cref="TickSounds"/> has counted their delay.</summary>
    public static void RowSound(string? sound, Vector3 at) { }
    public static void RowSounds(SkillEffectRow row, Vector3 at) { }
    public static void TickSounds(float seconds) { }
    public static void ClearSounds() { }
}
