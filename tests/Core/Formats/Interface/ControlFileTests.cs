/*
 * Builds 2dt control files in memory and checks what Ui2dt.Parse makes of them. File lays out a
 * four-byte count and then equal records, and takes the two numbers separately so that a test can
 * make them disagree. One test writes values at fixed offsets and compares the parsed properties,
 * the other checks how wrong lengths are refused.
 */
using System.Buffers.Binary;
using System.Text;

namespace ZyrMobile.Tests.Core.Formats;

public sealed class ControlFileTests
{
    /// <summary>
    /// The callback fills a zeroed record once and that record is then copied, so the controls of a
    /// file differ only in their Index.
    /// </summary>
    static byte[] File(int count, int records, Action<byte[]>? fill = null)
    {
        var record = new byte[Ui2dt.RecordSize];
        fill?.Invoke(record);
        var file = new byte[4 + records * record.Length];
        BinaryPrimitives.WriteInt32LittleEndian(file, count);
        for (var i = 0; i < records; i++)
            record.CopyTo(file, 4 + i * record.Length);
        return file;
    }

    [Fact]
    public void ControlsAreReadFromTheirPlaces()
    {
        var control = Ui2dt.Parse(File(2, 2, record =>
        {
            void Text(int at, string text) => Encoding.Latin1.GetBytes(text).CopyTo(record, at);
            void I32(int at, int value) => BinaryPrimitives.WriteInt32LittleEndian(record.AsSpan(at), value);
            void F32(int at, float value) => BinaryPrimitives.WriteSingleLittleEndian(record.AsSpan(at), value);
            // 64 characters fill the field right up to the next one at 64, with no closing zero,
            // and must still be read whole.
            Text(0, new string('c', 64));
            Text(64, @"a\\b.ddj" + "\0rest");
            Text(320, "two");
            Text(576, "KEY");
            foreach (var (at, value) in new[] { (832, 4), (836, 5), (840, 6), (844, 7), (856, 0x112233), (860, 8), (864, -9), (868, 10), (872, 11), (908, 12), (912, 13), (928, 256), (972, 0x20100) })
                I32(at, value);
            F32(876, 0.5f);
            // NaN in the second of the eight texture coordinates must be read as 0.
            F32(880, float.NaN);
            F32(904, 0.75f);
            record[923] = 3;
        }))[1];
        Assert.Equal((new string('c', 64), @"a\b.ddj", "two", "KEY"), (control.Class, control.Picture, control.Picture2, control.TextKey));
        Assert.Equal((Ui2dtKind.Button, 5, 6, 7, 0x112233u), (control.Kind, control.Id, control.ParentId, control.Param844, control.TextColor));
        Assert.Equal((8, -9, 10, 11), (control.X, control.Y, control.Width, control.Height));
        Assert.Equal([0.5f, 0, 0, 0, 0, 0, 0, 0.75f], control.Uv);
        Assert.Equal((12, 13, (byte)3, 256, 0x20100u, 1), (control.Param908, control.Param912, control.FontIndex, control.LineHeight, control.Flags, control.Index));

        // Bytes 1 and 1 at 928 make 257, which is read as line height 0, whereas the 256 above is
        // kept.
        var simple = Ui2dt.Parse(File(1, 1, static record => (record[832], record[928], record[929]) = (99, 1, 1)))[0];
        Assert.Equal(("0 99 #0<0 0,0 0x0  ", 0), (simple.ToString(), simple.LineHeight));
        Assert.Empty(Ui2dt.Parse(new byte[4]));
    }

    [Fact]
    public void WrongLengthsAreRefused()
    {
        string Message(byte[] file) => Assert.Throws<FormatException>(() => Ui2dt.Parse(file)).Message;
        // Both lengths leave out the count's four bytes: 976 for the record, plus the one byte
        // added here.
        Assert.Equal("2dt: 1 records need 976 bytes, the file has 977", Message([.. File(1, 1), 0]));
        Assert.Equal("Count 2 (at least 976 bytes each) at 4 exceeds the 976 bytes left", Message(File(2, 1)));
        // The count is read unsigned, so -1 becomes 4294967295.
        Assert.StartsWith("Count 4294967295 ", Message(File(-1, 1)));
        Message(new byte[3]);
    }
}
