using System.Numerics;
using ZyrMobile.Formats;

namespace ZyrMobile.Net;

/// <summary>What a tap on the ground means.</summary>
public static class GroundTapRules
{
    const float NpcReachSquared = 20 * 20;

    public static bool NearNpc(Vector3 click, Vector3 npc) => Vector3.DistanceSquared(click, npc) < NpcReachSquared;

    /// <summary>Water that is frozen can be tapped.</summary>
    /// <param name="waveType">Only its low byte counts.</param>
    public static bool IcePicks(int waterType, int waveType) => waterType == MapTerrain.Ice && (byte)waveType != 0;
}
