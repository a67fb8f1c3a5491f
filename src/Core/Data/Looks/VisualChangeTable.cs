using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>One extra or replacement model piece that an item, a skill or the hour puts on a character.</summary>
public sealed record VisualChangeRow
{
    public uint Id { get; init; }
    public string Name { get; init; } = "";
    public int ConditionId { get; init; }
    public int AttachType { get; init; }
    /// <summary>An item's type; for hour rows the first hour (high byte) and the last.</summary>
    public ushort Kind { get; init; }
    public int AvatarParam { get; init; }
    public string? SkillName { get; init; }
    public string? SkillName2 { get; init; }
    public string? SkillName3 { get; init; }
    /// <summary>The places on the body that the piece takes.</summary>
    public uint Slot { get; init; }
    /// <summary>Those it may share within its group.</summary>
    public uint OverlapSlot { get; init; }
    public int OverlapSlotGroup { get; init; }
    /// <summary>Lower ones are placed first.</summary>
    public int Priority { get; init; }
    public int MaterialId { get; init; }
    /// <summary>The family of motions that the piece asks for.</summary>
    public string? AnimationName { get; init; }
    public string? MaleModel { get; init; }
    public string? FemaleModel { get; init; }

    public int TimeStart => Kind >> 8;
    public int TimeEnd => Kind & 0xFF;
    public string? FirstModel => MaleModel ?? FemaleModel;
    public string? ModelFor(bool female) => female ? FemaleModel : MaleModel;
}

/// <summary>A candidate for a place on the body: an item's piece, or a row given directly.</summary>
public readonly record struct VisualPiece(TypeId Kind, ushort VisualParam, VisualChangeRow? Direct = null, string? Code = null)
{
    public VisualPiece(RefObject? item) : this(item?.Type ?? default, item?.VisualParam ?? 0, null, item?.CodeName)
    {
    }

    public VisualPiece(VisualChangeRow? row) : this(default, 0, row)
    {
    }
}

/// <summary>The visual changes of the game data, and the decision which pieces of a character show.</summary>
public sealed class VisualChangeTable
{
    public const int ConditionItem = 1, ConditionAvatar = 2, ConditionSkill = 3, ConditionAddAttach = 4,
        ConditionOptimizeCloth = 5, ConditionDefaultCloth = 6, ConditionTime = 7;

    public static readonly IReadOnlyList<VisualChangeRow> NoRows = [];

    const string File = "charactervisualchange.txt";
    const int Columns = 21;
    const int AvatarThirdLevel = 13, LastHour = 24;

    readonly List<VisualChangeRow> rows = [];
    readonly Dictionary<ushort, VisualChangeRow> byType = [];
    readonly Dictionary<int, VisualChangeRow> byAvatar = [], byCloth = [];
    readonly Dictionary<string, VisualChangeRow> byAttach = [];
    readonly Dictionary<string, List<VisualChangeRow>> bySkill = [], byHour = [];

    public IReadOnlyList<VisualChangeRow> Rows => rows;

    public static VisualChangeTable Load(GameFileSystem? fs)
    {
        var table = new VisualChangeTable();
        foreach (var line in RefObjectTable.TextLines(fs?.Read("Media", RefObjectTable.TextDataDir + File)))
            if (Parse(line) is { } row)
                table.Add(row);
        return table;
    }

    public static VisualChangeRow? Parse(string line)
    {
        var row = TextRow.Of(line);
        if (TextCell.Skipped(row) || row.Count < Columns || TextCell.Int(row.Text(0)) != 1)
            return null;
        return new()
        {
            Id = (uint)TextCell.Int(row.Text(1)),
            Name = row.Text(2),
            ConditionId = TextCell.Int(row.Text(3)),
            AttachType = TextCell.Int(row.Text(4)),
            Kind = (ushort)TextCell.Int(row.Text(5)),
            AvatarParam = TextCell.Int(row.Text(6)),
            SkillName = Text(row.Text(9)),
            SkillName2 = Text(row.Text(10)),
            SkillName3 = Text(row.Text(11)),
            Slot = (uint)TextCell.Int(row.Text(13)),
            OverlapSlot = (uint)TextCell.Int(row.Text(14)),
            OverlapSlotGroup = TextCell.Int(row.Text(15)),
            Priority = TextCell.Int(row.Text(16)),
            MaterialId = TextCell.Int(row.Text(17)),
            AnimationName = Text(row.Text(18)),
            MaleModel = Text(row.Text(19)),
            FemaleModel = Text(row.Text(20)),
        };
    }

    public static string? Text(string value) => value.Trim() is var text && text is "" or "xxx" ? null : value.Trim();

    public VisualChangeRow? For(TypeId itemType) => byType.GetValueOrDefault(itemType.Value);
    public VisualChangeRow? OptimizeCloth(int clothId) => byCloth.GetValueOrDefault(clothId);
    public VisualChangeRow? AddAttach(string? itemCode) => itemCode is null ? null : byAttach.GetValueOrDefault(itemCode);
    public IReadOnlyList<VisualChangeRow> ForSkill(string? skill) => skill is not null && bySkill.TryGetValue(skill, out var found) ? found : NoRows;
    public bool HasTimeRow(string? itemCode) => itemCode is not null && byHour.ContainsKey(itemCode);

    /// <summary>What an item puts on at an hour of the day.</summary>
    public VisualChangeRow? TimeRow(string? itemCode, int hour) => itemCode is not null && byHour.TryGetValue(itemCode, out var found)
        ? found.Find(row => HourMatches(row.TimeStart, row.TimeEnd, hour))
        : null;

    public VisualChangeRow? Row(VisualPiece piece) =>
        piece.Direct ??
        (!piece.Kind.IsEquipment ? null :
        piece.Kind.T3 == AvatarThirdLevel ? byAvatar.GetValueOrDefault(piece.VisualParam) : For(piece.Kind));

    /// <summary>Which pieces show, when several want the same place on the body.</summary>
    public bool[] Worn(IReadOnlyList<VisualPiece>? pieces) => Worn(pieces, out _);

    /// <param name="motionFamily">The family of motions that the pieces ask for, if any.</param>
    public bool[] Worn(IReadOnlyList<VisualPiece>? pieces, out string? motionFamily)
    {
        motionFamily = null;
        if (pieces is null)
            return [];
        var shown = new bool[pieces.Count];
        var taken = 0u;
        // The places that the first piece of each group lets others of its group share.
        var shared = new Dictionary<int, uint>();
        var candidates = Enumerable.Range(0, pieces.Count)
            .Select(index => (Index: index, Row: Row(pieces[index])!))
            .Where(static each => each.Row is not null)
            .OrderBy(static each => each.Row.Priority);
        foreach (var (index, row) in candidates)
        {
            var group = row.OverlapSlotGroup;
            var blocked = taken;
            foreach (var (other, slots) in shared)
                if (other != group)
                    blocked |= slots;
            var conflict = blocked & row.Slot;
            if (conflict != 0 && !(group != 0 && (conflict & ~row.OverlapSlot) == 0 && shared.ContainsKey(group)))
                continue;

            shown[index] = true;
            if (motionFamily is null)
                motionFamily = AddAttach(pieces[index].Code)?.AnimationName ?? row.AnimationName;
            taken |= row.Slot & ~row.OverlapSlot;
            shared.TryAdd(group, row.OverlapSlot);
        }
        return shown;
    }

    /// <summary>Whether an hour lies in a span, which may reach over midnight. Midnight is hour 0 or 24; from one to the other is the whole day.</summary>
    public static bool HourMatches(int start, int end, int hour)
    {
        return start == 0 && end == LastHour || (Span(Counted(start), Counted(end)) & Span(Counted(hour), Counted(hour))) != 0;

        static int Counted(int hour) => hour == 0 ? LastHour : hour;
    }

    /// <summary>The hours of a span as bits, hour h at bit h - 1.</summary>
    public static uint Span(int from, int to)
    {
        const uint Day = 0x00FF_FFFF;
        uint since = uint.MaxValue << (from - 1), after = uint.MaxValue << to;
        return from > to ? since & Day | ~after : since ^ after;
    }

    void Add(VisualChangeRow row)
    {
        rows.Add(row);
        switch (row.ConditionId)
        {
            case ConditionItem:
                byType.TryAdd(row.Kind, row);
                break;
            case ConditionAvatar:
                byAvatar.TryAdd(row.AvatarParam, row);
                break;
            case ConditionOptimizeCloth:
                byCloth.TryAdd(row.Kind, row);
                break;
            case ConditionAddAttach when row.SkillName is not null:
                byAttach.TryAdd(row.SkillName, row);
                break;
            case ConditionSkill when row.SkillName is not null:
                List(bySkill, row.SkillName).Add(row);
                break;
            case ConditionTime when row.SkillName is not null && row.TimeStart <= LastHour && row.TimeEnd <= LastHour:
                List(byHour, row.SkillName).Add(row);
                break;
        }
    }

    static List<VisualChangeRow> List(Dictionary<string, List<VisualChangeRow>> lists, string key) =>
        lists.TryGetValue(key, out var list) ? list : lists[key] = [];
}
