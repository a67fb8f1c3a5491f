using System.Globalization;
using System.Text;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

// What the player reads when alchemy has succeeded or failed. What a stone changed stands in StoneOutcomeText.
public static partial class AlchemyProtocol
{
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

    /// <summary>The longest text that a pattern is filled to.</summary>
    public const int MaxFormatted = 1024;

    /// <summary>
    /// Fills a game text with arguments in order, each in its plain form; a missing one writes nothing. What isn't a number
    /// or a text stays as it is written.
    /// </summary>
    public static string Format(string? pattern, params object?[]? arguments)
    {
        // No blank, which C allows there: "50% damage" holds no number.
        const string flags = "-+#0123456789.lhI", kinds = "dius";

        if (string.IsNullOrEmpty(pattern))
            return "";
        var text = new StringBuilder();
        var next = 0;
        for (var at = 0; at < pattern.Length && text.Length < MaxFormatted; at++)
        {
            if (pattern[at] != '%' || at == pattern.Length - 1)
            {
                text.Append(pattern[at]);
                continue;
            }
            var end = at + 1;
            while (end < pattern.Length && flags.Contains(pattern[end]))
                end++;
            if (end == at + 1 && pattern[end] == '%')
                text.Append('%');
            else if (end < pattern.Length && kinds.Contains(pattern[end]))
                text.Append(CultureInfo.InvariantCulture, $"{arguments?.ElementAtOrDefault(next++)}");
            else
                text.Append(pattern, at, Math.Min(end + 1, pattern.Length) - at);
            at = end;
        }
        return text.Length <= MaxFormatted ? text.ToString() : text.ToString(0, MaxFormatted);
    }
}
