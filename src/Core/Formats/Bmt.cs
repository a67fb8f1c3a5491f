/*
 * Reads a flat list of materials without a section table: a signature, a count, then the records.
 * Initialisers run from top to bottom, so their order in Parse is the file's layout and must not
 * be changed.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>Reads material sets (.bmt).</summary>
public static class Bmt
{
    public const string Signature = "QVDVBMT 0100";

    public static List<BmtMaterial> Parse(byte[] bytes) => Parse(bytes, bytes.Length);

    public static List<BmtMaterial> Parse(byte[] bytes, int length)
    {
        var reader = new ZyrBinaryReader(bytes, length);
        reader.CheckSignature(Signature);
        var materials = new List<BmtMaterial>();
        // 45 is the least size of a record: 4 bytes for each of the two strings when empty, 16 for
        // each colour, 4 for the flag and 1 for the path byte.
        for (var left = reader.CountU32(45); left > 0; left--)
            materials.Add(new()
            {
                Name = reader.String(),
                Diffuse = reader.FiniteColor("Diffuse colour"),
                Ambient = reader.FiniteColor("Ambient colour"),
                Flag = reader.U32(),
                DiffuseMapPath = reader.OptionalString(),
                IsAbsolutePath = reader.U8() != 0,
            });
        return materials;
    }

    /// <summary>
    /// Arguments are evaluated left to right, so the four floats reach the constructor in stored
    /// order.
    /// </summary>
    static Color4 FiniteColor(this ZyrBinaryReader reader, string what) =>
        new(reader.FiniteFloat(what), reader.FiniteFloat(what), reader.FiniteFloat(what), reader.FiniteFloat(what));
}

public sealed class BmtMaterial
{
    /// <summary>
    /// Masks for Flag, which Parse stores whole, with bits not named here left in.
    /// </summary>
    public const uint BothFaces = 1 << 0, Unlit = 1 << 3, AlphaTested = 1 << 9, NeverAlphaTested = 1 << 29;

    public string Name { get; set; } = "";
    public Color4 Diffuse { get; set; }
    public Color4 Ambient { get; set; }
    public uint Flag { get; set; }
    public string? DiffuseMapPath { get; set; }
    /// <summary>The picture's path starts at the archive rather than at the material file's folder.</summary>
    public bool IsAbsolutePath { get; set; }
}
