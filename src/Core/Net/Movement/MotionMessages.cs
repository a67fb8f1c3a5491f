namespace ZyrMobile.Net;

/// <summary>What a motion's events end.</summary>
public static class MotionMessages
{
    public const int Key = 1, Step = 2, End = 100;

    public static bool EmotionLeaves(int type) => type is Key or Step or End;

    /// <param name="ownMotion">The event is the picking up's own.</param>
    public static bool PickLeaves(int type, bool ownMotion) => type == Step || type == End && ownMotion;

    /// <summary>Whether picking up then stops its motion, too; after a step it plays out.</summary>
    public static bool PickLeaveStops(int type) => type != Step;

    public static bool FlinchLeaves(int type, bool ownMotion) => ownMotion && EmotionLeaves(type);
}
