using System.Runtime.InteropServices;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.World;

/// <summary>The walkable part of an object, next to the collider by which it is found. Copies share floor and mesh.</summary>
public sealed partial class ZyrNavObject : Component
{
    static readonly List<ZyrNavObject> All = [];

    int placeVersion = -1;
    Matrix4x4 toLocal;

    public static ReadOnlySpan<ZyrNavObject> Active => CollectionsMarshal.AsSpan(All);

    /// <summary>From its upright axis to its farthest point.</summary>
    public float Radius { get; private set; }
    public NavFloor? Floor { get; private set; }
    public NavObjectMesh? Nav { get; private set; }

    /// <summary>Takes its floor when that is nearer to a height than the best so far.</summary>
    public bool OfferFloor(Vector3 point, float reference, float minY, ref float best, ref float difference)
    {
        if (Floor == null)
            return false;
        var local = ToLocal(point with { Y = reference });
        var least = float.IsNegativeInfinity(minY) ? minY : ToLocal(point with { Y = minY }).Y;
        var (y, apart) = (0f, float.PositiveInfinity);
        if (!Floor.Closest(local.X, local.Z, local.Y, least, ref y, ref apart))
            return false;
        var height = ToWorld(local with { Y = y }).Y;
        if (!(MathF.Abs(height - reference) < difference))
            return false;
        (best, difference) = (height, MathF.Abs(height - reference));
        return true;
    }

    /// <summary>Whether it comes within a distance of a point, seen from above.</summary>
    public bool IsNear(Vector3 point, float distance)
    {
        var (x, z) = (Transform.World.M41 - point.X, Transform.World.M43 - point.Z);
        return x * x + z * z <= (distance + Radius) * (distance + Radius);
    }

    public Vector3 ToWorld(Vector3 local) => Vector3.Transform(local, Transform.World);

    public Vector3 ToLocal(Vector3 point)
    {
        if (placeVersion != Transform.Version)
            (placeVersion, toLocal) = (Transform.Version, Space.Inverse(Transform.World));
        return Vector3.Transform(point, toLocal);
    }

    protected override void Enabled()
    {
        All.Add(this);
        ZyrNavigation.GroundChanged();
    }

    protected override void Disabled()
    {
        All.Remove(this);
        ZyrNavigation.GroundChanged();
    }

    protected override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var other = (ZyrNavObject)source;
        (Radius, Floor, Nav) = (other.Radius, other.Floor, other.Nav);
    }

    static SceneObject Place(SceneObject parent, string name, CollisionMesh shape, NavObjectCollision data)
    {
        var place = new SceneObject("nav " + name, parent);
        place.Add<MeshCollider>().Mesh = shape;
        place.Add<ZyrNavObject>(floor => (floor.Radius, floor.Floor, floor.Nav) = (data.Radius, data.Floor, data.Nav));
        return place;
    }
}
