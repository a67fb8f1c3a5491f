using System.Text;
using ZyrMobile.IO;

namespace ZyrMobile.Stage.UI;

/// <summary>
/// The text of every label. Arabic and Hebrew are drawn in the order they are seen in, with joined letters; what
/// callers set and read stays as it is written.
/// </summary>
public sealed class PcText : Label
{
    static readonly TextGenerator breaker = new(256);
    static readonly StringBuilder visual = new(256);

    string? written, drawn;
    TextStyle drawnStyle;
    Area drawnArea;

    // Of the last text that was asked for places.
    VisualOrder? order;
    string? ordered;

    /// <summary>For fields: spaces at the end stay, and a text with letters that read from the right begins there.</summary>
    public bool KeepTrailingSpaces { get; set; }

    /// <summary>A whole text in the order it is seen in, broken into lines where the label would break it.</summary>
    public string Visual(string text) => Visual(text, Wrap);

    protected override string Drawn(string text, bool wraps)
    {
        if (!ArabicText.HasRtl(text))
            return text;
        var (style, area) = (Style with { Wrap = wraps }, Rect.Area);
        if (!ReferenceEquals(text, written) || style != drawnStyle || wraps && area != drawnArea)
            (written, drawn, drawnStyle, drawnArea) = (text, Arranged(text, wraps), style, area);
        return drawn!;
    }

    protected override int ToDrawn(int place) => Order is { } order ? order.CaretAt(place) : place;
    protected override int FromDrawn(int place) => Order is { } order ? order.PlaceAt(place) : place;
    protected override int DrawnAt(int character) => Order is { } order ? order.PlaceOf(character) : character;

    protected override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        KeepTrailingSpaces = ((PcText)source).KeepTrailingSpaces;
    }

    VisualOrder? Order
    {
        get
        {
            if (!ReferenceEquals(Text, ordered))
                (ordered, order) = (Text, ArabicText.Arrange(Text, KeepTrailingSpaces || ArabicText.FirstStrongIsRtl(Text)));
            return order;
        }
    }

    string Arranged(string text, bool wraps)
    {
        try
        {
            return Visual(text, wraps);
        }
        catch (Exception failure)
        {
            Log.Warning("[ZyrMobile] Arabic layout", failure);
            return text;
        }
    }

    string Visual(string text, bool wraps)
    {
        var readsRight = KeepTrailingSpaces || ArabicText.FirstStrongIsRtl(text);
        var shaped = ArabicText.Shape(text);
        visual.Clear();
        var isFirst = true;
        if (!wraps)
        {
            foreach (var line in shaped.AsSpan().Split('\n'))
                Add(shaped[line]);
            return visual.ToString();
        }
        breaker.Layout(shaped, Style with { Wrap = true, CutsHeight = false }, Rect.Area);
        for (var i = 0; i < breaker.LineCount; i++)
        {
            var start = Math.Min(breaker.Line(i).Start, shaped.Length);
            Add(shaped[start..(i + 1 < breaker.LineCount ? Math.Clamp(breaker.Line(i + 1).Start, start, shaped.Length) : shaped.Length)]);
        }
        return visual.ToString();

        void Add(string line)
        {
            if (!isFirst)
                visual.Append('\n');
            isFirst = false;
            line = line.TrimEnd('\n', '\r');
            visual.Append(Layout(KeepTrailingSpaces ? line : line.TrimEnd(' '), readsRight));
        }
    }

    /// <summary>One line as it is seen. Marks at its ends stay there; with marks inside it stays as it is.</summary>
    string Layout(string line, bool readsRight)
    {
        if (!RichText || !line.Contains('<'))
            return ArabicText.VisualLine(line, readsRight);
        int start = 0, end = line.Length;
        while (start < end && line[start] == '<' && line.IndexOf('>', start, end - start) is >= 0 and var close)
            start = close + 1;
        while (end > start && line[end - 1] == '>' && line.LastIndexOf('<', end - 1, end - start) is >= 0 and var open)
            end = open;
        return line.AsSpan(start, end - start).Contains('<')
            ? line
            : line[..start] + ArabicText.VisualLine(line[start..end], readsRight) + line[end..];
    }
}
