/*
 * Loads object rows from tab-separated text into a table keyed by id and works out the fields that
 * depend on other rows. Load reads the listed parts one after another; AddRow filters a row and
 * Read turns its cells into a RefObject, with ReadCreature adding the creature cells. InheritFiles
 * and LinkFortresses then run over the finished set, since a row may refer to one that comes
 * later. A caller who fills the table through AddRow has to call both itself. The static helpers
 * read text files of the same folder for other tables.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Data;

/// <summary>
/// The reference objects of one kind by id, read from the tab-separated part files that a list file
/// names. Rows that cannot be one are skipped; numbers that don't parse leave their default.
/// </summary>
public sealed class RefObjectTable
{
    /// <summary>What belongs to the servers, within the Media archive; the only place that has the folder's name.</summary>
    public const string ServerDir = @"server_dep\kestrava\";

    /// <summary>The text tables.</summary>
    public const string TextDataDir = ServerDir + @"textdata\";
    public const int MaxFortresses = 256;

    const string FortressFile = "siegefortress.txt";
    /// <summary>
    /// Read indexes cells 7 to 12 without a check of its own, so a row needs at least 13 cells.
    /// MaxOriginSteps bounds the walk along origins, which ends it even where origins form a
    /// circle.
    /// </summary>
    const int MinCells = 13, MaxOriginSteps = 4;
    const int MaxSpeed = 10_000, MaxScalePercent = 1000, MaxPlace = 100_000;

    readonly OrderedDictionary<uint, RefObject> rows = [];

    public int Count => rows.Count;
    /// <summary>Every row, in the order in which ids first appeared.</summary>
    public IReadOnlyCollection<RefObject> All => rows.Values;
    /// <summary>
    /// Scans the rows anew at each call; Load uses it to skip reading the fortress file when no row
    /// has a link to fill.
    /// </summary>
    public bool HasFortressLinks => rows.Values.Any(static row => row.FortressCodeName is not null || row.FortressGateCodeName is not null);

    public RefObject? Get(uint id) => rows.GetValueOrDefault(id);

    /// <param name="alsoRead">Gets every row of the files after the table has taken it.</param>
    public static RefObjectTable Load(GameFileSystem files, string listFile, Action<TextRow>? alsoRead = null) =>
        Load(files, ListedFiles(files, listFile), alsoRead);

    public static RefObjectTable LoadFile(GameFileSystem files, string file) => Load(files, [file], null);

    static RefObjectTable Load(GameFileSystem files, IEnumerable<string> parts, Action<TextRow>? alsoRead)
    {
        var table = new RefObjectTable();
        // One buffer serves the parts in turn, so only its first length bytes belong to the
        // current part.
        var buffer = new LoadReadBuffer();
        foreach (var part in parts)
        {
            var length = buffer.Read(files, "Media", TextDataDir + part);
            if (length < 0)
                continue;
            foreach (var row in TextRows.Read(buffer.Bytes, length))
            {
                table.AddRow(row);
                alsoRead?.Invoke(row);
            }
        }
        // Needs the rows of every part, because an origin may stand in a later file.
        table.InheritFiles();
        if (table.HasFortressLinks)
            table.LinkFortresses(LoadFortresses(files));
        return table;
    }

    /// <summary>The part files that a list file names, one a line, as far as they exist.</summary>
    public static IEnumerable<string> ListedFiles(GameFileSystem files, string listFile)
    {
        // As an iterator it reads the list only when enumeration starts, and tests whether a file
        // exists just before yielding its name.
        foreach (var row in TextRows.Read(files.Read("Media", TextDataDir + listFile)))
            if (row.Line.Trim() is { Length: > 0 } name && name.ToString() is var file && files.Exists("Media", TextDataDir + file))
                yield return file;
    }

    /// <summary>The rows in service of a table that have so many cells.</summary>
    public static IEnumerable<TextRow> Rows(GameFileSystem? files, string file, int leastCells) =>
        TextRows.Read(files?.Read("Media", TextDataDir + file)).Where(row => row.Count >= leastCells && row.TrimmedIs(0, "1"));

    /// <summary>The lines of a game text file, without line ends.</summary>
    public static IEnumerable<string> TextLines(byte[]? bytes) => TextRows.Lines(bytes);

    public static IEnumerable<string> TextLinesPublic(byte[]? bytes) => TextLines(bytes);

    /// <summary>A cell as a text, or null when it is missing or says none.</summary>
    public static string? Column(TextRow row, int cell) => cell < row.Count ? TextCell.Key(row[cell]) : null;

    /// <summary>
    /// Gives 0 both for a cell that says 0 and for one that doesn't parse; TryInt tells the two
    /// apart.
    /// </summary>
    public static int Int(ReadOnlySpan<char> cell) => SpanNumber.TryParse(cell, out int value) ? value : 0;

    public void AddRow(string? line) => AddRow(TextRow.Of(line));

    public void AddRow(TextRow? row)
    {
        if (row is null || TextCell.Skipped(row) || row.Count < MinCells || !SpanNumber.TryParse(row[1], out uint id))
            return;
        var inService = row.Is(0, "1");
        // A later row replaces an earlier one of the same id, unless that would put a row out of
        // service over one in service. With id 7 given first in service and then out of service,
        // the first stays; in the opposite order the second wins.
        if (inService || !rows.TryGetValue(id, out var kept) || !kept.InService)
            rows[id] = Read(row, id, inService);
    }

    /// <summary>Gives rows without files of their own those of the rows they derive from.</summary>
    public void InheritFiles()
    {
        // Built at the first row that needs it. It refers to the same RefObject instances as the
        // table, so paths filled in for one row are visible to rows handled after it.
        Dictionary<string, RefObject>? byCode = null;
        foreach (var row in rows.Values)
        {
            if (row.OriginCodeName is null || !LacksFile(row))
                continue;
            byCode ??= IndexByCode(rows.Values, StringComparer.OrdinalIgnoreCase);
            var origin = row;
            // Goes from origin to origin and takes from each only the paths that are still null,
            // so the nearest origin wins. If A lacks an icon, its origin B lacks one too and B's
            // origin C has one, A gets C's at the second step.
            for (var step = 0; step < MaxOriginSteps && LacksFile(row); step++)
            {
                // Ends at a row without an origin, at an unknown code, or when the chain leads
                // back to the row itself.
                if (origin.OriginCodeName is null || !byCode.TryGetValue(origin.OriginCodeName, out var next) || next == row)
                    break;
                origin = next;
                // Models and ModelPath move as a pair, because ModelPath is the first entry of
                // Models.
                if (row.ModelPath is null)
                    (row.Models, row.ModelPath) = (origin.Models, origin.ModelPath);
                row.DropModelPath ??= origin.DropModelPath;
                row.IconPath ??= origin.IconPath;
            }
        }
    }

    /// <summary>Rows by code name; of several the first in service counts, else the first.</summary>
    internal static Dictionary<string, RefObject> IndexByCode(IEnumerable<RefObject> rows, StringComparer comparer)
    {
        var index = new Dictionary<string, RefObject>(comparer);
        foreach (var row in rows)
            if (!index.TryAdd(row.CodeName, row) && row.InService && !index[row.CodeName].InService)
                index[row.CodeName] = row;
        return index;
    }

    public static List<SiegeFortressRow> LoadFortresses(GameFileSystem? files) =>
        ParseFortresses(TextLines(files?.Read("Media", TextDataDir + FortressFile)));

    public static List<SiegeFortressRow> ParseFortresses(IEnumerable<string> lines)
    {
        var fortresses = new List<SiegeFortressRow>();
        // One TextRow is refilled for each line, so code and name become strings before the next
        // Set.
        var row = new TextRow();
        foreach (var line in lines)
        {
            row.Set(line);
            // Drops rows whose first cell is 0 or no number, whose id is missing or 0, or whose
            // code is blank. An id of 0 can't be kept because LinkFortresses uses 0 for no
            // fortress.
            if (TextCell.Skipped(row) || row.Count < 5 || Int(row[0]) == 0 ||
                !SpanNumber.TryParse(row[1], out uint id) || id == 0 || row[2].Trim() is not { Length: > 0 } code)
                continue;
            var name = row[4].Trim();
            fortresses.Add(new(id, code.ToString(), name is "" or "xxx" ? null : name.ToString(), row.Count > 6 ? (byte)Int(row[6]) : (byte)0));
            if (fortresses.Count == MaxFortresses)
                break;
        }
        return fortresses;
    }

    /// <summary>Ties rows that name a fortress to it: by the largest id of that name, gates by the smallest.</summary>
    public void LinkFortresses(IReadOnlyCollection<SiegeFortressRow> fortresses)
    {
        // Starts each row from 0 and null, so a second call with other fortresses leaves no old
        // link behind. With ids 3 and 7 under one code, a row that names it gets 7 and the name of
        // 7, and a gate gets 3; without a match the id stays 0.
        foreach (var row in rows.Values)
        {
            (row.FortressId, row.FortressNameStrId, row.FortressGateId) = (0, null, 0);
            if (row.FortressGateCodeName is { } gate)
                row.FortressGateId = fortresses.Where(each => each.CodeName == gate).Select(static each => each.Id).DefaultIfEmpty().Min();
            if (row.FortressCodeName is { } code)
                foreach (var fortress in fortresses)
                    if (fortress.CodeName == code && fortress.Id > row.FortressId)
                        (row.FortressId, row.FortressNameStrId) = (fortress.Id, fortress.NameStrId);
        }
    }

    static bool LacksFile(RefObject row) => row.ModelPath is null || row.DropModelPath is null || row.IconPath is null;

    /// <summary>
    /// Relies on AddRow for the least number of cells. The cells beyond 12 that it reads itself go
    /// through helpers or follow a check of Count, so a short row gets defaults.
    /// </summary>
    static RefObject Read(TextRow row, uint id, bool inService)
    {
        var type = new TypeId(Int(row[7]), Int(row[8]), Int(row[9]), Int(row[10]), Int(row[11]), Int(row[12]));
        var result = new RefObject
        {
            Id = id,
            InService = inService,
            CodeName = row.Text(2),
            OriginCodeName = Column(row, 4),
            NameStrId = row.Text(5),
            Type = type,
            Models = ModelChange.FormModels(Column(row, 52)),
            DropModelPath = Column(row, 53),
            IconPath = Column(row, 54),
            Country = (byte)IntAt(row, 14),
            Rarity = (byte)IntAt(row, 15),
            CanSell = (byte)IntAt(row, 17) != 0,
            KeepingFee = IntAt(row, 30),
            SellPrice = UIntAt(row, 31),
            MaxContain = IntAt(row, 40),
            FortressGateCodeName = Column(row, 56),
        };
        result.ModelPath = result.Models?[0];
        // Both speeds are read only if cell 47 is there, so a row that ends at cell 46 gets
        // neither. Either one stays 0 when it is outside 1 to 10,000.
        if (row.Count > 47)
        {
            if (TryInt(row, 46, 1, MaxSpeed, out var walk))
                result.WalkSpeed = walk;
            if (TryInt(row, 47, 1, MaxSpeed, out var run))
                result.RunSpeed = run;
        }
        // Unlike the speeds, 0 is accepted here; a missing cell or a number outside 0 to 1000
        // leaves the default of 100.
        if (TryInt(row, 48, 0, MaxScalePercent, out var scale))
            result.ScalePercent = scale;
        if (row.Count > 50)
        {
            if (TryInt(row, 49, 1, MaxSpeed, out var height))
                result.BcHeight = height;
            if (TryInt(row, 50, 1, MaxSpeed, out var radius))
                result.BcRadius = radius;
        }
        // The place is all or nothing: region 0, or one coordinate missing or beyond ±100,000,
        // leaves the four fields at 0.
        if (row.Count > 45 && SpanNumber.TryParse(row[41], out short region) && region != 0 &&
            TryInt(row, 43, -MaxPlace, MaxPlace, out var x) && TryInt(row, 44, -MaxPlace, MaxPlace, out var y) && TryInt(row, 45, -MaxPlace, MaxPlace, out var z))
            (result.PlaceRegion, result.PlaceX, result.PlaceY, result.PlaceZ) = (region, x, y, z);

        // Bionic rows name a fortress in cell 55 only with the types 1, 2, 2; others only with a
        // T1 of 4.
        if (type.Bionic ? type is { T1: 1, T2: 2, T3: 2 } : type.T1 == 4)
            result.FortressCodeName = Column(row, 55);
        // Parsed as long because the cell may hold a signed or an unsigned 32-bit number; the cast
        // keeps the bits, so −1 becomes 4,294,967,295.
        if (type.Bionic && row.Count > 80 && SpanNumber.TryParse(row[80], out long tilt) && tilt is >= int.MinValue and <= uint.MaxValue)
            result.GroundTilt = (uint)tilt;
        if (type is { Bionic: true, T1: 1 })
            ReadCreature(row, result);
        if (type.IsItem)
        {
            result.Item = ItemInfoRows.Parse(row);
            result.VisualParam = row.Count > 130 && SpanNumber.TryParse(row[130], out ushort param) ? param : (ushort)0;
        }
        return result;
    }

    static void ReadCreature(TextRow row, RefObject result)
    {
        // Level, gender and HP come as a group: without cell 59 none is read, and gender keeps its
        // −1.
        if (row.Count > 59)
        {
            result.Level = ByteAt(row, 57);
            result.Gender = TryInt(row, 58, 0, 1, out var gender) ? gender : -1;
            result.MaxHp = UIntAt(row, 59);
        }
        result.MaxMp = UIntAt(row, 60);
        result.InventorySize = ByteAt(row, 61);
        if (row.Count > 77)
        {
            result.PhyDef = UIntAt(row, 71);
            result.MagDef = UIntAt(row, 72);
            result.ParryRatio = UIntAt(row, 75);
            result.HitRatio = UIntAt(row, 77);
        }
        result.KoRecoverMs = UIntAt(row, 82);
        const int FirstSkill = 83, Skills = 10;
        // Needs cells 83 to 92 in full, else no skill is read. The array is made at the first id
        // above 0 and keeps positions: an id in cell 85 goes to index 2, and a creature without
        // skills keeps null.
        if (row.Count >= FirstSkill + Skills)
            for (var i = 0; i < Skills; i++)
                if (UIntAt(row, FirstSkill + i) is > 0 and var skill)
                    (result.DefaultSkills ??= new uint[Skills])[i] = skill;
        result.TextureType = ByteAt(row, 93);
        result.HgpMinutes = UIntAt(row, 97);
    }

    static int IntAt(TextRow row, int cell) => cell < row.Count ? Int(row[cell]) : 0;
    static uint UIntAt(TextRow row, int cell) => cell < row.Count && SpanNumber.TryParse(row[cell], out uint value) ? value : 0;
    static byte ByteAt(TextRow row, int cell) => cell < row.Count && SpanNumber.TryParse(row[cell], out byte value) ? value : (byte)0;

    /// <summary>
    /// False when the cell is missing, doesn't parse or lies outside least to most, both included.
    /// In the last case value still holds the number read, so use it only after true.
    /// </summary>
    static bool TryInt(TextRow row, int cell, int least, int most, out int value)
    {
        value = 0;
        return cell < row.Count && SpanNumber.TryParse(row[cell], out value) && value >= least && value <= most;
    }
}
