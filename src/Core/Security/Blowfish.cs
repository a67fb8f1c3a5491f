using ZyrMobile.Crypto;

namespace KestravaSecurityApi;

/// <summary>The cipher of a connection, keyed anew as the handshake goes on.</summary>
public sealed class Blowfish
{
    readonly BlowfishKey cipher = new();

    public void Initialize(ReadOnlySpan<byte> key) => cipher.Set(key);

    public static int GetOutputLength(int length) => BlowfishKey.PaddedLength(length);

    /// <summary>The bytes enciphered, with zeros up to a whole block; null for none.</summary>
    public byte[]? Encode(ReadOnlySpan<byte> stream)
    {
        if (stream.IsEmpty)
            return null;
        var result = new byte[GetOutputLength(stream.Length)];
        stream.CopyTo(result);
        cipher.Encipher(result);
        return result;
    }

    /// <summary>The blocks deciphered; null for none and for a broken block.</summary>
    public byte[]? Decode(ReadOnlySpan<byte> stream)
    {
        if (stream.IsEmpty || stream.Length % BlowfishKey.BlockSize != 0)
            return null;
        var result = stream.ToArray();
        cipher.Decipher(result);
        return result;
    }

    /// <summary>Enciphers whole blocks in place.</summary>
    public void Encipher(Span<byte> blocks) => cipher.Encipher(blocks);

    /// <summary>Deciphers whole blocks in place.</summary>
    public void Decipher(Span<byte> blocks) => cipher.Decipher(blocks);
}
