using ZyrMobile.Data;

namespace ZyrMobile.Net;

public enum AlchemyAnswerKind { Unknown, Error, Cancelled, Result }

/// <summary>What came of fusing something into an item.</summary>
public sealed class AlchemyAnswer
{
    public AlchemyAnswerKind Kind { get; init; }
    public ushort ErrorCode { get; init; }
    public bool Success { get; init; }

    /// <summary>The item's place in the bag.</summary>
    public byte Slot { get; init; }
    public bool Destroyed { get; init; }

    /// <summary>The item as it is now; null when it was destroyed.</summary>
    public ZyrItem? Item { get; init; }
}

public enum AlchemyTabAnswerKind { Unknown, Success, Cancelled, Error }

/// <summary>What came of taking items apart or making one.</summary>
/// <param name="Value">How many pieces are done; 1 for an item that was made.</param>
public readonly record struct AlchemyTabAnswer(AlchemyTabAnswerKind Kind, uint Value = 0, ushort ErrorCode = 0);
