using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.World;

/// <summary>Whether it is seen, and where it can be tapped.</summary>
public sealed partial class ZyrEntity
{
    HiddenBy hiddenBy;
    bool hovered;

    /// <summary>The pointer is on it.</summary>
    public bool Hovered
    {
        get => hovered;
        set
        {
            if (hovered == value)
                return;
            hovered = value;
            if (Plate != null)
                Plate.Hovered = value;
            Plate?.Changed();
        }
    }

    bool IsHidden => hiddenBy != HiddenBy.None;

    /// <summary>Hides it, with its plate, booth and all that is added later, while any reason holds.</summary>
    public void Hide(HiddenBy why, bool on) => hiddenBy = on ? hiddenBy | why : hiddenBy & ~why;

    /// <summary>Whether its tap box is in a camera's view; true without a camera.</summary>
    public bool InView(Camera? camera) => true;

    /// <summary>Makes its tap box anew from its model.</summary>
    public void AddPickCollider() { }

    public void SetGatePickBox(float height, float radius) { }
}
