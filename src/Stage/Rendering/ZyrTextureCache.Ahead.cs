using System.Collections.Concurrent;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Stage.Rendering;

/// <summary>Decoding on workers, the player's choice of detail, and letting go of what nobody shows.</summary>
static partial class ZyrTextureCache
{
    /// <summary>Workers take no further texture while more than this waits for its upload.</summary>
    public const long MaxAheadBytes = 384L << 20;

    static readonly ConcurrentDictionary<string, NativeTexture> Decoded = new(StringComparer.OrdinalIgnoreCase);
    static readonly ConcurrentDictionary<string, bool> Decoding = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// Decodes textures that will be needed soon, on the worker that calls. What can't be read is left to
    /// <see cref="Get"/>, which reports it.
    /// </summary>
    public static void DecodeAhead(IEnumerable<string?> relativePaths, string archive, GameFileSystem files)
    {
        if (!ready)
            return;
        var others = new List<string>();
        foreach (var relativePath in relativePaths)
        {
            if (string.IsNullOrEmpty(relativePath))
                continue;
            var path = ClientFiles.Normalize(relativePath);
            var key = KeyOf(archive, path);
            if (IsKnown(key))
                continue;
            if (!Decoding.TryAdd(key, true))
            {
                others.Add(key);
                continue;
            }
            try
            {
                if (IsKnown(key) || Native.Outstanding > MaxAheadBytes)
                    continue;
                var mips = TextureDecode.MipsOf(archive, path);
                if (!ThreadReadBuffer.TryParse(files, archive, path, (bytes, length) => DecodeNative(bytes, length, gpuDxt, mips), out var made) || made == null)
                    continue;
                // The main thread may have read it itself meanwhile.
                if (!Decoded.TryAdd(key, made) || Cache.ContainsKey(key) && Decoded.TryRemove(key, out made))
                    Native.Return(made.Bytes);
            }
            catch (Exception)
            {
                // The main thread tries again and tells.
            }
            finally
            {
                Decoding.TryRemove(key, out _);
            }
        }
        // Another worker is at these. Whoever waits for this one wants them all.
        foreach (var key in others)
            SpinWait.SpinUntil(() => !Decoding.ContainsKey(key));
    }

    /// <summary>Decodes a region's shading, a DDS picture within another file; any thread.</summary>
    public static DecodedTexture DecodeShading(byte[] bytes, int offset, int count) =>
        TextureDecode.DecodeShading(bytes, offset, count, ready && gpuDxt, Pixels);

    /// <summary>Makes a texture of the caller's own from decoded shading, which is used up.</summary>
    public static Texture? ShadingTexture(DecodedTexture? decoded, string name)
    {
        try
        {
            return decoded switch
            {
                DxtImage image => UploadDxt(image, image.Data.AsSpan(image.DataOffset, image.DataLength), name, GpuWrap.Clamp),
                DecodedRgba rgba => UploadRgba(rgba.Image.Width, rgba.Image.Height, rgba.MipCount, rgba.Image.Rgba, name, GpuWrap.Clamp),
                _ => null,
            };
        }
        catch (Exception failure)
        {
            Log.Warning($"Terrain shading upload failed: {name}: {failure.Message}");
            return null;
        }
        finally
        {
            TextureDecode.Release(decoded, Pixels, fromPool: true);
        }
    }

    /// <summary>Ground and walls stay clear where one looks along them. Weak graphics cards are faster without it.</summary>
    public static bool Filters
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            // Effects have a simple filter at all times.
            foreach (var (key, texture) in Cache)
                if (texture?.Texture is { Gone: false, Levels: > 1 } shown && !IsEffect(key))
                    shown.Filter = value ? GpuFilter.Trilinear : GpuFilter.Bilinear;
        }
    } = true;

    /// <summary>Leaves out the largest levels of ground and model textures, of those already shown too.</summary>
    /// <param name="value">0 coarse, 1 normal, 2 fine.</param>
    public static void SetTextureDetail(int value)
    {
        var (tiles, models) = (Math.Max(0, 2 - value), value == 0 ? 1 : 0);
        var (tilesChange, modelsChange) = (tiles != tileLod, models != modelLod);
        (tileLod, modelLod) = (tiles, models);
        foreach (var (key, texture) in Cache)
            if (texture != null && (tilesChange && IsTile(key) || modelsChange && IsModel(key)))
                Reload(key, texture.Texture);
    }

    /// <summary>
    /// Destroys textures of models and ground that nobody shows, and drops what was decoded before the last sweep. Somebody still
    /// waits for what has come since.
    /// </summary>
    /// <returns>How many entries went.</returns>
    public static int Sweep(IReadOnlySet<Texture> inUse)
    {
        foreach (var (key, texture) in Decoded)
            if (texture.IsOld)
                FreeAhead(key);
            else
                texture.IsOld = true;
        MadeSinceSweep = 0;
        var count = 0;
        foreach (var (key, texture) in Cache)
            if ((IsModel(key) || IsTile(key)) && (texture == null || !inUse.Contains(texture.Texture)) && Cache.TryRemove(key, out _))
            {
                texture?.Texture.Destroy();
                count++;
            }
        return count;
    }

    static bool IsKnown(string key) => Cache.ContainsKey(key) || Decoded.ContainsKey(key);

    static void Reload(string key, Texture old)
    {
        var colon = key.IndexOf(':');
        try
        {
            if (Read(key[..colon], key[(colon + 1)..], key, old.WrapU) is { } made)
                old.TakeOver(made.Texture);
            else
                Log.Warning($"Texture detail: {key} kept at its old level");
        }
        catch (Exception failure)
        {
            Log.Warning($"Texture detail reload failed: {key}: {failure.Message}");
        }
    }

    static void FreeAhead(string key)
    {
        if (Decoded.TryRemove(key, out var texture))
            Native.Return(texture.Bytes);
    }

    static void FreeNative()
    {
        foreach (var key in Decoded.Keys)
            FreeAhead(key);
        Native.Clear();
    }

    /// <summary>Null when the bytes are no texture file.</summary>
    static NativeTexture? DecodeNative(byte[] bytes, int length, bool dxt, TextureMips mips)
    {
        if (!Ddj.IsDdj(bytes, length) || length < Ddj.HeaderBytes)
            return null;
        var dds = bytes.AsSpan(Ddj.HeaderBytes, length - Ddj.HeaderBytes);
        if (!dxt || Dds.ReadCompressedLayout(dds) is not { } layout)
            return DecodeRgba(dds, mips);
        var remade = TextureDecode.MakesLevels(dds, mips);
        var buffer = Native.Rent(remade ? D3dxTexture.Bytes(dds) : layout.DataLength);
        try
        {
            if (remade)
            {
                D3dxTexture.Make(dds, buffer.Span);
                layout = Dds.ReadCompressedLayout(buffer.Span) ?? throw new FormatException("D3DX chain not a full DXT chain");
            }
            else
            {
                dds.Slice(layout.DataOffset, layout.DataLength).CopyTo(buffer.Span);
                layout.DataOffset = 0;
            }
            Dds.Dxt3ToDxt5(layout, buffer.Span.Slice(layout.DataOffset, layout.DataLength));
            return new(buffer, layout.Width, layout.Height, layout.MipCount, layout.IsCutout, layout);
        }
        catch
        {
            Native.Return(buffer);
            throw;
        }
    }

    static NativeTexture DecodeRgba(ReadOnlySpan<byte> dds, TextureMips mips)
    {
        var chain = Native.Rent(TextureDecode.RgbaChainBytes(dds, mips, out var width, out var height, out var levels));
        NativeBytes? scratch = null;
        try
        {
            if (TextureDecode.ScratchBytes(dds, mips) is > 0 and var more)
                scratch = Native.Rent(more);
            var isCutout = TextureDecode.DecodeRgbaInto(dds, mips, chain.Span, scratch == null ? [] : scratch.Span);
            return new(chain, width, height, levels, isCutout, null);
        }
        catch
        {
            Native.Return(chain);
            throw;
        }
        finally
        {
            Native.Return(scratch);
        }
    }

    /// <summary>A texture that waits in native memory for its upload.</summary>
    /// <param name="Dxt">How its blocks lie; null for plain pixels of all levels.</param>
    sealed record NativeTexture(NativeBytes Bytes, int Width, int Height, int MipCount, bool IsCutout, DxtImage? Dxt)
    {
        public int Start => Dxt?.DataOffset ?? 0;

        /// <summary>It has outlasted a sweep, and nobody has asked for it.</summary>
        public bool IsOld { get; set; }
    }
}
