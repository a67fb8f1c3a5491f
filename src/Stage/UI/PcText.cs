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

    // Of the last field's text that was asked for places.
    readonly List<Row> rows = [];
    (string? Text, TextStyle Style, Area Area) rowsOf;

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

    protected override int ToDrawn(int place) => RowAt(place, drawn: false) is { } row ? row.Drawn + row.ToSeen(place - row.Written) : place;
    protected override int FromDrawn(int place) => RowAt(place, drawn: true) is { } row ? row.Written + row.FromSeen(place - row.Drawn) : place;
    protected override int DrawnAt(int character) => RowAt(character, drawn: false) is { } row ? row.Drawn + row.SeenAt(character - row.Written) : character;

    protected override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        KeepTrailingSpaces = ((PcText)source).KeepTrailingSpaces;
    }

    /// <summary>The row of the label's text that holds a place; null where all places are as written.</summary>
    Row? RowAt(int place, bool drawn)
    {
        if (!KeepTrailingSpaces || !ArabicText.HasRtl(Text))
            return null;
        if ((Text, Style, Rect.Area) is var now && now != rowsOf)
        {
            rowsOf = now;
            rows.Clear();
            rows.AddRange(RowsOf(Text, Wrap));
        }
        var at = rows.Count - 1;
        while (at > 0 && (drawn ? rows[at].Drawn : rows[at].Written) > place)
            at--;
        return rows[at];
    }

    /// <summary>A field's rows. They break where it breaks the text as written, so that caret and letters agree.</summary>
    IEnumerable<Row> RowsOf(string text, bool wraps)
    {
        breaker.Layout(text, Style with { Wrap = wraps, CutsHeight = false, SmallestSize = 0, RichText = false }, Rect.Area);
        var drawn = 0;
        for (var i = 0; i < breaker.LineCount; i++)
        {
            var (start, end) = (breaker.Line(i).Start, breaker.EndOf(i));
            var line = text[start..end];
            // Drawn, the spaces that hang over a full row's edge would stand before it.
            if (i + 1 < breaker.LineCount && text[end] != '\n')
                line = line.TrimEnd(' ');
            var row = new Row(start, drawn, line, ArabicText.Arrange(line, rtl: true));
            drawn += row.Seen.Length + 1;
            yield return row;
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
        if (KeepTrailingSpaces)
            return string.Join('\n', RowsOf(text, wraps).Select(static row => row.Seen));
        var readsRight = ArabicText.FirstStrongIsRtl(text);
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
            visual.Append(Layout(line.TrimEnd('\n', '\r').TrimEnd(' '), readsRight));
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

    /// <summary>One row of a field, and where it begins as written and as drawn.</summary>
    sealed record Row(int Written, int Drawn, string Text, VisualOrder? Order)
    {
        public string Seen => Order?.Seen ?? Text;

        // What isn't drawn, such as a line break, stands at the row's end.
        public int ToSeen(int place) => Order?.CaretAt(place) ?? Math.Min(place, Text.Length);
        public int FromSeen(int place) => Order?.PlaceAt(place) ?? Math.Min(place, Text.Length);
        public int SeenAt(int character) => character >= Text.Length ? Seen.Length : Order?.PlaceOf(character) ?? character;
    }
}
