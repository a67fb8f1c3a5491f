/*
 * Builds controls and turns a list of them into the bytes of a .2dt file: a four-byte count, then
 * one record of fixed size for each control, in list order. Layouts make controls with Of, and
 * Encode hands each one to Write with its own slice of the buffer. An empty list gives just the
 * count.
 */
using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Practice.Layouts;

/// <summary>Writes control files (.2dt).</summary>
public static class ControlFile
{
    public static byte[] Encode(IReadOnlyList<Ui2dtControl> controls)
    {
        var file = new byte[4 + controls.Count * Ui2dt.RecordSize];
        BitConverter.TryWriteBytes(file, controls.Count);
        for (var i = 0; i < controls.Count; i++)
            Write(controls[i], file.AsSpan(4 + i * Ui2dt.RecordSize, Ui2dt.RecordSize));
        return file;
    }

    /// <param name="across">Where the caption stands: 0 left, 1 in the middle.</param>
    public static Ui2dtControl Of(Ui2dtKind kind, int id, int parent, int x, int y, int width, int height,
        string picture = "", string picture2 = "", string key = "", uint color = 0xFFFFFF, uint across = 0) => new()
    {
        KindCode = (int)kind, Id = id, ParentId = parent, X = x, Y = y, Width = width, Height = height,
        Picture = picture, Picture2 = picture2, TextKey = key, TextColor = color,
        Uv = [0, 0, 1, 0, 1, 1, 0, 1],
        Flags = across << 8 | 1 << 16, // in the middle of the height
    };

    /// <summary>
    /// Each value has a fixed offset. Bytes that are not written, such as 844 to 855, stay zero
    /// because the array starts out zeroed.
    /// </summary>
    static void Write(Ui2dtControl control, Span<byte> record)
    {
        Text(record[..64], control.Class);
        Text(record[64..320], control.Picture);
        Text(record[320..576], control.Picture2);
        Text(record[576..832], control.TextKey);
        BitConverter.TryWriteBytes(record[832..], control.KindCode);
        BitConverter.TryWriteBytes(record[836..], control.Id);
        BitConverter.TryWriteBytes(record[840..], control.ParentId);
        BitConverter.TryWriteBytes(record[856..], control.TextColor);
        BitConverter.TryWriteBytes(record[860..], control.X);
        BitConverter.TryWriteBytes(record[864..], control.Y);
        BitConverter.TryWriteBytes(record[868..], control.Width);
        BitConverter.TryWriteBytes(record[872..], control.Height);
        for (var i = 0; i < control.Uv.Length; i++)
            BitConverter.TryWriteBytes(record[(876 + i * 4)..], control.Uv[i]);
        record[923] = control.FontIndex;
        BitConverter.TryWriteBytes(record[928..], control.LineHeight);
        // Of puts across in the second byte and sets bit 16, so a centred caption is stored as
        // 0x10100.
        BitConverter.TryWriteBytes(record[972..], control.Flags);
    }

    /// <summary>One byte a letter; the last byte of a field stays zero.</summary>
    static void Text(Span<byte> field, string text)
    {
        // A text as long as its field is refused too, since it would leave no closing zero: a
        // class may have 63 letters, a path or key 255.
        if (text.Length >= field.Length)
            throw new ArgumentException($"\"{text}\" is too long for a control file");
        ZyrText.Latin1.GetBytes(text, field);
    }
}
