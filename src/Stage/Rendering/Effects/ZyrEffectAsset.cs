using System.Buffers.Binary;
using System.Collections.Concurrent;
using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Stage.Rendering;

/// <summary>
/// An effect file with all that it takes to draw it, read once and shared by everyone who plays it. Main thread only, but
/// for the reading ahead.
/// </summary>
public sealed class ZyrEffectAsset
{
    public const string Archive = "Particles";

    const int MostLevels = 16;
    const uint HasLevelCount = 0x20000;

    // Null: missing or broken, and not asked for again.
    static readonly ConcurrentDictionary<string, ZyrEffectAsset?> Cache = new(StringComparer.OrdinalIgnoreCase);
    static readonly ConcurrentDictionary<string, Parsed> Ahead = new(StringComparer.OrdinalIgnoreCase);
    static readonly ConcurrentDictionary<string, int> Levels = new(StringComparer.OrdinalIgnoreCase);

    readonly Material[] materials, lightMaterials;

    static ZyrEffectAsset()
    {
        // Their materials end with the device.
        Gpu.Stopping += Cache.Clear;
        // An update may have changed any of them.
        ClientFiles.Reloaded += static () =>
        {
            Cache.Clear();
            Ahead.Clear();
            Levels.Clear();
        };
    }

    ZyrEffectAsset(string path, Parsed parsed)
    {
        (Path, Effect) = (path, parsed.Effect);
        ObjectName = "fx " + System.IO.Path.GetFileNameWithoutExtension(path.Replace('\\', '/'));
        Nodes = [.. Effect.Nodes.Select(node => ResourceOf(node, parsed.Meshes[node.Index]))];
        Parts = EffectPart.Of(Nodes);
        materials = [.. Parts.Select(static part => part.IsSolid ? part.Materials.Solid : part.Materials.Normal)];
        lightMaterials = [.. Parts.Select(static part => part.Materials.Light)];
    }

    public string Path { get; }
    /// <summary>Of the scene objects that play it.</summary>
    internal string ObjectName { get; }
    public CompiledEffect Effect { get; }

    /// <summary>One for each node of the effect; null for those that draw nothing.</summary>
    public IReadOnlyList<NodeResource?> Nodes { get; }

    /// <summary>The parts of its meshes, in the order in which they are drawn.</summary>
    internal EffectPart[] Parts { get; }

    /// <summary>A material for each part.</summary>
    /// <param name="light">Those of lights, which nothing hides but their own fading.</param>
    internal ReadOnlySpan<Material> Materials(bool light) => light ? lightMaterials : materials;

    /// <summary>The effect of a file in the Particles archive, or null.</summary>
    public static ZyrEffectAsset? Get(string path)
    {
        path = ClientFiles.Normalize(path);
        if (Cache.TryGetValue(path, out var known))
            return known;
        using var probe = ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.EffectFiles);
        ZyrEffectAsset? made = null;
        try
        {
            if (Ahead.TryRemove(path, out var parsed) || (parsed = Read(path, ClientFiles.Files)) != null)
                made = new(path, parsed);
            else
                Log.Warning("[ZyrMobile] missing effect " + path);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] effect {path}: {failure.Message}");
        }
        Cache[path] = made;
        Ahead.TryRemove(path, out _);
        return made;
    }

    /// <summary>
    /// Reads effects that will be needed soon, on the worker that calls. What can't be read is left to <see cref="Get"/>,
    /// which reports it.
    /// </summary>
    public static void ReadAhead(IEnumerable<string>? paths, GameFileSystem? files)
    {
        if (paths == null || files == null)
            return;
        var textures = new HashSet<string>(StringComparer.OrdinalIgnoreCase);
        foreach (var relativePath in paths)
        {
            if (string.IsNullOrEmpty(relativePath))
                continue;
            var path = ClientFiles.Normalize(relativePath);
            if (Cache.ContainsKey(path) || Ahead.ContainsKey(path))
                continue;
            try
            {
                if (Read(path, files) is not { } parsed)
                    continue;
                foreach (var node in parsed.Effect.Nodes)
                    if (node.Render is { Texture: not "" } render)
                    {
                        CountLevels(ClientFiles.Normalize(render.Texture), files);
                        textures.Add(render.Texture);
                    }
                // The main thread may have made it itself meanwhile.
                if (Ahead.TryAdd(path, parsed) && Cache.ContainsKey(path))
                    Ahead.TryRemove(path, out _);
            }
            catch (Exception)
            {
                // The main thread tries again and tells.
            }
        }
        ZyrTextureCache.DecodeAhead(textures, Archive, files);
    }

    /// <summary>Drops what was read ahead before the last call. Somebody still waits for the rest.</summary>
    public static void ForgetAhead()
    {
        foreach (var (path, parsed) in Ahead)
            if (parsed.IsOld)
                Ahead.TryRemove(path, out _);
            else
                parsed.IsOld = true;
    }

    /// <summary>How many sizes of its picture a texture file holds; 1 when it can't be read.</summary>
    public static int FileLevels(string texture)
    {
        var path = ClientFiles.Normalize(texture);
        if (Levels.TryGetValue(path, out var known))
            return known;
        try
        {
            if (CountLevels(path, ClientFiles.Files))
                return Levels[path];
            Log.Warning("[ZyrMobile] missing effect texture " + path);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] effect texture {path}: {failure.Message}");
        }
        return Levels[path] = 1;
    }

    public static int LevelsOf(byte[] bytes, int length)
    {
        const int flags = Ddj.HeaderBytes + 8, count = Ddj.HeaderBytes + 28;
        if (length < count + 4 || !bytes.AsSpan(Ddj.HeaderBytes).StartsWith("DDS"u8))
            return 1;
        var levels = BinaryPrimitives.ReadUInt32LittleEndian(bytes.AsSpan(count));
        return (BinaryPrimitives.ReadUInt32LittleEndian(bytes.AsSpan(flags)) & HasLevelCount) != 0 ? (int)Math.Clamp(levels, 1, MostLevels) : 1;
    }

    /// <summary>Null when there is no such file; a mesh that is missing leaves its place empty.</summary>
    static Parsed? Read(string path, GameFileSystem files)
    {
        if (files.Read(Archive, path) is not { } bytes)
            return null;
        var effect = CompiledEffect.Compile(EffFile.Parse(bytes));
        return new(effect, [.. effect.Nodes.Select(node =>
            node.Render is { Kind: EffectRenderKind.Mesh, MeshPath: { Length: > 0 } mesh } && files.Read(Archive, ClientFiles.Normalize(mesh)) is { } found ? Bms.Parse(found) : null)]);
    }

    static bool CountLevels(string texture, GameFileSystem files) =>
        Levels.ContainsKey(texture) || ThreadReadBuffer.TryParse(files, Archive, texture, LevelsOf, out var levels) && (Levels[texture] = levels) > 0;

    NodeResource? ResourceOf(EffectNode node, BmsMesh? mesh)
    {
        if (node.Render is not { } render)
            return null;
        if (render.Kind != EffectRenderKind.Mesh || mesh != null)
            return new(node, render, mesh);
        Log.Warning($"[ZyrMobile] effect {Path}: missing mesh {render.MeshPath}");
        return null;
    }

    /// <summary>What was read of an effect before anything was made for the device.</summary>
    sealed record Parsed(CompiledEffect Effect, BmsMesh?[] Meshes)
    {
        /// <summary>It has outlasted a sweep, and nobody has asked for it.</summary>
        public bool IsOld { get; set; }
    }
}
