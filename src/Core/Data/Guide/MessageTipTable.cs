using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <param name="TextKey">Empty for a row that says nothing.</param>
public sealed record MessageTipRow(uint Id, byte Country, byte MinLevel, byte MaxLevel, string TextKey);

/// <summary>Short tips that are told while the game is played. Built once on a worker, then only read.</summary>
public sealed class MessageTipTable
{
    public const string FileName = "messagetipdata.txt";
    public const byte AnyCountry = 3;
    public const int MaxRows = 4096;

    public static readonly MessageTipTable Empty = new([], null);

    readonly Dictionary<uint, MessageTipRow> byId = [];
    readonly HashSet<string> keys = new(StringComparer.Ordinal);
    readonly TextTable? texts;

    MessageTipTable(IEnumerable<string?> lines, TextTable? texts)
    {
        this.texts = texts;
        foreach (var line in lines)
        {
            if (byId.Count == MaxRows)
                break;
            if (ParseRow(line) is { } row && byId.TryAdd(row.Id, row) && row.TextKey != "")
                keys.Add(row.TextKey);
        }
        Rows = [.. byId.Values.OrderBy(static row => row.Id)];
    }

    public IReadOnlyList<MessageTipRow> Rows { get; }

    public static MessageTipTable Load(GameFileSystem fs) => Load(fs, TextTable.Load(fs, TextFiles.Help));

    public static MessageTipTable Load(GameFileSystem fs, TextTable? texts)
    {
        ArgumentNullException.ThrowIfNull(fs);
        return new(TextRows.Lines(fs.Read("Media", RefObjectTable.TextDataDir + FileName)), texts);
    }

    public static MessageTipTable ParseShared(IEnumerable<string?>? tipRows, TextTable? texts) => new(tipRows ?? [], texts);

    public static MessageTipRow? ParseRow(string? line)
    {
        var cells = new Cursor(line);
        return cells.Number() == 0 ? null
            : new((uint)cells.Number(), (byte)cells.Number(), (byte)cells.Number(), (byte)cells.Number(), cells.SkipNumber().Token() is var key and not "xxx" ? key : "");
    }

    public MessageTipRow? Row(uint id) => byId.GetValueOrDefault(id);

    /// <summary>The help's text of one of the tips.</summary>
    public string? Text(string? key) => key != null && keys.Contains(key) ? texts?.Get(key, TextFiles.Help) : null;

    /// <summary>The tips for somebody.</summary>
    public List<MessageTipRow> Pool(byte level, byte country) =>
        [.. Rows.Where(row => (row.Country == AnyCountry || row.Country == country) && row.MinLevel <= level && level <= row.MaxLevel)];

    /// <summary>This file's cells are parted by any number of tabs, and its numbers may be hexadecimal.</summary>
    sealed class Cursor(string? line)
    {
        const string Separators = "\t\r", Ends = "\0\t\r";

        readonly string line = line ?? "";
        int at;

        /// <summary>0 for what is no number, which then is read again as the next cell.</summary>
        public int Number()
        {
            var rest = line.AsSpan(at).TrimStart(Separators);
            var sign = rest is ['-' or '+', ..] ? 1 : 0;
            if (rest.Length <= sign || !char.IsAsciiDigit(rest[sign]))
                return 0;
            var isHex = sign == 0 && rest is [_, 'x' or 'X', ..];
            var value = 0;
            var length = isHex ? 2 : sign;
            for (; length < rest.Length && (isHex ? char.IsAsciiHexDigit(rest[length]) : char.IsAsciiDigit(rest[length])); length++)
                value = unchecked(value * (isHex ? 16 : 10) + (char.IsAsciiDigit(rest[length]) ? rest[length] - '0' : (rest[length] | 0x20) - 'a' + 10));
            at = line.Length - rest.Length + length;
            return rest[0] == '-' ? unchecked(-value) : value;
        }

        public Cursor SkipNumber()
        {
            Number();
            return this;
        }

        public string Token()
        {
            var rest = line.AsSpan(at).TrimStart(Separators);
            var end = rest.IndexOfAny(Ends);
            return (end < 0 ? rest : rest[..end]).ToString();
        }
    }
}

/// <summary>Draws tips for one character, from those that fitted him at the first one.</summary>
public sealed class MessageTipPicker
{
    List<MessageTipRow>? pool;

    /// <param name="random">Any number.</param>
    /// <returns>The key of a text; null for no tip this time.</returns>
    public string? Pick(MessageTipTable? table, bool hasPlayer, byte level, byte country, int random)
    {
        if (pool == null && table != null && hasPlayer)
            pool = table.Pool(level, country);
        return pool is { Count: > 0 } && pool[(random & int.MaxValue) % pool.Count].TextKey is { Length: > 0 } key ? key : null;
    }
}
