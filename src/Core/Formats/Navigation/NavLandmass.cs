using System.IO.Compression;
using System.Runtime.InteropServices;
using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>
/// Which land each place belongs to: one can only walk to places of the same land. Made beforehand from
/// the game files. Land 1 is the largest.
/// </summary>
public sealed class NavLandmass
{
    /// <summary>Squares along a region in the table, and their size in units.</summary>
    public const int Coarse = 32, CoarseSize = 60;
    public const int MaxRegions = 65536;

    const int Squares = Coarse * Coarse;

    readonly SortedDictionary<int, int[]> lands = [];

    internal NavLandmass()
    {
    }

    /// <summary>What a file begins with.</summary>
    public static ReadOnlySpan<byte> Magic => "ZYRLAND1"u8;

    /// <summary>None for a file of another kind; a damaged one throws.</summary>
    public static NavLandmass? Read(byte[]? bytes)
    {
        if (bytes == null || !bytes.AsSpan().StartsWith(Magic))
            return null;
        using var body = new BinaryReader(new GZipStream(
            new MemoryStream(bytes, Magic.Length, bytes.Length - Magic.Length), CompressionMode.Decompress));
        var count = body.ReadUInt32();
        if (count > MaxRegions)
            return null;
        var table = new NavLandmass();
        for (; count > 0; count--)
        {
            var region = body.ReadUInt16();
            var squares = table.lands[region] = new int[Squares];
            body.BaseStream.ReadExactly(MemoryMarshal.AsBytes(squares.AsSpan()));
        }
        return table;
    }

    public byte[] Write()
    {
        var file = new MemoryStream();
        file.Write(Magic);
        using (var body = new BinaryWriter(new GZipStream(file, CompressionLevel.Optimal, leaveOpen: true)))
        {
            body.Write(lands.Count);
            foreach (var (region, squares) in lands)
            {
                body.Write((ushort)region);
                foreach (var land in squares)
                    body.Write(land);
            }
        }
        return file.ToArray();
    }

    /// <summary>The land at a place of a region, or right beside it; 0 for none.</summary>
    public int LandOf(int region, float x, float z)
    {
        if ((region & MapConstants.DungeonBit) != 0 || !lands.TryGetValue(region & MapConstants.DungeonBit - 1, out var squares))
            return 0;
        int cx = SquareOf(x), cz = SquareOf(z);
        if (squares[cz * Coarse + cx] is not 0 and var land)
            return land;
        for (var nz = Math.Max(cz - 1, 0); nz <= Math.Min(cz + 1, Coarse - 1); nz++)
            for (var nx = Math.Max(cx - 1, 0); nx <= Math.Min(cx + 1, Coarse - 1); nx++)
                if (squares[nz * Coarse + nx] is not 0 and var near)
                    return near;
        return 0;

        static int SquareOf(float v) => (int)Math.Clamp(v / CoarseSize, 0, Coarse - 1);
    }

    /// <summary>Makes the table by walking over all regions, a square of them at a time.</summary>
    /// <param name="block">Regions along that square.</param>
    public static NavLandmass Build(
        GameFileSystem fs, Func<uint, NavObjectMesh?> meshOf, IEnumerable<int> regions, int block, Action<string>? progress)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(block, 1);
        var all = regions.Where(region => (region & MapConstants.DungeonBit) == 0).Distinct()
            .Select(region => (X: MapConstants.RegionX(region), Z: MapConstants.RegionY(region)))
            .OrderBy(at => at.Z).ThenBy(at => at.X).ToList();
        var lands = new NavLands();
        var (done, floors) = (0, 0);
        foreach (var square in all.GroupBy(at => (Z: (at.Z - all[0].Z) / block, X: (at.X - all.Min(each => each.X)) / block))
            .OrderBy(square => square.Key.Z).ThenBy(square => square.Key.X))
        {
            var (x0, z0) = (all.Min(each => each.X) + square.Key.X * block, all[0].Z + square.Key.Z * block);
            var around = all.Where(at => at.X >= x0 - 1 && at.X <= x0 + block && at.Z >= z0 - 1 && at.Z <= z0 + block)
                .Select(at => MapConstants.RegionId(at.X, at.Z)).ToList();
            var world = new NavWorld(meshOf);
            foreach (var region in around)
                NavPlanArea.AddRegion(world, NavPlanArea.ReadGround(fs, region), region, x0 - 1, z0 - 1);
            var inner = square.Select(at => MapConstants.RegionId(at.X, at.Z)).ToHashSet();
            var flood = new NavFlood(around);
            flood.Run(world, inner, x0 - 1, z0 - 1);
            lands.Add(flood, inner);
            done += inner.Count;
            floors += flood.ObjectNodes;
            progress?.Invoke($"block {x0},{z0}: {done}/{all.Count} regions, {all.Count * NavFlood.CellsPerRegion + floors} points");
        }

        var table = new NavLandmass();
        lands.Write(table.lands);
        return table;
    }
}
