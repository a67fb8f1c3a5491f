/*
 * Checks key derivation, signing and verification, first against published vectors and then
 * against inputs that strict verification must refuse. Signing is deterministic, so whole
 * signatures can be compared. Verify reports bad input as false, whereas Sign throws for a seed of
 * the wrong length.
 */
using ZyrMobile.Crypto;

namespace ZyrMobile.Tests.Core;

public sealed class Ed25519Tests
{
    // Seed, public key, message and signature of RFC 8032, section 7.1.
    [Theory]
    [InlineData("9d61b19deffd5a60ba844af492ec2cc44449c5697b326919703bac031cae7f60",
        "d7502bc03170e799ae455f111530d770c58e34cc7ea130c80130f324cf2d3796", "",
        "e5564300c360ac729086e2cc806e828a84877f1eb8e5d974d873e065224901555fb8821590a33bacc61e39701cf9b46bd25bf5f0595bbe24655141438e7a100b")]
    [InlineData("4ccd089b28ff96da9db6c346ec114e0f5b8a319f35aba624da8cf6ed4fb8a6fb",
        "3d4c75493b44d9cc4aa634042807dea7179273ed2cc7aa6f7f939ee1f1ae05f7", "72",
        "92a009a9f0d4cab8720e820b5f642540a2b27b5416503f8fb3762223ebdb69da085ac1e43e15996e458f3613d0f11d8c387b2eaeb4302aeeb00d291612bb0c00")]
    [InlineData("c5aa8df43f9f837bedb7442f31dcb7b166d38535076f094b85ce3a2e0b4458f7",
        "fc5935878e42446306ee6e2a364008db80f78ca9c2765697ea0b96cc85b84a63", "af82",
        "6291d657deec24024827e69c3abe01a30ce548a284743a445e3680d7db5ac3ac18ff9b538d16f290ae67f760984dc6594a7c15e9716ed28dc027beceea1ec40a")]
    public void AgreesWithThePublishedVectors(string seedHex, string keyHex, string messageHex, string signatureHex)
    {
        var (seed, key, message, signature) =
            (Convert.FromHexString(seedHex), Convert.FromHexString(keyHex), Convert.FromHexString(messageHex), Convert.FromHexString(signatureHex));
        Assert.Equal(key, Ed25519.PublicKeyFromSeed(seed));
        Assert.Equal(signature, Ed25519.Sign(seed, message));
        Assert.True(Ed25519.Verify(key, message, signature));
        Assert.False(Ed25519.Verify(key, [.. message, 0], signature));
        // These are the first and last bytes of the two halves of a signature, the point and the
        // scalar.
        foreach (var at in new[] { 0, 31, 32, 63 })
        {
            signature[at] ^= 1;
            Assert.False(Ed25519.Verify(key, message, signature));
            // Flipping the same bit again restores the signature, so each round tests a single
            // changed bit.
            signature[at] ^= 1;
        }
    }

    [Fact]
    public void RefusesWhatIsNotCanonical()
    {
        Ed25519.GenerateKeyPair(out var seed, out var key);
        var signature = Ed25519.Sign(seed, "hello"u8);
        Assert.True(Ed25519.Verify(key, "hello"u8, signature));
        // A key of the wrong length or none at all is answered with false, not an exception.
        Assert.False(Ed25519.Verify(key[..31], "hello"u8, signature));
        Assert.False(Ed25519.Verify(null, "hello"u8, signature));

        // The same scalar with the group order added still solves the equation.
        var order = Convert.FromHexString("edd3f55c1a631258d69cf7a2def9de1400000000000000000000000000000010");
        // Adds two little-endian numbers byte by byte. A sum such as 0x10D leaves 0x0D and carries
        // 1. Both numbers are below 2^253, so nothing is carried out of the last byte.
        var carry = 0;
        for (var i = 0; i < 32; i++)
        {
            carry += signature[32 + i] + order[i];
            signature[32 + i] = (byte)carry;
            carry >>= 8;
        }
        Assert.False(Ed25519.Verify(key, "hello"u8, signature));

        // The neutral point signs anything with a zero scalar: accepted as written canonically, but in no other way.
        byte[] neutral = [1, .. new byte[31]], forged = [1, .. new byte[63]];
        Assert.True(Ed25519.Verify(neutral, default, forged));
        // The neutral point has x = 0, so a set sign bit would be a second way to write it.
        Assert.False(Ed25519.Verify([1, .. new byte[30], 0x80], default, forged));
        // Little-endian for 2^255 - 18, which is the field prime plus one. It reduces to the same
        // y = 1 and must be refused for not being reduced.
        byte[] fieldPlusOne = [0xEE, .. Enumerable.Repeat((byte)0xFF, 30), 0x7F];
        Assert.False(Ed25519.Verify(fieldPlusOne, default, forged));

        // The runtime appends the parameter's name to the message, so only its beginning is
        // compared.
        Assert.StartsWith("seed must be 32 bytes", Assert.Throws<ArgumentException>("seed", () => Ed25519.Sign(new byte[16], default)).Message);
    }
}
