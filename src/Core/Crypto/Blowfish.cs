namespace ZyrMobile.Crypto;

/// <summary>The cipher of game files: keyed once, whole blocks, padded with zeros.</summary>
public sealed class Blowfish
{
    const int MaxKeyBytes = 56;

    readonly BlowfishKey cipher = new();

    public Blowfish(byte[] key) : this(key, 0, (key ?? throw new ArgumentNullException(nameof(key))).Length)
    {
    }

    public Blowfish(byte[] key, int offset, int length)
    {
        ArgumentNullException.ThrowIfNull(key);
        if (length is < 1 or > MaxKeyBytes)
            throw new ArgumentOutOfRangeException(nameof(length), $"Blowfish key must be 1..{MaxKeyBytes} bytes");
        cipher.Set(key.AsSpan(offset, length));
    }

    public static int GetOutputLength(int length) => BlowfishKey.PaddedLength(length);

    public byte[] Encode(byte[] data, int offset, int length)
    {
        var result = new byte[GetOutputLength(length)];
        data.AsSpan(offset, length).CopyTo(result);
        cipher.Encipher(result);
        return result;
    }

    public byte[] Decode(byte[] data, int offset, int length)
    {
        if (length % BlowfishKey.BlockSize != 0)
            throw new ArgumentException($"Blowfish input must be a multiple of {BlowfishKey.BlockSize} bytes", nameof(length));
        var result = data.AsSpan(offset, length).ToArray();
        cipher.Decipher(result);
        return result;
    }
}
