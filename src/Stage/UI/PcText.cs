using System.Text;
using ZyrMobile.IO;

namespace ZyrMobile.Stage.UI;

/// <summary>
/// The text of every label. Arabic and Hebrew are drawn in the order they are seen in, with joined letters; what
/// callers set and read stays as it is written. What is too wide for its box becomes smaller, and then ends in "…"; whoever
/// rests the mouse on it reads the whole (<see cref="CutAt"/>).
/// </summary>
public sealed class PcText : Label
{
    /// <summary>How small letters may become to fit, as a share of their size. Short texts, such as counts, are never cut.</summary>
    const float LeastShare = 0.75f, LeastShareUncut = 0.5f;
    const int UncutLength = 6;

    /// <summary>From so many on, the list of those that are cut is looked through for old ones.</summary>
    const int MostCut = 100;

    /// <summary>Boxes narrower than so many letters were not made for their text.</summary>
    const float LeastLetters = 0.6f;

    const string More = "…";

    static readonly List<PcText> cut = [];

    static readonly TextGenerator breaker = new(256);
    static readonly StringBuilder visual = new(256);

    string? written, drawn;
    TextStyle drawnStyle;
    Area drawnArea;

    // Of the last text that was asked for places.
    VisualOrder? order;
    string? ordered;

    // The last text that was checked for its width, and what is left of it.
    string? whole;
    string shortened = "";
    (TextStyle Style, float Width) shortenedFor;

    /// <summary>For fields: spaces at the end stay, and a text with letters that read from the right begins there.</summary>
    public bool KeepTrailingSpaces { get; set; }

    /// <summary>Whether a text without line breaks is kept within its box. A least size that is set goes before.</summary>
    public bool KeepsToBox { get; set; }

    /// <summary>Whether its end is missing now.</summary>
    public bool IsCut { get; private set; }

    /// <summary>The label below a point of the screen whose end is missing; null for none.</summary>
    public static PcText? CutAt(Vector2 point)
    {
        for (var i = cut.Count - 1; i >= 0; i--)
            if (cut[i] is { Gone: false, IsCut: true } label)
            {
                if (label.Runs && label.Rect.ScreenArea.Contains(point))
                    return label;
            }
            else
                cut.RemoveAt(i);
        return null;
    }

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

    protected override bool FitsBox => KeepsToBox && !Wrap && SmallestSize == 0 && Rect.Size.X > Size * LeastLetters;
    protected override int LeastToFit => Math.Max(1, (int)MathF.Round(Size * (LetterCount <= UncutLength ? LeastShareUncut : LeastShare)));

    protected override string Shortened(string text, in TextStyle style, Area area)
    {
        if (!FitsBox || text.Length <= UncutLength || RichText && text.Contains('<') || text.Contains('\n'))
            return Whole(text);
        if (ReferenceEquals(text, whole) && shortenedFor == (style, area.Width))
            return shortened;
        (whole, shortenedFor) = (text, (style, area.Width));
        var least = style with { Size = style.SmallestSize, SmallestSize = 0 };
        breaker.Layout(text, least, area);
        if (breaker.Extent.X <= area.Width + 1)
            return shortened = Whole(text);
        breaker.Layout(text + More, least, default);
        var room = area.Width - breaker.Character(text.Length).Advance;
        var (end, left) = (0, breaker.Character(0).X);
        while (end < text.Length && breaker.Character(end) is var next && next.X + next.Advance - left <= room)
            end++;
        if (end > 0 && char.IsHighSurrogate(text[end - 1]))
            end--;
        if (!IsCut)
        {
            if (cut.Count >= MostCut)
                cut.RemoveAll(static label => label.Gone || !label.IsCut);
            cut.Add(this);
        }
        IsCut = true;
        return shortened = text[..end].TrimEnd() + More;
    }

    string Whole(string text)
    {
        IsCut = false;
        return text;
    }

    protected override int ToDrawn(int place) => Order is { } order ? order.CaretAt(place) : place;
    protected override int FromDrawn(int place) => Order is { } order ? order.PlaceAt(place) : place;
    protected override int DrawnAt(int character) => Order is { } order ? order.PlaceOf(character) : character;

    protected override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        (KeepTrailingSpaces, KeepsToBox) = (((PcText)source).KeepTrailingSpaces, ((PcText)source).KeepsToBox);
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
