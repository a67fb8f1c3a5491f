/*
 * Holds two Blowfish classes to the same vectors, in both directions. The packet cipher gets its
 * key from Initialize, which may be called again; the file cipher takes key, offset and length in
 * its constructor. They part ways on odd lengths: the packet cipher pads when it encodes and
 * returns null for what it can not handle, while the file cipher throws.
 */
using FileCipher = ZyrMobile.Crypto.Blowfish;
using PacketCipher = KestravaSecurityApi.Blowfish;

namespace ZyrMobile.Tests.Core;

public sealed class BlowfishTests
{
    // Published vectors; this project stores the bytes of each half of a block in reverse.
    [Theory]
    [InlineData("0000000000000000", "0000000000000000", "4EF997456198DD78")]
    [InlineData("FFFFFFFFFFFFFFFF", "FFFFFFFFFFFFFFFF", "51866FD5B85ECB8A")]
    [InlineData("0123456789ABCDEF", "1111111111111111", "61F9C3802281B096")]
    [InlineData("FEDCBA9876543210", "0123456789ABCDEF", "0ACEAB0FC6A0A28D")]
    [InlineData("F0E1D2C3B4A5968778695A4B3C2D1E0F", "FEDCBA9876543210", "93142887EE3BE15C")]
    public void BlocksMatchThePublishedVectors(string key, string plain, string enciphered)
    {
        var keyBytes = Convert.FromHexString(key);
        var packets = new PacketCipher();
        packets.Initialize([1, 2, 3]); // a new key leaves nothing of the old one
        packets.Initialize(keyBytes);
        // The two nines are not part of the key; offset 2 skips them.
        var files = new FileCipher([9, 9, .. keyBytes], 2, keyBytes.Length);

        // Five blocks: four that run together and one alone.
        var input = Enumerable.Repeat(Halves(plain), 5).SelectMany(b => b).ToArray();
        var expected = Enumerable.Repeat(Halves(enciphered), 5).SelectMany(b => b).ToArray();
        Assert.Equal(expected, packets.Encode(input));
        Assert.Equal(expected, files.Encode(input, 0, input.Length));
        Assert.Equal(input, packets.Decode(expected));
        Assert.Equal(input, files.Decode(expected, 0, expected.Length));
    }

    [Fact]
    public void LengthsAreRoundedUpOrRefused()
    {
        var packets = new PacketCipher();
        packets.Initialize([1]);
        // Five bytes are filled up with zeros to a block of eight, and Decode does not cut the
        // zeros off again.
        Assert.Equal([1, 2, 3, 4, 5, 0, 0, 0], packets.Decode(packets.Encode([1, 2, 3, 4, 5])));
        Assert.Null(packets.Encode([]));
        Assert.Null(packets.Decode(new byte[12]));

        var files = new FileCipher(new byte[56]);
        Assert.Empty(files.Encode([], 0, 0));
        Assert.StartsWith("Blowfish input must be a multiple of 8 bytes",
            Assert.Throws<ArgumentException>(() => files.Decode(new byte[12], 0, 12)).Message);
        // 0 and 57 are the nearest lengths outside the range; 56 was accepted above.
        foreach (var length in new[] { 0, 57 })
            Assert.StartsWith("Blowfish key must be 1..56 bytes",
                Assert.Throws<ArgumentOutOfRangeException>(() => new FileCipher(new byte[length])).Message);
    }

    /// <summary>
    /// Turns round each half of four bytes: 4EF997456198DD78 becomes 4597F94E78DD9861.
    /// </summary>
    static byte[] Halves(string block)
    {
        var bytes = Convert.FromHexString(block);
        Array.Reverse(bytes, 0, 4);
        Array.Reverse(bytes, 4, 4);
        return bytes;
    }
}
