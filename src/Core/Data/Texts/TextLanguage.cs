using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>The languages of the game texts, their columns in the text tables, and the one shown now.</summary>
public static class TextLanguage
{
    public const byte
        Korean = 0, Chinese = 1, Taiwan = 2, Japan = 3, English = 4, Vietnam = 5,
        German = 6, Turkey = 7, Thailand = 8, Russia = 9, Spain = 10, Arabic = 11;

    public const int EnglishColumn = 8;

    /// <summary>The languages offered to the player, with the names below.</summary>
    public static readonly IReadOnlyList<byte> Choices = [English, Turkey, Russia, Spain, Vietnam, Thailand, Japan, Chinese, Korean, Arabic];
    public static readonly IReadOnlyList<string> ChoiceNames =
        ["English", "Turkish", "Russian", "Spanish", "Vietnamese", "Thai", "Japanese", "Chinese", "Korean", "Arabic"];

    static readonly int[] Columns = [2, 5, 6, 7, EnglishColumn, 9, 15, 12, 10, 11, 13, 14];
    // Where a text comes from when its own column is empty: English, Vietnamese, Korean.
    static readonly int[] Fallbacks = [EnglishColumn, 9, 2];

    static volatile byte current = English;

    /// <summary>Unknown ids mean English. Texts that are already loaded keep their language.</summary>
    public static byte Current
    {
        get => current;
        set
        {
            current = IsKnown(value) ? value : English;
            ZyrText.Tcvn3PlayerText = value == Vietnam;
        }
    }

    public static bool IsKnown(byte id) => id < Columns.Length;
    public static int ColumnOf(byte id) => IsKnown(id) ? Columns[id] : EnglishColumn;

    public static int ChoiceIndex(byte id)
    {
        for (var i = 0; i < Choices.Count; i++)
            if (Choices[i] == id)
                return i;
        return 0;
    }

    /// <summary>The text of a row in the language shown now, or the nearest one that has it.</summary>
    public static string? Pick(IReadOnlyList<string>? cells) => Pick(cells, Current);

    public static string? Pick(IReadOnlyList<string>? cells, byte language)
    {
        if (cells is null)
            return null;
        var text = Cell(cells, ColumnOf(language));
        foreach (var column in Fallbacks)
            text ??= Cell(cells, column);
        return text;
    }

    public static string? Cell(IReadOnlyList<string> cells, int index) =>
        index < cells.Count && cells[index].Trim() is var text && text is not ("" or "0") ? text : null;

    /// <summary>The same for a row in place, whose cells are not trimmed; false when no column has a text.</summary>
    internal static bool TryPick(TextRow row, byte language, out ReadOnlySpan<char> text)
    {
        if (TryCell(row, ColumnOf(language), out text))
            return true;
        foreach (var column in Fallbacks)
            if (TryCell(row, column, out text))
                return true;
        return false;
    }

    static bool TryCell(TextRow row, int index, out ReadOnlySpan<char> text)
    {
        text = index < row.Count ? row[index] : default;
        return text is not ("" or "0");
    }
}
