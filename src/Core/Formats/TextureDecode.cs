using ZyrMobile.IO;

namespace ZyrMobile.Formats;

/// <summary>Where a texture's smaller levels come from.</summary>
public enum TextureMips
{
    /// <summary>Those that the file stores.</summary>
    File = 0,
    /// <summary>All down to a single pixel, made where the file lacks them.</summary>
    Full = 1,
}

/// <summary>Decodes textures for drawing, by the rules of the archive that they lie in.</summary>
public static class TextureDecode
{
    public static TextureMips MipsOf(string archive, string path) =>
        Is(archive, "Media") || Is(archive, "Particles")
        || Is(archive, "Map") && path.StartsWith("tile2d\\", StringComparison.OrdinalIgnoreCase)
            ? TextureMips.File
            : TextureMips.Full;

    /// <summary>Whether a file is a texture whose levels have to be made before it is drawn.</summary>
    public static bool Bakes(string archive, string path, ReadOnlySpan<byte> bytes)
    {
        if (!path.EndsWith(".ddj", StringComparison.OrdinalIgnoreCase) || MipsOf(archive, path) != TextureMips.Full
            || bytes.Length < Ddj.HeaderBytes || !Ddj.IsDdj(bytes))
            return false;
        try
        {
            return D3dxTexture.Remakes(bytes[Ddj.HeaderBytes..]);
        }
        catch (Exception failure) when (failure is FormatException or NotSupportedException)
        {
            return false;
        }
    }

    /// <summary>The texture file with all its levels, or the same bytes when there is nothing to make.</summary>
    public static byte[]? Baked(string archive, string path, byte[]? bytes)
    {
        if (bytes == null || !Bakes(archive, path, bytes))
            return bytes;
        int length;
        try
        {
            length = D3dxTexture.Bytes(bytes.AsSpan(Ddj.HeaderBytes));
        }
        catch (Exception failure) when (failure is FormatException or NotSupportedException)
        {
            return bytes;
        }

        var file = new byte[checked(Ddj.HeaderBytes + length)];
        bytes.AsSpan(0, Ddj.HeaderBytes).CopyTo(file);
        Ddj.WriteLength(file);
        D3dxTexture.Make(bytes.AsSpan(Ddj.HeaderBytes), file.AsSpan(Ddj.HeaderBytes));
        return Bakes(archive, path, file)
            ? throw new InvalidOperationException($"{archive}\\{path}: the baked texture is not complete")
            : file;
    }

    /// <summary>Whether drawing needs levels that the file lacks.</summary>
    public static bool MakesLevels(ReadOnlySpan<byte> dds, TextureMips policy) =>
        policy == TextureMips.Full && D3dxTexture.Remakes(dds);

    /// <summary>Whether the graphics card gets the file's own blocks.</summary>
    public static bool UploadsAsDxt(DxtImage? image, TextureMips policy) => image != null;

    /// <summary>Size of all levels as RGBA.</summary>
    public static int RgbaChainBytes(ReadOnlySpan<byte> dds, TextureMips policy, out int width, out int height, out int levels)
    {
        var header = DdsHeader.Read(dds);
        if (policy == TextureMips.Full)
            header = D3dxTexture.Made(header);
        (width, height, levels) = (header.Width, header.Height, header.Levels);
        var bytes = MipChain.Bytes(width, height, levels);
        return bytes <= int.MaxValue
            ? (int)bytes
            : throw new FormatException($"DDS {width}×{height} is too big to decode");
    }

    /// <summary>Bytes that <see cref="DecodeRgbaInto"/> needs beside the chain.</summary>
    public static int ScratchBytes(ReadOnlySpan<byte> dds, TextureMips policy) =>
        MakesLevels(dds, policy) ? D3dxTexture.Bytes(dds) : 0;

    /// <summary>Decodes every level, the largest first; true when the alpha is a mask.</summary>
    public static bool DecodeRgbaInto(ReadOnlySpan<byte> dds, TextureMips policy, Span<byte> chain, Span<byte> scratch)
    {
        var needed = RgbaChainBytes(dds, policy, out var width, out var height, out var levels);
        if (chain.Length < needed)
            throw new ArgumentException($"chain is {chain.Length} bytes, needs {needed}");
        var more = ScratchBytes(dds, policy);
        if (scratch.Length < more)
            throw new ArgumentException($"scratch is {scratch.Length} bytes, needs {more}");
        if (more > 0)
        {
            D3dxTexture.Make(dds, scratch);
            dds = scratch[..more];
        }

        var header = DdsHeader.Read(dds);
        for (var level = 0; level < levels; level++)
            Dds.DecodeLevel(header, dds, level, chain[MipChain.Offset(width, height, level, out _, out _)..], false);
        return IsCutout(chain[..(width * height * 4)]);
    }

    /// <summary>
    /// Decodes a texture file for upload; null when it is none. Blocks that need no change stay in the bytes given,
    /// everything else lies in arrays of the pool.
    /// </summary>
    public static DecodedTexture? Decode(byte[] bytes, int length, bool dxtAllowed, ByteArrayPool pool, TextureMips policy)
    {
        if (!Ddj.IsDdj(bytes, length) || length < Ddj.HeaderBytes)
            return null;
        var dds = bytes.AsSpan(Ddj.HeaderBytes, length - Ddj.HeaderBytes);
        var image = dxtAllowed ? Dds.ReadCompressedInPlace(bytes, Ddj.HeaderBytes, dds.Length) : null;
        if (image == null)
            return DecodeRgba(dds, pool, policy);
        if (MakesLevels(dds, policy))
        {
            var made = pool.Rent(D3dxTexture.Bytes(dds));
            D3dxTexture.Make(dds, made);
            image = Dds.ReadCompressedInPlace(made, 0, made.Length)!;
        }
        Dds.Dxt3ToDxt5(image);
        return image;
    }

    /// <summary>Decodes a DDS picture that lies inside another file, such as a region's shading.</summary>
    public static DecodedTexture DecodeShading(byte[] bytes, int offset, int count, bool dxtAllowed, ByteArrayPool pool)
    {
        if (offset < 0 || count < 0 || offset > bytes.Length - count)
            throw new ArgumentOutOfRangeException(nameof(offset), $"{count} bytes at {offset} of {bytes.Length}");
        var image = dxtAllowed ? Dds.ReadCompressedInPlace(bytes, offset, count) : null;
        if (image == null)
            return DecodeRgba(bytes.AsSpan(offset, count), pool, TextureMips.File);
        var blocks = pool.Rent(image.DataLength);
        bytes.AsSpan(image.DataOffset, image.DataLength).CopyTo(blocks);
        (image.Data, image.DataOffset) = (blocks, 0);
        Dds.Dxt3ToDxt5(image);
        return image;
    }

    /// <summary>Gives a decoded texture's array back.</summary>
    /// <param name="fromPool">Whether a DXT picture's array came from the pool, too.</param>
    public static void Release(DecodedTexture? decoded, ByteArrayPool pool, bool fromPool)
    {
        if (decoded is DecodedRgba rgba)
            pool.Return(rgba.Image.Rgba);
        else if (fromPool && decoded is DxtImage image)
            pool.Return(image.Data);
    }

    static DecodedRgba DecodeRgba(ReadOnlySpan<byte> dds, ByteArrayPool pool, TextureMips policy)
    {
        var chain = pool.Rent(RgbaChainBytes(dds, policy, out var width, out var height, out var levels));
        var scratch = pool.Rent(ScratchBytes(dds, policy));
        try
        {
            var cutout = DecodeRgbaInto(dds, policy, chain, scratch);
            return new()
            {
                Image = new() { Width = width, Height = height, Rgba = chain },
                MipCount = levels,
                IsCutout = cutout,
            };
        }
        finally
        {
            pool.Return(scratch);
        }
    }

    static bool IsCutout(ReadOnlySpan<byte> rgba)
    {
        const int samples = 16384;
        var step = Math.Max(1, rgba.Length / 4 / samples) * 4;
        var tally = new AlphaTally();
        for (var at = 3; at < rgba.Length; at += step)
            tally.Add(rgba[at]);
        return tally.IsCutout;
    }

    static bool Is(string archive, string name) => archive.Equals(name, StringComparison.OrdinalIgnoreCase);
}
