using ZyrMobile.Net;

namespace ZyrMobile.Data;

/// <summary>Where a scene looks from: it flies past its keys, stays where it was put, or follows the player's double. Angles are radians.</summary>
public sealed class QuestSceneCamera
{
    public const int MaxKeys = 1024;

    const double LongestStep = 3;

    readonly List<LobbyCameraKey> keys = [];
    readonly float[] values = new float[LobbyCameraPath.Values];
    LobbyCameraPath? path;
    double time;

    /// <summary>The picture is taken from here.</summary>
    public bool Active { get; private set; }
    public bool PathStarted { get; private set; }

    /// <summary>It is still on its way.</summary>
    public bool Moves => path != null && time < path.Duration;

    /// <summary>0 lets it follow.</summary>
    public byte State { get; private set; }
    public bool Follows => Active && !PathStarted && State == 0;

    /// <summary>The point that it looks at lies in this region.</summary>
    public ushort Region { get; private set; }
    public float X { get; private set; }
    public float Y { get; private set; }
    public float Z { get; private set; }
    public float Pitch { get; private set; }
    public float Yaw { get; private set; }
    public float Roll { get; private set; }
    public float Distance { get; private set; }

    /// <summary>How far above the feet of somebody it looks: the farther away, the higher.</summary>
    public static float FollowLift(float height, bool rides, float distance) =>
        (14.2f - (rides ? 0.25f * height : height - 3.8f)) * (distance - 150) / 140 + 14.2f;

    /// <summary>Begins a new way.</summary>
    public void Create(bool wrapYaw)
    {
        keys.Clear();
        Release();
        if (wrapYaw)
            Yaw = (float)(Yaw % Math.Tau);
    }

    /// <summary>Keys may come in any order; two of one hundredth of a second are one.</summary>
    public void Insert(LobbyCameraKey key)
    {
        if (keys.Count >= MaxKeys || keys.Count > 0 && (int)(key.Time * 100) == (int)(keys[^1].Time * 100))
            return;
        var at = keys.FindIndex(other => other.Time > key.Time);
        keys.Insert(at < 0 ? keys.Count : at, key);
    }

    public void Start()
    {
        (Active, time) = (true, 0);
        path = keys.Count > 0 ? new(keys, shortestYaw: false) : null;
        PathStarted = path != null;
    }

    public void Release() => (path, PathStarted) = (null, false);

    /// <summary>Looks nowhere until it is told where.</summary>
    public void Leave() => (Active, path, PathStarted) = (false, null, false);

    public void SetState(byte state) => State = state;

    public void Teleport(QsCameraTeleport to) => FromGame(to.Region, to.X, to.Y, to.Z, to.Pitch, to.Yaw, to.Roll, to.Distance);

    /// <summary>Takes over another camera's view.</summary>
    public void FromGame(ushort region, float x, float y, float z, float pitch, float yaw, float roll, float distance)
    {
        (Active, Region, X, Y, Z) = (true, region, x, y, z);
        (Pitch, Yaw, Roll, Distance) = (pitch, yaw, roll, distance);
    }

    public void Follow(ushort region, float x, float y, float z, float distance)
    {
        if (Follows)
            (Region, X, Y, Z, Distance) = (region, x, y, z, distance);
    }

    public void Frame(double seconds)
    {
        if (!Active || path == null)
            return;
        time += Math.Clamp(seconds, 0, LongestStep);
        path.Sample((float)time, values);
        Region = QuestScript.RegionWord((byte)path.OriginX, (byte)path.OriginZ);
        (X, Y, Z, Pitch, Yaw, Roll, Distance) = (values[0], values[1], values[2], values[3], values[4], values[5], values[6]);
    }
}
