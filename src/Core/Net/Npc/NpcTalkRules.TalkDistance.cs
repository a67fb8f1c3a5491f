using ZyrMobile.Data;

namespace ZyrMobile.Net;

// From how far one talks to NPCs and gates, and where one stops who walks up to them.
public static partial class NpcTalkRules
{
    /// <summary>From so near one talks without walking up first, in units.</summary>
    public const float TalkRange = 240, GateTalkRange = GateTeleportRules.Reach;

    /// <summary>Who walks up to somebody stops between these distances before him.</summary>
    public const float WalkNearest = 20, WalkFarthestNpc = 240, WalkFarthestGate = 640;

    public static float TalkReach(bool gate) => gate ? GateTalkRange : TalkRange;

    /// <summary>How far before somebody the player stops to talk.</summary>
    public static float WalkStop(bool gate, float random01)
    {
        var part = random01 > 0 ? Math.Min(random01, 1) : 0;
        return WalkNearest + ((gate ? WalkFarthestGate : WalkFarthestNpc) - WalkNearest) * part;
    }
}
