using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>A sound of the surroundings: a loop without a least wait, else one that comes again after a while.</summary>
/// <param name="Min">Shortest and longest wait, in seconds.</param>
public readonly record struct EnvSound(string File, int Min, int Max)
{
    public bool Loops => Min == 0;
}

/// <summary>What is heard in a part of the world.</summary>
/// <param name="Music">A file of the Music archive.</param>
/// <param name="Blocks">The sounds of the day, then those of the night.</param>
public sealed record EnvSoundZone(string Name, string? Music, IReadOnlyList<IReadOnlyList<EnvSound>> Blocks);

/// <summary>Music and surroundings of all parts of the world.</summary>
public sealed class EnvSoundTable
{
    public const string ClientFile = RefObjectTable.TextDataDir + "effectenvsnd.txt", ResinfoFile = @"resinfo\effectenvsnd.txt";
    public const int MaxFileBytes = 4 << 20, MaxZones = 1024, MaxSoundsPerBlock = 64, Day = 0, Night = 1;

    // "Day" and "night" in Korean, and the same where the bytes of code page 949 were read one by one.
    const string DayUnicode = "낮", NightUnicode = "밤", DayCp949 = "³·", NightCp949 = "¹ã";
    const string Folder = @"prim\snd\env\";
    const int MostDigits = 9;

    static readonly char[] Blanks = [' ', '\t'];

    readonly Dictionary<string, EnvSoundZone> zones = new(StringComparer.Ordinal);

    public int Count => zones.Count;

    public static EnvSoundTable Load(GameFileSystem? files) => Parse(SoundText.Read(files, ClientFile, ResinfoFile, MaxFileBytes));

    public static EnvSoundTable Parse(string? text)
    {
        var table = new EnvSoundTable();
        var lines = (text ?? "").Split('\n');
        List<EnvSound>[]? blocks = null;
        List<EnvSound>? block = null;
        for (var i = 0; i < lines.Length; i++)
        {
            var line = lines[i].TrimEnd('\r');
            var words = line.Split(Blanks, 3, StringSplitOptions.RemoveEmptyEntries);
            switch (words)
            {
                case ["<1>", ..]:
                    (blocks, block) = (null, null);
                    if (words.Length > 1 && (table.zones.Count < MaxZones || table.zones.ContainsKey(words[1])))
                    {
                        blocks = [[], []];
                        var music = i + 1 < lines.Length ? Quoted(lines[i + 1]) : null;
                        table.zones[words[1]] = new(words[1], music is "" ? null : music, blocks);
                    }
                    break;
                case ["<2>", ..]:
                    block = words.Length < 2 ? null : words[1] switch
                    {
                        DayUnicode or DayCp949 => blocks?[Day],
                        NightUnicode or NightCp949 => blocks?[Night],
                        _ => null,
                    };
                    break;
                case ["<3>", ..] when block is { Count: < MaxSoundsPerBlock } && Quoted(line) is { Length: > 0 } file && line.LastIndexOf('~') is >= 0 and var tilde:
                    block.Add(new(Folder + file, NumberAt(line, line.LastIndexOf('"') + 1), NumberAt(line, tilde + 1)));
                    break;
            }
        }
        return table;
    }

    public EnvSoundZone? Zone(string? name) => name == null ? null : zones.GetValueOrDefault(name);

    /// <summary>Seconds until a sound comes again.</summary>
    public static int NextWait(EnvSound sound, Random? random) =>
        sound.Max > sound.Min && random != null ? random.Next(sound.Min, sound.Max) : sound.Min;

    static string? Quoted(string line)
    {
        var from = line.IndexOf('"') + 1;
        var to = from > 0 ? line.IndexOf('"', from) : -1;
        return to < 0 ? null : line[from..to].Trim();
    }

    static int NumberAt(string line, int at)
    {
        while (at < line.Length && Blanks.Contains(line[at]))
            at++;
        var value = 0;
        for (var end = Math.Min(line.Length, at + MostDigits); at < end && char.IsAsciiDigit(line[at]); at++)
            value = value * 10 + line[at] - '0';
        return value;
    }
}
