using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Drops, flakes or rings of one picture: triangles that are written anew in each frame.</summary>
sealed class WeatherLayer
{
    const float Reach = 700;

    static readonly PropertyName BaseMap = "_BaseMap";

    readonly Mesh mesh;
    readonly Material material;
    readonly Vector3[] points;
    readonly Vector2[] uvs;
    readonly uint[] colors;
    readonly int[] indices;
    int count;

    /// <param name="most">Corners of triangles.</param>
    /// <param name="alphaOp">How the picture's alpha and the colours' become one.</param>
    public WeatherLayer(string name, string picture, int most, int queue, int alphaOp)
    {
        (mesh, material) = (new(name), EffectMaterial(name, queue));
        (points, uvs, colors, indices) = (new Vector3[most], new Vector2[most], new uint[most], [.. Enumerable.Range(0, most)]);
        // What has no picture isn't seen.
        material.Set(BaseMap, ZyrRegionBuilder.MapPicture(picture) ?? Texture.Clear);
        material.Set("_SrcBlend", 5);
        material.Set("_DstBlend", 10);
        material.Set("_ColorOp", 2);
        material.Set("_ColorArg1", 2);
        material.Set("_AlphaOp", alphaOp);
        material.Set("_AlphaArg1", 2);
        material.Set("_AlphaArg2", 0);
    }

    /// <summary>Seen from both sides, behind nothing of its own kind.</summary>
    public static Material EffectMaterial(string name, int queue)
    {
        var material = new Material("ZyrMobile/Effect", name) { Queue = queue };
        material.Set("_Cull", 0);
        material.Set("_ZWrite", 0);
        return material;
    }

    public void Add(Vector3 point, Vector2 uv, byte alpha = 255)
    {
        if (count < points.Length)
            (points[count], uvs[count], colors[count++]) = (point, uv, 0xFFFFFFu | (uint)alpha << 24);
    }

    /// <summary>Draws what was added since the last time, at several places at once.</summary>
    public void Draw(Vector3 around, ReadOnlySpan<Matrix4x4> places)
    {
        if (count == 0)
            return;
        mesh.SetPositions(points.AsSpan(0, count));
        mesh.SetUvs(0, uvs.AsSpan(0, count));
        mesh.SetColors(colors.AsSpan(0, count));
        mesh.SetIndices(indices.AsSpan(0, count));
        Engine.Drawing.Draw.Copies(mesh, 0, material, places, bounds: new(around, new(Reach)));
        count = 0;
    }

    public void Destroy()
    {
        mesh.Destroy();
        material.Destroy();
    }
}
