/*
 * Watches the animators of walking entities and turns their step keys into prints. OnMotion starts
 * a watch when a motion begins, OnKey answers the keys of that animator, and Tick drops outdated
 * watches and adds the two prints of somebody who stops. Both ways end in Step, which checks the
 * ground and hands the toe's position to Prints.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Audio;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Lets those who walk on sand or snow leave prints where their motions say that a foot steps.</summary>
public sealed class ZyrFootprintsFeature : WorldFeature
{
    const int MaxWatched = 512;
    const uint StepKey = 2;
    const byte HalfSeen = 4;
    const string LeftToe = "Bip01 L Toe0", RightToe = "Bip01 R Toe0";

    readonly Dictionary<ZyrAnimator, Watch> watches = [];
    /// <summary>
    /// One delegate for all animators, so that Forget takes off the same handler that OnMotion put
    /// on.
    /// </summary>
    readonly Action<ZyrAnimator, AniKeyHit> onKey;
    GroundSounds ground = null!;

    public ZyrFootprintsFeature() => onKey = OnKey;

    public ZyrFootprints? Prints { get; private set; }

    public override void Tick(float deltaTime)
    {
        Prints?.Hidden = World.Me?.Position.IsDungeon == true;
        foreach (var (animator, watch) in watches)
        {
            var entity = watch.Entity;
            if (entity.Gone || entity.Model?.Animator != animator)
            {
                // Forget removes from watches during the loop, which a .NET Dictionary allows. An
                // entity with a new model is watched again once that model's animator starts a
                // motion.
                Forget(animator);
                continue;
            }
            var moves = entity.IsMoving && !entity.Dead;
            // Who stops puts his feet side by side.
            if (watch.Moves && !moves && Footprints.LeavesBothFeet(entity.Kind == SpawnKind.Player))
            {
                Step(entity, right: false);
                Step(entity, right: true);
            }
            // Kept for the next frame: the prints of both feet come only on the change from moving
            // to standing.
            watch.Moves = moves;
        }
    }

    protected override void Attached()
    {
        ground = new();
        Prints = ZyrFootprints.Create();
        Prints.GroundHeight = static (x, z) => ZyrShadowDetail.TerrainHeight?.Invoke(new(x, 0, z));
        Listen(() => AudioHooks.MotionStarted += OnMotion, () => AudioHooks.MotionStarted -= OnMotion);
    }

    protected override void Detached()
    {
        // The handlers must come off here, or animators that live on would keep calling this
        // feature.
        foreach (var animator in watches.Keys)
            Forget(animator);
        Prints?.Owner.Destroy();
        Prints = null;
    }

    void OnMotion(ZyrAnimator animator, BanAnimation? clip, bool loop)
    {
        // Motions start again and again, but an animator is watched once; a second handler would
        // double its prints. It must also be the one that drives the entity's own model.
        if (clip == null || watches.Count >= MaxWatched || watches.ContainsKey(animator)
            || animator.Owner.GetAbove<ZyrEntity>() is not { } entity || entity.Model?.Animator != animator)
            return;
        watches.Add(animator, new(entity));
        animator.MotionKeyHit += onKey;
    }

    void Forget(ZyrAnimator animator)
    {
        animator.MotionKeyHit -= onKey;
        watches.Remove(animator);
    }

    void OnKey(ZyrAnimator animator, AniKeyHit hit)
    {
        if (hit.Type == StepKey && watches.TryGetValue(animator, out var watch) && watch.Entity is { Gone: false, Dead: false, IsMoving: true } entity
            && entity.Model?.Animator == animator)
            Step(entity, Footprints.IsRight(hit.Word));
    }

    void Step(ZyrEntity entity, bool right)
    {
        // && binds tighter than ||, so the material is looked up only when the body state is not
        // HalfSeen. The ground is judged where the entity stands, though the print goes under the
        // toe.
        if (ZyrBerserkFeature.BodyState(entity) == HalfSeen || ground.MaterialAt(entity.Position, World.Me?.Position.IsDungeon == true) is var material
            && Footprints.TextureOf(material) == null)
            return;
        if (entity.Model?.Skeleton?.PositionOf(right ? RightToe : LeftToe) is { } toe)
            Prints?.Add(material, toe, Footprints.AngleOf(entity.FacingAngle, right), mirror: right);
    }

    sealed class Watch(ZyrEntity entity)
    {
        public ZyrEntity Entity => entity;
        /// <summary>
        /// Starts as false, so somebody first seen standing leaves no prints.
        /// </summary>
        public bool Moves { get; set; }
    }
}
