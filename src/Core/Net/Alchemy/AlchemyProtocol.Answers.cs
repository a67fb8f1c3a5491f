using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What the server tells of alchemy, and what the player reads of it.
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
    const string Failed = "UIIT_MSG_ENCHANT_FAILED", FuseFailed = "UIIT_MSG_REINFORCERR_FAIL";

    static readonly Dictionary<ushort, string> TabErrorKeys = new()
    {
        [0x0002] = Failed, [0x0003] = Failed, [0x0004] = Failed, [0x0005] = Failed,
        [0x5806] = Failed,
        [0x5807] = "UIIT_MSG_ENCHANT_NOT_ENOUGH_ITEM",
        [0x5808] = "UIIT_MSG_ALCHEMY_NOT_ENOUGH_INVENTORY",
        [0x5809] = Failed,
        [0x5810] = Failed,
        [0x5811] = "UIIT_STRGERR_CANNOT_BE_USED_TO_TARGET",
        [0x5812] = Failed,
        [0x5813] = "UIIT_MSG_ENCHANTERR_RONDO2_UNREPAIRABLE_ITEM",
        [0x5814] = Failed,
        [0x5815] = "UIIT_MSG_TC_ERROR_NOT_RONDO_HONOR_ITEM",
        [0x5816] = "UIIT_MSG_ENCHANT_SLOT_MISMATCH_REINFORCE",
        [0x5817] = "UIIT_STT_NASRUN_NOT_BREAK",
    };

    /// <summary>A text for the player.</summary>
    /// <param name="Args">How many of the two numbers it takes.</param>
    /// <param name="English">For games without that text.</param>
    public readonly record struct Line(string Key, int A = 0, int B = 0, int Args = 0, string? English = null)
    {
        /// <param name="text">Gives the text of a key, or its second argument.</param>
        public string Fill(Func<string, string, string> text) => Format(text(Key, English ?? Key), [.. new object?[] { A, B }.Take(Args)]);
    }

    /// <summary>The text of a refused fuse; null for codes that say nothing.</summary>
    public static string? ErrorKey(ushort code) => ServerMessages.Key(ServerMessages.Reinforce, code);

    /// <summary>The same for the other tabs.</summary>
    public static string? TabErrorKey(ushort code) => TabErrorKeys.GetValueOrDefault(code);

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

    public static List<Line> ResultLines(int flags, bool stone, int newPlus, int sentPlus, int newDurability, int sentDurability)
    {
        var lines = new List<Line>(2);
        if ((flags & FlagSuccess) != 0)
        {
            // What a stone changed is told by StoneOutcomeText.
            if (!stone)
                lines.Add(new("UIIT_MSG_REINFORCERR_SUCCESS", newPlus, Args: 1));
        }
        else if ((flags & FlagFailed) != 0)
        {
            if ((flags & 0x0F) == 0)
                lines.Add(new(FuseFailed));
            if ((flags & FlagPlusChanged) != 0)
                lines.Add(newPlus == 0 ? new("UIIT_MSG_REINFORCERR_FAIL_RESULT_OPTLV_ZERO")
                    : new("UIIT_MSG_REINFORCERR_FAIL_RESULT_OPTLV_DOWN", newPlus, sentPlus - newPlus, 2));
            if ((flags & FlagDurabilityChanged) != 0)
                lines.Add(new("UIIT_MSG_REINFORCERR_FAILDOWN_DURABILITY", newDurability, sentDurability - newDurability, 2));
        }
        else if ((flags & FlagBroken) != 0)
            lines.Add(new("UIIT_MSG_REINFORCERR_BREAKDOWN"));
        else if (flags == FlagStoneLost)
            lines.Add(new(FuseFailed));
        return lines;
    }

    /// <summary>All that the player is told of an answer, but for what a stone changed.</summary>
    public static List<Line> AnswerLines(AlchemyAnswer answer, bool stones, ZyrItem? before, Func<ZyrItem, int> maxDurability)
    {
        switch (answer.Kind)
        {
            case AlchemyAnswerKind.Error when stones && answer.ErrorCode == CodeFuseFailed:
                return ResultLines(FlagStoneLost, stones, 0, 0, 0, 0);
            case AlchemyAnswerKind.Error:
                return ErrorKey(answer.ErrorCode) is { } key ? [new(key)] : [];
            case AlchemyAnswerKind.Cancelled:
                return [new("UIIT_MSG_ALCHEMY_CANCELED_COMPOUND", English: "Fusing has been cancelled.")];
            default:
                return ResultLines(ResultFlags(answer, before, stones, maxDurability), stones, answer.Item?.DisplayPlus ?? 0, before?.DisplayPlus ?? 0,
                    Durability(answer.Item), Durability(before));
        }

        int Durability(ZyrItem? item) => item == null ? 0 : maxDurability(item);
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
