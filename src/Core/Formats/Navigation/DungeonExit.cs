namespace ZyrMobile.Formats;

/// <summary>Where a dungeon leads out into the land.</summary>
/// <param name="Yaw">Radians.</param>
/// <param name="X">Local to the region, like <paramref name="Z"/>.</param>
public readonly record struct DungeonExit(ushort Region, float Yaw, float X, float Y, float Z)
{
    /// <summary>A point seen from the exit, in the region's own coordinates.</summary>
    public void ToRegion(float lx, float ly, float lz, out float x, out float y, out float z)
    {
        float cos = (float)Math.Cos(Yaw), sin = (float)Math.Sin(Yaw);
        x = X + (cos * lx - sin * lz);
        y = Y + ly;
        z = Z + (cos * lz + sin * lx);
    }
}
