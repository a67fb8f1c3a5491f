/*
 * Signs and verifies messages with BigInteger arithmetic on curve points modulo P and scalars
 * modulo L. Sign and PublicKeyFromSeed take the secret scalar from Expand, multiply the base point
 * by it and pack points into 32 bytes; Verify unpacks the key and R with Decode and tests the
 * equation with one joint Multiply. The static fields are filled in the order of their lines, and
 * that order counts: D needs P, and B is decoded with D and SqrtM1.
 */
using System.Globalization;
using System.Numerics;
using System.Security.Cryptography;

namespace ZyrMobile.Crypto;

/// <summary>
/// Ed25519 signatures of RFC 8032, without context or pre-hashing. Verification wants canonical encodings, uses the
/// equation without the cofactor and refuses no small-order points. Not constant-time: the player's program only
/// verifies; signing is for those who publish.
/// </summary>
public static class Ed25519
{
    public const int PublicKeySize = 32, SeedSize = 32, SignatureSize = 64;

    static readonly BigInteger P = (BigInteger.One << 255) - 19;

    /// <summary>Order of the base point.</summary>
    static readonly BigInteger L =
        (BigInteger.One << 252) + BigInteger.Parse("27742317777372353535851937790883648493", CultureInfo.InvariantCulture);

    static readonly BigInteger D = Mod(-121665 * Inverse(121666));
    static readonly BigInteger SqrtM1 = BigInteger.ModPow(2, (P - 1) / 4, P);
    static readonly Point B = Decode(Encode(4 * Inverse(5) % P), out var point)
        ? point
        : throw new InvalidOperationException("Ed25519 base point failed to initialise");

    /// <summary>False for anything malformed; never throws.</summary>
    public static bool Verify(ReadOnlySpan<byte> publicKey, ReadOnlySpan<byte> message, ReadOnlySpan<byte> signature)
    {
        if (publicKey.Length != PublicKeySize || signature.Length != SignatureSize)
            return false;
        var s = Integer(signature[32..]);
        // Without the bound, s + L would pass as a second signature for the same message.
        if (s >= L || !Decode(publicKey, out var a) || !Decode(signature[..32], out var r))
            return false;
        var k = Hash(signature[..32], publicKey, message) % L;
        // [s]B = R + [k]A, asked as [s]B - [k]A = R so that both products share their doublings.
        var q = Multiply(s, B, k, a.Negated);
        // R comes from Decode with Z = 1, so multiplying it by q.Z compares the two points without
        // an inverse.
        return Mod(r.X * q.Z) == q.X && Mod(r.Y * q.Z) == q.Y;
    }

    public static byte[] Sign(ReadOnlySpan<byte> seed, ReadOnlySpan<byte> message)
    {
        var (scalar, prefix) = Expand(seed);
        var publicKey = Encode(Multiply(scalar, B));
        // The nonce comes from the secret prefix and the message, so the same input gives the same
        // signature. One nonce under two messages would reveal the scalar.
        var r = Hash(prefix, message) % L;
        var signature = new byte[SignatureSize];
        Encode(Multiply(r, B)).CopyTo(signature, 0);
        var k = Hash(signature.AsSpan(0, 32), publicKey, message) % L;
        Encode((r + k * scalar) % L).CopyTo(signature, 32);
        return signature;
    }

    public static byte[] PublicKeyFromSeed(ReadOnlySpan<byte> seed) => Encode(Multiply(Expand(seed).Scalar, B));

    public static void GenerateKeyPair(out byte[] seed, out byte[] publicKey)
    {
        seed = RandomNumberGenerator.GetBytes(SeedSize);
        publicKey = PublicKeyFromSeed(seed);
    }

    static (BigInteger Scalar, byte[] Prefix) Expand(ReadOnlySpan<byte> seed)
    {
        if (seed.Length != SeedSize)
            throw new ArgumentException("seed must be 32 bytes", nameof(seed));
        var hash = SHA512.HashData(seed);
        // Clearing the low three bits makes the scalar a multiple of 8; the next step clears bit
        // 255 and sets bit 254, so it lies between 2^254 and 2^255.
        hash[0] &= 0xF8;
        hash[31] = (byte)(hash[31] & 0x7F | 0x40);
        return (Integer(hash.AsSpan(0, 32)), hash[32..]);
    }

    static BigInteger Hash(ReadOnlySpan<byte> a, ReadOnlySpan<byte> b, ReadOnlySpan<byte> c = default)
    {
        using var sha = IncrementalHash.CreateHash(HashAlgorithmName.SHA512);
        sha.AppendData(a);
        sha.AppendData(b);
        sha.AppendData(c);
        return Integer(sha.GetHashAndReset());
    }

    static BigInteger Integer(ReadOnlySpan<byte> littleEndian) => new(littleEndian, isUnsigned: true);

    /// <summary>
    /// The % operator keeps the sign of the dividend: −1 % P is −1, which becomes P − 1 here.
    /// </summary>
    static BigInteger Mod(BigInteger value)
    {
        value %= P;
        return value.Sign < 0 ? value + P : value;
    }

    /// <summary>
    /// By Fermat's theorem value^(P−2) is the inverse for a prime P; 0 gives 0.
    /// </summary>
    static BigInteger Inverse(BigInteger value) => BigInteger.ModPow(value, P - 2, P);

    static byte[] Encode(BigInteger value)
    {
        var bytes = new byte[32];
        // Little-endian; a shorter number leaves the upper bytes zero. Callers pass values already
        // reduced modulo P or L, which fit.
        value.TryWriteBytes(bytes, out _, isUnsigned: true);
        return bytes;
    }

    static byte[] Encode(Point point)
    {
        var inverse = Inverse(point.Z);
        var bytes = Encode(Mod(point.Y * inverse));
        if (!Mod(point.X * inverse).IsEven)
            bytes[31] |= 0x80;
        return bytes;
    }

    static bool Decode(ReadOnlySpan<byte> bytes, out Point point)
    {
        point = default;
        var y = Integer(bytes);
        var odd = bytes[31] >= 0x80;
        if (odd)
            y -= BigInteger.One << 255;
        if (y >= P)
            return false;
        var y2 = y * y % P;
        var x2 = Mod((y2 - 1) * Inverse(D * y2 + 1));
        // P leaves 5 when divided by 8, so if x2 is a square, this power is its root or is off by
        // the factor SqrtM1.
        var x = BigInteger.ModPow(x2, (P + 3) / 8, P);
        if (x * x % P != x2)
            x = x * SqrtM1 % P;
        // Still no root means that no point has this y. For x = 0 there is no odd twin, so a set
        // sign bit is refused.
        if (x * x % P != x2 || (x.IsZero && odd))
            return false;
        if (x.IsEven == odd)
            x = P - x;
        point = new(x, y, 1, x * y % P);
        return true;
    }

    static Point Multiply(BigInteger scalar, Point point) => Multiply(scalar, point, 0, Point.Neutral);

    /// <summary>[a]A + [b]B in one pass over the bits.</summary>
    static Point Multiply(BigInteger a, Point pointA, BigInteger b, Point pointB)
    {
        var both = pointA + pointB;
        var sum = Point.Neutral;
        for (var bit = 255; bit >= 0; bit--)
        {
            // Works from the top bit down: a = 3 and b = 1 give A after bit 1, then 2A + (A + B) =
            // 3A + B after bit 0.
            sum += sum;
            var inA = !(a >> bit).IsEven;
            var inB = !(b >> bit).IsEven;
            if (inA || inB)
                sum += inA && inB ? both : inA ? pointA : pointB;
        }
        return sum;
    }

    /// <summary>Extended coordinates: x = X/Z, y = Y/Z, xy = T/Z, so that adding needs no division.</summary>
    readonly record struct Point(BigInteger X, BigInteger Y, BigInteger Z, BigInteger T)
    {
        public static readonly Point Neutral = new(0, 1, 1, 0);

        public Point Negated => new(Mod(-X), Y, Z, Mod(-T));

        // Complete for this curve: it also doubles and adds the neutral point.
        public static Point operator +(Point p, Point q)
        {
            // Coordinates lie in 0 to P − 1, so only differences can turn negative and need Mod;
            // sums do with %.
            var a = Mod((p.Y - p.X) * (q.Y - q.X));
            var b = (p.Y + p.X) * (q.Y + q.X) % P;
            var c = 2 * p.T * q.T % P * D % P;
            var d = 2 * p.Z * q.Z % P;
            BigInteger e = b - a, f = d - c, g = d + c, h = b + a;
            return new(Mod(e * f), Mod(g * h), Mod(f * g), Mod(e * h));
        }
    }
}
