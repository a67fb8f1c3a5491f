using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Where a cast takes its caster, and whom he looks at.
public sealed partial class SkillCast
{
    const float MaxDashFrameSeconds = 3;

    /// <summary>A way over the ground that ends farther from its goal, squared, leads elsewhere.</summary>
    const float PlacedNear = 100;

    readonly bool keepsFacing;
    readonly SkillEffectRow? waistMover, waistLast;
    bool waistOn;
    float waistHeight;

    Vector3 dashTarget;
    NavState dash;
    float sinceAfterimage;
    // A cast that dashed ends then, wherever it is.
    double? glideEndsAt;

    public bool Dashing { get; private set; }

    /// <summary>It decides where its caster looks.</summary>
    public bool TurnsCasterNow => TurnTarget() != null;

    public static void FacePoint(ZyrEntity? caster, Vector3 point)
    {
        if (caster.Lives())
            caster.Face(point - caster.Position);
    }

    /// <summary>Puts somebody at a point, over the ground where that leads there.</summary>
    public static void PlaceAt(ZyrEntity? caster, Vector3 point)
    {
        if (!caster.Lives())
            return;
        if (ZyrNavigation.Locate(caster.Position, out var nav))
        {
            ZyrNavigation.Step(ref nav, point, caster.IsMe);
            var end = new Vector3(nav.X, nav.Y, nav.Z);
            if (Vector3.DistanceSquared(end, point) <= PlacedNear)
            {
                caster.PlaceAt(end, fromNavigation: true);
                return;
            }
        }
        caster.PlaceAt(point, fromNavigation: false);
    }

    public void StartDash(Vector3 point)
    {
        if (Finished || timeline == null || !caster.Lives())
            return;
        (Dashing, dashTarget, dash, sinceAfterimage) = (true, point, NavState.None, 0);
        glideEndsAt ??= Clock.Time + TeleportAim.GlideTimeoutSeconds;
        FacePoint(caster, point);
    }

    public void PlaceCaster(Vector3 point)
    {
        if (!Finished)
            PlaceAt(caster, point);
    }

    void StepDash(float seconds)
    {
        var step = Math.Clamp(seconds, 0, MaxDashFrameSeconds) * TeleportAim.DashSpeed;
        var goesOn = EntityGlide.Step(caster!, ref dash, dashTarget, step);
        if (TeleportAim.AfterimageDue(ref sinceAfterimage, TeleportAim.AfterimageSpacing, step, goesOn) && !caster!.Dead)
            ZyrAfterimage.Leave(currentRow, caster.Position, caster.Transform.Rotation);
        if (goesOn)
            return;
        Dashing = false;
        if (HasWait && timeline!.Phase >= Wait)
            Abort(dropHits: false);
    }

    ZyrEntity? TurnTarget()
    {
        if (Finished || Stalled || timeline == null || !caster.Lives() || !SkillFacing.TurnsCaster(true, CasterUid, TargetUid, keepsFacing))
            return null;
        return FindObject(TargetUid) is { Gone: false } target && target != caster ? target : null;
    }

    void TurnCaster(float seconds)
    {
        if (TurnTarget() is not { } target)
            return;
        caster!.TurnToward(target.Position, SkillFacing.Step(seconds));
        if (waistOn)
            caster.AimWaist(Set!.Waist, SkillWaist.Angle(waistHeight, target.Position - caster.Position));
    }

    void AimWaist()
    {
        if (Set!.Waist == SkillWaist.None)
            return;
        waistOn = true;
        waistHeight = FindObject(TargetUid) is { Gone: false } target && target != caster ? fx.WaistHeight(waistMover, caster, target) : 0;
    }

    void LetGoWaist()
    {
        if (waistOn && caster.Lives())
            caster.LetGoWaist();
        waistOn = false;
    }
}
