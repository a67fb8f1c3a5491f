/*
 * Compares FrameChecks with a plain CRC worked out bit by bit, for six seeds from 0 to 255 and the
 * lengths 0 to 45.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Tests.Core;

public sealed class FrameChecksTests
{
    [Fact]
    public void SumsAreTheCrcOfTheSeedsPolynomial()
    {
        var frame = new byte[45];
        new Random(1).NextBytes(frame);
        for (uint seed = 0; seed < 256; seed += 51)
            for (var length = 0; length <= frame.Length; length++)
            {
                var crc = uint.MaxValue;
                foreach (var value in frame.AsSpan(0, length))
                {
                    crc ^= value;
                    for (var bit = 0; bit < 8; bit++)
                        crc = crc >> 1 ^ ((crc & 1) != 0 ? WireSettings.CheckPolynomial((int)seed) : 0);
                }
                // The four bytes of the CRC are added up and the sum is cut to one byte.
                Assert.Equal((byte)(crc + (crc >> 8) + (crc >> 16) + (crc >> 24)), new FrameChecks(1, seed).CheckOf(frame.AsSpan(0, length)));
            }
        // Without input the CRC stays FFFFFFFF: 4 * FF is 3FC, cut to FC.
        Assert.Equal(0xFC, new FrameChecks(1, 1).CheckOf([]));
    }
}
