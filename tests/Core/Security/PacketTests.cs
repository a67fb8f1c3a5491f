/*
 * Checks how Packet writes fields into a payload and reads them back. A packet starts out
 * writable, and Lock makes it readable and closes it for writing, so the tests write, lock and
 * then read. The payload tells nothing about the kinds of its fields, which is why they must be
 * read in the order of writing. GetBytes works in both states.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Tests.Core;

public sealed class PacketTests
{
    /// <summary>
    /// Numbers are little-endian, and a value that is too wide is cut: 300 is 12C, written as 2C.
    /// Texts have a 16-bit length in front, which counts characters for WriteUnicode. The limit of
    /// WritePlayerText counts bytes: "aé" needs three, so 2 leaves "a". Arrays are written without
    /// a count.
    /// </summary>
    public static TheoryData<string, Action<Packet>> Written => new()
    {
        { "34 12", p => p.WriteUInt16((ushort)0x1234) },
        { "2C FE FF FF FF", p => { p.WriteUInt8(300); p.WriteInt32(-2); } },
        { "00 00 80 3F 00 00 00 00 00 00 04 40", p => { p.WriteSingle(1); p.WriteDouble(2.5f); } },
        { "03 00 61 62 63", p => p.WriteAscii("abc") },
        { "02 00 34 32", p => p.WriteAscii(42) },
        { "02 00 61 00 62 00", p => p.WriteUnicode("ab") },
        { "00 00", p => p.WritePlayerText("abc", 0) },
        { "01 00 61", p => p.WritePlayerText("aé", 2) },
        { "02 00 03 00", p => p.WriteUInt16Array(new[] { 1, 2, 3 }, 1, 2) },
        { "", p => p.WriteUInt16Array(new ushort[] { 1, 2 }, 2, 0) },
        { "01 02 03 00 00 00", p => { p.WriteUInt8Array([1, 2]); p.WriteUInt32Array(new uint[] { 3 }); } },
        { "07 02", p => { p.WriteUInt8Array([1, 2]); p.SeekWrite(0, SeekOrigin.Begin); p.WriteUInt8(7); } },
    };

    [Theory]
    [MemberData(nameof(Written))]
    public void FieldsHaveTheirWireForm(string expected, Action<Packet> write)
    {
        var packet = new Packet(0x7001);
        write(packet);
        packet.Lock();
        Assert.Equal(expected, Hex(packet));
    }

    [Fact]
    public void EveryKindIsReadBackAsWritten()
    {
        var packet = new Packet(1);
        packet.WriteInt8(-1);
        packet.WriteInt16(-2);
        packet.WriteUInt64(ulong.MaxValue);
        packet.WriteInt64(long.MinValue);
        packet.WriteUnicode("Việt");
        packet.WritePlayerText("Việt", 99);
        packet.WriteInt64Array(new long[] { -5, 6 });
        packet.Lock();
        Assert.Equal((-1, -2, ulong.MaxValue, long.MinValue),
            (packet.ReadInt8(), packet.ReadInt16(), packet.ReadUInt64(), packet.ReadInt64()));
        Assert.Equal(("Việt", "Việt"), (packet.ReadUnicode(), packet.ReadPlayerText()));
        // The payload holds no count for the array, so the reader has to bring the 2 itself.
        Assert.Equal([-5, 6], packet.ReadInt64Array(2));
        Assert.Equal(0, packet.RemainingRead());
    }

    [Fact]
    public void ShortPayloadsEndNumbersButNotTexts()
    {
        // The length says 10 but only four bytes follow. A text then ends with the payload,
        // whereas a number throws.
        var packet = Locked(10, 0, 0x61, 0x62, 0x63, 0x64);
        Assert.Equal("abcd", packet.ReadAscii());
        Assert.Equal(0, packet.RemainingRead());
        Assert.Throws<EndOfStreamException>(() => packet.ReadUInt8());

        packet.SeekRead(0, SeekOrigin.Begin);
        // The payload has 6 bytes, so 7 is the smallest count that asks for too much.
        foreach (var count in new[] { int.MaxValue, -1, 7 }) // nothing is reserved for such counts
            Assert.Throws<EndOfStreamException>(() => packet.ReadUInt8Array(count));
        Assert.Throws<EndOfStreamException>(() => packet.ReadAsciiArray(int.MaxValue));
        Assert.Equal(0, packet.RemainingRead()); // nor is the rest taken for other fields
    }

    [Fact]
    public void LockingEndsWritingForGood()
    {
        var packet = new Packet(1, false, false, [1, 2, 3]);
        // GetBytes gives a copy here, so the 4 written afterwards does not show up in it.
        var early = packet.GetBytes();
        packet.WriteUInt8(4);
        Assert.Equal([1, 2, 3], early);
        Assert.Equal("Cannot Read from an unlocked Packet.", Fails(() => packet.ReadUInt8()));
        Assert.Equal("Cannot SeekRead on an unlocked Packet.", Fails(() => packet.RemainingRead()));

        packet.Lock();
        Assert.Equal(1, packet.ReadUInt8());
        // A second Lock leaves the reading position alone, so the next byte is 2 and not 1 again.
        packet.Lock();
        Assert.Equal(2, packet.ReadUInt8());
        Assert.Equal("Cannot Write to a locked Packet.", Fails(() => packet.WriteUInt8(1)));
        Assert.Equal("Cannot SeekWrite on a locked Packet.", Fails(() => packet.SeekWrite(0, SeekOrigin.Begin)));
        Assert.Equal("[Packet::Packet] Packets cannot both be massive and encrypted!",
            Assert.Throws<ArgumentException>(() => new Packet(1, true, true)).Message);
    }

    [Fact]
    public void CopiesGoTheirOwnWay()
    {
        var writing = new Packet(1, false, false, [1, 2, 3]);
        var copy = new Packet(writing);
        copy.WriteUInt8(4);
        Assert.Equal(("01 02 03", "01 02 03 04"), (Hex(writing), Hex(copy)));

        // The copy of a locked packet can be read at once and starts at the first byte, although
        // the original has moved on by one.
        writing.Lock();
        writing.ReadUInt8();
        Assert.Equal(1, new Packet(writing).ReadUInt8());
    }

    static Packet Locked(params byte[] payload)
    {
        var packet = new Packet(1, false, false, payload);
        packet.Lock();
        return packet;
    }

    static string Hex(Packet packet) => string.Join(' ', packet.GetBytes().Select(b => b.ToString("X2")));
    static string Fails(Action act) => Assert.Throws<InvalidOperationException>(act).Message;
}
