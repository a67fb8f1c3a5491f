/*
 * Turns the bytes of a control file into a list of controls in file order. Parse checks the count
 * against the file's length, then has Control read record after record from one shared reader.
 * That reader only moves forward, so the order of reads and skips is the record's layout and must
 * add up to RecordSize.
 */
using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>Reads control files (.2dt): a count, then that many controls of a fixed size.</summary>
public static class Ui2dt
{
    public const int RecordSize = 976;

    const int MaxLineHeight = 256;

    public static List<Ui2dtControl> Parse(byte[] data)
    {
        var reader = new ZyrBinaryReader(data);
        var count = reader.CountU32(RecordSize);
        // The records must fill the rest exactly: surplus bytes are refused like missing ones.
        if ((long)count * RecordSize != reader.Remaining)
            throw new FormatException($"2dt: {count} records need {(long)count * RecordSize} bytes, the file has {reader.Remaining}");
        var controls = new List<Ui2dtControl>(count);
        for (var i = 0; i < count; i++)
            controls.Add(Control(reader, i));
        return controls;
    }

    static Ui2dtControl Control(ZyrBinaryReader reader, int index)
    {
        // Initialisers run as written, so their order matters; they take 64 + 3 × 256 + 4 × 4 =
        // 848 bytes.
        var control = new Ui2dtControl
        {
            Index = index,
            Class = reader.FixedString(64),
            Picture = Path(reader),
            Picture2 = Path(reader),
            TextKey = reader.FixedString(256),
            KindCode = reader.I32(),
            Id = reader.I32(),
            ParentId = reader.I32(),
            Param844 = reader.I32(),
        };
        reader.Skip(8);
        control.TextColor = reader.U32();
        control.X = reader.I32();
        control.Y = reader.I32();
        control.Width = reader.I32();
        control.Height = reader.I32();
        for (var i = 0; i < control.Uv.Length; i++)
            control.Uv[i] = reader.F32() is var value && float.IsFinite(value) ? value : 0;
        control.Param908 = reader.I32();
        control.Param912 = reader.I32();
        reader.Skip(7);
        control.FontIndex = reader.U8();
        reader.Skip(4);
        // A height outside 1 to 256 becomes 0, as if none were given.
        control.LineHeight = reader.I32() is > 0 and <= MaxLineHeight and var height ? height : 0;
        reader.Skip(40);
        control.Flags = reader.U32();
        return control;
    }

    static string Path(ZyrBinaryReader reader) => reader.FixedString(256).Replace(@"\\", @"\");
}
