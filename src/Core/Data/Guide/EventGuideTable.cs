using System.Globalization;
using KestravaSecurityApi;
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>A moment of play, and the page of the guide that explains it.</summary>
/// <param name="Repeat">Not 0: the page is asked for again, though the player has it.</param>
/// <param name="Guide">The guide's row.</param>
public readonly record struct EventGuideRow(uint Kind, uint Condition, uint Repeat, uint Guide)
{
    public ulong Mask => EventGuideTable.MaskOf(Guide);
}

/// <summary>Which moments of play unlock which page of the guide. Built once on a worker, then only read.</summary>
public sealed class EventGuideTable
{
    // Kinds of moments. What the condition is depends on them: a level, a quest, a job, an action …
    public const uint KindLevel = 1, KindQuest = 2, KindNpc = 3, KindItem = 4, KindJob = 5, KindState = 6, KindAction = 7, KindWindow = 8, KindOther = 9;
    public const uint OtherFirstLogin = 1, OtherFirstMove = 2, OtherFirstField = 3, OtherDiedToTown = 4, OtherStall = 5, OtherGuardianIcon = 6;
    public const ushort Request = 0x70EA;
    public const int MaxRows = 4096;

    public static readonly EventGuideTable Empty = new();

    const string FileName = "eventguidedata.txt";
    const int Cells = 7;

    /// <summary>A request counts pages by the low byte of their rows.</summary>
    const int FirstRequestByte = (int)(GameGuideData.EventBase + 1 & byte.MaxValue);

    // Towns in regions, from west to east and south to north.
    static readonly (int Left, int Right, int Bottom, int Top)[] towns =
        [(167, 169, 97, 98), (77, 80, 103, 107), (107, 108, 106, 107), (134, 136, 91, 94), (152, 153, 102, 103)];

    readonly Dictionary<ulong, EventGuideRow> rows = [];
    readonly Dictionary<string, EventGuideRow> npcRows = new(StringComparer.Ordinal);

    public int Count => rows.Count + npcRows.Count;

    public static EventGuideTable Load(GameFileSystem fs) => Load(fs, QuestData.Load(fs, null));

    public static EventGuideTable Load(GameFileSystem fs, QuestData quests)
    {
        ArgumentNullException.ThrowIfNull(fs);
        var ids = new Dictionary<string, uint>(StringComparer.Ordinal);
        foreach (var quest in quests.InFileOrder)
            if (quest.Id != 0)
                ids.TryAdd(quest.CodeName, quest.Id);
        return Build(TextRows.Read(fs.Read("Media", RefObjectTable.TextDataDir + FileName)), code => ids.GetValueOrDefault(code));
    }

    /// <param name="questId">A quest's id by its code name, 0 for none.</param>
    public static EventGuideTable Parse(IEnumerable<string?>? lines, Func<string, uint>? questId) => Build(TextTable.RowsOf(lines), questId);

    public static ulong Key(uint kind, uint condition) => (ulong)kind << 32 | condition;

    /// <summary>The bit that a page has among the player's.</summary>
    public static ulong MaskOf(uint guide) => guide <= GameGuideData.EventBase ? 0 : 1UL << (int)((guide - GameGuideData.EventBase - 1) % 64);

    public static ulong RequestBits(uint guide) => (int)(guide & byte.MaxValue) - FirstRequestByte is >= 0 and < 64 and var bit ? 1UL << bit : 0;

    /// <returns>Null for no page.</returns>
    public static Packet? BuildRequest(uint guide)
    {
        if (guide == 0)
            return null;
        var packet = new Packet(Request);
        packet.WriteUInt64(RequestBits(guide));
        return packet;
    }

    /// <summary>Whether a region is open country; so are dungeons.</summary>
    public static bool OutsideTownBoxes(ushort region)
    {
        var (x, y) = (region & byte.MaxValue, region >> 8);
        foreach (var town in towns)
            if (x >= town.Left && x <= town.Right && y >= town.Bottom && y <= town.Top)
                return false;
        return true;
    }

    /// <summary>The page for a moment; 0 for none, also when the player has it.</summary>
    /// <param name="completion">The player's pages.</param>
    /// <param name="diedMode">He died and went back to town.</param>
    public uint Trigger(uint kind, uint condition, ulong completion, bool diedMode) =>
        Select(kind, [Candidate(kind, condition, diedMode, outsideTown: true)], completion);

    /// <summary>What a moment counts as now.</summary>
    public static uint Candidate(uint kind, uint condition, bool diedMode, bool outsideTown) => kind != KindOther ? condition : condition switch
    {
        OtherFirstLogin or OtherFirstMove or OtherStall or OtherGuardianIcon => condition,
        OtherFirstField when outsideTown => condition,
        OtherDiedToTown when diedMode => condition,
        _ => 0,
    };

    /// <summary>The page of the first condition that has one for the player.</summary>
    public uint Select(uint kind, ReadOnlySpan<uint> candidates, ulong completion)
    {
        foreach (var condition in candidates is [] ? [0] : candidates)
            // Whoever has no page yet is not told of things: he got them all at once.
            if (rows.TryGetValue(Key(kind, condition), out var row) && (kind != KindItem || completion != 0) && IsDue(row, completion))
                return row.Guide;
        return 0;
    }

    /// <param name="code">Code name of whom the player talks to.</param>
    public uint TriggerNpc(string? code, ulong completion) =>
        !string.IsNullOrEmpty(code) && npcRows.TryGetValue(code, out var row) && IsDue(row, completion) ? row.Guide : 0;

    static bool IsDue(EventGuideRow row, ulong completion) => row.Repeat != 0 || (row.Mask & completion) == 0;

    static EventGuideTable Build(IEnumerable<TextRow> lines, Func<string, uint>? questId)
    {
        var table = new EventGuideTable();
        foreach (var line in lines)
        {
            if (table.rows.Count >= MaxRows || table.npcRows.Count >= MaxRows)
                break;
            if (line.Line is [] || line.Count < Cells || !TryNumber(line[0], out var used) || used == 0
                || !TryNumber(line[3], out var kind) || !TryNumber(line[5], out var repeat) || !TryNumber(line[6], out var guide))
                continue;
            var row = new EventGuideRow(kind, 0, repeat, guide);
            var text = line[4].Trim().ToString();
            if (kind == KindNpc)
            {
                if (text != "")
                    table.npcRows.TryAdd(text, row);
            }
            else if (kind == KindQuest ? (questId?.Invoke(text) ?? 0) is not 0 and var condition : TryNumber(text, out condition))
                table.rows.TryAdd(Key(kind, condition), row with { Condition = condition });
        }
        return table;
    }

    static bool TryNumber(ReadOnlySpan<char> cell, out uint value)
    {
        var found = long.TryParse(cell, NumberStyles.Integer, CultureInfo.InvariantCulture, out var number);
        value = unchecked((uint)number);
        return found;
    }
}
