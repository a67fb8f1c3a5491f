/*
 * Holds ZyrBinaryReader to its bounds: reads, counts and stored lengths that don't fit must throw
 * a FormatException.
 */
namespace ZyrMobile.Tests.Core;

public sealed class BinaryReaderTests
{
    [Fact]
    public void ReadsStopAtTheGivenLength()
    {
        // The length given is 10, not the array's 100: four bytes at 8 would need 12.
        var reader = new ZyrBinaryReader(new byte[100], 10);
        reader.Seek(8);
        var failure = Assert.Throws<FormatException>(() => reader.U32());
        Assert.Equal("Read of 4 bytes at 8 exceeds buffer of 10", failure.Message);
        Assert.Equal(8, reader.Position);
        // Seeking past the end is allowed; there even a need of zero bytes throws.
        reader.Seek(200);
        Assert.True(reader.Remaining < 0);
        Assert.Throws<FormatException>(() => reader.Ensure(0));
    }

    /// <summary>
    /// Three items of 4 bytes need 12, so 11 fail. With size 0 the bytes set no bound, yet
    /// 1,048,577 is still refused.
    /// </summary>
    [Theory]
    [InlineData(10, 0, 0, true)]
    [InlineData(1_048_577, 0, 0, false)]
    [InlineData(3, 4, 11, false)]
    [InlineData(3, 4, 12, true)]
    [InlineData(1, -1, 12, false)]
    public void CountsMustFitTheBytesLeft(long count, int size, int left, bool accepted)
    {
        var reader = new ZyrBinaryReader(new byte[left]);
        if (accepted)
            Assert.Equal(count, reader.CheckedCount(count, size));
        else
            Assert.Throws<FormatException>(() => reader.CheckedCount(count, size));
    }

    [Fact]
    public void HugeStoredLengthsNameThemselves()
    {
        var reader = new ZyrBinaryReader([255, 255, 255, 255]);
        Assert.Equal("Length 4294967295 at 0 exceeds buffer of 4",
            Assert.Throws<FormatException>(() => reader.String()).Message);
        Assert.Throws<FormatException>(() => new ZyrBinaryReader([0, 0, 0, 128]).CountU32(1));
    }

    [Fact]
    public void FixedTextEndsAtZeroButMovesTheWholeField()
    {
        var reader = new ZyrBinaryReader([(byte)'o', (byte)'k', 0, 0, 7]);
        Assert.Equal("ok", reader.FixedString(4));
        // Both zeros belong to the four-byte field, so the 7 comes next.
        Assert.Equal(7, reader.U8());
    }
}
