using System.Text;
using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Formats;

namespace ZyrMobile.Net;

/// <summary>Questions that the server asks with yes or no, and the layout of those written in markup, whose lines are aligned one by one.</summary>
public static class SimpleQuestionProtocol
{
    public const ushort Opcode = 0x3080;
    public const int BoxRowHeight = 23, AlignLeft = 1, AlignCenter = 2, AlignRight = 3, NoWrapWidth = int.MaxValue;

    const string Start = "<sml2>", End = "</sml2>";
    const int MostSide = 65_536, LeastWidth = 300, LeastHeight = 29;

    /// <summary>How long the server waits for an answer, by the type of the question's box.</summary>
    public static int TimeoutMs(int simpleMsgboxType) => simpleMsgboxType switch { 4 => 10_000, 8 => 15_000, _ => 30_000 };

    public static Packet Answer(bool yes)
    {
        var packet = new Packet(Opcode);
        packet.WriteUInt8(1);
        packet.WriteUInt8(yes ? (byte)1 : (byte)0);
        return packet;
    }

    public static bool IsSml(string? text) => text?.Length > Start.Length + End.Length &&
        text.StartsWith(Start, StringComparison.Ordinal) && text.Contains(End, StringComparison.Ordinal);

    /// <summary>The alignment that a layout gives as 0, 1 or 2.</summary>
    public static int AlignFromHAlign(int hAlign) => hAlign switch { 1 => AlignCenter, 2 => AlignRight, _ => AlignLeft };

    /// <param name="defaultColor">0xAARRGGBB.</param>
    /// <param name="advance">The width of a character, plain or bold.</param>
    /// <param name="into">Gets the pieces of the text in place of what it holds.</param>
    public static SmlBoxPlan LayoutSml(string? sml, uint defaultColor, int defaultAlign, Func<char, bool, float>? advance, List<PmlItem> into)
    {
        ArgumentNullException.ThrowIfNull(into);
        into.Clear();
        if (string.IsNullOrEmpty(sml))
            return SmlBox(0, 0);
        var text = sml.AsSpan(0, Math.Min(sml.Length, GuidePml.MaxLength));
        if (text.IndexOf(End, StringComparison.OrdinalIgnoreCase) is >= 0 and var end)
            text = text[..end];
        var aligns = new List<int>();
        var height = GuidePml.Layout(SplitAlignedLines(text, defaultAlign, aligns), NoWrapWidth, defaultColor, advance, null, into);
        var width = into.Count == 0 ? 0 : into.Max(static item => item.X + item.Width);
        Align(into, aligns, width);
        return SmlBox(width, height);
    }

    public static SmlBoxPlan SmlBox(int contentWidth, int contentHeight)
    {
        var (width, height) = (Math.Clamp(contentWidth, 0, MostSide), Math.Clamp(contentHeight, 0, MostSide));
        var rows = (height + BoxRowHeight - 1) / BoxRowHeight;
        var inner = Math.Max(width + 2, LeastWidth);
        var body = Math.Max(rows * BoxRowHeight, LeastHeight);
        var outer = inner + MessageBoxLayout.WidthAround;
        return new(width, height, width + 2, height, rows, new()
        {
            Width = outer,
            Height = body + MessageBoxLayout.HeightAround,
            TextX = (inner - width + 58) / 2,
            TextY = MessageBoxLayout.TextTop,
            TextWidth = width + 2,
            RowHeight = BoxRowHeight,
            Rows = Math.Max(1, rows),
            ButtonX = [outer / 2 - 81, outer / 2 + 5],
            ButtonY = body + MessageBoxLayout.HeightAround - MessageBoxLayout.ButtonFromBottom,
        });
    }

    /// <summary>Notes the alignment of each line that has text; a change within a line begins a new one.</summary>
    static string SplitAlignedLines(ReadOnlySpan<char> sml, int defaultAlign, List<int> aligns)
    {
        var align = defaultAlign is >= AlignLeft and <= AlignRight ? defaultAlign : AlignLeft;
        var lines = new StringBuilder(sml.Length);
        var hasText = false;
        for (var at = 0; at < sml.Length; at++)
        {
            var end = Markup.TagEnd(sml[at..]);
            if (end <= 0)
            {
                if (!hasText)
                    aligns.Add(align);
                hasText = true;
                lines.Append(sml[at]);
                continue;
            }
            var tag = sml.Slice(at, end + 1);
            var name = Markup.NameOf(tag[1..^1].Trim());
            if (name is "left" or "center" or "right")
            {
                align = name switch { "left" => AlignLeft, "center" => AlignCenter, _ => AlignRight };
                if (hasText)
                    lines.Append("<br>");
                hasText = false;
            }
            else if (name is "br" or "br/")
                hasText = false;
            lines.Append(tag);
            at += end;
        }
        return lines.ToString();
    }

    static void Align(List<PmlItem> items, List<int> aligns, int width)
    {
        for (int first = 0, line = 0; first < items.Count; line++)
        {
            var next = first + 1;
            while (next < items.Count && items[next].Y == items[first].Y)
                next++;
            var (left, right) = (items[first].X, items[next - 1].X + items[next - 1].Width);
            var move = (line < aligns.Count ? aligns[line] : AlignLeft) switch
            {
                AlignCenter => (left + width - right) / 2 - left,
                AlignRight => width - right,
                _ => 0,
            };
            for (; first < next; first++)
                items[first] = items[first] with { X = items[first].X + move };
        }
    }
}
