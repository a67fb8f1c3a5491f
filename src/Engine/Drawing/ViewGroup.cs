using System.Numerics;

namespace ZyrMobile.Engine.Drawing;

/// <summary>
/// Renderers that move with one object. While the box round them is in no camera's view, their places aren't worked out:
/// all that their moving costs is one look at the box. Join with <see cref="Renderer.Group"/>; a renderer that is attached
/// elsewhere leaves by itself.
/// </summary>
public sealed class ViewGroup(SceneObject owner)
{
    readonly List<Renderer> moved = [];

    public SceneObject Owner => owner;

    /// <summary>Round all members in every pose, in the owner's own space.</summary>
    public Bounds Box { get; set; }

    /// <summary>Nobody has seen them since they moved.</summary>
    public bool Sleeps { get; private set; }

    /// <summary>A member's place changed.</summary>
    /// <returns>Whether it is the first one since they were last seen.</returns>
    internal bool Add(Renderer renderer)
    {
        moved.Add(renderer);
        if (Sleeps)
            RenderList.Darken(renderer);
        return moved.Count == 1;
    }

    /// <summary>Brings the members up to date if the box touches a view; else they stay dark.</summary>
    internal bool Look(ReadOnlySpan<Plane> planes)
    {
        if (!owner.Gone && !Touches(planes))
        {
            if (!Sleeps)
                foreach (var renderer in moved)
                    RenderList.Darken(renderer);
            Sleeps = true;
            return false;
        }
        Sleeps = false;
        foreach (var renderer in moved)
            if (renderer.Group != this)
                continue;
            else if (renderer is SkinnedRenderer { Rig: { Gone: false } rig })
                RenderList.TakeSkin(renderer, rig.BaseWorld);
            else
                RenderList.TakePlace(renderer);
        moved.Clear();
        return true;
    }

    bool Touches(ReadOnlySpan<Plane> planes)
    {
        var box = Box.Transform(owner.Transform.World);
        foreach (ref readonly var plane in planes)
            if (Plane.DotCoordinate(plane, box.Center) + Vector3.Dot(Vector3.Abs(plane.Normal), box.Extents) < 0)
                return false;
        return true;
    }
}
