using System.Numerics;
using ZyrMobile.Formats;

namespace ZyrMobile.Effects;

/// <summary>What may stand between the camera and whom it follows.</summary>
public static class CameraRay
{
    /// <summary>Whether a way touches an upright box.</summary>
    public static bool SegmentHitsBox(Vector3 min, Vector3 max, Vector3 a, Vector3 b)
    {
        double from = 0, to = 1;
        return Slab(min.X, max.X, a.X, b.X, ref from, ref to) && Slab(min.Y, max.Y, a.Y, b.Y, ref from, ref to)
            && Slab(min.Z, max.Z, a.Z, b.Z, ref from, ref to);
    }

    /// <summary>Leaves of the way from a to b the part that lies between two planes; false when there is none.</summary>
    static bool Slab(double min, double max, double a, double b, ref double from, ref double to)
    {
        var way = b - a;
        if (way == 0)
            return min <= a && a <= max;
        var (enter, leave) = ((min - a) / way, (max - a) / way);
        from = Math.Max(from, Math.Min(enter, leave));
        to = Math.Min(to, Math.Max(enter, leave));
        return from <= to;
    }

    /// <summary>
    /// The marks that resources put on some of their meshes. One marked 0 never stops the camera. For any thread.
    /// </summary>
    public static class MeshFlags
    {
        const uint Unmarked = 1;

        static readonly Dictionary<string, uint> Written = new(StringComparer.OrdinalIgnoreCase);
        static readonly Lock Gate = new();

        /// <param name="path">Makes a path the one under which others ask for it.</param>
        public static void Loaded(BsrResource? resource, Func<string, string>? path)
        {
            foreach (var mesh in resource?.Meshes ?? [])
                if (mesh is { HasFlag: true, Path.Length: > 0 })
                    lock (Gate)
                        Written[path?.Invoke(mesh.Path) ?? mesh.Path] = mesh.Flag;
        }

        public static uint Of(string? path)
        {
            if (string.IsNullOrEmpty(path))
                return Unmarked;
            lock (Gate)
                return Written.GetValueOrDefault(path, Unmarked);
        }

        public static void Clear()
        {
            lock (Gate)
                Written.Clear();
        }
    }
}
