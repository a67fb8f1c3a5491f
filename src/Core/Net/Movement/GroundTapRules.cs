using System.Numerics;

namespace ZyrMobile.Net;

/// <summary>What a tap on the ground means.</summary>
public static class GroundTapRules
{
    public static bool NearNpc(Vector3 click, Vector3 npc) => false;

    /// <summary>Water that is frozen can be tapped.</summary>
    public static bool IcePicks(int waterType, int waveType) => false;
}
