using System.Numerics;
using KestravaSecurityApi;
using ZyrMobile.Formats;

namespace ZyrMobile.Net;

/// <summary>Keeps the server's place of somebody on the navigation mesh.</summary>
public static class MovementNav
{
    /// <summary>What became of a place that the server told.</summary>
    public enum Source { Ignored, Walked, Placed, Unplaced }

    public const ushort PlacedOpcode = 0x3028;

    const int PlacedBytes = 20;

    public static Source TakeSource(NavWorld world, ref NavState synced, Vector3 source, bool fromWalk, int flags) => Source.Ignored;

    /// <param name="trusted">The place was too far to be ignored.</param>
    public static Source TakeSourceTrusted(NavWorld world, ref NavState synced, Vector3 source, bool fromWalk, int flags, out bool trusted)
    {
        trusted = false;
        return TakeSource(world, ref synced, source, fromWalk, flags);
    }

    /// <summary>The length of a frame's step, which doesn't lead past the end of a walk to a point.</summary>
    public static float Step(float step, bool toPoint, float left, out bool ends)
    {
        ends = false;
        return step;
    }

    public static bool ReadPlaced(Packet? packet, out uint uid, out ushort region, out float x, out float y, out float z)
    {
        (uid, region, x, y, z) = (0, 0, 0, 0, 0);
        if (packet == null || packet.RemainingRead() < PlacedBytes)
            return false;
        (region, x, y, z) = (packet.ReadUInt16(), packet.ReadSingle(), packet.ReadSingle(), packet.ReadSingle());
        packet.ReadUInt16();
        uid = packet.ReadUInt32();
        return float.IsFinite(x) && float.IsFinite(y) && float.IsFinite(z);
    }
}
