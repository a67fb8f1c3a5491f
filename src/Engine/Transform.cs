using System.Numerics;

namespace ZyrMobile.Engine;

/// <summary>
/// Place of a scene object below its parent. World values are worked out when read and kept until
/// something above changes; an unchanged tree costs nothing.
/// </summary>
public class Transform
{
    Vector3 position;
    Quaternion rotation = Quaternion.Identity;
    Vector3 scale = Vector3.One;
    Matrix4x4 world = Matrix4x4.Identity;
    bool stale = true;
    Component? watchers;

    protected internal Transform(SceneObject owner) => Owner = owner;

    public SceneObject Owner { get; }

    /// <summary>Counts up whenever the world matrix may have changed.</summary>
    public int Version { get; private set; }

    public Transform? Parent => Owner.Parent?.Transform;

    public virtual Vector3 LocalPosition
    {
        get => position;
        set
        {
            if (position == value)
                return;
            position = value;
            Moved();
        }
    }

    public Quaternion LocalRotation
    {
        get => rotation;
        set
        {
            if (rotation == value)
                return;
            rotation = value;
            Moved();
        }
    }

    public Vector3 LocalScale
    {
        get => scale;
        set
        {
            if (scale == value)
                return;
            scale = value;
            Moved();
        }
    }

    /// <summary>Sets all three at once, marking the tree below only once.</summary>
    public void SetLocal(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        if (this.position == position && this.rotation == rotation && this.scale == scale)
            return;
        (this.position, this.rotation, this.scale) = (position, rotation, scale);
        Moved();
    }

    /// <summary>Row vectors: a point times this is its place in the world.</summary>
    public ref readonly Matrix4x4 World
    {
        get
        {
            if (stale)
            {
                var local = LocalMatrix();
                world = Parent is { } parent ? local * parent.World : local;
                stale = false;
            }
            return ref world;
        }
    }

    public Vector3 Position
    {
        // Whoever walks is asked for it between his steps: on the land itself that needs no matrix.
        get => stale && Parent is not { World.IsIdentity: false } ? LocalPosition : World.Translation;
        set => LocalPosition = Parent is { } parent && !parent.World.IsIdentity ? Vector3.Transform(value, Space.Inverse(parent.World)) : value;
    }

    public Quaternion Rotation
    {
        get => Parent is { } parent ? Quaternion.Normalize(parent.Rotation * rotation) : rotation;
        set => LocalRotation = Parent is { } parent ? Quaternion.Normalize(Quaternion.Inverse(parent.Rotation) * value) : value;
    }

    /// <summary>The world scale along the object's own axes; exact without uneven scales above a turn.</summary>
    public Vector3 WorldScale => Parent is { } parent ? parent.WorldScale * scale : scale;

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);
    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    public Vector3 ToWorld(Vector3 point) => Vector3.Transform(point, World);
    public Vector3 ToLocal(Vector3 point) => Vector3.Transform(point, Space.Inverse(World));

    /// <summary>A place of the same kind and values for a copy of the owner.</summary>
    protected internal virtual Transform CopyTo(SceneObject copy) =>
        new(copy) { position = position, rotation = rotation, scale = scale };

    /// <summary>Children came, went or changed their order.</summary>
    protected internal virtual void ChildrenChanged() { }

    /// <summary>The owner was switched on or off, itself or by a parent.</summary>
    protected internal virtual void ActiveChanged() { }

    protected virtual Matrix4x4 LocalMatrix() => Space.Place(position, rotation, scale);

    /// <summary>Marks this place and all below as changed.</summary>
    protected internal virtual void Moved()
    {
        Version++;
        if (stale)
            return; // Everything below was marked already.
        stale = true;
        TellWatchers();
        foreach (var child in Owner.ChildSpan)
            child.Transform.Moved();
    }

    /// <summary>Tells a component of the same object whenever the world matrix may have changed since it was last read.</summary>
    internal void Watch(Component component)
    {
        component.NextWatcher = watchers;
        watchers = component;
    }

    internal void Unwatch(Component component)
    {
        if (watchers == component)
            watchers = component.NextWatcher;
        for (var at = watchers; at != null; at = at.NextWatcher)
            if (at.NextWatcher == component)
                at.NextWatcher = component.NextWatcher;
        component.NextWatcher = null;
    }

    internal void TellWatchers()
    {
        for (var at = watchers; at != null; at = at.NextWatcher)
            at.PlaceChanged();
    }
}
