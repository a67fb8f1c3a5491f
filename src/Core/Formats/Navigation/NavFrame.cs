namespace ZyrMobile.Formats;

/// <summary>The place and turn of an object in the world; its mesh knows only its own frame.</summary>
readonly record struct NavFrame(float X, float Y, float Z, float Cos, float Sin)
{
    /// <param name="yaw">Radians.</param>
    public static NavFrame Of(float x, float y, float z, float yaw) => new(x, y, z, (float)Math.Cos(yaw), (float)Math.Sin(yaw));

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
