using System.Globalization;
using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>
/// One control of a layout file: its name, its desktop class and its properties as text. The typed
/// views read that text anew at each call.
/// </summary>
public sealed class IfControl
{
    const int HiddenStyle = 0x40, AnimatedStyle = 0x200;

    static readonly string[] CornerKeys = ["UV_LT", "UV_RT", "UV_RB", "UV_LB"];
    static readonly float[] WholePicture = [0, 0, 1, 0, 1, 1, 0, 1];

    // There are thousands of controls with a dozen properties each: pairs side by side take least, and
    // controls that have the same keys share them.
    string[] keys, values;
    int count;

    public IfControl(string name, string kind) : this(name, kind, [], [])
    {
    }

    /// <param name="keys">May hold more than there are values.</param>
    internal IfControl(string name, string kind, string[] keys, string[] values)
    {
        (Name, Class) = (name, kind);
        (this.keys, this.values, count) = (keys, values, values.Length);
    }

    public string Name { get; }
    public string Class { get; }

    /// <summary>All properties, for a look at them; their keys have no case.</summary>
    public IReadOnlyDictionary<string, string> Props =>
        Enumerable.Range(0, count).ToDictionary(i => keys[i], i => values[i], StringComparer.OrdinalIgnoreCase);

    /// <summary>x, y, width and height in desktop pixels.</summary>
    public int[] Rect => Ints(Get("Rect"), 4, 0);

    /// <summary>How far the text area stands off the left, top, right and bottom edge.</summary>
    public int[] ClientRect => Ints(Get("ClientRect"), 4, 0);

    public int Id => Int("ID");
    public int Style => Int("Style");

    /// <summary>0 left, 1 centre, 2 right.</summary>
    public int HAlign => Int("HAlign");

    /// <summary>0 top, 1 middle, 2 bottom.</summary>
    public int VAlign => Int("VAlign");

    public int FontIndex => Int("FontIndex");

    /// <summary>Alpha, red, green and blue, 0 to 255.</summary>
    public int[] Color => Ints(Get("Color"), 4, 255);

    /// <summary>Alpha, red, green and blue, 0 to 255.</summary>
    public int[] FontColor => Ints(Get("FontColor"), 4, 255);

    /// <summary>The picture's path in the Media archive.</summary>
    public string? Ddj => NotEmpty(Get("DDJ"));

    /// <summary>The caption, or the key of its text.</summary>
    public string? Text => Get("Text");

    /// <summary>A section of the same file whose controls belong into this one.</summary>
    public string? SubSection => NotEmpty(Get("SubSection"));

    public bool StartsHidden => (Style & HiddenStyle) != 0;
    public bool IsAnimated => (Style & AnimatedStyle) != 0;

    /// <summary>The picture's part: u and v of the left top, right top, right bottom and left bottom corners; v runs down.</summary>
    public float[] Uv
    {
        get
        {
            var corners = (float[])WholePicture.Clone();
            for (var i = 0; i < CornerKeys.Length; i++)
                ReadCorner(Get(CornerKeys[i]), corners.AsSpan(i * 2, 2));
            return corners;
        }
    }

    public bool HasUvCrop
    {
        get
        {
            foreach (var key in CornerKeys)
                if (Get(key) != null)
                    return !Uv.AsSpan().SequenceEqual(WholePicture);
            return false;
        }
    }

    /// <summary>Reads the numbers of a property into a place of the caller's.</summary>
    public void Read(string key, Span<int> numbers, int fallback = 0) => Parse(Get(key), numbers, fallback);

    public string? Get(string key) => IndexOf(key) is >= 0 and var at ? values[at] : null;

    /// <summary>Adds a property, or replaces it. Only while the control is read.</summary>
    internal void Set(string key, string value)
    {
        var at = IndexOf(key);
        if (at < 0)
        {
            at = count++;
            if (at == values.Length)
            {
                Array.Resize(ref keys, at + 8);
                Array.Resize(ref values, at + 8);
            }
            keys[at] = key;
        }
        values[at] = value;
    }

    /// <summary>Numbers between commas; those that are missing or don't read are the fallback.</summary>
    public static int[] Ints(string? text, int count, int fallback)
    {
        var numbers = new int[count];
        Parse(text, numbers, fallback);
        return numbers;
    }

    public override string ToString() => $"{Name}:{Class}";

    static void Parse(string? text, Span<int> numbers, int fallback)
    {
        if (TryPlain(text, numbers))
            return;
        numbers.Fill(fallback);
        var rest = text.AsSpan();
        foreach (ref var each in numbers)
        {
            var comma = rest.IndexOf(',');
            if (SpanNumber.TryParse((comma < 0 ? rest : rest[..comma]).Trim(), out int number))
                each = number;
            if (comma < 0)
                return;
            rest = rest[(comma + 1)..];
        }
    }

    /// <summary>Nearly all: as many numbers as wanted, of digits only.</summary>
    static bool TryPlain(ReadOnlySpan<char> text, Span<int> numbers)
    {
        int at = 0, digits = 0, number = 0;
        foreach (var c in text)
            if (char.IsAsciiDigit(c) && digits < 9)
                (number, digits) = (number * 10 + (c - '0'), digits + 1);
            else if (c == ',' && digits > 0 && at < numbers.Length - 1)
                (numbers[at++], number, digits) = (number, 0, 0);
            else
                return false;
        if (digits == 0 || at != numbers.Length - 1)
            return false;
        numbers[at] = number;
        return true;
    }

    int IndexOf(string key)
    {
        // Most keys are the same objects as those asked for; behind the values stand those that the control lacks.
        for (var i = 0; i < keys.Length; i++)
            if (ReferenceEquals(keys[i], key))
                return i < count ? i : -1;
        for (var i = 0; i < count; i++)
            if (keys[i].Equals(key, StringComparison.OrdinalIgnoreCase))
                return i;
        return -1;
    }

    static void ReadCorner(string? text, Span<float> corner)
    {
        var comma = text?.IndexOf(',') ?? -1;
        if (comma < 0)
            return;
        var v = text.AsSpan(comma + 1);
        var end = v.IndexOf(',');
        ReadCoordinate(text.AsSpan(0, comma), ref corner[0]);
        ReadCoordinate(end < 0 ? v : v[..end], ref corner[1]);
    }

    static void ReadCoordinate(ReadOnlySpan<char> text, ref float coordinate)
    {
        if (float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) && float.IsFinite(value))
            coordinate = value;
    }

    static string? NotEmpty(string? text) => string.IsNullOrEmpty(text) ? null : text;

    int Int(string key) => SpanNumber.TryParse(FirstPart(Get(key)), out int number) ? number : 0;

    static ReadOnlySpan<char> FirstPart(string? text)
    {
        var part = text.AsSpan();
        var comma = part.IndexOf(',');
        return (comma < 0 ? part : part[..comma]).Trim();
    }
}
