using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace ZyrMobile.IO;

/// <summary>
/// Prepares right-to-left text for drawing that places one glyph per character from left to right:
/// joins Arabic letters (<see cref="Shape(string)"/>) and puts lines into the order they are seen in.
/// Texts without right-to-left characters come back as the same object.
/// </summary>
public static class ArabicText
{
    /// <summary>Longer texts are left as they are.</summary>
    public const int MaxLength = 16_384;

    const char First = '\u0621', Last = '\u064A', Lam = '\u0644', Tatweel = '\u0640';
    const int Isolated = 0, Final = 1, Initial = 2, Medial = 3;

    /// <summary>How many forms each letter from hamza to yeh has: 2 join to the right only, 4 on both sides.</summary>
    const string FormCounts = "122224242444442222444444440000004444444224";

    // The forms of all letters follow each other from U+FE80 on.
    static readonly char[] FirstForms = MakeFirstForms();

    enum Dir : byte
    {
        Neutral, Left, Right,
    }

    public static bool HasRtl([NotNullWhen(true)] string? text)
    {
        foreach (var value in text.AsSpan())
            if (IsRtl(value))
                return true;
        return false;
    }

    /// <summary>Whether a text reads from the right: by its first letter, or when it has none.</summary>
    public static bool FirstStrongIsRtl(string? text)
    {
        foreach (var value in text.AsSpan(0, Math.Min(text?.Length ?? 0, MaxLength)))
            if (IsRtl(value))
                return true;
            else if (char.IsLetter(value))
                return false;
        return true;
    }

    /// <summary>Replaces Arabic letters by the forms in which they join their neighbours.</summary>
    [return: NotNullIfNotNull(nameof(text))]
    public static string? Shape(string? text) => IsPlain(text) ? text : Shape(text, null);

    /// <summary>A line in the order it is seen in.</summary>
    /// <param name="rtl">It reads from the right.</param>
    [return: NotNullIfNotNull(nameof(line))]
    public static string? VisualLine(string? line, bool rtl = true) => Arrange(line, rtl)?.Seen ?? line;

    /// <summary>The same for a right-to-left line with a caret before character <paramref name="logicalCaret"/>.</summary>
    [return: NotNullIfNotNull(nameof(line))]
    public static string? VisualLine(string? line, int logicalCaret, out int visualCaret)
    {
        var order = Arrange(line, rtl: true);
        visualCaret = Math.Min(logicalCaret, line?.Length ?? 0);
        if (order != null)
            visualCaret = order.CaretAt(visualCaret);
        return order?.Seen ?? line;
    }

    /// <summary>The same with all places; null when the line stays as it is.</summary>
    public static VisualOrder? Arrange(string? line, bool rtl)
    {
        if (IsPlain(line))
            return null;

        var places = new int[line.Length];
        var shaped = Shape(line, places);
        var directions = Classify(shaped);
        var order = Ascending(shaped.Length);
        var mirrored = new bool[shaped.Length];
        if (rtl)
        {
            LayOutRtl(directions, order, 0, shaped.Length);
            mirrored = Array.ConvertAll(directions, static direction => direction == Dir.Right);
            return new(Ordered(shaped, order, mirrored), places, order, mirrored);
        }
        for (var at = 0; at < shaped.Length; at++)
        {
            if (directions[at] != Dir.Right)
                continue;
            // A right-to-left stretch goes on over numbers and signs until the next Latin letter.
            var end = at + 1;
            for (var next = end; next < shaped.Length && !IsLatinLetter(shaped[next], directions[next]); next++)
                if (directions[next] == Dir.Right)
                    end = next + 1;
            end = TakeIn(shaped, directions, at, end);
            LayOutRtl(directions, order, at, end);
            for (var i = at; i < end; i++)
                mirrored[i] = directions[i] == Dir.Right;
            at = end - 1;
        }
        return new(Ordered(shaped, order, mirrored), places, order, mirrored);
    }

    static bool IsPlain([NotNullWhen(false)] string? text) => text is null || text.Length > MaxLength || !HasRtl(text);

    static bool IsRtl(char value) =>
        value is >= '\u0590' and <= '\u08FF' && !IsArabicDigit(value) || value is (>= '\uFB1D' and <= '\uFDFF') or (>= '\uFE70' and <= '\uFEFF');

    static bool IsArabicDigit(char value) => value is (>= '\u0660' and <= '\u0669') or (>= '\u06F0' and <= '\u06F9');

    static bool IsDigit(char value) => char.IsAsciiDigit(value) || IsArabicDigit(value);
    static bool IsLatinLetter(char value, Dir direction) => direction == Dir.Left && !IsDigit(value) && char.IsLetter(value);

    /// <summary>Marks above and below letters don't part them.</summary>
    static bool IsTransparent(char value) => value is (>= '\u064B' and <= '\u065F') or '\u0670' or (>= '\u06D6' and <= '\u06ED');

    static bool IsAlef(char value) => value is '\u0622' or '\u0623' or '\u0625' or '\u0627';

    /// <param name="map">Takes the place in the result of each character, if given.</param>
    static string Shape(string text, int[]? map)
    {
        var shaped = new char[text.Length];
        var length = 0;
        for (var i = 0; i < text.Length; i++)
        {
            if (map is not null)
                map[i] = length;
            var letter = text[i];
            if (FormCount(letter) == 0)
            {
                shaped[length++] = letter;
                continue;
            }

            var previous = Neighbour(text, i, -1);
            var next = Neighbour(text, i, 1);
            var joinsBack = previous >= 0 && JoinsNext(text[previous]) && JoinsPrevious(letter);
            if (letter == Lam && next >= 0 && IsAlef(text[next]))
            {
                var ligature = length;
                shaped[length++] = (char)(LamAlef(text[next]) + (joinsBack ? Final : Isolated));
                while (++i < next)
                {
                    if (map is not null)
                        map[i] = length;
                    shaped[length++] = text[i];
                }
                if (map is not null)
                    map[next] = ligature;
                continue;
            }
            var joinsOn = next >= 0 && JoinsNext(letter) && JoinsPrevious(text[next]);
            shaped[length++] = FormOf(letter, (joinsOn ? Initial : Isolated) + (joinsBack ? Final : Isolated));
        }
        return new string(shaped, 0, length);
    }

    static int Neighbour(string text, int index, int step)
    {
        do
            index += step;
        while ((uint)index < (uint)text.Length && IsTransparent(text[index]));
        return index < text.Length ? index : -1;
    }

    static bool JoinsNext(char value) => value == Tatweel || FormCount(value) == 4;
    static bool JoinsPrevious(char value) => value == Tatweel || FormCount(value) >= 2;

    static int FormCount(char value) => value switch
    {
        >= First and <= Last => FormCounts[value - First] - '0',
        _ => FurtherLetter(value).Forms,
    };

    // Letters that join to the right only are drawn isolated at a word's start and final inside it.
    static char FormOf(char letter, int form) => (char)(FirstForm(letter) + (form < FormCount(letter) ? form : form & Final));

    static char FirstForm(char letter) => letter <= Last ? FirstForms[letter - First] : FurtherLetter(letter).First;

    /// <summary>Letters of Persian and of foreign words.</summary>
    static (char First, int Forms) FurtherLetter(char letter) => letter switch
    {
        '\u067E' => ('\uFB56', 4),
        '\u0686' => ('\uFB7A', 4),
        '\u0698' => ('\uFB8A', 2),
        '\u06A9' => ('\uFB8E', 4),
        '\u06AF' => ('\uFB92', 4),
        '\u06CC' => ('\uFBFC', 4),
        _ => default,
    };

    static char LamAlef(char alef) => alef switch
    {
        '\u0622' => '\uFEF5',
        '\u0623' => '\uFEF7',
        '\u0625' => '\uFEF9',
        _ => '\uFEFB',
    };

    /// <summary>What belongs to a right-to-left stretch behind its last letter: numbers, and the ends of brackets that open in it.</summary>
    static int TakeIn(string text, Dir[] directions, int start, int end)
    {
        for (var i = end; i < text.Length; i++)
        {
            if (directions[i] == Dir.Left)
            {
                while (i < text.Length && directions[i] == Dir.Left && !IsLatinLetter(text[i], Dir.Left))
                    end = ++i;
                if (i < text.Length && directions[i] == Dir.Left)
                    break;
                i--;
            }
            else if (Mirror(text[i]) is var open && open < text[i])
            {
                var before = text.AsSpan(start, i - start);
                if (before.Count(open) <= before.Count(text[i]))
                    break;
                end = i + 1;
            }
        }
        return end;
    }

    static char[] MakeFirstForms()
    {
        var next = '\uFE80';
        return Array.ConvertAll(FormCounts.ToCharArray(), count =>
        {
            var first = next;
            next = (char)(next + count - '0');
            return first;
        });
    }

    /// <summary>The direction of each character; signs inside numbers belong to them.</summary>
    static Dir[] Classify(string text)
    {
        var directions = new Dir[text.Length];
        for (var i = 0; i < text.Length; i++)
        {
            var value = text[i];
            var afterDigit = i > 0 && IsDigit(text[i - 1]);
            var beforeDigit = i + 1 < text.Length && IsDigit(text[i + 1]);
            directions[i] =
                IsRtl(value) ? Dir.Right :
                char.IsLetterOrDigit(value) ||
                value switch
                {
                    '%' => afterDigit,
                    ',' or '.' or '/' or ':' => afterDigit && beforeDigit,
                    '+' or '-' => beforeDigit,
                    _ => false,
                } ? Dir.Left : Dir.Neutral;
        }
        return directions;
    }

    /// <summary>Reverses a stretch but for its left-to-right runs; neutral characters take sides first.</summary>
    static void LayOutRtl(Dir[] directions, int[] order, int start, int end)
    {
        for (var i = start; i < end; i++)
        {
            if (directions[i] != Dir.Neutral)
                continue;
            var next = i;
            while (next < end && directions[next] == Dir.Neutral)
                next++;
            var inLeft = i > start && directions[i - 1] == Dir.Left && next < end && directions[next] == Dir.Left;
            Array.Fill(directions, inLeft ? Dir.Left : Dir.Right, i, next - i);
            i = next - 1;
        }

        Array.Reverse(order, start, end - start);
        for (var i = start; i < end; i++)
        {
            var next = i;
            while (next < end && directions[order[next]] == Dir.Left)
                next++;
            if (next - i > 1)
                Array.Reverse(order, i, next - i);
            i = Math.Max(i, next - 1);
        }
    }

    static string Ordered(string text, int[] order, bool[] mirrored)
    {
        // The two units of one character keep their order.
        for (var i = 1; i < order.Length; i++)
            if (order[i] == order[i - 1] - 1 && char.IsSurrogatePair(text[order[i]], text[order[i - 1]]))
                (order[i - 1], order[i]) = (order[i], order[i - 1]);
        return string.Create(order.Length, (text, order, mirrored), static (result, from) =>
        {
            for (var i = 0; i < result.Length; i++)
            {
                var at = from.order[i];
                result[i] = from.mirrored[at] ? Mirror(from.text[at]) : from.text[at];
            }
        });
    }

    static int[] Ascending(int length)
    {
        var order = new int[length];
        for (var i = 0; i < length; i++)
            order[i] = i;
        return order;
    }

    static char Mirror(char value) => value switch
    {
        '(' => ')', ')' => '(',
        '<' => '>', '>' => '<',
        '[' => ']', ']' => '[',
        '{' => '}', '}' => '{',
        '«' => '»', '»' => '«',
        _ => value,
    };
}
