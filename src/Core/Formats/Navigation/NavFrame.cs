namespace ZyrMobile.Formats;

/// <summary>The place and turn of an object in the world; its mesh knows only its own frame.</summary>
readonly record struct NavFrame(float X, float Y, float Z, float Cos, float Sin)
{
    /// <param name="yaw">Radians.</param>
    public static NavFrame Of(float x, float y, float z, float yaw) => new(x, y, z, (float)Math.Cos(yaw), (float)Math.Sin(yaw));

    /// <summary>How far behind an edge one is put. Far from the scene's origin places are coarse: rounding would bring him back over it.</summary>
    public float Beyond
    {
        get
        {
            var far = MathF.Max(MathF.Abs(X), MathF.Abs(Z));
            return MathF.Max(NavObjectMesh.BisectorLength, 2 * (MathF.BitIncrement(far) - far));
        }
    }

    public void ToLocal(float x, float z, out float lx, out float lz)
    {
        float dx = x - X, dz = z - Z;
        lx = dx * Cos + dz * Sin;
        lz = dz * Cos - dx * Sin;
    }

    public void ToWorld(float lx, float lz, out float x, out float z)
    {
        x = X + (Cos * lx - Sin * lz);
        z = Z + (Sin * lx + Cos * lz);
    }
}
