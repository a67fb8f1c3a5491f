using ZyrMobile.Formats;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Stage.World;

/// <summary>What keeps the camera from where it wants to be.</summary>
partial class ZyrMapObjects
{
    const int MaxRayHits = 256;
    const uint FieldRayMask = 1u | 1u << ZyrRegionBuilder.SceneryLayer | 1u << ZyrNavObject.BlockerLayer;

    readonly RayHit[] rayHits = new RayHit[MaxRayHits];

    static ZyrMapObjects() => ZyrResources.Loaded += static resource => Effects.CameraRay.MeshFlags.Loaded(resource, ClientFiles.Normalize);

    /// <summary>Whether ground or an object stands on the way from the point looked at to the eye, and where.</summary>
    public bool CameraRay(Vector3 start, Vector3 end, out Vector3 point)
    {
        const float shortest = 0.0001f;

        point = end;
        var length = Vector3.Distance(start, end);
        if (!(length > shortest && float.IsFinite(length)))
            return false;
        var count = Physics.CastAll(new(start, (end - start) / length), length, FieldRayMask, rayHits, backFaces: true);
        var hits = rayHits.AsSpan(0, count);
        var found = false;
        foreach (ref readonly var hit in hits)
            if (found = IsNearBlock(hit.Point, end) && StopsCamera(hit.Collider.Owner) && IsInBox(hit.Collider.Owner, start, end))
            {
                point = hit.Point;
                break;
            }
        hits.Clear();
        return found;
    }

    /// <summary>From high above one looks over roofs and hills: what counts is around the eye.</summary>
    bool IsNearBlock(Vector3 point, Vector3 eye) =>
        Math.Abs(MapObjectView.BlockOf(point.X + OriginX) - MapObjectView.BlockOf(eye.X + OriginX)) <= 1 &&
        Math.Abs(MapObjectView.BlockOf(point.Z + OriginZ) - MapObjectView.BlockOf(eye.Z + OriginZ)) <= 1;

    /// <summary>False for floors, which have their own ground or mesh, and for meshes that are marked as no obstacle.</summary>
    internal static bool StopsCamera(SceneObject met) => met.Get<ZyrNavObject>() == null
        && (met.Parent?.Get<ZyrCameraMesh>() is not { } mesh || Effects.CameraRay.MeshFlags.Of(mesh.Path) != 0);

    /// <summary>A mesh counts only within the box that its file gives it.</summary>
    static bool IsInBox(SceneObject met, Vector3 start, Vector3 end) => met.Parent?.Get<ZyrCameraMesh>() is not { HasBox: true } mesh
        || Effects.CameraRay.SegmentHitsBox(mesh.BoxMin, mesh.BoxMax, mesh.Transform.ToLocal(start), mesh.Transform.ToLocal(end));
}
