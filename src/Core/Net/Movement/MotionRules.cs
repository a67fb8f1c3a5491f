using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Which motion follows from what the server tells, and what forbids it.</summary>
public static class MotionRules
{
    public const ushort Emotion = ActionProtocol.EmotionRequest, PickUp = 0x3036;

    /// <summary>The server's motion byte.</summary>
    public const byte MotionStand = 0, MotionWalk = 2, MotionRun = 3, MotionSit = 4, MotionHelp = 12;

    /// <summary>Types of motions. An emotion has its number more than <see cref="EmotionAnimationBase"/>.</summary>
    public const uint AniSitDown = 13, AniSit = 14, AniStandUp = 15, AniPick = 38, EmotionAnimationBase = 50, AniHelp = 67;
    public const float BlendMs = 200, RunBlendInMs = 100, IdleActionBlendMs = 400;

    /// <summary>A seated head is at half its height, and takes a second to get there.</summary>
    public const float SitHeightFactor = 0.5f, HeightSeconds = 1;

    // One of these has no name here: only the server sets it.
    const MotionBits EmotionForbids = MotionBits.Attack | MotionBits.Down | MotionBits.IdleAction | MotionBits.Moving
        | (MotionBits)0x1000 | MotionBits.Emotion;
    // Pets that know an emotion.
    const int FirstEmotingPet = 3, LastEmotingPet = 4;

    public static bool SpawnWalking(byte walkFlag) => walkFlag == 0;
    public static bool SpawnSitting(byte motionState) => motionState == MotionSit;

    public static bool EmotionAllowed(MotionBits states) => (states & (MotionBits.Standing | EmotionForbids)) == MotionBits.Standing;
    public static bool IdleActionAllowed(MotionBits states) => (states & (MotionBits.Alive | MotionBits.Emotion)) == MotionBits.Alive;
    public static uint EmotionAnimation(byte emotion) => EmotionAnimationBase + emotion;

    public static bool IsEmotingPet(TypeId type) => type is { Bionic: true, T1: 1, T2: 2, T3: 3, T4: FirstEmotingPet or LastEmotingPet };

    /// <summary>True when an idle action plays in place of the emotion.</summary>
    public static bool Route(bool player, bool cos, TypeId type, byte emotion, out byte shown)
    {
        shown = emotion;
        if (player)
            return false;
        if (!cos || emotion != 1 || !IsEmotingPet(type))
            return true;
        shown = 0;
        return false;
    }

    public static bool TryReadEmotion(Packet? packet, out EmotionUpdate update)
    {
        var read = TryReadByteOf(packet, out var uid, out var emotion);
        update = new(uid, emotion);
        return read;
    }

    public static bool TryReadPickUp(Packet? packet, out uint uid, out byte angle) => TryReadByteOf(packet, out uid, out angle);

    /// <summary>0 faces +x, 255 is a full turn.</summary>
    public static float PickAngleRadians(byte angle) => angle / 255f * MathF.Tau;

    /// <param name="byEvent">A key of the motion ended the picking up, not the motion's end.</param>
    public static bool PickLeaveStopsMotion(bool byEvent) => !byEvent;

    static bool TryReadByteOf(Packet? packet, out uint uid, out byte value)
    {
        (uid, value) = (0, 0);
        if (packet == null || packet.RemainingRead() < sizeof(uint) + sizeof(byte))
            return false;
        (uid, value) = (packet.ReadUInt32(), packet.ReadUInt8());
        return true;
    }
}
