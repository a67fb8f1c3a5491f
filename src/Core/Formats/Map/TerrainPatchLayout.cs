/*
 * Turns a region's vertex textures into patch plans in one pass over the cells, row by row. For
 * each cell, Plan packs the four corner textures into keys, lets Dominant choose the base and
 * gives every other distinct key a blend entry with its corner mask. Two Group objects collect the
 * cells by key, and their plans are read only after the pass.
 */
using System.Runtime.InteropServices;

namespace ZyrMobile.Formats;

/// <summary>
/// Groups the cells of a region by texture. A cell goes to the texture of most of its corners; the
/// others are blended over it.
/// </summary>
public static class TerrainPatchLayout
{
    public const int Cells = MapConstants.CellsPerRegion, Side = MapConstants.VerticesPerSide;

    const int ScaleBits = 3, Corners = 4;

    /// <summary>All base patches in order of first appearance, then all blend patches.</summary>
    public static List<TerrainPatchPlan> Plan(MapTerrain t)
    {
        ArgumentNullException.ThrowIfNull(t);
        var bases = new Group(blend: false);
        var blends = new Group(blend: true);
        Span<int> keys = stackalloc int[Corners];
        for (var z = 0; z < Cells; z++)
            for (var x = 0; x < Cells; x++)
            {
                for (var corner = 0; corner < Corners; corner++)
                    keys[corner] = KeyAt(t, x + (corner & 1), z + (corner >> 1));
                var dominant = Dominant(keys);
                bases.Add(dominant, z * Cells + x, 0);
                // A texture on several corners is entered only at its first, so a cell gets at
                // most three blends. Corners A, B, B, A with A dominant give B the mask 6.
                for (var corner = 0; corner < Corners; corner++)
                    if (keys[corner] != dominant && keys[..corner].IndexOf(keys[corner]) < 0)
                        blends.Add(keys[corner], z * Cells + x, CornersWith(keys, keys[corner]));
            }
        return [.. bases.Plans(), .. blends.Plans()];
    }

    /// <summary>Texture id and scale of a vertex in one number.</summary>
    public static int KeyAt(MapTerrain terrain, int x, int z)
    {
        var vertex = Math.Min(z, Side - 1) * Side + Math.Min(x, Side - 1);
        // Id 5 with scale 2 packs to 5 × 8 + 2 = 42.
        return terrain.TextureIds[vertex] << ScaleBits | terrain.TextureScales[vertex] & 7;
    }

    static int Dominant(ReadOnlySpan<int> keys)
    {
        int best = keys[0], most = keys.Count(best);
        // Stops once a key holds over half the corners, as no other can then match it. Ties go by
        // ordinal text, not by number: at two corners each, 10@0 beats 9@0.
        for (var i = 1; i < keys.Length && most <= keys.Length / 2; i++)
            if (keys[i] != best && keys.Count(keys[i]) is var count
                && (count > most || count == most && string.CompareOrdinal(Name(keys[i]), Name(best)) < 0))
                (best, most) = (keys[i], count);
        return best;
    }

    static byte CornersWith(ReadOnlySpan<int> keys, int key)
    {
        var bits = 0;
        for (var corner = 0; corner < keys.Length; corner++)
            if (keys[corner] == key)
                bits |= 1 << corner;
        return (byte)bits;
    }

    static string Name(int key) => $"{key >> ScaleBits}@{key & 7}";

    sealed class Group(bool blend)
    {
        readonly Dictionary<int, int> indexes = [];
        readonly List<(int Key, List<int> Cells, List<byte> Corners)> patches = [];

        public void Add(int key, int cell, byte corners)
        {
            // A new key's slot starts at 0, so it must get its real index through this reference
            // before the dictionary changes again.
            ref var index = ref CollectionsMarshal.GetValueRefOrAddDefault(indexes, key, out var known);
            if (!known)
            {
                index = patches.Count;
                patches.Add((key, [], []));
            }
            patches[index].Cells.Add(cell);
            // Parallel to Cells in blend patches, empty in base patches.
            if (blend)
                patches[index].Corners.Add(corners);
        }

        public IEnumerable<TerrainPatchPlan> Plans() => patches.Select(patch => new TerrainPatchPlan
        {
            Key = Name(patch.Key),
            TexId = patch.Key >> ScaleBits,
            ScaleIndex = patch.Key & 7,
            Blend = blend,
            Cells = [.. patch.Cells],
            Corners = [.. patch.Corners],
        });
    }
}
