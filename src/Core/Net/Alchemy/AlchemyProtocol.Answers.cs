using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What the server tells of alchemy.
public static partial class AlchemyProtocol
{
    public const ushort ElixirResponse = 0xB150, StoneResponse = 0xB151, DecompResponse = 0xB155, DismantleResponse = 0xB157;

    /// <summary>Answers <see cref="DecompRequest"/> just as <see cref="DecompResponse"/> does.</summary>
    public const ushort DecompProgress = 0x3156;

    /// <summary>The code with which the server says that a stone failed.</summary>
    public const ushort CodeFuseFailed = 0x5423;

    /// <summary>What a result changed. The first two come with <see cref="FlagFailed"/>; a lost stone stands alone.</summary>
    public const int FlagPlusChanged = 0x01, FlagDurabilityChanged = 0x02, FlagSuccess = 0x10, FlagFailed = 0x20, FlagBroken = 0x40, FlagStoneLost = 0x80;

    const byte Accepted = 1, Refused = 2;
    /// <param name="stones">It answers <see cref="StoneRequest"/>: stones never destroy an item.</param>
    public static AlchemyAnswer ReadAnswer(Packet p, GameData? data, bool stones)
    {
        ArgumentNullException.ThrowIfNull(p);
        var result = p.ReadUInt8();
        if (result == Refused)
            return new() { Kind = AlchemyAnswerKind.Error, ErrorCode = p.ReadUInt16() };
        var action = result == Accepted ? p.ReadUInt8() : (byte)0;
        if (action != ActionFuse)
            return new() { Kind = action == ActionCancel ? AlchemyAnswerKind.Cancelled : AlchemyAnswerKind.Unknown };
        var success = p.ReadUInt8() != 0;
        var slot = ReadBagSlot(p, "alchemy result");
        var destroyed = !success && !stones && p.ReadUInt8() != 0;
        return new()
        {
            Kind = AlchemyAnswerKind.Result, Success = success, Slot = slot, Destroyed = destroyed,
            Item = destroyed ? null : ReadItem(p, data, "alchemy result"),
        };
    }

    public static AlchemyTabAnswer ReadDecompAnswer(Packet p)
    {
        ArgumentNullException.ThrowIfNull(p);
        switch (p.ReadUInt8())
        {
            case Refused:
                return new(AlchemyTabAnswerKind.Error, ErrorCode: p.ReadUInt16());
            case Accepted:
                var action = p.ReadUInt8();
                if (action == ActionFuse)
                    p.ReadUInt8();
                return action == ActionCancel ? new(AlchemyTabAnswerKind.Cancelled)
                    : new(AlchemyTabAnswerKind.Success, action == ActionFuse ? p.ReadUInt32() : 0);
            default:
                return default;
        }
    }

    public static AlchemyTabAnswer ReadDismantleAnswer(Packet p)
    {
        ArgumentNullException.ThrowIfNull(p);
        return p.ReadUInt8() switch
        {
            Accepted => new(AlchemyTabAnswerKind.Success),
            Refused => new(AlchemyTabAnswerKind.Error, ErrorCode: p.ReadUInt16()),
            _ => default,
        };
    }

    /// <param name="before">The item before the result is applied.</param>
    /// <param name="maxDurability">What the tooltip shows.</param>
    public static int ResultFlags(AlchemyAnswer? answer, ZyrItem? before, bool stones, Func<ZyrItem, int>? maxDurability)
    {
        if (answer is not { Kind: AlchemyAnswerKind.Result })
            return 0;
        if (answer.Success)
            return FlagSuccess;
        if (answer.Destroyed)
            return FlagBroken;
        if (stones || before == null || answer.Item is not { } after)
            return FlagFailed;
        return FlagFailed
            | (before.DisplayPlus != after.DisplayPlus ? FlagPlusChanged : 0)
            | (maxDurability != null && maxDurability(before) != maxDurability(after) ? FlagDurabilityChanged : 0);
    }

    internal static byte ReadBagSlot(Packet p, string what)
    {
        var slot = p.ReadUInt8();
        return slot >= InventoryProtocol.FirstBagSlot ? slot : throw new FormatException($"{what} for inventory slot {slot}");
    }

    internal static ZyrItem ReadItem(Packet p, GameData? data, string what)
    {
        ArgumentNullException.ThrowIfNull(data);
        return ItemReader.Read(p, data) is { IsEmpty: false } item ? item : throw new FormatException($"{what} without an item");
    }
}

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
