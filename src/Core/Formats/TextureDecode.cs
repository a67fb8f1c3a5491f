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
public static partial class TextureDecode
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
