using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>The ring on the ground where the player tapped, or under whom he selected. It bends with the land.</summary>
[UpdateOrder(late: FrameOrder.Entities)]
public sealed partial class ZyrGroundDecal : Component
{
    /// <summary>Cells of ground on each side of the one in its middle.</summary>
    public const int CellReach = 1;

    const string ShaderName = "ZyrMobile/GroundDecal";
    const int Cells = 2 * CellReach + 1, Corners = Cells + 1, IceCorners = 4, CornersPerCell = 6;
    const float CellSize = 20, SamePlaceSquared = 1e-6f;

    /// <summary>Right after the ice, which would cover it.</summary>
    const int OnIceQueue = 2901;

    readonly float[] iceXyz = new float[IceCorners * 3], iceUv = new float[IceCorners * 2];
    readonly Vector3[] points = new Vector3[Corners * Corners + IceCorners];
    readonly Vector2[] uvs = new Vector2[Corners * Corners + IceCorners];
    readonly int[] indices = new int[Cells * Cells * CornersPerCell + 6];
    Func<Vector3, float?> groundHeight = null!;
    Func<Vector3, bool>? iceAt;
    MeshRenderer ring = null!;
    ZyrEntity? followed;
    (Vector3 Point, int Ground, int Frame) built = (default, -1, -1);

    public bool Visible { get; private set; }
    public int Frame { get; private set; } = -1;
    public Vector3 Point { get; private set; }

    /// <param name="groundHeight">Null where there is no ground.</param>
    /// <param name="iceAt">Whether a point lies on ice that carries.</param>
    public static ZyrGroundDecal Create(SceneObject? parent, Func<Vector3, float?> groundHeight, Func<Vector3, bool>? iceAt = null)
    {
        ArgumentNullException.ThrowIfNull(groundHeight);
        return new SceneObject("Ground decal", parent).Add<ZyrGroundDecal>(decal => (decal.groundHeight, decal.iceAt) = (groundHeight, iceAt));
    }

    public void SetFrame(int frame)
    {
        if ((uint)frame < (uint)Textures.Length)
            Frame = frame;
    }

    public void Hide() => (followed, Visible, ring.IsEnabled) = (null, false, false);

    protected override void Made() => ring = Owner.Add<MeshRenderer>(static ring =>
    {
        (ring.Mesh, ring.IsEnabled) = (new("ground decal"), false);
        ring.SetMaterials(new Material(ShaderName, "ground decal"), new Material(ShaderName, "ground decal on ice") { Queue = OnIceQueue });
    });

    protected override void LateUpdate()
    {
        if (!Visible)
            return;
        if (followed != null)
        {
            if (followed.Gone)
            {
                Hide();
                return;
            }
            // Whoever is hidden for a while may still be the target.
            if (!ZyrCharacterSightFeature.Shown(followed))
            {
                ring.IsEnabled = false;
                return;
            }
            Point = followed.Feet.Transform.Position;
        }
        var ground = ZyrNavigation.GroundVersion;
        if (ring.IsEnabled && built.Ground == ground && built.Frame == Frame && Vector3.DistanceSquared(built.Point, Point) < SamePlaceSquared)
            return;
        built = (Point, ground, Frame);
        ring.IsEnabled = Lay();
    }

    protected override void Destroyed()
    {
        ring.Mesh?.Destroy();
        foreach (var material in ring.Materials)
            material?.Destroy();
    }

    /// <summary>Lays it over the cells of ground around its middle; false without a picture or ground.</summary>
    bool Lay()
    {
        if (ZyrUiTextures.Get(Textures[Frame]) is not { } picture)
            return false;
        foreach (var material in ring.Materials)
            material!.Set("_BaseMap", picture);
        var (column, row) = ((int)MathF.Floor(Point.X / CellSize) - CellReach, (int)MathF.Floor(Point.Z / CellSize) - CellReach);
        var hasGround = false;
        for (var i = 0; i < Corners * Corners; i++)
        {
            var at = new Vector3((column + i % Corners) * CellSize, Point.Y, (row + i / Corners) * CellSize);
            var height = groundHeight(at);
            hasGround |= height != null;
            points[i] = at with { Y = height ?? Point.Y };
            uvs[i] = new Vector2(at.Z - Point.Z, at.X - Point.X) / Size + new Vector2(0.5f);
        }
        if (!hasGround)
            return false;

        var count = 0;
        for (var cell = 0; cell < Cells * Cells; cell++)
            for (var i = 0; i < CornersPerCell; i++)
            {
                // Split as the ground's own cells are.
                var corner = MapTerrain.CellCorner(column + cell % Cells, row + cell / Cells, i);
                indices[count++] = cell % Cells + (corner & 1) + (cell / Cells + corner / 2) * Corners;
            }
        var (corners, onGround) = (Corners * Corners, count);
        if (iceAt?.Invoke(Point) == true && DecalIceQuad.Corners(Point.X, Point.Y, Point.Z, Size, iceXyz, iceUv))
        {
            for (var i = 0; i < IceCorners; i++)
                (points[corners + i], uvs[corners + i]) = (new(iceXyz.AsSpan(i * 3, 3)), new(iceUv.AsSpan(i * 2, 2)));
            foreach (var corner in (ReadOnlySpan<int>)[0, 1, 2, 0, 2, 3])
                indices[count++] = corners + corner;
            corners += IceCorners;
        }
        var mesh = ring.Mesh!;
        mesh.SetPositions(points.AsSpan(0, corners));
        mesh.SetUvs(0, uvs.AsSpan(0, corners));
        mesh.SetIndices(indices.AsSpan(0, count), new MeshPart(0, onGround), new MeshPart(onGround, count - onGround));
        return true;
    }
}
