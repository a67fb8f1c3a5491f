/*
 * Builds a BmsMesh from a file split into sections. Parse enters the sections in a fixed order,
 * and one that can't be entered leaves its part of the mesh at the defaults. Vertices go first,
 * because triangles, skin and cloth are sized or checked by VertexCount. Indexes out of range end
 * the parse with a FormatException, while broken shading values, skin weights and event zones are
 * mended or dropped and noted in Repairs.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>Reads meshes (.bms).</summary>
public static class Bms
{
    public const string Signature = "QVDVBMS 0100";

    /// <summary>
    /// Section numbers, as given to SectionTable.Enter.
    /// </summary>
    internal const int Head = 0, Vertices = 1, Triangles = 2, Skin = 3, Cloth = 4, Navigation = 5;
    /// <summary>
    /// The bits belong to separate flag words (head, vertices, cloth), so equal values don't clash.
    /// </summary>
    internal const uint BoxBit = 1, SecondUvsBit = 1, ClothParametersBit = 1, ClothWindBit = 2;
    internal const int MaxEventZones = 64;

    public static BmsMesh Parse(byte[] bytes) => Parse(bytes, bytes.Length);

    public static BmsMesh Parse(byte[] bytes, int length)
    {
        var reader = new ZyrBinaryReader(bytes, length);
        reader.CheckSignature(Signature);
        var sections = new SectionTable(reader);
        var mesh = new BmsMesh();
        if (sections.Enter(Head))
        {
            var flags = reader.U32();
            mesh.Name = reader.String();
            mesh.Material = reader.OptionalString();
            mesh.LightmapPath = reader.OptionalString();
            if ((flags & BoxBit) != 0)
                mesh.BoundingBox = reader.FiniteFloats(6, "Bounding box");
        }
        // Without this section VertexCount stays 0, and the first triangle index then fails the
        // check in ReadTriangles.
        if (sections.Enter(Vertices))
            ReadVertices(reader, mesh);
        if (sections.Enter(Triangles))
            mesh.Indices = ReadTriangles(reader, mesh.VertexCount);
        if (sections.Enter(Skin))
            ReadSkin(reader, mesh);
        if (sections.Enter(Cloth))
            mesh.Cloth = ReadCloth(reader, mesh.VertexCount);
        if (sections.Enter(Navigation))
            mesh.Nav = ReadNavigation(reader, mesh);
        return mesh;
    }

    static void ReadVertices(ZyrBinaryReader reader, BmsMesh mesh)
    {
        var flags = reader.U32();
        var second = (flags & SecondUvsBit) != 0;
        // Least bytes per vertex: 3 + 3 + 2 floats make 32, and the second pair of coordinates
        // makes 40. The arrays are stored one after another, not vertex by vertex.
        var count = reader.CountU32(second ? 40 : 32);
        mesh.VertexCount = count;
        mesh.Positions = reader.FiniteFloats(count * 3, "Positions");
        mesh.Normals = Mended(reader.Values<float>(count * 3), "normals", mesh);
        mesh.Uvs = Mended(reader.Values<float>(count * 2), "texture coordinates", mesh);
        if (second)
            mesh.Uvs1 = Mended(reader.Values<float>(count * 2), "lightmap coordinates", mesh);
    }

    // Shading can live with a wrong value here and there; a wrong place would tear the mesh apart.
    static float[] Mended(float[] values, string what, BmsMesh mesh)
    {
        // A negative result means that all values are finite; the array then goes back untouched
        // and no repair is noted.
        var bad = FormatReading.FirstNotFinite(values);
        if (bad < 0)
            return values;
        // Mends in place from the first bad value on. With 1, NaN, 3, infinity the loop starts at
        // 1 and leaves 1, 0, 3, 0, with a single note for the whole array.
        for (var i = bad; i < values.Length; i++)
            if (!float.IsFinite(values[i]))
                values[i] = 0;
        mesh.Repairs.Add($"{what} from value {bad} on were not finite: set to 0");
        return values;
    }

    static ushort[] ReadTriangles(ZyrBinaryReader reader, int vertices)
    {
        var count = reader.CountU32(6);
        // Taken before the indices are read, so that the message can name the place of the bad
        // one: index 7 belongs to triangle 2 and lies 14 bytes further on.
        var at = reader.Position;
        var indices = reader.Values<ushort>(count * 3);
        for (var i = 0; i < indices.Length; i++)
            if (indices[i] >= vertices)
                throw new FormatException($"Triangle {i / 3} at {at + i * 2} names vertex {indices[i]} of {vertices}");
        return indices;
    }

    static void ReadSkin(ZyrBinaryReader reader, BmsMesh mesh)
    {
        // The pattern always matches, so each name is read before the limit is tested. Of 300
        // names 255 are kept and 45 only read past, which leaves the reader at the byte that
        // follows the list.
        for (var left = reader.CountU32(4); left > 0; left--)
            if (reader.String() is var name && mesh.BoneNames.Count < BmsMesh.MostBones)
                mesh.BoneNames.Add(name);
        // A zero byte means that no skin data follows. Skin stays null, but the bone names are
        // kept.
        if (reader.U8() == 0)
            return;
        // A vertex takes 10 bytes: two bone indexes and two floats. All indexes come before all
        // weights, so the two initialisers must keep their order. Bone indexes aren't compared
        // with BoneNames here; BmsSkin.Influences leaves out those beyond the bone count it is
        // given.
        mesh.Skin = new()
        {
            BoneIndices = reader.Bytes(reader.CheckedCount(mesh.VertexCount, 10) * 2),
            Weights = Mended(reader.Values<float>(mesh.VertexCount * 2), "skin weights", mesh),
        };
    }

    static BmsCloth ReadCloth(ZyrBinaryReader reader, int vertices)
    {
        var flags = reader.U32();
        // Cloth stores no vertex count of its own and relies on the mesh's. Each vertex needs 5
        // bytes here: a float for the distance and a byte for the pin.
        reader.CheckedCount(vertices, 5);
        var cloth = new BmsCloth
        {
            MaxDistances = reader.FiniteFloats(vertices, "Cloth distances"),
            Pinned = Array.ConvertAll(reader.Bytes(vertices), value => value != 0),
        };

        cloth.Edges = new BmsClothEdge[reader.CountU32(8)];
        for (var i = 0; i < cloth.Edges.Length; i++)
        {
            var edge = new BmsClothEdge(reader.U16(), reader.U16(), reader.FiniteFloat("Cloth edge"));
            if (edge.A >= vertices || edge.B >= vertices)
                throw new FormatException($"Cloth edge {i} joins vertices {edge.A} and {edge.B} of {vertices}");
            cloth.Edges[i] = edge;
        }

        cloth.SolveOrder = reader.Values<int>(reader.CountU32(4));
        // The cast turns a negative number into a huge one, -1 into 4294967295, so one comparison
        // catches both ends of the range.
        foreach (var edge in cloth.SolveOrder)
            if ((uint)edge >= cloth.Edges.Length)
                throw new FormatException($"Cloth order names edge {edge} of {cloth.Edges.Length}");

        if ((flags & ClothParametersBit) != 0)
        {
            // All seven floats are stored even when the wind bit is off, so they are read together
            // and the last three are then ignored.
            var values = reader.FiniteFloats(7, "Cloth parameters");
            // Null means that the cloth has no wind of its own, which differs from a wind of zero.
            Vec3? wind = (flags & ClothWindBit) != 0 ? new Vec3(values[4], values[5], values[6]) : null;
            cloth.Parameters = new(values[0], values[1], values[2], values[3], wind);
        }
        return cloth;
    }

    static BmsNavMesh ReadNavigation(ZyrBinaryReader reader, BmsMesh mesh)
    {
        // The flag word must be read first: it decides whether cells and edges carry an event byte
        // and whether zones follow.
        var nav = new BmsNavMesh { NavFlag = reader.U32() };
        // 13 bytes per vertex: three floats and one bisector byte.
        var vertices = reader.CountU32(13);
        nav.Vertices = reader.FiniteFloats(vertices * 3, "Navigation vertices");
        nav.VertexBisectors = reader.Bytes(vertices);

        var cellEvents = (nav.NavFlag & BmsNavMesh.CellEvents) != 0;
        var cells = reader.CountU32(cellEvents ? 9 : 8);
        nav.Cells.EnsureCapacity(cells);
        for (var i = 0; i < cells; i++)
        {
            var cell = new BmsNavCell(
                reader.U16(), reader.U16(), reader.U16(), reader.U16(), cellEvents ? reader.U8() : (byte)0);
            if (cell.A >= vertices || cell.B >= vertices || cell.C >= vertices)
                throw new FormatException($"Navigation cell {i} names vertices {cell.A}, {cell.B}, {cell.C} of {vertices}");
            nav.Cells.Add(cell);
        }

        // Both lists need the finished cell list, since IsCell compares with its count.
        ReadEdges(reader, nav, nav.OutlineEdges, vertices);
        ReadEdges(reader, nav, nav.InlineEdges, vertices);
        if ((nav.NavFlag & BmsNavMesh.HasEventZones) != 0)
            ReadEventZones(reader, nav, mesh);
        return nav;
    }

    static void ReadEdges(ZyrBinaryReader reader, BmsNavMesh nav, List<BmsNavEdge> edges, int vertices)
    {
        var events = (nav.NavFlag & BmsNavMesh.EdgeEvents) != 0;
        // Four two-byte numbers and a flag byte make 9; the event byte makes 10.
        var count = reader.CountU32(events ? 10 : 9);
        edges.EnsureCapacity(count);
        for (var i = 0; i < count; i++)
        {
            var edge = new BmsNavEdge(reader.U16(), reader.U16(), reader.I16(), reader.I16(), reader.U8(),
                events ? reader.U8() : (byte)0);
            if (edge.SrcVertex >= vertices || edge.DstVertex >= vertices)
                throw new FormatException($"Navigation edge {i} joins vertices {edge.SrcVertex} and {edge.DstVertex} of {vertices}");
            if (!IsCell(edge.SrcCell, nav) || !IsCell(edge.DstCell, nav))
                throw new FormatException($"Navigation edge {i} parts cells {edge.SrcCell} and {edge.DstCell} of {nav.Cells.Count}");
            edges.Add(edge);
        }
    }

    /// <summary>
    /// -1 stands for no cell and is accepted on either side and in both edge lists. With 5 cells,
    /// -1 to 4 pass.
    /// </summary>
    static bool IsCell(short cell, BmsNavMesh nav) => cell >= -1 && cell < nav.Cells.Count;

    // The zones come last and only name places: without them the mesh can still be walked on.
    static void ReadEventZones(ZyrBinaryReader reader, BmsNavMesh nav, BmsMesh mesh)
    {
        try
        {
            var count = reader.CountU32(4);
            if (count > MaxEventZones)
                throw new FormatException($"{count} event zones, at most {MaxEventZones}");
            for (; count > 0; count--)
                nav.EventZones.Add(reader.String());
        }
        catch (FormatException failure)
        {
            // Names read before the failure go too, so the list is either complete or empty.
            // Nothing is read after the zones, so it doesn't matter where the reader stopped.
            nav.EventZones.Clear();
            mesh.Repairs.Add("event zones left out: " + failure.Message);
        }
    }
}
