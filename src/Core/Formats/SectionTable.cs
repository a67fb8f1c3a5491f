using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>
/// The eight offsets behind the signature of a model file. A section that a file lacks has offset 0;
/// later versions can add sections without moving the others.
/// </summary>
readonly struct SectionTable
{
    public const int Sections = 8, End = 12 + Sections * 4;

    readonly ZyrBinaryReader reader;
    readonly int[] offsets;

    public SectionTable(ZyrBinaryReader reader)
    {
        this.reader = reader;
        offsets = new int[Sections];
        for (var i = 0; i < Sections; i++)
        {
            var offset = reader.U32();
            if (offset != 0 && (offset < End || offset >= reader.Length))
                throw new FormatException($"Section {i} at {offset} lies outside the file of {reader.Length} bytes");
            offsets[i] = (int)offset;
        }
    }

    /// <summary>Moves the reader to a section; false when the file has none.</summary>
    public bool Enter(int section)
    {
        if (offsets[section] == 0)
            return false;
        reader.Seek(offsets[section]);
        return true;
    }
}
