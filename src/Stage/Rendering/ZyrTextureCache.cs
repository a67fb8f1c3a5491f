using System.Collections.Concurrent;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Stage.Rendering;

/// <summary>
/// All textures that the world is drawn with, by archive and path. Each is read once; workers may decode it before it is
/// asked for. Main thread only, but for what says otherwise.
/// </summary>
public static partial class ZyrTextureCache
{
    const string TileKeys = @"Map:tile2d\", ModelKeys = "Data:", EffectKeys = ZyrEffectAsset.Archive + ":";
    const long KeptBytes = 32L << 20;
    const int LargestKept = 16 << 20;

    // Null: missing or broken, and not asked for again.
    static readonly ConcurrentDictionary<string, ZyrTexture?> Cache = new(StringComparer.OrdinalIgnoreCase);
    static readonly NativeBytePool Native = new(KeptBytes, LargestKept);

    static volatile bool ready, gpuDxt;
    // How many of the largest levels are left out, by the player's choice of detail.
    static int tileLod = 1, modelLod;

    static ZyrTextureCache()
    {
        ClientFiles.ForgetMissing(Cache);
        Gpu.Stopping += static () =>
        {
            FreeNative();
            Cache.Clear();
            ready = false;
        };
    }

    /// <summary>Pixel arrays of pictures that are decoded into ordinary memory, interface pictures too.</summary>
    public static ByteArrayPool Pixels { get; } = new(KeptBytes, LargestKept);

    public static int Count => Cache.Count;
    public static int MadeSinceSweep { get; private set; }
    public static long NativeMadeBytes => Native.MadeBytes;

    /// <summary>Asks the device once what it takes; workers decode nothing before.</summary>
    public static void Init()
    {
        if (ready)
            return;
        gpuDxt = Gpu.HasDxt;
        ready = true;
    }

    public static bool GpuDxt
    {
        get
        {
            Init();
            return gpuDxt;
        }
    }

    /// <summary>The texture of a path in an archive, or null; it belongs to everyone.</summary>
    public static ZyrTexture? Get(string relativePath, string archive)
    {
        var path = ClientFiles.Normalize(relativePath);
        var key = KeyOf(archive, path);
        if (Cache.TryGetValue(key, out var known))
            return known;
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.TextureRead);
        using var building = ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.Textures);
        ZyrTexture? made = null;
        try
        {
            made = Decoded.TryRemove(key, out var ahead) ? Upload(ahead, key, GpuWrap.Repeat) : Read(archive, path, key, GpuWrap.Repeat);
        }
        catch (Exception failure)
        {
            Log.Warning($"DDJ decode failed: {key}: {failure.Message}");
        }
        Cache[key] = made;
        MadeSinceSweep++;
        return made;
    }

    /// <summary>A texture of the caller's own, with all smaller levels.</summary>
    public static Texture ToTexture(RgbaImage image, string name, GpuWrap wrap)
    {
        var texture = new Texture(name, image.Width, image.Height, GpuPixels.Rgba8, 0, GpuFilter.Trilinear, wrap);
        texture.Upload(0, image.Rgba);
        texture.MakeLevels();
        return texture;
    }

    /// <summary>Gives a decoded picture's pixels back; any thread.</summary>
    public static void Release(RgbaImage? image) => Pixels.Return(image?.Rgba);

    static string KeyOf(string archive, string path) => archive + ":" + path;

    static bool IsTile(string key) => key.StartsWith(TileKeys, StringComparison.OrdinalIgnoreCase);
    static bool IsModel(string key) => key.StartsWith(ModelKeys, StringComparison.OrdinalIgnoreCase);
    static bool IsEffect(string key) => key.StartsWith(EffectKeys, StringComparison.OrdinalIgnoreCase);

    static ZyrTexture? Read(string archive, string path, string key, GpuWrap wrap)
    {
        var mips = TextureDecode.MipsOf(archive, path);
        ThreadReadBuffer.TryParse(ClientFiles.Files, archive, path, (bytes, length) =>
        {
            if (!Ddj.IsDdj(bytes, length) || length < Ddj.HeaderBytes)
                return null;
            // What the device takes as it is goes there straight from the read buffer.
            if (GpuDxt && !TextureDecode.MakesLevels(bytes.AsSpan(Ddj.HeaderBytes, length - Ddj.HeaderBytes), mips) &&
                Dds.ReadCompressedInPlace(bytes, Ddj.HeaderBytes, length - Ddj.HeaderBytes) is { } image)
            {
                Dds.Dxt3ToDxt5(image);
                return new ZyrTexture(UploadDxt(image, bytes.AsSpan(image.DataOffset, image.DataLength), key, wrap), image.IsCutout);
            }
            return Upload(DecodeNative(bytes, length, GpuDxt, mips)!, key, wrap);
        }, out var texture);
        return texture;
    }

    static ZyrTexture Upload(NativeTexture decoded, string key, GpuWrap wrap)
    {
        try
        {
            var bytes = decoded.Bytes.Span;
            return new(decoded.Dxt is { } layout
                ? UploadDxt(layout, bytes.Slice(decoded.Start, layout.DataLength), key, wrap)
                : UploadRgba(decoded.Width, decoded.Height, decoded.MipCount, bytes, key, wrap), decoded.IsCutout);
        }
        finally
        {
            Native.Return(decoded.Bytes);
        }
    }

    static Texture UploadDxt(DxtImage layout, ReadOnlySpan<byte> blocks, string name, GpuWrap wrap)
    {
        var pixels = layout.Kind == 1 ? GpuPixels.Dxt1 : GpuPixels.Dxt5;
        var skip = LodSkip(name, layout.Width, layout.Height, layout.MipCount, isDxt: true);
        var texture = Make(name, layout.Width, layout.Height, pixels, layout.MipCount, skip, wrap);
        var at = 0;
        for (var level = 0; level < skip + texture.Levels; level++)
        {
            var size = GpuTexture.SizeOf(pixels, Math.Max(1, layout.Width >> level), Math.Max(1, layout.Height >> level));
            if (level >= skip)
                texture.Upload(level - skip, blocks.Slice(at, size));
            at += size;
        }
        return texture;
    }

    static Texture UploadRgba(int width, int height, int levels, ReadOnlySpan<byte> chain, string name, GpuWrap wrap)
    {
        var skip = LodSkip(name, width, height, levels, isDxt: false);
        var texture = Make(name, width, height, GpuPixels.Rgba8, levels, skip, wrap);
        for (var level = 0; level < texture.Levels; level++)
            texture.Upload(level, chain[MipChain.Offset(width, height, skip + level, out _, out _)..]);
        return texture;
    }

    static Texture Make(string name, int width, int height, GpuPixels pixels, int levels, int skip, GpuWrap wrap) =>
        new(name, Math.Max(1, width >> skip), Math.Max(1, height >> skip), pixels, levels - skip,
            levels - skip > 1 && Filters ? GpuFilter.Trilinear : GpuFilter.Bilinear, wrap);

    /// <summary>How many of the largest levels to leave out. Compressed pictures need sides of whole blocks.</summary>
    static int LodSkip(string key, int width, int height, int levels, bool isDxt)
    {
        var skip = Math.Clamp(IsTile(key) ? tileLod : IsModel(key) ? modelLod : 0, 0, levels - 1);
        while (isDxt && skip > 0 && (Math.Max(1, width >> skip) % 4 != 0 || Math.Max(1, height >> skip) % 4 != 0))
            skip--;
        return skip;
    }
}
