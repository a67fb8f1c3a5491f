using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>What stays on the buff board, and which of its buffs work.</summary>
public static class BuffBoardRules
{
    // Ids from here on are no skills.
    const uint FirstOtherId = 0x80000000;

    // For a player on whom no look runs that has parameters.
    static readonly IReadOnlyList<IReadOnlyList<int>> NoDecoParams = [[]];

    public static bool BuffStaysAtDeath(uint skillId, SkillInfo? skill) =>
        BuffTooltip.IsPseudoState(skillId) || skill is { HasCbuf: true } or { HasNbuf: true };

    /// <summary>The board itself takes such a countdown away; others go with their feature.</summary>
    public static bool GoesAtItsEnd(byte kind) => kind == BoardTimers.DimensionReentry;

    public static bool SameTimer(byte kind, uint key, byte otherKind, uint otherKey) => kind == otherKind && key == otherKey;

    /// <summary>Marks the buffs of the upper row that have no effect.</summary>
    /// <param name="upper">Their skills.</param>
    /// <param name="decorated">Skills whose looks run on the player.</param>
    /// <param name="decorations">Parameters of those looks.</param>
    /// <returns>Whether there was anything to judge by.</returns>
    public static bool StopPass(
        Span<BuffTooltip.StopEntry> entries, IReadOnlyList<uint>? upper, IReadOnlySet<uint>? decorated, IReadOnlyList<IReadOnlyList<int>>? decorations)
    {
        if (upper == null || decorated is not { Count: > 0 })
            return false;
        for (var i = 0; i < entries.Length; i++)
            entries[i].Decorated = i < upper.Count && upper[i] is not 0 and < FirstOtherId && decorated.Contains(upper[i]);
        return BuffTooltip.OperationStops(entries, decorations is { Count: > 0 } ? decorations : NoDecoParams);
    }
}
