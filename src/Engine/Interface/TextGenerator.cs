using System.Numerics;

namespace ZyrMobile.Engine.Interface;

/// <summary>
/// Lays out a text as a label would. Reusable; results hold until the next call. Characters go from left to right,
/// one glyph for each code point.
/// </summary>
public sealed class TextGenerator(int capacity = 0)
{
    /// <summary>Longer texts are laid out up to here.</summary>
    public const int MostCharacters = 1 << 16;

    const int TabSpaces = 4;

    // Widths come back from units with rounding errors.
    const float Slack = 0.05f;

    Cell[] cells = capacity > 0 ? new Cell[capacity] : [];
    Row[] rows = new Row[1];
    int count, rowCount, end;
    TextStyle style;
    Area area;
    float scale = 1;

    /// <summary>The size that was used, which a shrinking text chooses itself.</summary>
    public int Size => style.Size;

    public int LineCount => rowCount;

    /// <summary>One for each UTF-16 unit of the text; marks and second halves have no advance.</summary>
    public int CharacterCount => count;

    /// <summary>Width of the widest line and height of all, in units.</summary>
    public Vector2 Extent { get; private set; }

    /// <param name="area">Where the text stands, in the units that all results have.</param>
    public void Layout(ReadOnlySpan<char> text, in TextStyle style, Area area)
    {
        this.area = area;
        Run(text, style);
        if (style.SmallestSize <= 0 || Fits())
            return;
        var (fits, tooLarge) = (Math.Min(style.SmallestSize, style.Size), style.Size);
        while (tooLarge - fits > 1)
        {
            var middle = (fits + tooLarge) / 2;
            Run(text, style with { Size = middle });
            if (Fits())
                fits = middle;
            else
                tooLarge = middle;
        }
        Run(text, style with { Size = fits });
    }

    public TextLine Line(int index)
    {
        var row = rows[CheckedIndex(index, rowCount)];
        return new(row.Start, area.Top - row.Top / scale, row.Height / scale);
    }

    public TextCharacter Character(int index)
    {
        ref readonly var cell = ref cells[CheckedIndex(index, count)];
        return new(area.Left + (rows[RowOf(index)].Left + cell.X) / scale, cell.Advance / scale);
    }

    /// <summary>The line that holds a character, or the place after the last one.</summary>
    public int RowOf(int index)
    {
        int low = 0, high = rowCount - 1;
        while (low < high)
        {
            var middle = (low + high + 1) / 2;
            if (rows[middle].Start <= index)
                low = middle;
            else
                high = middle - 1;
        }
        return low;
    }

    /// <summary>Where a caret before a character stands.</summary>
    public float CaretX(int index)
    {
        var row = RowOf(index);
        if (index < count && index < EndOf(row))
            return Character(index).X;
        if (index <= rows[row].Start || count == 0)
            return area.Left + rows[row].Left / scale;
        var last = Character(Math.Min(index, count) - 1);
        return last.X + last.Advance;
    }

    /// <summary>The place between two characters that is nearest to a point.</summary>
    public int IndexAt(Vector2 point)
    {
        var row = RowAt(point);
        var end = EndOf(row);
        for (var i = rows[row].Start; i < end; i++)
        {
            var character = Character(i);
            if (character.Advance > 0 && point.X < character.X + character.Advance / 2)
                return i;
        }
        return end;
    }

    /// <summary>The character at a point; -1 beside its row.</summary>
    public int CharacterAt(Vector2 point)
    {
        var row = RowAt(point);
        var end = EndOf(row);
        for (var i = rows[row].Start; i < end; i++)
        {
            var character = Character(i);
            if (point.X >= character.X && point.X < character.X + character.Advance)
                return i;
        }
        return -1;
    }

    /// <summary>The place after a line's last character, its line feed or the space it broke at not counted.</summary>
    public int EndOf(int row)
    {
        if (row + 1 >= rowCount)
            return end;
        var next = rows[row + 1].Start;
        return next > rows[row].Start && (cells[next - 1].Code == '\n' || Characters.IsSpace(cells[next - 1].Code)) ? next - 1 : next;
    }

    /// <summary>All characters that stand in a line; a text cut below has more.</summary>
    internal ReadOnlySpan<Cell> Cells => cells.AsSpan(0, end);
    internal ReadOnlySpan<Row> Rows => rows.AsSpan(0, rowCount);
    internal int Pixels => style.Pixels;

    void Run(ReadOnlySpan<char> text, in TextStyle style)
    {
        this.style = style;
        scale = style.Scale;
        Read(text);
        Break(style.Wrap ? area.Width * scale + Slack : float.MaxValue);
        Align();
    }

    int RowAt(Vector2 point)
    {
        var row = 0;
        while (row + 1 < rowCount && point.Y < area.Top - rows[row + 1].Top / scale)
            row++;
        return row;
    }

    bool Fits() => Extent.Y <= area.Height + Slack && Extent.X <= area.Width + Slack;

    /// <summary>Turns the text into code points with their advances, colours and weight.</summary>
    void Read(ReadOnlySpan<char> text)
    {
        count = Math.Min(text.Length, MostCharacters);
        if (cells.Length < count || cells.Length > 1024 && count < cells.Length / 8)
            cells = new Cell[Math.Max(count, 16)];
        var pixels = style.Pixels;
        var regular = style.Font.Sized(pixels, style.Bold, style.Italic);
        var bold = style.RichText && !style.Bold ? style.Font.Sized(pixels, true, style.Italic) : regular;
        var marks = default(Marks);
        var isUnderlined = false;
        for (var i = 0; i < count; i++)
        {
            var c = text[i];
            if (c == Characters.Underline)
            {
                (cells[i], isUnderlined) = (default, true);
                continue;
            }
            if (c == '<' && style.RichText && marks.Read(text[i..count]) is > 0 and var length)
            {
                cells.AsSpan(i, length).Clear();
                i += length - 1;
                continue;
            }
            var isBold = style.Bold || marks.Bold > 0;
            var font = isBold ? bold : regular;
            ref var cell = ref cells[i];
            cell = new() { Code = c, Color = marks.Color, IsBold = isBold, IsUnderlined = isUnderlined };
            isUnderlined = false;
            if (c == '\t')
            {
                cell.Advance = font.Of(' ').Advance * TabSpaces;
                continue;
            }
            var isPair = char.IsSurrogate(c) && i + 1 < count && char.IsSurrogatePair(c, text[i + 1]);
            if (char.IsSurrogate(c))
                cell.Code = isPair ? char.ConvertToUtf32(c, text[i + 1]) : Characters.Broken;
            var glyph = font.Of(cell.Code);
            cell.Advance = glyph.Advance;
            if (i > 0 && (glyph.IsMark || Characters.HasRing(c)))
                Stack(ref cells[i - 1], ref cell, font, glyph);
            if (isPair)
                cells[++i] = default;
        }
    }

    /// <summary>Moves marks on the same letter apart, as tone marks above vowels.</summary>
    static void Stack(ref Cell before, ref Cell cell, SizedFont font, Glyph glyph)
    {
        if (before.Code == 0 || font.Of(before.Code) is not { IsMark: true } first)
            return;
        var (firstBottom, firstTop) = (first.Bottom + before.Lift, first.Top + before.Lift);
        if (firstTop <= glyph.Bottom || firstBottom >= glyph.Top)
            return;
        if (!glyph.IsMark)
            before.Lift += Math.Max(0, glyph.Top - firstBottom - Glyph.Rim);
        else if (glyph.Bottom > 0)
            cell.Lift = firstTop - glyph.Bottom - Glyph.Rim;
        else
            cell.Lift = firstBottom - glyph.Top + Glyph.Rim;
    }

    /// <summary>Finds the lines and each character's place in its line, in pixels.</summary>
    void Break(float width)
    {
        rowCount = 0;
        int start = 0, mayBreak = 0, x = 0, before = 0;
        for (var i = 0; i < count; i++)
        {
            ref var cell = ref cells[i];
            if (cell.Code == '\n')
            {
                cell.X = x;
                EndRow(start, i);
                (start, mayBreak, x, before) = (i + 1, i + 1, 0, 0);
                continue;
            }
            var isSpace = Characters.IsSpace(cell.Code);
            if (cell.Advance > 0 && Characters.MayBreak(before, cell.Code))
                mayBreak = i;
            // Spaces hang over the edge; marks above a letter stay with it.
            while (x + cell.Advance > width && !isSpace && cell.Advance > 0 && x > 0)
            {
                var next = mayBreak > start ? mayBreak : BeforeNumber(start, i);
                EndRow(start, next);
                (start, mayBreak, x) = (next, next, 0);
                for (var k = next; k < i; k++)
                {
                    cells[k].X = x;
                    x += cells[k].Advance;
                }
            }
            cell.X = x;
            x += cell.Advance;
            if (isSpace)
                mayBreak = i + 1;
            if (cell.Advance > 0)
                before = cell.Code;
        }
        EndRow(start, count);
    }

    /// <summary>Languages without spaces break anywhere, but for numbers that fit into a line.</summary>
    int BeforeNumber(int start, int at)
    {
        var first = at;
        while (first > start && Characters.IsInNumber(cells[first].Code) && Characters.IsInNumber(cells[first - 1].Code))
            first--;
        return first > start ? first : at;
    }

    void EndRow(int start, int end)
    {
        var visible = end;
        while (visible > start && (cells[visible - 1].Advance == 0 || Characters.IsSpace(cells[visible - 1].Code)))
            visible--;
        if (rowCount == rows.Length)
            Array.Resize(ref rows, rows.Length * 2);
        rows[rowCount++] = new() { Start = start, Width = visible > start ? cells[visible - 1].X + cells[visible - 1].Advance : 0 };
    }

    /// <summary>Places the lines in the area, on whole pixels.</summary>
    void Align()
    {
        var height = Font.LineHeight(style.Pixels);
        var pitch = height * Math.Max(0, style.LineSpacing);
        var space = MathF.Round(area.Height * scale);
        end = count;
        if (style.CutsHeight && pitch > 0 && height + (rowCount - 1) * pitch > space + 1)
        {
            var fitting = Math.Clamp(1 + (int)((space + 1 - height) / pitch), 1, rowCount);
            end = fitting < rowCount ? rows[fitting].Start : count;
            rowCount = fitting;
        }
        var whole = height + (rowCount - 1) * pitch;
        var top = MathF.Round((space - whole) * style.Alignment.Down());
        var across = style.Alignment.Across();
        var widest = 0;
        for (var i = 0; i < rowCount; i++)
        {
            ref var row = ref rows[i];
            row.Left = (int)MathF.Round((MathF.Round(area.Width * scale) - row.Width) * across);
            row.Top = (int)(top + MathF.Round(i * pitch));
            row.Height = height;
            widest = Math.Max(widest, row.Width);
        }
        Extent = new(widest / scale, whole / scale);
    }

    static int CheckedIndex(int index, int count) =>
        (uint)index < (uint)count ? index : throw new ArgumentOutOfRangeException(nameof(index));

    /// <summary>A character in pixels; code 0 draws nothing.</summary>
    internal struct Cell
    {
        public int Code, X, Advance;

        /// <summary>How far a mark is moved up from its ordinary height.</summary>
        public int Lift;

        /// <summary>0x01RRGGBB where a mark gives a colour, else 0.</summary>
        public uint Color;
        public bool IsBold, IsUnderlined;
    }

    /// <summary>A line in pixels from the area's top left corner, downwards.</summary>
    internal struct Row
    {
        public int Start, Width, Left, Top, Height;
    }

    /// <summary>The marks that are open at a place of a rich text.</summary>
    struct Marks
    {
        const int MostColors = 8;

        Colors colors;
        int depth;

        public int Bold;
        public readonly uint Color => depth == 0 ? 0 : colors[Math.Min(depth, MostColors) - 1];

        /// <summary>Length of the mark that the text starts with; 0 when it is none.</summary>
        public int Read(ReadOnlySpan<char> text)
        {
            const string color = "<color=#", noColor = "</color>", bold = "<b>", noBold = "</b>";
            if (text.StartsWith(color) && text.Length > color.Length + 6 && text[color.Length + 6] == '>' &&
                uint.TryParse(text.Slice(color.Length, 6), System.Globalization.NumberStyles.AllowHexSpecifier, null, out var rgb))
            {
                if (depth < MostColors)
                    colors[depth] = rgb | 0x1000000;
                depth++;
                return color.Length + 7;
            }
            if (text.StartsWith(noColor))
            {
                depth = Math.Max(0, depth - 1);
                return noColor.Length;
            }
            if (text.StartsWith(bold))
            {
                Bold++;
                return bold.Length;
            }
            if (!text.StartsWith(noBold))
                return 0;
            Bold = Math.Max(0, Bold - 1);
            return noBold.Length;
        }

        [System.Runtime.CompilerServices.InlineArray(MostColors)]
        struct Colors
        {
            uint first;
        }
    }
}
