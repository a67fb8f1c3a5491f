using System.Numerics;

namespace ZyrMobile.Engine;

/// <summary>A shape that rays and boxes meet, at the place of its object, on that object's layer.</summary>
public abstract class Collider : Component
{
    bool isTrigger;

    /// <summary>Only marks a place: everything passes through.</summary>
    public bool IsTrigger
    {
        get => isTrigger;
        set
        {
            isTrigger = value;
            PlaceChanged();
        }
    }

    /// <summary>Its number in the tree of all colliders, −1 while nothing can meet it.</summary>
    internal int Leaf { get; set; } = -1;

    /// <summary>Its number among those whose place has to be looked at again, −1 without need.</summary>
    internal int Waiting { get; set; } = -1;

    /// <summary>Its layer when it began to wait.</summary>
    internal int WaitsOn { get; set; }

    /// <summary>From the world into its own space, as it was when last looked at.</summary>
    internal Matrix4x4 ToLocal { get; set; }

    /// <summary>The box round it in its own space; null when there is nothing to meet.</summary>
    internal abstract Bounds? Shape { get; }

    /// <summary>Looks for its nearest point on a ray in its own space; distances are lengths of the direction.</summary>
    internal abstract bool Meet(Vector3 origin, Vector3 direction, ref float far, bool backFaces);

    internal abstract bool Touches(in Bounds box);

    protected override void Enabled()
    {
        Transform.Watch(this);
        Physics.Look(this);
    }

    protected override void Disabled()
    {
        Transform.Unwatch(this);
        Physics.Remove(this);
    }

    protected internal override void PlaceChanged()
    {
        if (Runs)
            Physics.Look(this);
    }

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        IsTrigger = ((Collider)source).isTrigger;
    }
}
