using System.Numerics;

namespace ZyrMobile.Engine;

/// <summary>Triangles of any shape; copies share them.</summary>
public sealed class MeshCollider : Collider
{
    CollisionMesh? mesh;

    public CollisionMesh? Mesh
    {
        get => mesh;
        set
        {
            mesh = value;
            PlaceChanged();
        }
    }

    internal override Bounds? Shape => mesh is { TriangleCount: > 0 } ? mesh.Bounds : null;

    internal override bool Meet(Vector3 origin, Vector3 direction, ref float far, bool backFaces) =>
        mesh!.Meet(origin, direction, ref far, backFaces);

    internal override bool Touches(in Bounds box) => mesh!.Touches(box, Transform.World, ToLocal);

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        Mesh = ((MeshCollider)source).mesh;
    }
}
