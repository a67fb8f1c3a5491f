using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>One of the sounds that a key may play.</summary>
public sealed class EffectSoundEntry
{
    /// <summary>In the Data archive; null for silence.</summary>
    public string? File { get; init; }

    /// <summary>0 to 1.</summary>
    public float Volume { get; init; } = 1;

    /// <summary>For how many plays of its key it rests after its own.</summary>
    public short Skip { get; init; }
    public short Countdown { get; set; }
}

/// <summary>The sounds of blows, steps, skills and the interface, by keys of six words.</summary>
public sealed class EffectSoundTable
{
    public const string ClientFile = RefObjectTable.TextDataDir + "effectsound.txt", ResinfoFile = @"resinfo\effectsound.txt";
    public const int MaxFileBytes = 16 << 20, MaxRowsPerKey = 256;

    const string Folder = @"prim\snd\", Nothing = "-";
    const int Columns = 10;

    static readonly char[] Separators = ['=', '"', ',', ' ', '\t'];

    readonly Dictionary<string, List<EffectSoundEntry>> rows = new(StringComparer.Ordinal);

    public int RowCount { get; private set; }
    public int KeyCount => rows.Count;

    public static EffectSoundTable Load(GameFileSystem? files) => Parse(SoundText.Read(files, ClientFile, ResinfoFile, MaxFileBytes));

    public static EffectSoundTable Parse(string? text)
    {
        var table = new EffectSoundTable();
        foreach (var line in (text ?? "").Split('\n'))
            table.AddLine(line.TrimEnd('\r'));
        return table;
    }

    /// <summary>Joins the words of a key; "-" stands for one that doesn't apply.</summary>
    public static string Key(string what, string handle, string skill, string event1, string event2, string event3) =>
        $"{what}:{handle}:{skill}:{event1}:{event2}:{event3}";

    public bool Has(string? key) => key != null && rows.ContainsKey(key);

    public IReadOnlyList<EffectSoundEntry> Rows(string? key) => key == null ? [] : rows.GetValueOrDefault(key) ?? [];

    /// <summary>A sound whose turn it is; null when the one that chance picked rests or is silence.</summary>
    public EffectSoundEntry? Pick(string? key, Random? random)
    {
        if (key == null || !rows.TryGetValue(key, out var entries))
            return null;
        var entry = entries[entries.Count == 1 || random == null ? 0 : random.Next(entries.Count)];
        if (--entry.Countdown >= 0)
            return null;
        entry.Countdown = entry.Skip;
        return entry.File == null ? null : entry;
    }

    void AddLine(string line)
    {
        if (line.StartsWith("//"))
            return;
        var cells = line.Split(Separators, StringSplitOptions.RemoveEmptyEntries);
        // Some tables number their rows in a cell of its own.
        if (cells.Length > Columns && cells[0].All(char.IsAsciiDigit))
            cells = cells[1..];
        if (cells.Length < Columns || cells[0].StartsWith("//"))
            return;
        var key = Key(cells[0], cells[1].ToLowerInvariant(), cells[2].ToUpperInvariant(), cells[3], cells[4], cells[5]);
        if (!rows.TryGetValue(key, out var entries))
            rows.Add(key, entries = new(2));
        if (entries.Count >= MaxRowsPerKey)
            return;
        entries.Add(new()
        {
            File = cells[7] == Nothing || cells[8] == Nothing ? null : (Folder + cells[7] + cells[8]).ToLowerInvariant(),
            Volume = Math.Clamp(TextCell.Int(cells[9]), 0, 100) / 100f,
            Skip = (short)Math.Clamp(TextCell.Int(cells[6]), 0, short.MaxValue),
        });
        RowCount++;
    }
}
