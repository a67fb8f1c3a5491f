/*
 * Turns a tab-separated list into the looks of each structure, kept by object id. Parse carries
 * the current target from line to line, so the order of the lines matters: Take finds or makes the
 * target's looks, and Read puts one line into them. Lines before the first target, or after one
 * whose name idOf answers with 0, are skipped.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>How the structures of fortresses look when they are damaged, by their objects.</summary>
public sealed class StructureLooksTable
{
    public const string File = "atstructeffect.txt";
    /// <summary>
    /// A file above MaxFileBytes isn't read in part; Load then gives an empty table.
    /// </summary>
    public const int MaxFileBytes = 4 * 1024 * 1024, MaxTargets = 4096, MaxEffectsPerStage = 256;

    readonly Dictionary<uint, StructureLooks> rows = [];

    public int Count => rows.Count;

    /// <param name="idOf">Of a structure's code name; 0 for none.</param>
    public static StructureLooksTable Load(GameFileSystem? files, Func<string, uint> idOf) =>
        files?.Read("Media", RefObjectTable.TextDataDir + File) is { Length: <= MaxFileBytes } bytes ? Parse(RefObjectTable.TextLines(bytes), idOf) : new();

    /// <summary>Each structure has a line that names it, and its looks on those that follow.</summary>
    public static StructureLooksTable Parse(IEnumerable<string>? lines, Func<string, uint> idOf)
    {
        var table = new StructureLooksTable();
        uint target = 0;
        foreach (var line in lines ?? [])
        {
            var cells = new Cells(line.TrimEnd('\r').Split('\t'));
            if (cells.Raw(0) == "#TARGET")
                target = idOf(cells.Raw(1));
            else if (target != 0 && cells.Raw(0) is "#BSR" or "#SOUND" or "#EFFECT" && table.Take(target) is { } looks)
                Read(cells, looks);
        }
        return table;
    }

    public StructureLooks? Get(uint id) => rows.GetValueOrDefault(id);

    static void Read(Cells cells, StructureLooks looks)
    {
        var stage = cells.Int(1);
        // Models and sounds take stages 0 to 2, effects 0 to 5; a line outside that is dropped, as
        // it would overrun the arrays.
        if (stage < 0 || stage >= (cells.Raw(0) == "#EFFECT" ? StructureLooks.EffectStages : StructureLooks.ModelStages))
            return;
        switch (cells.Raw(0))
        {
            case "#BSR":
                looks.Models[stage] = cells.Path(2);
                break;
            case "#SOUND":
                (looks.Sounds[stage], looks.Shakes[stage]) = (cells.Path(2)?.ToLowerInvariant(), cells.Int(3));
                break;
            default:
                // Effects add up, while a later model or sound replaces the earlier one of its
                // stage. Emit 1 is Damaged and 2 is Repaired; other numbers count as Always.
                if (looks.Effects[stage].Count < MaxEffectsPerStage)
                    looks.Effects[stage].Add(new(cells.Path(2) ?? "", cells.Float(3), cells.Float(4), cells.Float(5), cells.Int(7) > 0,
                        cells.Int(8) is var emit and (1 or 2) ? (StructureLooksEmit)emit : StructureLooksEmit.Always));
                break;
        }
    }

    /// <summary>
    /// A target named again goes on with the looks it has, even when the table is full. Only a new
    /// one beyond MaxTargets gets null, and Parse passes over its lines.
    /// </summary>
    StructureLooks? Take(uint id)
    {
        if (!rows.TryGetValue(id, out var looks) && rows.Count < MaxTargets)
            rows[id] = looks = new();
        return looks;
    }

    /// <summary>The cells of a line; those that it lacks are empty.</summary>
    readonly struct Cells(string[] cells)
    {
        public string Raw(int index) => index < cells.Length ? cells[index] : "";
        /// <summary>
        /// Null for a blank cell, which in Models means the structure's own model.
        /// </summary>
        public string? Path(int index) => Raw(index).Trim() is { Length: > 0 } path ? path : null;
        public int Int(int index) => RefObjectTable.Int(Raw(index));
        public float Float(int index) => TextCell.Float(Raw(index));
    }
}
