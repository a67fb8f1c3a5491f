/*
 * Checks how reference data turns into lookups: object rows, fortress ties, pick boxes, region
 * zones and level shares. Most tests build tab-separated rows in memory with Row and feed them to
 * a table through Table. The fortress test instead writes files with WriteTable and loads them
 * through GameFileSystem. xUnit makes a new instance for each test, so each gets its own temporary
 * folder, which Dispose deletes.
 */
using System.Text;

namespace ZyrMobile.Tests.Core.Files;

public sealed class ReferenceTableTests : IDisposable
{
    readonly TempFolder root = new();

    public void Dispose() => root.Dispose();

    /// <summary>
    /// Starts from cells holding "0" with cell 0 set to "1", the in-service mark, then applies the
    /// values in order, so a later pair for the same cell wins.
    /// </summary>
    static string Row(int cells, params (int Cell, object Value)[] values)
    {
        var row = Enumerable.Repeat("0", cells).ToArray();
        row[0] = "1";
        foreach (var (cell, value) in values)
            row[cell] = $"{value}";
        return string.Join('\t', row);
    }

    static RefObjectTable Table(params string[] rows)
    {
        var table = new RefObjectTable();
        foreach (var row in rows)
            table.AddRow(row);
        return table;
    }

    /// <summary>
    /// Writes UTF-16 with its byte order mark and CRLF line ends, and turns the directory's
    /// backslashes into slashes so that the path works on every platform.
    /// </summary>
    void WriteTable(string file, params string[] lines) =>
        root.Write($"Media/{RefObjectTable.TextDataDir.Replace('\\', '/')}{file}", [.. Encoding.Unicode.GetPreamble(), .. Encoding.Unicode.GetBytes(string.Join("\r\n", lines))]);

    [Fact]
    public void TypesPackAndSortObjects()
    {
        // The six numbers are packed from the lowest bit up: 1 + (3 << 2) + (1 << 5) + (6 << 7) +
        // (1 << 11) = 0x0B2D.
        var item = new TypeId(1, 0, 3, 1, 6, 1);
        Assert.Equal((0x0B2D, true, true, "3-1-6-1"), (item.Value, item.IsItem, item.IsEquipment, item.ToString()));
        // The third number has three bits, so 9 is stored as 9 & 7 = 1.
        var monster = new TypeId(0, 1, 9, 2, 2, 0);
        Assert.Equal(("1-2-2-0b", false), (monster.ToString(), monster.IsItem));
    }

    [Fact]
    public void RowsInServiceWinAndShortOnesAreSkipped()
    {
        // For id 7 the later row in service replaces OLD, while OFF can't. Id 8 has no row in
        // service and keeps OFF. Twelve cells, a non-numeric id, a comment and an empty line add
        // nothing.
        var table = Table(
            Row(13, (1, 7), (2, "OLD")), Row(13, (1, 7), (0, 0), (2, "OFF")), Row(13, (1, 7), (2, "NEW")), Row(13, (1, 8), (0, 0), (2, "OFF")),
            Row(12, (1, 9)), Row(13, (1, "x")), "//" + Row(13, (1, 10)), "");
        Assert.Equal(["NEW", "OFF"], table.All.Select(static row => row.CodeName));
    }

    [Theory]
    [InlineData(48, 1500, 100)]
    [InlineData(48, 0, 0)]
    [InlineData(43, 100001, 100)]
    public void OutOfRangeCellsLeaveTheirDefaults(int cell, int value, int scale)
    {
        // The theory's pair comes last and overwrites the good value. A bad coordinate in cell 43
        // also clears the region, whereas a bad scale leaves the place alone.
        var row = Table(Row(60, (1, 7), (8, 1), (9, 1), (41, -5), (43, 1), (46, 10001), (47, 50), (48, 100), (cell, value))).Get(7)!;
        Assert.Equal((scale, 0f, 50f), (row.ScalePercent, row.WalkSpeed, row.RunSpeed));
        Assert.Equal(cell == 43 ? 0 : -5, row.PlaceRegion);
        Assert.Equal(cell == 43 ? 0 : 1, row.PlaceX);
    }

    [Fact]
    public void FilesAreInheritedOverFourSteps()
    {
        // Each row names the next as its parent, in lower case, so names must match whatever their
        // case. R3 reaches the models of R6 in three steps; R0 would need six and gets none. SELF
        // is its own parent and must not hang the walk.
        var rows = Enumerable.Range(0, 7).Select(i => Row(55, (1, i), (2, $"R{i}"), (4, $"r{i + 1}"), (52, i == 6 ? "a.bsr , b.bsr" : "xxx"), (54, i == 1 ? "icon" : "xxx"))).ToArray();
        var table = Table([.. rows, Row(55, (1, 8), (2, "SELF"), (4, "SELF"))]);
        table.InheritFiles();
        Assert.Equal((null, "icon"), (table.Get(0)!.ModelPath, table.Get(0)!.IconPath));
        Assert.Equal(["a.bsr", "b.bsr"], table.Get(3)!.Models!);
    }

    [Fact]
    public void FortressesAreTiedByName()
    {
        // The main file lists part files: a missing one is skipped, and the space after a name is
        // trimmed.
        WriteTable("characterdata.txt", "missing.txt", "part.txt ", "");
        WriteTable("part.txt", Row(98, (1, 1), (8, 1), (9, 1), (10, 2), (11, 2), (55, "FORT"), (56, "FORT")),
            Row(98, (1, 2), (8, 1), (9, 1), (10, 2), (11, 2), (55, "GONE"), (56, "GONE")));
        // Two rows in service share FORT: the id and name come from the later one (7), the gate
        // from the earlier one (3). Row 9 is out of service and ignored.
        WriteTable("siegefortress.txt", "//", Row(7, (1, 3), (2, "FORT"), (4, "N3")), Row(7, (1, 7), (2, "FORT"), (4, "N7")), Row(7, (0, 0), (1, 9), (2, "FORT")));
        using var files = GameFileSystem.Open(root.Path);
        var table = RefObjectTable.Load(files, "characterdata.txt");
        var (row, stray) = (table.Get(1)!, table.Get(2)!);
        Assert.Equal((0u, null, 0u), (stray.FortressId, stray.FortressNameStrId, stray.FortressGateId));
        Assert.Equal((7u, "N7", 3u), (row.FortressId, row.FortressNameStrId, row.FortressGateId));
        Assert.Equal(256, RefObjectTable.ParseFortresses(Enumerable.Range(1, 300).Select(id => Row(5, (1, id), (2, "F")))).Count);
    }

    [Fact]
    public void PickVolumesKeepToTheObjectsOwnParts()
    {
        (PickPart, Vec3, Vec3)[] parts = [(PickPart.Effect, default, new(9, 9, 9)), (PickPart.Model, new(1, 2, 3), new(-1, 5, 0)), (PickPart.Model, new(float.NaN, 0, 0), default)];
        // The effect and the NaN box don't count, and swapped corners are put in order, so x
        // running from 1 to -1 gives -1 to 1.
        Assert.True(PickVolume.TapBox(parts, out var min, out var max));
        Assert.Equal((new Vec3(-1, 2, 0), new Vec3(1, 5, 3)), (min, max));
        Assert.False(PickVolume.TapBox(parts[..1], out _, out _));
        var monster = new RefObject { Type = new(0, 1, 1, 2, 1, 1), ScalePercent = 200 };
        Assert.Equal((2f, 1f), (PickVolume.SpawnScale(monster, SpawnKind.Monster), PickVolume.SpawnScale(monster, SpawnKind.Player)));
    }

    [Fact]
    public void RectanglesBeatWholeRegions()
    {
        // A region number is the second cell times 256 plus the first: 97 * 256 + 168 = 25000. The
        // line before any heading belongs to no zone, so region 257 finds none.
        var info = RegionInfo.Parse("1\t1\tALL\r\n#TOWN\tVale\t \r\n168\t97\tALL\r\n#FIELD\tMill\tmill\n168\t97\tRECT\t0\t0\t10.5\t10\n168\t97\tRECT\t0\t0\t9\n#town\tx\n");
        // A rectangle leaves out its upper edges: x 10.4 is in Mill, while x 10.5 or z 10 falls
        // back to Vale, which holds the whole region.
        Assert.Equal(("Mill", "Vale", "Vale"), (info.ZoneAt(0x61A8, 10.4f, 0)?.Name, info.ZoneAt(25000, 10.5f, 0)?.Name, info.ZoneAt(25000, 0, 10)?.Name));
        Assert.Equal((2, null, true), (info.Zones.Count, info.ZoneAt(257, 0, 0), info.Zones[0].Town));
    }

    [Fact]
    public void LevelsKnowTheirShare()
    {
        // Levels 0 and 256 and the negative amount are dropped, which leaves two levels.
        var levels = LevelTable.Parse(["1\t100\t\t\t\t7\t8\t9", "2\t50", "256\t1", "0\t1", "3\t-1", "//"]);
        Assert.Equal((2, 7L, 9, 0L), (levels.Count, levels.OrbExp(1), levels.JobColumn7(1), levels.OrbExp(2)));
        // The share is clamped to 0..1: 150 of 100 gives 1, 25 of 50 gives 0.5, and an unknown
        // level gives 0.
        Assert.Equal((1, 0, 0.5, 0), (levels.Fraction(1, 150), levels.Fraction(1, -5), levels.Fraction(2, 25), levels.Fraction(3, 25)));
    }
}
