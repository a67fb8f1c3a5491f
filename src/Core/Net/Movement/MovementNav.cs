using System.Numerics;
using KestravaSecurityApi;
using ZyrMobile.Formats;

namespace ZyrMobile.Net;

/// <summary>Keeps the server's place of somebody on the navigation mesh.</summary>
public static class MovementNav
{
    /// <summary>What became of a place that the server told.</summary>
    public enum Source
    {
        /// <summary>No way leads there; he stays where he was.</summary>
        Ignored,
        Walked,
        /// <summary>Put there, since no way led there.</summary>
        Placed,
        /// <summary>It lies off the mesh.</summary>
        Unplaced,
    }

    public const ushort PlacedOpcode = 0x3028;

    const int PlacedBytes = 20;

    /// <param name="fromWalk">A place that he can't have walked to is then wrong; after a stop it holds in any case.</param>
    /// <param name="flags">As <see cref="NavWorld.Step"/> takes them.</param>
    public static Source TakeSource(NavWorld world, ref NavState synced, Vector3 source, bool fromWalk, int flags)
    {
        ArgumentNullException.ThrowIfNull(world);
        var end = synced;
        var result = world.Step(ref end, source.X, source.Y, source.Z, flags);
        if (fromWalk && (result & NavStep.Failed) != 0)
            return Source.Ignored;
        if (fromWalk || (result & (NavStep.Failed | NavStep.Blocked)) == 0)
        {
            synced = end;
            return Source.Walked;
        }
        if (world.Locate(source.X, source.Y, source.Z, out synced))
            return Source.Placed;
        synced = NavState.None with { X = source.X, Y = source.Y, Z = source.Z };
        return Source.Unplaced;
    }

    /// <summary>The same for whom the player steers: where no way gets him near the place, he is put there, or he would be parted from it for good.</summary>
    /// <param name="trusted">The place was too far from where he got.</param>
    public static Source TakeSourceTrusted(NavWorld world, ref NavState synced, Vector3 source, bool fromWalk, int flags, out bool trusted)
    {
        var taken = TakeSource(world, ref synced, source, fromWalk, flags);
        // Where he did get there, the height is the floor's, whatever the server says.
        trusted = fromWalk && MovementSync.ShouldSnap(new(synced.X, taken == Source.Ignored ? synced.Y : source.Y, synced.Z), source);
        return trusted ? TakeSource(world, ref synced, source, false, flags) : taken;
    }

    /// <summary>The length of a frame's step, which doesn't lead past the end of a walk to a point.</summary>
    public static float Step(float step, bool toPoint, float left, out bool ends)
    {
        step = step > 0 && float.IsFinite(step) ? step : 0;
        left = Math.Max(0, left);
        ends = toPoint && step >= left;
        return ends ? left : step;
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
