/*
 * Turns rows of three text tables into dictionaries that answer what stands at a place, which
 * levels a chain has and which skill follows another. A build runs in one order: masteries and
 * lines, then AddSkill for each skill row, then Finish. Both Parse overloads do all of it, while
 * the public Start leaves the last two steps to its caller. Rows that fail a check are dropped
 * without an error, so lookups answer with null or 0 instead of throwing.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>
/// The skills that a character can learn: masteries with their rows, and chains of skill levels at
/// places of those rows. Built once from three tables, then only read.
/// </summary>
public sealed partial class SkillTree
{
    public const int MaxLines = 32, PlacesPerLine = 8, MaxChainRows = 65_536;

    const string MasteryFile = "skillmasterydata.txt", LineFile = "skillgroup.txt";
    /// <summary>
    /// A row with NoTab in its tab column is left out, be it a mastery or a skill.
    /// </summary>
    const int MaxTreeMasteries = 256, NoTab = 255;

    readonly Dictionary<uint, TreeSkill> skills = [];
    readonly Dictionary<uint, List<TreeSkill>> chains = [];
    /// <summary>
    /// Also holds links of skills that have no place in the tree, since AddSkill stores them before
    /// it checks the place.
    /// </summary>
    readonly Dictionary<uint, uint> successors = [];
    readonly Dictionary<uint, MasteryInfo> masteries = [];
    readonly Dictionary<long, SkillLine> lines = [];
    readonly Dictionary<long, uint> places = [];

    /// <summary>
    /// Shared by the skills that require nothing, so they must not be written to. Three entries
    /// each, because readers walk chains and levels by one index.
    /// </summary>
    static readonly uint[] NoChains = new uint[3];
    static readonly byte[] NoLevels = new byte[3];

    // Levels of one skill stand together and share most texts.
    TreeSkill? last;

    public int Count => skills.Count;
    public int ChainCount => chains.Count;
    public IReadOnlyCollection<TreeSkill> All => skills.Values;

    public TreeSkill? Get(uint id) => skills.GetValueOrDefault(id);
    public MasteryInfo? Mastery(uint id) => masteries.GetValueOrDefault(id);
    /// <summary>
    /// A line has no place of its own, so it is stored and looked up under place 0.
    /// </summary>
    public SkillLine? Line(uint mastery, int row) => lines.GetValueOrDefault(Key(mastery, row, 0));
    /// <summary>The chain at a place, 0 for none.</summary>
    public uint ChainAt(uint mastery, int line, int place) => places.GetValueOrDefault(Key(mastery, line, place));
    /// <summary>The next skill of a skill's chain, 0 for none.</summary>
    public uint ChainNext(uint skill) => successors.GetValueOrDefault(skill);
    /// <summary>
    /// Searches by level number and not by position, so gaps in a chain do no harm. Null for an
    /// unknown chain or level, which CanLearn takes as nothing left to learn.
    /// </summary>
    public TreeSkill? Level(uint chain, int level) => chains.GetValueOrDefault(chain)?.Find(skill => skill.Level == level);

    public static long Key(uint mastery, int line, int place) => mastery * 65_536L + (line & 0xFF) * 256 + (place & 0xFF);

    /// <summary>The raw files, for a build on another thread.</summary>
    public sealed record Source(IReadOnlyList<byte[]> Skills, byte[]? Masteries, byte[]? Lines);

    /// <summary>A tree with masteries and lines, to which <see cref="AddSkill"/> adds the skills.</summary>
    public static SkillTree Start(GameFileSystem? files) => Start(
        files?.Read("Media", RefObjectTable.TextDataDir + MasteryFile), files?.Read("Media", RefObjectTable.TextDataDir + LineFile));

    public static Source Read(GameFileSystem files) => new(
        [.. SkillDataCrypto.ReadSkillFiles(files)],
        files.Read("Media", RefObjectTable.TextDataDir + MasteryFile), files.Read("Media", RefObjectTable.TextDataDir + LineFile));

    public static SkillTree Parse(Source? source)
    {
        var tree = Start(source?.Masteries, source?.Lines);
        foreach (var file in source?.Skills ?? [])
            foreach (var row in TextRows.Read(file))
                tree.AddSkill(row);
        // Has to follow the last skill, as rows arrive in file order and LearnedLevel needs sorted
        // chains.
        tree.Finish();
        return tree;
    }

    public static SkillTree Parse(IEnumerable<string>? skillLines, IEnumerable<string>? masteryLines, IEnumerable<string>? groupLines)
    {
        var tree = new SkillTree();
        foreach (var row in TextTable.RowsOf(masteryLines))
            tree.AddMastery(row);
        foreach (var row in TextTable.RowsOf(groupLines))
            tree.AddLine(row);
        foreach (var row in TextTable.RowsOf(skillLines))
            tree.AddSkill(row);
        tree.Finish();
        return tree;
    }

    /// <summary>
    /// Leaves the tree without skills and unsorted; whoever adds the skills calls Finish
    /// afterwards.
    /// </summary>
    static SkillTree Start(byte[]? masteryFile, byte[]? lineFile)
    {
        var tree = new SkillTree();
        foreach (var row in TextRows.Read(masteryFile))
            tree.AddMastery(row);
        foreach (var row in TextRows.Read(lineFile))
            tree.AddLine(row);
        return tree;
    }

    /// <summary>Adds a row of a skill file when it stands at a place of the tree.</summary>
    public void AddSkill(TextRow row)
    {
        // Cell 65 is the last one read below, hence at least 66 cells.
        if (TextCell.Skipped(row) || row.Count < 66 || !row.TrimmedIs(0, "1"))
            return;
        var id = UInt(row, 1);
        if (id == 0)
            return;
        // Comes before the place checks, so ChainNext also knows skills outside the tree. A link
        // to itself is ignored; once the table is full, known ids can still be updated but new
        // ones are not taken.
        if (UInt(row, 9) is > 0 and var next && next != id && (successors.Count < MaxChainRows || successors.ContainsKey(id)))
            successors[id] = next;

        var mastery = UInt(row, 34);
        int line = Int(row, 59), place = Int(row, 60), level = Int(row, 7);
        // These ranges make the byte casts below exact and keep Key unambiguous. Level starts at 1
        // because LearnedLevel returns 0 for nothing learned.
        if (mastery == 0 || Int(row, 57) == NoTab || line is < 0 or >= MaxLines || place is < 0 or > 255 || level is < 1 or > 255)
            return;
        // A skill without a group becomes a chain under its own id. Or-ing the three cells gives 0
        // only when all are 0: 0, 7, 0 gives 7 and gets its own array.
        var skill = new TreeSkill
        {
            Id = id,
            GroupId = UInt(row, 2) is > 0 and var group ? group : id,
            Code = row.Text(3),
            Level = (byte)level,
            Activity = Byte(row, 8),
            Mastery = mastery,
            Mastery2 = UInt(row, 35),
            MasteryLevel = Byte(row, 36),
            MasteryLevel2 = Byte(row, 37),
            Strength = (ushort)Math.Clamp(Int(row, 38), 0, ushort.MaxValue),
            Intellect = (ushort)Math.Clamp(Int(row, 39), 0, ushort.MaxValue),
            RequiredChains = (UInt(row, 40) | UInt(row, 41) | UInt(row, 42)) == 0 ? NoChains : [UInt(row, 40), UInt(row, 41), UInt(row, 42)],
            RequiredLevels = (Byte(row, 43) | Byte(row, 44) | Byte(row, 45)) == 0 ? NoLevels : [Byte(row, 43), Byte(row, 44), Byte(row, 45)],
            Sp = UInt(row, 46),
            Weapon1 = Byte(row, 50),
            Weapon2 = Byte(row, 51),
            ConsumeHp = UInt(row, 52),
            ConsumeMp = UInt(row, 53),
            HpRatio = Byte(row, 54),
            MpRatio = Byte(row, 55),
            Tab = Int(row, 57),
            Page = Int(row, 58),
            Line = (byte)line,
            Place = (byte)place,
            Icon = Key(row, 61, last?.Icon),
            NameKey = Key(row, 62, last?.NameKey),
            DescriptionKey = Key(row, 64, last?.DescriptionKey),
            StudyKey = Key(row, 65, last?.StudyKey),
        };
        // Set only for accepted rows, after the texts above were compared with the previous
        // skill's.
        last = skill;
        skills[id] = skill;
        if (!chains.TryGetValue(skill.GroupId, out var chain))
            chains[skill.GroupId] = chain = [];
        chain.Add(skill);
        // The first chain at a place keeps it; further levels of that chain find their own id
        // already there.
        places.TryAdd(Key(mastery, line, place), skill.GroupId);
    }

    /// <summary>Sorts every chain by level once all skills are in.</summary>
    public void Finish()
    {
        // LearnedLevel walks from the end and stops at the first learned skill, which is the
        // highest only in ascending order.
        foreach (var chain in chains.Values)
            chain.Sort(static (a, b) => a.Level.CompareTo(b.Level));
    }

    void AddMastery(TextRow row)
    {
        // At the limit even a row for a known mastery is refused; below it, a later row replaces
        // an earlier one with the same id.
        if (TextCell.Skipped(row) || row.Count < 13 || UInt(row, 0) == 0 || Int(row, 6) is < 0 or NoTab ||
            RefObjectTable.Column(row, 2) is not { } name || masteries.Count >= MaxTreeMasteries)
            return;
        var id = UInt(row, 0);
        masteries[id] = new(id, name, Math.Clamp(Int(row, 3), 0, MaxLines),
            RefObjectTable.Column(row, 4), RefObjectTable.Column(row, 5), Int(row, 6), RefObjectTable.Column(row, 11), RefObjectTable.Column(row, 12));
    }

    void AddLine(TextRow row)
    {
        if (TextCell.Skipped(row) || row.Count < 7 || !row.TrimmedIs(0, "1") || UInt(row, 2) == 0 || Int(row, 4) is < 0 or >= MaxLines)
            return;
        var mastery = UInt(row, 2);
        var line = Int(row, 4);
        lines[Key(mastery, line, 0)] = new(mastery, line, RefObjectTable.Column(row, 5), RefObjectTable.Column(row, 6));
    }

    /// <summary>
    /// Returns the previous skill's string when the cell holds the same text, so the levels of a
    /// skill share one instance.
    /// </summary>
    static string? Key(TextRow row, int cell, string? known) =>
        known is not null && row.Is(cell, known) ? known : RefObjectTable.Column(row, cell);

    static int Int(TextRow row, int cell) => RefObjectTable.Int(row[cell]);
    /// <summary>
    /// Unreadable cells become 0, which callers take as absent: no id, no chain, no successor.
    /// </summary>
    static uint UInt(TextRow row, int cell) => SpanNumber.TryParse(row[cell], out uint value) ? value : 0;
    /// <summary>
    /// Clamps instead of wrapping: 300 becomes 255 and -1 becomes 0.
    /// </summary>
    static byte Byte(TextRow row, int cell) => (byte)Math.Clamp(Int(row, cell), 0, 255);
}

/// <summary>A mastery, and the page tab it stands on.</summary>
public sealed record MasteryInfo(
    uint Id, string NameKey, int Lines, string? DescriptionKey, string? TabNameKey, int TabId, string? Icon, string? FocusIcon);

/// <summary>One row of a mastery.</summary>
public sealed record SkillLine(uint MasteryId, int Row, string? NameKey, string? Icon);

/// <summary>One learnable level of a skill, with what learning it takes.</summary>
public sealed class TreeSkill
{
    public required uint Id { get; init; }
    /// <summary>The chain whose levels belong together.</summary>
    public required uint GroupId { get; init; }
    public required string Code { get; init; }
    public byte Level { get; init; }
    public byte Activity { get; init; }
    public bool IsPassive => Activity == 0;
    public uint Mastery { get; init; }
    public uint Mastery2 { get; init; }
    public byte MasteryLevel { get; init; }
    public byte MasteryLevel2 { get; init; }
    public int Tab { get; init; }
    public int Page { get; init; }
    public ushort Strength { get; init; }
    public ushort Intellect { get; init; }
    /// <summary>Up to three chains, 0 for none, and the level needed in each.</summary>
    public IReadOnlyList<uint> RequiredChains { get; init; } = [];
    /// <summary>
    /// Runs parallel to RequiredChains and needs the same length. A 0 beside a real chain still
    /// asks for level 1 there.
    /// </summary>
    public IReadOnlyList<byte> RequiredLevels { get; init; } = [];
    public uint Sp { get; init; }
    /// <summary>0 and 255 need no weapon.</summary>
    public byte Weapon1 { get; init; }
    /// <summary>
    /// Named in the tooltip only when Weapon1 is not 255.
    /// </summary>
    public byte Weapon2 { get; init; }
    public uint ConsumeHp { get; init; }
    public uint ConsumeMp { get; init; }
    /// <summary>Costs in percent.</summary>
    public byte HpRatio { get; init; }
    public byte MpRatio { get; init; }
    public byte Line { get; init; }
    public byte Place { get; init; }
    public string? Icon { get; init; }
    public string? NameKey { get; init; }
    public string? DescriptionKey { get; init; }
    public string? StudyKey { get; init; }
}
