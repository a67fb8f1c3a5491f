using ZyrMobile.Engine;

namespace ZyrMobile.Stage.World;

/// <summary>Height of its head, and what it rides.</summary>
public sealed partial class ZyrEntity
{
    float nameHeight;
    ZyrEntity? rider;

    /// <summary>Height of the head above the ground; 0 puts the name over its tap box.</summary>
    public float NameHeight { set => nameHeight = value; }
    /// <summary>Height of the head, for effects and camera.</summary>
    public float Height552 => nameHeight;

    /// <summary>A berserk body is taller.</summary>
    public float HeightScale
    {
        get;
        private set
        {
            field = value;
            GrowTapBox();
        }
    } = 1;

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
                value.rider = this;
            RefreshBase();
        }
    }

    /// <summary>Whom it carries.</summary>
    public ZyrEntity? Rider => rider.Lives() && rider.RidingOn == this ? rider : null;

    /// <summary>Grows or shrinks over time.</summary>
    public void ScaleHeight(float heightScale, float factor, float seconds) => HeightScale = heightScale;

    public void ResetHeightScale() => HeightScale = 1;
}
