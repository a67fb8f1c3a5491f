using System.Runtime.InteropServices;
using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.Rendering;

/// <summary>Cloth on something stiff, such as a flag: the whole mesh moves.</summary>
[UpdateOrder(late: FrameOrder.SkinnedCloth)]
public sealed class ZyrCloth : Component
{
    string path = "";
    ClothState? state;
    ClothTemplate? template; // kept: a sweep may drop the shared one while this part shows its own copy
    Mesh? own;
    bool isBroken;

    /// <summary>The player wants cloth to move; without it everything hangs as it was made.</summary>
    public static bool On { get; set; } = true;

    /// <summary>Moves only while a camera sees it.</summary>
    public bool InViewOnly { get; set; }

    /// <summary>The draught that it hangs in; without it the wind blows along what it is fixed to.</summary>
    public DungeonWind? Room { get; set; }

    /// <summary>Frames in which it moved.</summary>
    public int Steps { get; private set; }

    public static void Attach(SceneObject? part, string? meshPath)
    {
        using var probe = ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.Cloth);
        if (part.Lives() && !string.IsNullOrEmpty(meshPath))
            part.Add<ZyrCloth>(cloth => cloth.path = meshPath);
    }

    protected override void LateUpdate()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.Cloth);
        if (isBroken || Owner.Get<MeshRenderer>() is not { } renderer)
            return;
        if (!On)
        {
            if (state != null)
                Show(renderer, template!.Rest);
            state = null;
            return;
        }
        if (state == null)
        {
            template ??= ZyrMeshCache.Cloth(path);
            if (template == null || renderer.Mesh?.VertexCount != template.VertexCount)
            {
                isBroken = true;
                return;
            }
            state = new(template);
        }
        if (InViewOnly && !renderer.IsVisible)
            return;
        if (state.Advance(Clock.DeltaMs, Room?.Vector ?? (Transform.Parent ?? Transform).Forward, 0) == 0)
            return;
        Steps++;
        Show(renderer, state.Position);
    }

    protected override void Destroyed() => own?.Destroy();

    protected override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var other = (ZyrCloth)source;
        (path, InViewOnly, Room) = (other.path, other.InViewOnly, other.Room);
        // The copy waves by itself, starting from the shared mesh.
        if (other.own != null && ZyrMeshCache.Info(path) is { } info)
            Owner.Get<MeshRenderer>()!.Mesh = ZyrMeshCache.Static(info, out _);
    }

    void Show(MeshRenderer renderer, float[] positions)
    {
        if (own == null)
            renderer.Mesh = own = renderer.Mesh!.Copy(renderer.Mesh.Name + " (cloth)");
        var places = MemoryMarshal.Cast<float, Vector3>(positions.AsSpan(0, own.VertexCount * 3));
        own.SetPositions(places);
        own.Bounds = Bounds.Around(places);
    }
}
