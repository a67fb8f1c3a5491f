using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Which motion follows from what the server tells.</summary>
public static class MotionRules
{
    public const ushort Emotion = 0x3091, PickUp = 0x3036;

    public static bool SpawnWalking(byte walkFlag) => false;
    public static bool SpawnSitting(byte motionState) => false;

    public static bool EmotionAllowed(MotionBits states) => false;
    public static uint EmotionAnimation(byte emotion) => 0;

    /// <summary>True when an idle action plays in place of the emotion.</summary>
    public static bool Route(bool player, bool cos, TypeId type, byte emotion, out byte shown)
    {
        shown = emotion;
        return false;
    }

    public static bool TryReadEmotion(Packet? packet, out EmotionUpdate update)
    {
        update = default;
        return false;
    }

    public static bool TryReadPickUp(Packet? packet, out uint uid, out byte angle)
    {
        (uid, angle) = (0, 0);
        return false;
    }

    public static float PickAngleRadians(byte angle) => 0;

    /// <param name="byEvent">A key of the motion ended the picking up, not the motion's end.</param>
    public static bool PickLeaveStopsMotion(bool byEvent) => !byEvent;
}
