namespace ZyrMobile.Data;

/// <summary>Which ways a gate opens to the player.</summary>
public static class GateTeleportRules
{
    /// <summary>From so near a gate opens without walking up first, in units.</summary>
    public const float Reach = 800;

    public const string TombGateCodeName = "STORE_TOMB_GATE_IN";

    /// <summary>Why a fortress gate refuses: the guild fights for another fortress, or the gate opens later.</summary>
    public const ushort OtherFortressCode = 0x1C1C, NotYetEnterableCode = 0x1C1E;

    /// <summary>0xAARRGGBB of a way that is closed.</summary>
    public const uint DisabledColor = 0xFF969696;

    public static bool IsTombGate(string? codeName) => codeName == TombGateCodeName;

    /// <summary>The tomb opens its free ways one after the other, and those that cost something with the first.</summary>
    /// <param name="tombValue">How far the tomb is open.</param>
    /// <param name="row">Counts the gate's ways from 1.</param>
    public static bool RowEnabled(bool tombGate, byte tombValue, int row, ulong fee) =>
        !tombGate || tombValue != 0 && (fee != 0 || tombValue >= Math.Clamp(row, 0, byte.MaxValue));

    /// <returns>0 when the gate may be used.</returns>
    public static ushort FortressRefusal(uint warFortress, bool warRuns, uint gateFortress, bool entryLocked, bool defends) =>
        gateFortress == 0 || !warRuns ? (ushort)0
        : gateFortress != warFortress ? OtherFortressCode
        : !defends && entryLocked ? NotYetEnterableCode
        : (ushort)0;
}
