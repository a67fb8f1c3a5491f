namespace ZyrMobile.Formats;

/// <summary>The flat square of a ground mark over ice.</summary>
public static class DecalIceQuad
{
    /// <summary>Above the ice, so that the two don't flicker.</summary>
    public const float Lift = 0.1f;

    static readonly (int X, int Z)[] CornerSigns = [(-1, -1), (-1, 1), (1, 1), (1, -1)];
    static readonly float[] Uvs = [0, 0, 1, 0, 1, 1, 0, 1];

    /// <summary>Writes four corners (x, y, z) and their texture coordinates; false, and nothing written, for bad input.</summary>
    public static bool Corners(float x, float y, float z, float size, float[]? xyz, float[]? uv)
    {
        if (xyz is not { Length: >= 12 } || uv is not { Length: >= 8 }
            || !float.IsFinite(x) || !float.IsFinite(y) || !float.IsFinite(z) || !float.IsFinite(size) || size <= 0)
            return false;
        for (var i = 0; i < CornerSigns.Length; i++)
        {
            xyz[i * 3] = x + CornerSigns[i].X * size / 2;
            xyz[i * 3 + 1] = y + Lift;
            xyz[i * 3 + 2] = z + CornerSigns[i].Z * size / 2;
        }
        Uvs.CopyTo(uv, 0);
        return true;
    }
}
