namespace ZyrMobile.Net;

/// <summary>Keeps a run going the way the camera looked when the stick was locked, however the camera turns since.</summary>
public sealed class AutoRunDirection
{
    const double ShortestWay = 1e-4;

    public bool Active { get; private set; }

    /// <summary>The way on the ground, one unit long.</summary>
    public float WayX { get; private set; }
    public float WayZ { get; private set; }

    /// <returns>False for a camera that looks straight down.</returns>
    public bool Begin(float cameraX, float cameraZ)
    {
        if (!Unit(cameraX, cameraZ, out var x, out var z))
            return false;
        (Active, WayX, WayZ) = (true, x, z);
        return true;
    }

    /// <summary>The stick that walks this way now.</summary>
    /// <param name="quarterView">Seen from above, the run follows the camera instead.</param>
    public bool Stick(bool quarterView, float cameraX, float cameraZ, out float stickX, out float stickY)
    {
        (stickX, stickY) = (0, 0);
        if (!Active || !Unit(cameraX, cameraZ, out var x, out var z))
            return false;
        if (quarterView)
            (WayX, WayZ) = (x, z);
        (stickX, stickY) = quarterView ? (0, 1) : (WayX * z - WayZ * x, WayX * x + WayZ * z);
        return true;
    }

    public void End() => Active = false;

    public static bool Unit(float x, float z, out float unitX, out float unitZ)
    {
        var length = Math.Sqrt((double)x * x + (double)z * z);
        var isWay = length > ShortestWay && double.IsFinite(length);
        (unitX, unitZ) = isWay ? ((float)(x / length), (float)(z / length)) : (0, 0);
        return isWay;
    }
}
