using ZyrMobile.Engine.Drawing;
using ZyrMobile.IO;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

// Where it can be tapped and pointed at.
public sealed partial class ZyrEntity
{
    /// <summary>Tap boxes are on a layer of their own.</summary>
    public const int PickLayer = 29;

    const float LargestGate = 10_000;

    static readonly List<(PickPart, Vec3, Vec3)> FoundParts = [];

    BoxCollider? tapBox;
    // Else it has one of its own.
    bool tapsModel;
    // A player's, before his height grew.
    Bounds? ownTapBox;

    bool HasTapBox => tapBox is { IsEnabled: true };

    /// <summary>Makes its tap box anew from its model.</summary>
    public void AddPickCollider()
    {
        (ownTapBox, tapsModel) = (null, true);
        if (baseScale <= 0 || Kind == SpawnKind.EventObject || MeshBox() is not { } box)
        {
            SetTapBox(default);
            return;
        }
        if (Kind == SpawnKind.Player && Model.Lives())
        {
            var height = Math.Abs(Model.Transform.LocalScale.X) / baseScale;
            ownTapBox = height > HiddenScale ? new Bounds(box.Center / height, box.Extents / height) : box;
            GrowTapBox();
        }
        else
            SetTapBox(box);
    }

    public void SetGatePickBox(float height, float radius)
    {
        (height, radius, tapsModel) = (Checked(height), Checked(radius), false);
        SetTapBox(height == 0 || radius == 0 ? default : new(default, new(radius, height, radius)));

        static float Checked(float size) => size > 0 && float.IsFinite(size) ? Math.Min(size, LargestGate) : 0;
    }

    void GrowTapBox()
    {
        if (ownTapBox is { } box)
            SetTapBox(new(box.Center * HeightScale, box.Extents * HeightScale));
    }

    void SetTapBox(in Bounds box)
    {
        Owner.Layer = PickLayer;
        var isThere = box.Extents is { X: > 0, Y: > 0, Z: > 0 };
        if (isThere)
        {
            tapBox ??= Owner.Add<BoxCollider>();
            (tapBox.Center, tapBox.Size) = (box.Center, box.Extents * 2);
        }
        if (tapBox != null)
            tapBox.IsEnabled = isThere && !Disappearing;
        tapBoxTop = isThere ? box.Max.Y + PlateGap : PlateHeight;
    }

    /// <summary>The box round its own meshes, in its own space.</summary>
    Bounds? MeshBox()
    {
        var toLocal = Space.Inverse(Transform.World);
        Found.Clear();
        FoundParts.Clear();
        Owner.CollectBelow(Found, inactiveToo: true);
        foreach (var renderer in Found)
            if (renderer.Mesh is { } mesh)
            {
                var box = mesh.Bounds.Transform(renderer.Transform.World * toLocal);
                FoundParts.Add((PartOf(renderer), ToVec3(box.Min), ToVec3(box.Max)));
            }
        Found.Clear();
        return PickVolume.TapBox(FoundParts, out var min, out var max) ? Bounds.Between(new(min.X, min.Y, min.Z), new(max.X, max.Y, max.Z)) : null;

        static Vec3 ToVec3(Vector3 point) => new(point.X, point.Y, point.Z);
    }

    PickPart PartOf(Renderer renderer)
    {
        if (renderer.Owner.GetAbove<ZyrEffect>() != null)
            return PickPart.Effect;
        var model = renderer.Owner.GetAbove<ZyrModel>();
        return Model != null && model != null && model != Model && model.Owner.IsBelow(Model.Owner) ? PickPart.HeldModel : PickPart.Model;
    }
}
