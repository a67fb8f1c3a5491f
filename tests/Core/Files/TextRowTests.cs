/*
 * Checks the path from raw bytes to cell values: TextRows finds the encoding and cuts the rows,
 * TextRow cuts the cells, and SpanNumber and TextCell read numbers and keys from them. The cases
 * centre on the edges, such as missing marks, damaged characters, rows of many cells and numbers
 * just out of range.
 */
using System.Text;

namespace ZyrMobile.Tests.Core.Files;

public sealed class TextRowTests
{
    [Theory]
    [InlineData("utf-16", true)]
    [InlineData("utf-16", false)]
    [InlineData("utf-16BE", true)]
    [InlineData("utf-8", true)]
    [InlineData("utf-32", true)]
    public void FilesOfEveryMarkGiveTheSameRows(string encoding, bool mark)
    {
        // Mixes CRLF, lone CR and lone LF, each of which ends a row, so the two CRs give two empty
        // rows. The final LF adds none, while a tab at a row's end does add an empty cell.
        const string Text = "1\ta\uD83D\uDE00\t\r\n\r\r//c\nlast\t\n";
        var code = Encoding.GetEncoding(encoding);
        byte[] bytes = [.. mark ? code.GetPreamble() : [], .. code.GetBytes(Text)];
        var rows = new List<string>();
        foreach (var row in TextRows.Read(bytes))
            rows.Add(string.Join('|', Enumerable.Range(0, row.Count).Select(row.Text)) + (row.IsComment ? "!" : ""));
        Assert.Equal(["1|a\uD83D\uDE00|", "", "", "//c!", "last|"], rows);
        // Little-endian UTF-16 counts as plain with or without its mark. The UTF-32 mark begins
        // with the same two bytes, FF FE, and must not be taken for it.
        Assert.Equal(encoding == "utf-16", TextRows.PlainUtf16(bytes, bytes.Length, out _));
    }

    [Fact]
    public void DamagedUnitsAreReplaced()
    {
        // An odd byte at the end becomes a replacement character, and so does half of a surrogate
        // pair.
        Assert.Equal(["a\uFFFD"], TextRows.Lines([(byte)'a', 0, 7]));
        Assert.Equal(["\uFFFDa"], TextRows.Lines([0, 0xD8, (byte)'a', 0]));
        Assert.Empty(TextRows.Lines(null));
        // Any starts the enumeration, so the length beyond the array is noticed even if rows are
        // read lazily.
        Assert.Throws<ArgumentOutOfRangeException>(() => TextRows.Read([1], 2).Any());
    }

    [Fact]
    public void RowsOfAnyWidthAreCut()
    {
        // One row is refilled for all widths, so cells of an earlier text must not show through.
        // The cell lengths run from 0 to 22, which includes empty cells.
        var row = new TextRow();
        foreach (var width in new[] { 1, 15, 16, 17, 40, 200, 1000 })
        {
            var cells = Enumerable.Range(0, width).Select(i => new string('x', i * 7 % 23)).ToArray();
            row.Set(string.Join('\t', cells));
            Assert.Equal(cells, Enumerable.Range(0, row.Count).Select(row.Text));
        }
        Assert.Throws<IndexOutOfRangeException>(() => row.Text(1000));
        Assert.Null(row.TextOrNull(-1));
    }

    [Theory]
    [InlineData(" -12 ", -12L)]
    [InlineData("7\0\0", 7L)]
    [InlineData("+0009", 9L)]
    [InlineData("-9223372036854775808", long.MinValue)]
    [InlineData("9223372036854775808", null)]
    [InlineData("18446744073709551616", null)]
    [InlineData("1 2", null)]
    [InlineData("+", null)]
    [InlineData("- 5", null)]
    [InlineData("", null)]
    [InlineData("1.5", null)]
    public void NumbersAreReadStrictly(string text, long? expected)
    {
        Assert.Equal(expected is not null, SpanNumber.TryParse(text, out long value));
        Assert.Equal(expected ?? 0, value);
    }

    [Fact]
    public void NumbersKeepToTheirRange()
    {
        Assert.True(SpanNumber.TryParse("18446744073709551615", out ulong big) && big == ulong.MaxValue);
        Assert.True(SpanNumber.TryParse("-0", out uint zero) && zero == 0);
        Assert.False(SpanNumber.TryParse("-1", out uint _));
        Assert.False(SpanNumber.TryParse("256", out byte _));
        Assert.False(SpanNumber.TryParse("-129", out sbyte _));
        Assert.False(SpanNumber.TryParse("2147483648", out int _));
        // TextCell.UInt refuses a plus sign and gives 0, although SpanNumber accepts one.
        Assert.Equal((0u, 5u), (TextCell.UInt("+5"), TextCell.UInt(" 5 ")));
        Assert.False(TextCell.TryByte("256", out _));
        // "xxx" and "0" both stand for no key.
        Assert.Equal((null, null, "a"), (TextCell.Key(" xxx "), TextCell.Key("0"), TextCell.Key(" a ")));
    }
}
