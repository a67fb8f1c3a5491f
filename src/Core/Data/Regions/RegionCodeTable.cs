/*
 * Parses raw bytes into a map from region number to area code. Parse cuts the input into lines,
 * and Add takes three fields from each with Next, which moves the span forward, so the order of
 * those calls is the order of the columns: use flag, region, code. CodeOf then answers lookups,
 * with an empty string for a region without an entry or out of range.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>Which area each region of the map belongs to.</summary>
public sealed class RegionCodeTable
{
    public const string File = "regioncode.txt";
    public const int MaxBytes = 8_388_608, MaxCodes = 65_536, MaxCodeBytes = 128;

    /// <summary>Stands where a region belongs to no area.</summary>
    public const string NoCode = "xxx";

    const int Korean = 949; // code page
    readonly Dictionary<ushort, string> codes = [];

    public int Count => codes.Count;

    public static RegionCodeTable Load(GameFileSystem? files) => Parse(files?.Read("Media", RefObjectTable.TextDataDir + File));

    public static RegionCodeTable Parse(ReadOnlySpan<byte> bytes)
    {
        var table = new RegionCodeTable();
        bytes = bytes[..Math.Min(bytes.Length, MaxBytes)];
        while (!bytes.IsEmpty && table.codes.Count < MaxCodes)
        {
            // A zero byte ends a line just as a line feed does.
            var end = bytes.IndexOfAny((byte)'\n', (byte)0);
            table.Add((end < 0 ? bytes : bytes[..end]).TrimEnd((byte)'\r'));
            bytes = end < 0 ? default : bytes[(end + 1)..];
        }
        return table;
    }

    /// <summary>The area's code, empty for none.</summary>
    public string CodeOf(int region) => region is >= 0 and <= ushort.MaxValue ? codes.GetValueOrDefault((ushort)region, "") : "";

    void Add(ReadOnlySpan<byte> line)
    {
        var isUsed = Number(Next(ref line)) != 0;
        var region = Next(ref line);
        var code = Next(ref line);
        if (!isUsed || region.IsEmpty || code.SequenceEqual("xxx"u8))
            return;
        var text = ZyrText.CodePage(Korean).GetString(code[..Math.Min(code.Length, MaxCodeBytes)]);
        // The first used row of a region counts; later ones don't replace it.
        codes.TryAdd((ushort)Number(region), text);
    }

    // A field ends before a tab or after an equals sign; blanks in front of it don't count.
    static ReadOnlySpan<byte> Next(ref ReadOnlySpan<byte> line)
    {
        // From "a=5" the first call takes "a=" and the next one "5".
        line = line.TrimStart("\t\n\v\f\r "u8);
        var end = line.IndexOfAny((byte)'\t', (byte)'=');
        end = end < 0 ? line.Length : line[end] == '=' ? end + 1 : end;
        var field = line[..end];
        line = line[end..];
        return field;
    }

    // The digits at its beginning.
    static long Number(ReadOnlySpan<byte> field)
    {
        var isNegative = !field.IsEmpty && field[0] == '-';
        if (!field.IsEmpty && field[0] is (byte)'-' or (byte)'+')
            field = field[1..];
        long number = 0;
        // Stops at the first other character, so "12ab" gives 12 and a field without digits 0. The
        // limit ends the loop long before a long could overflow.
        foreach (var digit in field)
        {
            if (digit is < (byte)'0' or > (byte)'9' || number > int.MaxValue)
                break;
            number = number * 10 + digit - '0';
        }
        return isNegative ? -number : number;
    }
}
