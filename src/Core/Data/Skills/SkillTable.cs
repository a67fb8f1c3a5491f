/*
 * Holds skills under their id and code name, and tells chained skills which one comes first. Load
 * descrambles the listed files one by one in a shared buffer, while Parse takes plain lines. Both
 * pass each row to AddRow, which filters it, lets Read build the skill and keeps that as the
 * source of repeated texts for the next row. Finish has to follow the last row, since it looks up
 * chain codes across the whole table.
 */
using System.Diagnostics;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>All skills by id and code name.</summary>
public sealed class SkillTable
{
    /// <summary>
    /// MinCells covers the fixed cells, which go up to 64. Parameters begin at cell 68, so a row of
    /// 66 cells is still valid and has none.
    /// </summary>
    const int MinCells = 66, FirstParam = 68, FirstTarget = 22, TargetCount = 16;
    const int MaxChain = 65_536;

    static readonly int
        Atfe = SkillParams.Code("efta"), Hitm = SkillParams.Code("hitm"), Getv = SkillParams.Code("getv"),
        Nbuf = SkillParams.Code("nbuf"), Lnks = SkillParams.Code("lnks"), Cbuf = SkillParams.Code("cbuf");
    // What a timed getter may ask for.
    static readonly int[] GetvExtras = [SkillParams.Code("RPBU"), SkillParams.Code("STDU"), SkillParams.Code("DTDR")];

    readonly OrderedDictionary<uint, SkillInfo> rows = [];
    readonly Dictionary<string, SkillInfo> byCode = [];
    // Levels of one skill stand together and share most texts.
    SkillInfo last = new();

    public int Count => rows.Count;
    public IReadOnlyCollection<SkillInfo> All => rows.Values;

    public SkillInfo? Get(uint id) => rows.GetValueOrDefault(id);
    public SkillInfo? Find(string? codeName) => codeName is null ? null : byCode.GetValueOrDefault(codeName);
    public int CountWhere(Func<SkillInfo, bool> test) => rows.Values.Count(test);

    /// <summary>Reads the skill files; every row also goes to the tree.</summary>
    /// <param name="step">Told each step's name and seconds.</param>
    public static SkillTable Load(GameFileSystem files, SkillTree? tree = null, Action<string, double>? step = null)
    {
        var table = new SkillTable();
        var buffer = new LoadReadBuffer();
        var clock = Stopwatch.StartNew();
        double reading = 0, parsing = 0;
        var parts = 0;
        foreach (var part in RefObjectTable.ListedFiles(files, SkillDataCrypto.ListFile))
        {
            clock.Restart();
            var length = buffer.Read(files, "Media", RefObjectTable.TextDataDir + part);
            if (length < 0)
                continue;
            // The text starts at the returned offset, so the rows span only the rest of the
            // length.
            var start = SkillDataCrypto.Descramble(buffer.Bytes!, length);
            reading += clock.Elapsed.TotalSeconds;
            clock.Restart();
            foreach (var row in TextRows.Read(buffer.Bytes, start, length - start))
            {
                table.AddRow(row);
                tree?.AddSkill(row);
            }
            parsing += clock.Elapsed.TotalSeconds;
            parts++;
        }
        step?.Invoke($"skills: read and decrypt ({parts} files)", reading);
        step?.Invoke("skills: table rows and tree rows", parsing);
        clock.Restart();
        table.Finish();
        tree?.Finish();
        step?.Invoke("skills: chains", clock.Elapsed.TotalSeconds);
        return table;
    }

    public static SkillTable Parse(IEnumerable<string> lines)
    {
        var table = new SkillTable();
        foreach (var row in TextTable.RowsOf(lines))
            table.AddRow(row);
        table.Finish();
        return table;
    }

    void AddRow(TextRow row)
    {
        if (TextCell.Skipped(row) || row.Count < MinCells || !TextCell.TryUInt(row[1], out var id) || id == 0)
            return;
        var inService = row.TrimmedIs(0, "1");
        // A row out of service never replaces one in service; otherwise the later row of an id
        // wins.
        if (!inService && rows.TryGetValue(id, out var kept) && kept.InService)
            return;
        var skill = Read(row, id, inService);
        rows[id] = skill;
        // Code names follow the same rule on their own, as rows with different ids may share a
        // name.
        if (inService || !byCode.TryGetValue(skill.CodeName, out var named) || !named.InService)
            byCode[skill.CodeName] = skill;
        last = skill;
    }

    /// <summary>Tells each link of a chain its first skill.</summary>
    void Finish()
    {
        // A chain starts at a link that no other link names. With 10 → 11 → 12, the followers are
        // 11 and 12, so 10 is first; 11 and 12 get root 10, while 10 itself keeps 0. A closed ring
        // has no first link and gets no root.
        var links = rows.Values.Where(static skill => skill.ChainCode != 0).ToDictionary(static skill => skill.Id, static skill => skill.ChainCode);
        var followers = links.Values.ToHashSet();
        foreach (var first in links.Keys.Where(id => !followers.Contains(id)))
        {
            var id = first;
            // TryGetValue moves id on to the next link. The walk ends after the last link, at an
            // id without a row, or at a skill that already has a root, which also stops it when a
            // chain runs back into itself.
            for (var step = 0; step < MaxChain && links.TryGetValue(id, out id); step++)
                if (Get(id) is { ChainRoot: 0 } link)
                    link.ChainRoot = first;
                else
                    break;
        }
    }

    SkillInfo Read(TextRow row, uint id, bool inService)
    {
        var skill = new SkillInfo
        {
            Id = id,
            InService = inService,
            GroupId = TextCell.UInt(row[2]),
            CodeName = row.Text(3),
            BasicName = Text(row[4], last.BasicName),
            GroupCode = Text(row[5], last.GroupCode),
            Original = TextCell.UInt(row[6]),
            Level = (byte)Int(row, 7),
            Activity = (byte)Int(row, 8),
            ChainCode = TextCell.UInt(row[9]) is var next && next == id ? 0 : next,
            ReuseDelayMs = Int(row, 14),
            CoolTimeKey = (byte)Int(row, 16),
            ActionOverlap = Int(row, 18),
            CastWeapon1 = (byte)Int(row, 50),
            CastWeapon2 = (byte)Int(row, 51),
            ConsumeMp = Int(row, 53),
            IconPath = Key(row[61], last.IconPath) ?? "",
            NameStrId = Key(row[62], last.NameStrId),
            TooltipStrId = Key(row[63], last.TooltipStrId),
            DescStrId = Key(row[64], last.DescStrId),
        };
        // Bit i stands for cell 22 + i, so anything but "0" or blank in cell 26 sets bit 4, the
        // one for self.
        for (var i = 0; i < TargetCount; i++)
            if (row[FirstTarget + i].Trim() is not ("0" or ""))
                skill.TargetColumns |= (ushort)(1 << i);
        ReadParams(row, skill);
        return skill;
    }

    static void ReadParams(TextRow row, SkillInfo skill)
    {
        var count = Math.Min(row.Count - FirstParam, SkillParams.Most);
        Span<int> values = stackalloc int[SkillParams.Most];
        var used = 0;
        // Only trailing zeros are cut, because values are found by their distance from the code:
        // 5, 0, 7, 0, 0 is kept as 5, 0, 7.
        for (var i = 0; i < count; i++)
            if ((values[i] = Int(row, FirstParam + i)) != 0)
                used = i + 1;
        if (used == 0)
            return;
        var parameters = values[..used].ToArray();
        skill.Params = parameters;
        for (var i = 0; i < used; i++)
        {
            var code = parameters[i];
            skill.HasAtfe |= code == Atfe;
            skill.HasHitm |= code == Hitm;
            skill.HasNbuf |= code == Nbuf;
            skill.HasLnks |= code == Lnks;
            skill.HasCbuf |= code == Cbuf;
            // The code alone is not enough: the value right behind it must be one of the extras,
            // and must lie within the kept parameters.
            skill.HasGetvExtra |= code == Getv && i + 1 < used && GetvExtras.Contains(parameters[i + 1]);
        }
        skill.HasDura = SkillParams.BoardTime(parameters, out var duration, out var endless);
        (skill.DurationMs, skill.EndlessOnBoard) = (duration, endless);
    }

    static int Int(TextRow row, int cell) => RefObjectTable.Int(row[cell]);

    /// <summary>
    /// Handing back the known string lets neighbouring rows share one instance instead of
    /// allocating equal copies.
    /// </summary>
    static string Text(ReadOnlySpan<char> cell, string known) => SpanText.Same(cell, known) ? known : cell.ToString();

    static string? Key(ReadOnlySpan<char> cell, string? known) => known is not null && SpanText.Same(cell, known) ? known : TextCell.Key(cell);
}
