/*
 * Checks the readers of WAV sounds and Windows cursors, the filling of alchemy texts, and the
 * cursors kept with the client. Wav and Cursor build small files byte by byte. Tests then either
 * compare the decoded samples and pixels or damage one field and expect the message that names the
 * fault.
 */
using System.Buffers.Binary;

namespace ZyrMobile.Tests.Core.Files;

public sealed class SoundAndCursorTests
{
    /// <summary>
    /// Writes a RIFF header whose total length stays 0, a 16-byte format chunk and the data. A
    /// given size replaces the true data length, to claim more bytes than there are.
    /// </summary>
    static byte[] Wav(int tag, int channels, int bits, byte[] data, int? size = null, bool list = false)
    {
        var file = new MemoryStream();
        var writer = new BinaryWriter(file);
        writer.Write("RIFF\0\0\0\0WAVE"u8);
        writer.Write("fmt "u8);
        writer.Write(16);
        writer.Write((short)tag);
        writer.Write((short)channels);
        writer.Write(22050);
        writer.Write(new byte[6]);
        writer.Write((short)bits);
        // This chunk has three bytes and one byte of padding, so a reader must round odd lengths
        // up to find the data chunk.
        if (list)
            writer.Write("LIST\u0003\0\0\0abc\0"u8);
        writer.Write("data"u8);
        writer.Write(size ?? data.Length);
        writer.Write(data);
        return file.ToArray();
    }

    [Fact]
    public void WavSamplesBecomeFloats()
    {
        // Signed 16-bit samples are divided by 32768: 0x8000 gives -1 and 0x4000 gives 0.5. The
        // final two bytes are half a stereo frame and are dropped.
        var stereo = WavSound.Parse(Wav(1, 2, 16, [0, 0x80, 0, 0x40, 0, 0, 0xFF, 0x7F, 1, 1], list: true));
        Assert.Equal((2, 22050, 2), (stereo.Channels, stereo.SampleRate, stereo.Frames));
        Assert.Equal([-1, 0.5f, 0, 32767 / 32768f], stereo.Samples);
        // Eight-bit samples are unsigned around 128. The claimed 999 bytes are cut to the three
        // present.
        Assert.Equal([0, -1, 127 / 128f], WavSound.Parse(Wav(1, 1, 8, [0x80, 0, 0xFF], size: 999)).Samples);
        // Twelve bits are read as one unsigned byte for each sample: (192 - 128) / 128 = 0.5.
        Assert.Equal([0.5f], WavSound.Parse(Wav(1, 1, 12, [192])).Samples);
        Assert.Equal([-1], WavSound.Parse(Wav(1, 1, 24, [0, 0, 0x80])).Samples);
    }

    [Theory]
    [InlineData(3, 1, 32, "WAV format 3")]
    [InlineData(1, 1, 32, "32-bit WAV")]
    [InlineData(1, 0, 16, "WAV without data")]
    public void OtherWavFilesSayWhy(int tag, int channels, int bits, string message) =>
        Assert.Equal(message, Assert.ThrowsAny<Exception>(() => WavSound.Parse(Wav(tag, channels, bits, new byte[8]))).Message);

    /// <summary>A cursor of two colours: hot spot (3, 4), the top row drawn and the rows below left clear.</summary>
    static byte[] Cursor(int width, int height, int bits = 1)
    {
        var colors = bits > 8 ? 0 : 1 << bits;
        // Rows are padded to four bytes: nine pixels of one bit take (9 + 31) / 32 * 4 = 4 bytes.
        // The mask has one bit for each pixel whatever the colour depth.
        int stride = (width * bits + 31) / 32 * 4, maskStride = (width + 31) / 32 * 4;
        // Four bytes of hot spot and forty of header come before the palette, the picture and the
        // mask.
        var bytes = new byte[44 + colors * 4 + height * (stride + maskStride)];
        void I32(int at, int value) => BinaryPrimitives.WriteInt32LittleEndian(bytes.AsSpan(at), value);
        I32(0, 3 | 4 << 16);
        I32(4, 40);
        I32(8, width);
        // The header's height counts the picture and the mask together, hence twice the real one.
        I32(12, height * 2);
        I32(16, 1 | bits << 16);
        var picture = 44 + colors * 4;
        if (bits <= 8)
            I32(48, 0x00112233);
        // Rows are stored bottom first, so the last stored row is the top one. 0x80 sets the first
        // of every eight one-bit pixels.
        bytes.AsSpan(picture + (height - 1) * stride, stride).Fill(0x80);
        // A set mask bit means clear. All rows but the last stored are filled, which leaves the
        // top row opaque.
        bytes.AsSpan(picture + height * stride, (height - 1) * maskStride).Fill(0xFF);
        return bytes;
    }

    [Fact]
    public void CursorsAreReadFromTheBottomUp()
    {
        var cursor = WinCursor.Decode(Cursor(9, 2));
        Assert.Equal((9, 2, 3, 4), (cursor.Width, cursor.Height, cursor.HotX, cursor.HotY));
        Assert.Equal([0x11, 0x22, 0x33, 255, 0, 0, 0, 255], cursor.Rgba[..8]);
        // Nine opaque pixels give 9 * 255. Pixels 0 and 8 use colour 1, each adding 0x11 + 0x22 +
        // 0x33 = 0x66, and all else must be zero.
        Assert.Equal(9 * 255, cursor.Rgba.Sum(static value => value) - 2 * 0x66);
        // The alpha comes out as 255, not as the 0x80 stored in the picture.
        Assert.Equal([0x80, 0x80, 0x80, 255], WinCursor.Decode(Cursor(2, 2, bits: 32)).Rgba[..4]);
        Assert.Equal(256, WinCursor.Decode(Cursor(256, 256)).Height);
    }

    [Theory]
    [InlineData(9, 1, "bad cursor size")]
    [InlineData(4, 1, "bad DIB header")]
    [InlineData(16, 2, "compressed or multi-plane DIB")]
    [InlineData(18, 2, "unsupported bit count 2")]
    [InlineData(12, 200, "cursor data cut short")]
    public void DamagedCursorsSayWhy(int at, byte value, string message)
    {
        // Each case breaks one header byte of a good cursor. A 1 at offset 9, for instance, makes
        // the width 9 + 256 = 265, and 200 at offset 12 asks for 100 rows where two are stored.
        var bytes = Cursor(9, 2);
        bytes[at] = value;
        Assert.Equal(message, Assert.Throws<FormatException>(() => WinCursor.Decode(bytes)).Message);
    }

    [Theory]
    [InlineData("%s + %d", "ab + 7")]
    [InlineData("%5.2f%-03d%u%d!", "%5.2fab7!")]
    [InlineData("100%% %", "100% %")]
    [InlineData("a%-5", "a%-5")]
    [InlineData("50% damage to %s", "50% damage to ab")]
    [InlineData(null, "")]
    public void PatternsAreFilledInOrder(string? pattern, string filled) => Assert.Equal(filled, AlchemyProtocol.Format(pattern, "ab", 7));

    [Fact]
    public void FilledTextsAreBounded()
    {
        Assert.Equal(1024, AlchemyProtocol.Format(new string('a', 2000)).Length);
        // The letter doesn't convert the value: %u still writes -1 with its sign.
        Assert.Equal("-1 1.5", AlchemyProtocol.Format("%u %s", -1, 1.5));
    }

    [Fact]
    public void EveryKeptCursorPointsWhereTheGameExpectsIt()
    {
        (int, int, int, int, int)[] expected =
        [
            (150, 34, 34, 11, 10), (151, 32, 32, 2, 1), (152, 32, 32, 2, 26), (153, 32, 32, 9, 6), (154, 32, 31, 9, 4), (160, 32, 32, 2, 1),
            (161, 32, 32, 0, 0), (163, 32, 32, 15, 15), (166, 32, 32, 0, 0), (174, 32, 32, 3, 22), (175, 32, 32, 2, 1),
        ];
        Assert.Equal(expected, ClientCursors.Ids.Select(static id => (id, Cursor: ClientCursors.Decode(id)))
            .Select(static each => (each.id, each.Cursor.Width, each.Cursor.Height, each.Cursor.HotX, each.Cursor.HotY)));
        Assert.False(ClientCursors.Drawn(ClientCursors.DefaultId));
        // DesktopDecode also knows 149, which Decode refuses, and returns null for an id it
        // doesn't know instead of throwing.
        Assert.Equal((2, 1), (ClientCursors.DesktopDecode(ClientCursors.DefaultId)!.HotX, ClientCursors.DesktopDecode(149)!.HotY));
        Assert.StartsWith("no such client cursor kept", Assert.Throws<ArgumentOutOfRangeException>(static () => ClientCursors.Decode(149)).Message);
        Assert.Null(ClientCursors.DesktopDecode(7));
    }
}
