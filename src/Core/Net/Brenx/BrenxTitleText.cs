using System.Text;
using ZyrMobile.IO;

namespace ZyrMobile.Net;

/// <summary>How the server's extra features write texts, colours and tables.</summary>
public static class BrenxTitleText
{
    /// <summary>A colour (0xAARRGGBB) without opacity means a full one.</summary>
    public static uint Opaque(uint argb) => argb >> 24 == 0 ? argb | 0xFF000000 : argb;

    public static uint Id(string text) => (uint)Math.Max(0, ItemPointsChat.Atoi(text));

    /// <summary>A text as the server writes it; null for one with letters that it doesn't have.</summary>
    public static byte[]? Encode(string? text)
    {
        var page = ZyrText.CodePage(ZyrText.PlayerTextCodePage);
        var bytes = page.GetBytes(text ?? "");
        return page.GetString(bytes) == (text ?? "") ? bytes : null;
    }

    /// <summary>The rows of a table whose cells stand between tabs. Empty lines and those that begin with "//" don't count.</summary>
    /// <param name="maxCells">What stands behind that many cells is left out.</param>
    public static List<string[]> Rows(byte[]? file, int maxRows, int maxCells)
    {
        var rows = new List<string[]>();
        foreach (var ended in Text(file ?? []).Split('\n'))
        {
            var line = ended.EndsWith('\r') ? ended[..^1] : ended;
            if (line == "" || line.StartsWith("//", StringComparison.Ordinal))
                continue;
            if (rows.Count >= maxRows)
                break;
            rows.Add(line.Split('\t') is var cells && cells.Length > maxCells ? cells[..maxCells] : cells);
        }
        return rows;
    }

    static string Text(byte[] file) => file switch
    {
        [0xFE, 0xFF, ..] => Encoding.BigEndianUnicode.GetString(file, 2, file.Length - 2),
        [0xFF, 0xFE, ..] => Encoding.Unicode.GetString(file, 2, file.Length - 2),
        [0xEF, 0xBB, 0xBF, ..] => Encoding.UTF8.GetString(file, 3, file.Length - 3),
        _ => ZyrText.CodePage(ZyrText.PlayerTextCodePage).GetString(file),
    };
}
