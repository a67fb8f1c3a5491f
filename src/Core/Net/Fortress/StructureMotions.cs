namespace ZyrMobile.Net;

/// <summary>The motions of gates.</summary>
public static class StructureMotions
{
    public const uint Still = 0, Open = 61, Closing = 81, Opening = 122;
    public const float BlendOutMs = 200;

    public static uint SpawnLoop(ushort state) => IsOpen(state) ? Open : Still;

    /// <summary>What plays once when a gate opens or shuts; false when it does neither.</summary>
    public static bool Change(ushort before, ushort now, out uint once, out uint loop)
    {
        (once, loop) = (0, 0);
        if (IsOpen(before) == IsOpen(now))
            return false;
        (once, loop) = (IsOpen(now) ? Opening : Closing, SpawnLoop(now));
        return true;
    }

    static bool IsOpen(ushort state) => (state & FortressAttackRules.StateOpen) != 0;
}
