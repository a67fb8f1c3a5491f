/*
 * Holds a JSON value as a tree of nodes and turns it into text and back. Type says which of the
 * other properties counts: arrays and objects own a list and grow through Add, while the other
 * kinds are fixed once made. Parse hands the text to Reader, which builds its result with the same
 * factory methods and Add; ToString goes down the tree through Write. Asking a value for a member
 * or item it can't have gives null, not an exception.
 */
using System.Globalization;
using System.Text;

namespace ZyrMobile.IO;

/// <summary>
/// A small JSON document for settings records. Texts that are malformed, too long or too deep give no
/// value instead of an error, and the builders ignore what would pass a limit.
/// </summary>
public sealed partial class JsonValue
{
    public const int MaxLength = 65_536;
    /// <summary>Levels below the top value.</summary>
    public const int MaxDepth = 16;
    /// <summary>Most members of an object, and most items of an array.</summary>
    public const int MaxMembers = 4096;

    public enum Kind
    {
        Null, Bool, Number, String, Array, Object,
    }

    /// <summary>
    /// One instance can be shared by all trees, since it has no list and Add leaves it unchanged.
    /// </summary>
    public static readonly JsonValue Null = new(Kind.Null);

    readonly List<KeyValuePair<string, JsonValue>>? members;
    readonly List<JsonValue>? items;

    /// <summary>
    /// Creates only the list that fits the kind. The other stays null, and lookups and Add test for
    /// that instead of Type.
    /// </summary>
    JsonValue(Kind type)
    {
        Type = type;
        if (type == Kind.Object)
            members = [];
        else if (type == Kind.Array)
            items = [];
    }

    public Kind Type { get; }
    public double Number { get; private init; }
    public string? String { get; private init; }
    public bool Bool { get; private init; }

    public bool IsObject => Type == Kind.Object;
    public bool IsArray => Type == Kind.Array;
    public int Count => members?.Count ?? items?.Count ?? 0;
    /// <summary>In the order they were added; a key may occur twice.</summary>
    public IReadOnlyList<KeyValuePair<string, JsonValue>> Members => members ?? [];
    public IReadOnlyList<JsonValue> Items => items ?? [];

    /// <summary>The first member of a key.</summary>
    public JsonValue? this[string? key]
    {
        // Searches in order, so with {"a":1,"a":2} the key a gives 1. A null key finds nothing, as
        // Add takes none.
        get
        {
            if (members is not null)
                foreach (var member in members)
                    if (member.Key == key)
                        return member.Value;
            return null;
        }
    }

    /// <summary>
    /// As uint a negative index exceeds any count, so one comparison covers both ends.
    /// </summary>
    public JsonValue? this[int index] => items is not null && (uint)index < (uint)items.Count ? items[index] : null;

    public static JsonValue Of(double value) => new(Kind.Number) { Number = value };
    public static JsonValue Of(string? value) => value is null ? Null : new(Kind.String) { String = value };
    public static JsonValue Of(bool value) => new(Kind.Bool) { Bool = value };
    public static JsonValue NewObject() => new(Kind.Object);
    public static JsonValue NewArray() => new(Kind.Array);

    public JsonValue Add(string? key, JsonValue? value)
    {
        // For a value that isn't an object the count is null and the comparison false, so nothing
        // happens. A missing value is stored as Null, which spares readers of the list a null
        // test.
        if (key is not null && members?.Count < MaxMembers)
            members.Add(new(key, value ?? Null));
        return this;
    }

    public JsonValue Add(string? key, int value) => Add(key, Of(value));

    public JsonValue Add(JsonValue? value)
    {
        if (items?.Count < MaxMembers)
            items.Add(value ?? Null);
        return this;
    }

    /// <summary>A number cut to a whole one within 32 bits, or 1 and 0 for a bool.</summary>
    public int AsInt(int fallback) => Type switch
    {
        Kind.Bool => Bool ? 1 : 0,
        Kind.Number when !double.IsNaN(Number) => (int)Math.Clamp(Number, int.MinValue, int.MaxValue),
        _ => fallback,
    };

    /// <summary>
    /// AsInt returns the fallback for a kind that is neither number nor bool, so the text "5" isn't
    /// converted; the ?? supplies it when the key is missing.
    /// </summary>
    public int Int(string key, int fallback) => this[key]?.AsInt(fallback) ?? fallback;

    public override string ToString()
    {
        var text = new StringBuilder(128);
        Write(text, 0);
        return text.ToString();
    }

    public static JsonValue? Parse(string? text)
    {
        if (text is null or "" || text.Length > MaxLength)
            return null;
        var reader = new Reader(text);
        // Only white space may follow the value: for 1 2 the 1 is read, then AtEnd is false and
        // the result null.
        return reader.TryValue(0, out var value) && reader.AtEnd ? value : null;
    }

    void Write(StringBuilder text, int depth)
    {
        // Ends the recursion even for an array that was added to itself; what lies 17 levels below
        // the top comes out as null.
        if (depth > MaxDepth)
        {
            text.Append("null");
            return;
        }
        switch (Type)
        {
            case Kind.Bool:
                text.Append(Bool ? "true" : "false");
                break;
            case Kind.Number:
                WriteNumber(text, Number);
                break;
            case Kind.String:
                WriteString(text, String!);
                break;
            case Kind.Array:
                text.Append('[');
                for (var i = 0; i < items!.Count; i++)
                {
                    if (i > 0)
                        text.Append(',');
                    items[i].Write(text, depth + 1);
                }
                text.Append(']');
                break;
            case Kind.Object:
                text.Append('{');
                for (var i = 0; i < members!.Count; i++)
                {
                    if (i > 0)
                        text.Append(',');
                    WriteString(text, members[i].Key);
                    text.Append(':');
                    members[i].Value.Write(text, depth + 1);
                }
                text.Append('}');
                break;
            default:
                text.Append("null");
                break;
        }
    }

    static void WriteNumber(StringBuilder text, double number)
    {
        // Whole numbers below this are printed through long, without an exponent: 3.0 gives 3. The
        // limit also keeps values such as 1e300 away from the cast, which they would overflow.
        const double MostWhole = 1e15;
        if (!double.IsFinite(number))
            text.Append("null");
        else if (Math.Abs(number) < MostWhole && number == Math.Truncate(number))
            text.Append((long)number);
        else
        {
            // 15 digits where they read back to the same number: 0.1 rather than 0.10000000000000001.
            var digits = number.ToString("G15", CultureInfo.InvariantCulture);
            // The sum 0.1 + 0.2 has the 15 digits 0.3, which read back as another number, so G17
            // writes 0.30000000000000004.
            text.Append(double.Parse(digits, CultureInfo.InvariantCulture) == number
                ? digits
                : number.ToString("G17", CultureInfo.InvariantCulture));
        }
    }

    static void WriteString(StringBuilder text, string value)
    {
        text.Append('"');
        foreach (var each in value)
            _ = each switch
            {
                '\b' => text.Append(@"\b"),
                '\t' => text.Append(@"\t"),
                '\n' => text.Append(@"\n"),
                '\f' => text.Append(@"\f"),
                '\r' => text.Append(@"\r"),
                '"' or '\\' => text.Append('\\').Append(each),
                < ' ' => text.Append($@"\u{(int)each:x4}"),
                _ => text.Append(each),
            };
        text.Append('"');
    }
}
