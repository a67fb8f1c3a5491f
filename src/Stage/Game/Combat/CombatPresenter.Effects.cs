/*
 * Turns rows of skill effects into things seen in the world: it finds a place, a scale and a turn
 * on an entity, then starts an effect or hangs a model there. PlaceOf gives a Spot, which PlayAt
 * and HeldModel tie to its parent; TargetPoint gives a bare point, where PlayFree leaves an effect
 * standing. The methods that take a list called "made" add to it what they begin, while the static
 * ones hand the result back. Scales set by SetEffectScale1100 lie in a static table shared by all
 * presenters, and MadeScale reads them when an effect starts.
 */
using System.Runtime.CompilerServices;
using ZyrMobile.Effects;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Where effects and models of skills appear. What a row made is added to the lists called "made".
public sealed partial class CombatPresenter
{
    /// <summary>
    /// Caps the copies that one row may start: a CreateCount of 50 gives 8, and 0 still gives one.
    /// </summary>
    const int MostCopies = 8;
    /// <summary>
    /// The delay is in milliseconds and becomes seconds only where it is used; the fade belongs to
    /// the tail of a held arrow.
    /// </summary>
    const float LongestDelayMs = 10_000, HeldFadeSeconds = 3;
    const string ArrowBoneName = "Bone01";

    // Entries go with their entity; those of an older generation don't count.
    static readonly ConditionalWeakTable<ZyrEntity, Scale1100> Scales = new();
    /// <summary>
    /// Stamped into each entry when it is set. Raising it makes the older entries invalid at once,
    /// without a walk through the table.
    /// </summary>
    static int scaleGeneration;

    /// <summary>A bone of somebody's model.</summary>
    public static SceneObject? Bone(ZyrEntity? entity, string? name) => ZyrProjectile.Bone(entity, name);

    /// <summary>Where arrows leave.</summary>
    public static SceneObject ArrowBone(ZyrModel model) =>
        model.Skeleton?.Bones.GetValueOrDefault(ArrowBoneName) is { Gone: false } bone ? bone : model.Owner;

    /// <param name="castList">It belongs to a cast, with its sounds.</param>
    public void PlayOnCaster(SkillEffectRow? row, SkillAniSet? set, ZyrEntity? caster, List<SkillCast.Tagged>? made, bool castList)
    {
        // A dead or missing caster gets neither picture nor sound.
        if (row == null || !caster.Lives())
            return;
        var allowed = ZyrBrenxLooks.DecoEffectAllowed(caster);
        // A cast's row that has just an effect is dropped with its sounds when the looks forbid
        // it. A row with a model goes on, so its sounds still play although nothing is shown.
        if (castList && !allowed && row is { Effect: not null, Model: null })
            return;
        ZyrEffect? effect = null;
        if (allowed && (row.Effect ?? row.Model) != null)
        {
            // When the bone is missing the whole row ends here, so its sounds stay silent too.
            if (!PlaceOf(Data, caster, row, targetColumn: false, out var spot))
                return;
            var scale = RowScale(row, caster, null);
            if (row.Model != null)
                HoldModel(row, set, caster, spot, scale, made);
            else
            {
                // Stop leaves the effect where the spot is now. Other kinds follow the parent, and
                // of these just Loop repeats.
                effect = row.ActType == SkillAttach.Stop ? PlayFree(row.Effect!, spot.Point, scale, spot.Turn) : PlayAt(row.Effect!, spot, scale, row.ActType == SkillAttach.Loop);
                if (effect != null && row.FadeInMs > 0)
                    effect.FadeIn(row.FadeInMs / 1000f);
                Note(made, row, effect);
            }
        }
        // The effect is null here for a model or a hidden row; PlaySounds then queues the first
        // and last sound together instead of waiting for an end.
        if (castList)
            PlaySounds(row, caster.Position, effect);
    }

    /// <summary>
    /// A following row makes one effect tied to the target. Other rows make up to MostCopies
    /// effects at one fixed point, which don't move with him.
    /// </summary>
    public void PlayOnTarget(SkillEffectRow? row, ZyrEntity? target, ZyrEntity? caster, List<SkillCast.Tagged>? made)
    {
        if (row?.Effect == null || !target.Lives())
            return;
        if (row.ActType == SkillAttach.TargetFollow)
        {
            if (!ZyrBrenxLooks.DecoEffectAllowed(caster) || !PlaceOf(Data, target, row, targetColumn: true, out var spot))
                return;
            // The place comes from the target but the size from the caster; without a caster the
            // scale is 1.
            var follower = PlayAt(row.Effect, spot, MadeScale(Data, row, caster), loop: false);
            Note(made, row, follower);
            PlaySounds(row, target.Position, follower);
            return;
        }
        var at = TargetPoint(Data, row, target);
        // Copies face the way the caster faces. If he is gone by now, the target's own heading
        // stands in, so the blow still shows.
        var heading = (caster.Lives() ? caster : target).Transform.Rotation;
        ZyrEffect? first = null;
        for (var i = 0; i < Math.Clamp(row.CreateCount, 1, MostCopies); i++)
        {
            // The first failure ends the loop; copies that have already begun go on and are
            // already noted.
            if (PlayFree(row.Effect, at, 1, heading) is not { } effect)
                break;
            // Milliseconds become seconds after the clamp: 2500 gives 2.5, and 60000 gives 10.
            // Each copy gets the same delay.
            effect.StartDelay = Math.Clamp(row.DelayMs, 0, LongestDelayMs) / 1000;
            Note(made, row, effect);
            // The row's sounds hang on the first copy alone, so several copies don't repeat them.
            first ??= effect;
        }
        PlaySounds(row, at, first);
    }

    /// <summary>The mark of a blow, where it lands.</summary>
    public ZyrEffect? PlayDamagePos(SkillEffectRow? row, ZyrEntity? target, ZyrEntity? caster, uint shotMotion, int hitIndex, List<SkillCast.Tagged>? made)
    {
        const float turnsOver = 360;

        if (row == null || !target.Lives() || !caster.Lives() || (row.Script & SkillScriptFlags.Rut) == 0)
            return null;
        var (angle, file) = (row.RutDeg, row.Effect);
        // A negative angle asks for one worked out from the caster's weapon, the motion and the
        // number of the hit. A piercing blow also replaces the row's file, so the test for a
        // missing file has to come after this.
        if (angle < 0)
        {
            angle = SkillSlash.AngleDeg(SkillSlash.WeaponT4(caster.Model?.WeaponGroup), shotMotion, hitIndex, out var pierce);
            if (pierce)
                file = SkillSlash.PierceFile;
        }
        if (file == null || !ZyrBrenxLooks.DecoEffectAllowed(caster))
            return null;
        // Angles from 360 up stand for a turn about another axis: 400 gives Turn(40, 0, 0), while
        // 45 gives Turn(0, 0, 45).
        var turn = angle >= turnsOver ? Space.Turn(angle - turnsOver, 0, 0) : Space.Turn(0, 0, angle);
        // The slash's turn is on the right of the product, so it is applied first and then carried
        // round by the caster's heading. Swapped, the slash would tilt about the world's axes.
        var effect = PlayFree(file, DamagePoint(target, caster.Position), MadeScale(Data, row, caster), caster.Transform.Rotation * turn);
        Note(made, row, effect);
        return effect;
    }

    /// <summary>One effect that follows somebody.</summary>
    public static ZyrEffect? PlayFollow(GameData data, SkillEffectRow row, ZyrEntity entity, bool loop = false, bool targetColumn = false) =>
        row.Effect != null && entity.Lives() && PlaceOf(data, entity, row, targetColumn, out var spot)
            ? PlayAt(row.Effect, spot, MadeScale(data, row, entity), loop)
            : null;

    /// <summary>One effect that stays where he is now.</summary>
    /// <param name="quiet">Without its sounds.</param>
    public static ZyrEffect? PlayAtTargetPoint(GameData data, SkillEffectRow row, ZyrEntity entity, bool quiet = false)
    {
        if (row.Effect == null || !entity.Lives())
            return null;
        // The point is taken once from the target column, so later steps of the entity don't move
        // the effect. The scale is a plain 1, without the factors of MadeScale.
        var at = TargetPoint(data, row, entity);
        var effect = PlayFree(row.Effect, at, 1, entity.Transform.Rotation);
        if (!quiet)
            PlaySounds(row, at, effect);
        return effect;
    }

    /// <summary>A model in place of an effect.</summary>
    public static ZyrModel? PlayFollowModel(GameData data, SkillEffectRow row, ZyrEntity entity) =>
        row.Model != null && entity.Lives() && PlaceOf(data, entity, row, targetColumn: false, out var spot)
            ? Standing(HeldModel(row.Model, spot.Parent, spot.Point, 1, RowRotation(row), entity.Transform.Rotation))
            : null;

    /// <summary>
    /// Has no parent, so the model stands free in the world at the entity's position and heading,
    /// and the row's own rotation isn't used.
    /// </summary>
    public static ZyrModel? PlayMoverModel(ZyrEntity? entity, SkillEffectRow row) =>
        row.Model != null && entity.Lives() ? Standing(HeldModel(row.Model, null, entity.Position, 1, Quaternion.Identity, entity.Transform.Rotation)) : null;

    /// <summary>Size of the effects on somebody; 0 while nothing has set it.</summary>
    public static float EffectScale1100(ZyrEntity? entity) =>
        entity != null && Scales.TryGetValue(entity, out var known) && known.Generation == scaleGeneration ? known.Factor : 0;

    public static void SetEffectScale1100(ZyrEntity? entity, float scale)
    {
        // A scale that is infinite or not a number is ignored, and the value set before stays in
        // force.
        if (entity != null && float.IsFinite(scale))
            Scales.AddOrUpdate(entity, new(scale, scaleGeneration));
    }

    /// <summary>
    /// Until a scale is set again, EffectScale1100 gives 0 for everybody.
    /// </summary>
    public static void ForgetEffectScales() => scaleGeneration++;

    /// <summary>How much higher the target is than what the caster throws from.</summary>
    public float WaistHeight(SkillEffectRow? row, ZyrEntity? caster, ZyrEntity? target)
    {
        if (row == null || caster == null || target == null)
            return 0;
        // Just the start bone is needed here; TargetPoint parses the same row again for the
        // target's side.
        EffectBones.ParseRow(row.StartBone, row.TargetBone, out var bone, out _, out _, out _);
        var to = TargetPoint(Data, row, target).Y;
        var from = ZyrProjectile.PointOn(caster, bone, row.StartOffset, ZyrProjectile.StartScale(caster, InfoOf(caster)), target: false).Y;
        // For a rider the plain difference in world height counts. Otherwise each height is
        // measured from its owner's position, so sloping ground drops out: a hand at 12 over
        // ground 0 and a point at 20 over ground 5 give 15 - 12 = 3, not 8.
        return target.RidingOn != null ? to - from : to - target.Position.Y - (from - caster.Position.Y);
    }

    /// <summary>
    /// Uses the row's target column and gives a point in the world without a parent, which is why
    /// it suits effects that stay.
    /// </summary>
    static Vector3 TargetPoint(GameData? data, SkillEffectRow row, ZyrEntity target)
    {
        EffectBones.ParseRow(row.StartBone, row.TargetBone, out _, out _, out var bone, out _);
        return ZyrProjectile.PointOn(target, bone, row.TargetOffset, ZyrProjectile.TargetScale(target, InfoOf(data, target)), target: true);
    }

    /// <summary>Where a row begins on somebody; false when he lacks the bone that it hangs from.</summary>
    static bool PlaceOf(GameData? data, ZyrEntity entity, SkillEffectRow row, bool targetColumn, out Spot spot)
    {
        // Both columns are parsed, and targetColumn then picks the bone, flags and offset together
        // so that they can't be mixed.
        EffectBones.ParseRow(row.StartBone, row.TargetBone, out var startBone, out var startFlags, out var targetBone, out var targetFlags);
        var (name, flags, offset) = targetColumn ? (targetBone, targetFlags, row.TargetOffset) : (startBone, startFlags, row.StartOffset);
        var bone = Bone(entity, name);
        // The offset is in the bone's own space here, so ToWorld brings in the bone's turn and
        // scale. This is the one case that fails without a bone; below, a missing bone falls back
        // to the body.
        if ((flags & EffectBones.OnBone) != 0)
        {
            spot = new(bone, bone?.Transform.ToWorld(offset) ?? default, Quaternion.Identity, KeepsTurn: true);
            return bone != null;
        }
        // When the rider lacks the named bone his mount is asked. The entity changes with it, even
        // if the mount lacks the bone too, so scale, heading and height below are the mount's.
        if (bone == null && name != null && entity.RidingOn is { } mount)
            (bone, entity) = (Bone(mount, name), mount);
        var scale = BaseScale(entity);
        // What lies on the ground stays there when he mounts.
        var parent = bone ?? ((flags & EffectBones.AtHeight) != 0 || ((Vector3)offset).Y > 0 ? entity.Owner : entity.Feet);
        // The offset turns with the entity's heading and not with the bone, so a swinging hand
        // doesn't swing the offset round.
        var point = parent.Transform.Position + Vector3.Transform((Vector3)offset * scale, entity.Transform.Rotation);
        if ((flags & EffectBones.AtHeight) != 0)
            point.Y += EffectBones.HeightOf(InfoOf(data, entity)?.Size ?? float.NaN, scale);
        // On a bone the row's turn is kept in the world, so the bone's motion doesn't spin the
        // effect. With TurnsWithBase, or without a bone, the parent's rotation is put in and the
        // effect turns along with it.
        var keepsTurn = bone != null && (flags & EffectBones.TurnsWithBase) == 0;
        spot = new(parent, point, keepsTurn ? RowRotation(row) : parent.Transform.Rotation * RowRotation(row), keepsTurn);
        return true;
    }

    /// <summary>
    /// RotateMode picks the axis, and mode 0 also flips the sign: 90 degrees gives Turn(0, -90, 0).
    /// Modes other than 0 and 1 share the third axis.
    /// </summary>
    static Quaternion RowRotation(SkillEffectRow row) => row.RotateDeg == 0 ? Quaternion.Identity : row.RotateMode switch
    {
        0 => Space.Turn(0, -row.RotateDeg, 0),
        1 => Space.Turn(row.RotateDeg, 0, 0),
        _ => Space.Turn(0, 0, row.RotateDeg),
    };

    /// <summary>
    /// A scale from the berserk feature goes before the model's own, which counts when that feature
    /// gives null.
    /// </summary>
    static float BaseScale(ZyrEntity? entity) => ZyrBerserkFeature.BaseScale(entity) ?? ZyrProjectile.ModelScale(entity);

    /// <summary>
    /// Multiplies the body's scale by the row's: 1.5 and 2 give 3. In Monster mode a given target
    /// supplies the body instead of the caster.
    /// </summary>
    static float RowScale(SkillEffectRow row, ZyrEntity? caster, ZyrEntity? target) =>
        BaseScale(row.ScaleMode == SkillScaleMode.Monster && target != null ? target : caster) * row.EffectScale;

    /// <summary>
    /// Without an entity nothing can be measured, so the scale is 1. An unknown size goes on as
    /// NaN, and a scale that was never set as 0.
    /// </summary>
    static float MadeScale(GameData? data, SkillEffectRow row, ZyrEntity? entity) => entity == null ? 1
        : SkillScaleMode.Scale(row.ScaleMode, BaseScale(entity), InfoOf(data, entity)?.Size ?? float.NaN, EffectScale1100(entity));

    /// <summary>An effect that goes along.</summary>
    static ZyrEffect? PlayAt(string file, in Spot spot, float scale, bool loop)
    {
        // Needs a spot that PlaceOf filled and returned true for; a failed one can have a null
        // parent.
        var parent = spot.Parent!.Transform;
        // The effect inherits its parent's scale, so that is divided out first: a wanted 1 under a
        // parent of 2 is passed as 0.5 and shows as 1.
        if (ZyrEffect.Play(file, spot.Parent, parent.ToLocal(spot.Point), scale / LossyScale(parent), loop, loop) is not { } effect)
            return null;
        // WorldTurn holds against the parent's later turns, whereas a rotation set once is carried
        // along by them.
        if (spot.KeepsTurn)
            effect.WorldTurn = spot.Turn;
        else
            effect.Transform.Rotation = spot.Turn;
        return effect;
    }

    /// <summary>An effect that stays where it begins.</summary>
    static ZyrEffect? PlayFree(string file, Vector3 at, float scale, Quaternion turn)
    {
        var effect = ZyrEffect.Play(file, null, at, scale, loop: false, loopFromRoot: false);
        if (effect != null)
            effect.Transform.Rotation = turn;
        return effect;
    }

    static void HoldModel(SkillEffectRow row, SkillAniSet? set, ZyrEntity caster, in Spot spot, float scale, List<SkillCast.Tagged>? made)
    {
        // Without a parent the model is left where the spot is now; otherwise it moves with the
        // bone or body.
        var parent = row.ActType == SkillAttach.Stop ? null : spot.Parent;
        if (HeldModel(row.Model!, parent, spot.Point, scale, RowRotation(row), caster.Transform.Rotation) is not { } model)
            return;
        if ((row.Script & SkillScriptFlags.Arrow) != 0 && set != null)
            ArrowRiders(model, set);
        // A model is tagged by its scene object with the effect left null, the reverse of what
        // Note does.
        made?.Add(new(row.Id, null, model.Owner));
    }

    /// <summary>The effects of an arrow on the string.</summary>
    static void ArrowRiders(ZyrModel model, SkillAniSet set)
    {
        var bone = ArrowBone(model);
        // Both riders loop on the arrow's bone and aren't added to the list of things made. The
        // tail fades in over HeldFadeSeconds; the force shows fully from the start.
        if (set.ArrowTail != null)
            ZyrEffect.Play(set.ArrowTail, bone, default, 1, loop: true, loopFromRoot: true)?.FadeIn(HeldFadeSeconds, releaseAtEnd: true);
        if (set.ArrowForce != null)
            ZyrEffect.Play(set.ArrowForce, bone, default, 1, loop: true, loopFromRoot: true);
    }

    /// <summary>
    /// Gives null when the build or the attaching throws, so callers go on without the model.
    /// </summary>
    static ZyrModel? HeldModel(string path, SceneObject? parent, Vector3 point, float scale, Quaternion turn, Quaternion heading)
    {
        try
        {
            var model = ZyrActors.BuildShared(path);
            model.Owner.Attach(parent);
            // A free model takes the point and heading as they are in the world. An attached one
            // needs its parent's local space, and the heading is left out because the parent
            // already brings its own turn.
            if (parent == null)
                model.Transform.SetLocal(point, heading * turn, new(scale));
            else
                model.Transform.SetLocal(parent.Transform.ToLocal(point), turn, new(scale / LossyScale(parent.Transform)));
            // The entity that carries the parent hears of the new model after it has been placed.
            parent?.GetAbove<ZyrEntity>()?.OnDressed();
            return model;
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] row model {path}: {failure.Message}");
            return null;
        }
    }

    static ZyrModel? Standing(ZyrModel? model)
    {
        model?.Play(ZyrAnimationType.Stand, ZyrModel.DefaultGroup, loop: true);
        return model;
    }

    /// <summary>
    /// Reads the X axis alone, so it holds for parents that are scaled evenly.
    /// </summary>
    static float LossyScale(Transform transform) => ZyrProjectile.Scale(transform.WorldScale.X);

    /// <summary>
    /// Takes a failed effect or a missing list without complaint, so callers needn't check either.
    /// </summary>
    static void Note(List<SkillCast.Tagged>? made, SkillEffectRow row, ZyrEffect? effect)
    {
        if (effect != null)
            made?.Add(new(row.Id, effect, null));
    }

    /// <param name="KeepsTurn">The effect keeps its turn in the world while it follows.</param>
    readonly record struct Spot(SceneObject? Parent, Vector3 Point, Quaternion Turn, bool KeepsTurn);

    /// <summary>
    /// The factor counts only while its generation equals scaleGeneration.
    /// </summary>
    sealed record Scale1100(float Factor, int Generation);
}
