using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>The sounds that a model's motions make.</summary>
public sealed class ModSoundBank
{
    public static readonly ModSoundBank Empty = new();

    public List<ModSoundSet> Sets { get; } = [];
    /// <summary>The file ended early or was damaged: the bank holds what came before.</summary>
    public bool Truncated { get; private set; }

    /// <summary>Reads the sounds of a whole resource file.</summary>
    public static ModSoundBank Parse(byte[]? bytes)
    {
        if (bytes == null || bytes.Length < SectionTable.End)
            return Empty;
        var reader = new ZyrBinaryReader(bytes);
        if (reader.FixedString(12) != Bsr.Signature)
            return Empty;

        var bank = new ModSoundBank();
        try
        {
            if (new SectionTable(reader).Enter(Bsr.Modifiers))
                bank.Read(reader);
        }
        catch (FormatException)
        {
            bank.Truncated = true;
        }
        return bank;
    }

    /// <summary>The first set of that motion in that group (letter case ignored).</summary>
    public ModSoundSet? Find(int animType, string? group)
    {
        if (group == null)
            return null;
        foreach (var set in Sets)
            if (set.AnimType == animType && set.Group.Equals(group, StringComparison.OrdinalIgnoreCase))
                return set;
        return null;
    }

    void Read(ZyrBinaryReader reader)
    {
        var walk = new BsrModifiers(reader);
        while (walk.NextSet())
        {
            ModSoundSet? set = null;
            while (walk.NextModifier(out var kind))
            {
                if (kind != BsrModifierKind.Sounds)
                    continue;
                if (set == null)
                    Sets.Add(set = new(walk.AnimType, walk.Group));
                for (var left = reader.CountU32(8); left > 0; left--)
                    set.Tracks.Add(new(reader.U32(), reader.String()));
            }
        }
    }
}

public sealed class ModSoundSet(int animType, string group)
{
    public int AnimType { get; } = animType;
    public string Group { get; } = group;
    public List<ModSoundTrack> Tracks { get; } = [];
}

/// <param name="TimeMs">From the start of the motion.</param>
/// <param name="Handle">Name in the sound tables.</param>
public readonly record struct ModSoundTrack(uint TimeMs, string Handle);
