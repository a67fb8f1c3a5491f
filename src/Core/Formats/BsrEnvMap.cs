using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>The environment map of a model: a sphere picture that shines on its materials.</summary>
public sealed class BsrEnvMap
{
    const int LeastFile = SectionTable.End;

    /// <summary>Phase and set of each material modifier, in file order.</summary>
    readonly List<(uint Phase, int Set)> materialMods = [];

    /// <summary>The list of its set: 1 or 2.</summary>
    public uint Phase { get; init; }
    /// <summary>Index of the material; -1 for all.</summary>
    public int MeshIndex { get; init; }
    public int Set { get; init; }
    /// <summary>Which sphere picture: 0 grey, 1 a highlight; -1 for none.</summary>
    public int Texture { get; init; }
    public uint Mode { get; init; }
    /// <summary>A packed colour in mode 0, a number in mode 1.</summary>
    public uint Param { get; init; }
    public uint Flags { get; init; }

    public bool FixedSheen => (Flags & 1) != 0;
    public bool AlphaTest => (Flags & 2) != 0;

    /// <summary>Reads the settings of a whole resource file; null when it has none.</summary>
    public static BsrEnvMap? Read(byte[] bytes)
    {
        var reader = new ZyrBinaryReader(bytes);
        if (bytes.Length < LeastFile || reader.FixedString(12) != Bsr.Signature)
            return null;
        if (!new SectionTable(reader).Enter(Bsr.Modifiers))
            return null;

        BsrEnvMap? found = null;
        var mods = new List<(uint, int)>();
        var walk = new BsrModifiers(reader);
        while (walk.NextSet())
            while (walk.NextModifier(out var kind))
                if (kind == BsrModifierKind.Material)
                    mods.Add((walk.List, walk.Set));
                else if (kind == BsrModifierKind.EnvMap)
                    found ??= ReadSettings(reader, walk);
        found?.materialMods.AddRange(mods);
        return found;
    }

    internal static BsrEnvMap ReadSettings(ZyrBinaryReader reader, BsrModifiers set) => new()
    {
        Phase = set.List,
        Set = set.Set,
        MeshIndex = reader.I32(),
        Texture = reader.I32(),
        Mode = reader.U32(),
        Param = reader.U32(),
        Flags = reader.U32(),
    };

    public bool Draws(int materialIndex) =>
        (Phase == 1 && MeshIndex == -1 || Phase == 2 && MeshIndex == materialIndex)
        && (FixedSheen || Mode < 2)
        && Texture is >= -1 and <= 1;

    /// <summary>Whether the map is applied after that material modifier; null when the file leaves it open.</summary>
    public bool? RunsAfterMaterialMod(int index)
    {
        if (index < 0 || index >= materialMods.Count)
            return null;
        var (phase, set) = materialMods[index];
        if (phase is not (1 or 2) || Phase is not (1 or 2))
            return null;
        return phase != Phase ? Phase == 2
            : set == Set ? true
            : null;
    }

    /// <summary>An opaque packed colour (alpha, red, green, blue from the top byte down).</summary>
    public static uint FieldTFactor(float red, float green, float blue) =>
        0xFF000000 | (uint)Channel(red) << 16 | (uint)Channel(green) << 8 | Channel(blue);

    /// <summary>The second channel of a point light's sheen serves green and blue.</summary>
    public static uint PointTFactor(float specularRed, float specularGreen)
    {
        var second = (uint)(byte)Whole(specularGreen);
        return 0xFF000000 | (uint)Whole(specularRed) << 16 | second << 8 | second;
    }

    static byte Channel(float value) => (byte)Math.Clamp(Whole(value), 0, 255);

    static int Whole(float value) => float.IsNaN(value) ? 0 : (int)Math.Clamp(value * 255, int.MinValue, (float)int.MaxValue);
}
