using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Options;

/// <summary>The ground around one character, on which the picture of his shadow lies. It bends with the land.</summary>
sealed class GroundShadow
{
    /// <summary>Cells on each side of the character's own.</summary>
    public const int MostReach = 12;

    const string ShaderName = "ShadowGround";

    static readonly PropertyName Across = "_ZyrShadowU", Up = "_ZyrShadowV", Fade = "_ZyrShadowFade";

    readonly Mesh mesh = new("shadow ground");
    readonly PropertyBlock values = new();
    (int Column, int Row, int Ground, int Left, int Right, int Sides) built = (0, 0, -1, 0, 0, 0);
    bool hasGround;

    /// <summary>Takes the ground around a point; cells that aren't loaded are left out.</summary>
    /// <param name="left">Cells toward lower x.</param>
    /// <param name="sides">Cells toward lower and higher z.</param>
    /// <returns>False when there is none.</returns>
    public bool Lay(Vector3 at, int left, int right, int sides)
    {
        var wanted = ((int)MathF.Floor(at.X / MapConstants.CellSize), (int)MathF.Floor(at.Z / MapConstants.CellSize), ZyrNavigation.GroundVersion, left, right, sides);
        if (built == wanted)
            return hasGround;
        built = wanted;
        return hasGround = Build(at.Y);
    }

    /// <summary>For materials with the pictures as `_MainTex`, and their number as `_ZyrShadowPictures`.</summary>
    public static Shader Shader => Shader.Get(ShaderName);

    /// <param name="toPicture">From the world into the picture.</param>
    /// <param name="fade">Strength, the x up to which it is whole, what it loses a unit beyond that.</param>
    /// <param name="number">Of the picture, among those that stand side by side.</param>
    public void Draw(Material material, in Matrix4x4 toPicture, Vector3 fade, int number = 0)
    {
        values.Set(Across, new Vector4(toPicture.M11, toPicture.M21, toPicture.M31, toPicture.M41));
        values.Set(Up, new Vector4(toPicture.M12, toPicture.M22, toPicture.M32, toPicture.M42));
        values.Set(Fade, new Vector4(fade, number));
        Engine.Drawing.Draw.Once(mesh, 0, material, Matrix4x4.Identity, values);
    }

    public void Free() => mesh.Destroy();

    bool Build(float height)
    {
        if (ZyrShadowDetail.TerrainHeight is not { } heightAt)
            return false;
        int columns = built.Left + built.Right + 2, rows = 2 * built.Sides + 2, count = 0;
        var (column, row) = (built.Column - built.Left, built.Row - built.Sides);
        Span<Vector3> points = stackalloc Vector3[columns * rows];
        for (var i = 0; i < points.Length; i++)
        {
            points[i] = new((column + i % columns) * MapConstants.CellSize, height, (row + i / columns) * MapConstants.CellSize);
            points[i].Y = heightAt(points[i]) ?? float.NaN;
        }
        Span<int> indices = stackalloc int[(columns - 1) * (rows - 1) * 6];
        for (var z = 0; z < rows - 1; z++)
            for (var x = 0; x < columns - 1; x++)
            {
                var first = z * columns + x;
                if (float.IsNaN(points[first].Y + points[first + 1].Y + points[first + columns].Y + points[first + columns + 1].Y))
                    continue;
                for (var i = 0; i < 6; i++)
                {
                    // Split as the ground's own cells are.
                    var corner = MapTerrain.CellCorner(column + x, row + z, i);
                    indices[count++] = first + (corner & 1) + corner / 2 * columns;
                }
            }
        if (count == 0)
            return false;
        foreach (ref var point in points)
            if (float.IsNaN(point.Y))
                point.Y = height;
        mesh.SetPositions(points);
        mesh.SetIndices(indices[..count]);
        return true;
    }
}
