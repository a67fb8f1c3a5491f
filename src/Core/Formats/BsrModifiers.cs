using ZyrMobile.IO;

namespace ZyrMobile.Formats;

enum BsrModifierKind : uint
{
    Material = 1,
    TextureAnimation = 2,
    EnvMap = 3,
    Particles = 4,
    Sounds = 5,
}

/// <summary>
/// Walks a resource's sets of modifiers. Each modifier tells its length, so that a reader passes over the kinds
/// it has no use for.
/// </summary>
sealed class BsrModifiers(ZyrBinaryReader reader)
{
    const int LeastSetBytes = 20, LeastModifierBytes = 8;

    int setsLeft = reader.CountU32(LeastSetBytes), modifiersLeft;
    int next = -1;

    /// <summary>Number of the set within the file.</summary>
    public int Set { get; private set; } = -1;
    /// <summary>1: in force as long as the model is shown; 2: while its motion runs.</summary>
    public uint List { get; private set; }
    public uint Kind { get; private set; }
    public int AnimType { get; private set; }
    public string Group { get; private set; } = "";

    public bool NextSet()
    {
        while (NextModifier(out _))
        {
        }
        if (setsLeft == 0)
            return false;
        setsLeft--;
        Set++;
        List = reader.U32();
        Kind = reader.U32();
        AnimType = reader.I32();
        Group = reader.String();
        modifiersLeft = reader.CountU32(LeastModifierBytes);
        next = reader.Position;
        return true;
    }

    /// <summary>Leaves the reader at the content of the next modifier of this set.</summary>
    public bool NextModifier(out BsrModifierKind kind)
    {
        kind = default;
        reader.End = reader.Length;
        if (next >= 0)
            reader.Seek(next);
        if (modifiersLeft == 0)
            return false;
        modifiersLeft--;
        kind = (BsrModifierKind)reader.U32();
        var length = reader.CountU32(1);
        next = reader.Position + length;
        reader.End = next; // lists of a modifier can't reach into the ones that follow
        return true;
    }
}
