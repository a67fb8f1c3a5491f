namespace ZyrMobile.Stage.World;

/// <summary>Height of its head, and what it rides.</summary>
public sealed partial class ZyrEntity
{
    // The rest of a name's height grows and sinks with the body.
    const float OverHead = NameplateRules.Gap, OverMount = NameplateRules.RidingGap - NameplateRules.Gap;
    const float SmallestHeight = 0.01f, LargestHeight = 100;

    float nameHeight, heightScale = 1;
    // For names of what has no height of its own.
    float tapBoxTop = PlateHeight;
    ZyrEntity? rider;

    /// <summary>Height of the name above the ground; 0 puts it over its tap box.</summary>
    public float NameHeight { set => nameHeight = value; }
    /// <summary>Height of the head, for effects and camera.</summary>
    public float Height552 => nameHeight > OverHead ? (nameHeight - OverHead) * heightScale : 0;

    /// <summary>A berserk body is taller.</summary>
    public float HeightScale => heightScale;

    /// <summary>Its mount; only the rider sets it.</summary>
    public ZyrEntity? RidingOn
    {
        get => field.Lives() ? field : null;
        set
        {
            if (field?.rider == this)
                field.rider = null;
            field = value;
            if (value != null)
            {
                value.rider = this;
                // The saddle takes the motion away, and with it the end that he would wait for.
                LeavePick(stop: true);
                LeaveIdleAction(interrupted: true);
            }
            RefreshBase();
        }
    }

    /// <summary>Whom it carries.</summary>
    public ZyrEntity? Rider => rider.Lives() && rider.RidingOn == this ? rider : null;

    /// <summary>Grows or shrinks over time.</summary>
    /// <param name="factor">For the head alone.</param>
    public void ScaleHeight(float heightScale, float factor, float seconds)
    {
        if (!(heightScale > 0 && float.IsFinite(heightScale)))
            return;
        SetHeightScale(Math.Clamp(heightScale, SmallestHeight, LargestHeight));
        head.Aim(this.heightScale * (factor > 0 && float.IsFinite(factor) ? factor : 1), seconds);
    }

    public void ResetHeightScale()
    {
        SetHeightScale(1);
        head.Set(Sitting || IsDown ? MotionRules.SitHeightFactor : 1, MotionRules.HeightSeconds);
    }

    float ShownNameHeight => nameHeight > 0 ? (nameHeight - OverHead) * head.Value + OverHead : tapBoxTop;

    void SetHeightScale(float scale)
    {
        if (scale == heightScale)
            return;
        heightScale = scale;
        GrowTapBox();
    }

    void PlacePlate()
    {
        if (!Plate.Lives())
            return;
        var place = RidingOn switch
        {
            // A monster's own height counts from the ground below its mount.
            { UniqueId: 0 } mount => Transform.ToLocal(mount.Position + new Vector3(0, ShownNameHeight, 0)),
            { nameHeight: > 0 } mount => Transform.ToLocal(mount.Position + new Vector3(0, mount.ShownNameHeight + OverMount, 0)),
            _ => new(0, ShownNameHeight, 0),
        };
        if (Plate.Transform.LocalPosition != place)
            Plate.Transform.LocalPosition = place;
    }
}
