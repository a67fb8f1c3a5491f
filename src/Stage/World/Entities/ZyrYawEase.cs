using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>Lets the drawn body of whom the player controls turn softly.</summary>
public sealed class ZyrYawEase : Component, IEntityPart
{
    readonly YawEase ease = new();
    ZyrModel? model;

    /// <summary>Degrees by which the body lags.</summary>
    public float Behind => ease.Behind;

    /// <summary>The stick turns him now.</summary>
    public bool Easing
    {
        get => ease.Easing;
        set => ease.Easing = value;
    }

    EntityStep IEntityPart.Step => EntityStep.Turn;

    /// <summary>Draws him straight from now on.</summary>
    public void Release()
    {
        if (Owner.Get<ZyrEntity>() is not { } entity)
            return;
        ease.Reset(YawOf(entity));
        Draw(entity);
    }

    void IEntityPart.Tick(ZyrEntity entity, float seconds)
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.YawEase);
        if (model != entity.Model)
        {
            model = entity.Model;
            ease.Restart();
        }
        if (ease.Tick(YawOf(entity), seconds))
            Draw(entity);
    }

    protected override void Made()
    {
        if (Owner.Get<ZyrEntity>() is not { } entity)
            return;
        ease.Reset(YawOf(entity));
        entity.Join(this);
    }

    protected override void Destroyed() => Owner.Get<ZyrEntity>()?.Leave(this);

    void Draw(ZyrEntity entity)
    {
        // Who leans is drawn with both turns at once.
        if (Owner.Get<ZyrGroundLean>() is not { DrawsTurns: true })
            ZyrLeanFrame.SetRotation(entity, Space.Turn(0, Behind, 0));
    }

    // Of the object itself, which looks backwards.
    static float YawOf(ZyrEntity entity) => -float.RadiansToDegrees(entity.FacingAngle);
}
