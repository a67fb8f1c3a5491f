using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using ZyrMobile.Formats;
using ZyrMobile.IO;

namespace ZyrMobile.Stage.Rendering;

/// <summary>
/// The files that models are made of, each parsed once. Workers read and prepare them ahead; the main thread then only
/// makes engine objects. Safe for any thread. All paths are those of the Data archive, in any letter case.
/// </summary>
public static class ZyrResources
{
    const string Archive = "Data", CompoundEnding = ".cpd";

    static readonly ConcurrentDictionary<string, BsrResource> Bsrs = Paths<BsrResource>();
    static readonly ConcurrentDictionary<string, List<BskBone>?> Skeletons = Paths<List<BskBone>?>();
    static readonly ConcurrentDictionary<string, List<BmtMaterial>?> MaterialSets = Paths<List<BmtMaterial>?>();
    static readonly ConcurrentDictionary<string, IReadOnlyList<string>> Compounds = Paths<IReadOnlyList<string>>();

    // Meshes are large: only those read ahead are kept, until somebody takes them.
    static readonly ConcurrentDictionary<string, ZyrPreparedMesh> Pending = Paths<ZyrPreparedMesh>();
    static readonly ConcurrentDictionary<string, string> MeshMaterials = Paths<string>();
    static readonly ConcurrentDictionary<string, bool> BuiltMeshes = Paths<bool>();

    static readonly ConditionalWeakTable<BsrResource, BsrEnvMap> EnvMaps = [];

    // An update may have changed any of them.
    static ZyrResources() => ClientFiles.Reloaded += static () =>
    {
        Bsrs.Clear();
        Skeletons.Clear();
        MaterialSets.Clear();
        Compounds.Clear();
        Pending.Clear();
        MeshMaterials.Clear();
    };

    /// <summary>A resource was read, on the thread that read it.</summary>
    public static event Action<BsrResource>? Loaded;

    /// <exception cref="FileNotFoundException">"Missing resource" and its path.</exception>
    public static BsrResource Bsr(string path, GameFileSystem? files = null)
    {
        path = ClientFiles.Normalize(path);
        if (Bsrs.TryGetValue(path, out var known))
            return known;
        var bytes = (files ?? ClientFiles.Files).Read(Archive, path) ?? throw new FileNotFoundException("Missing resource " + path);
        var resource = Formats.Bsr.Parse(bytes);
        if (resource.EnvMapFlags >= 0 && BsrEnvMap.Read(bytes) is { } sheen)
            EnvMaps.Add(resource, sheen);
        Loaded?.Invoke(resource);
        return Bsrs.GetOrAdd(path, resource);
    }

    /// <summary>How a resource's materials shine; null for most.</summary>
    public static BsrEnvMap? EnvMap(BsrResource? resource) => resource != null && EnvMaps.TryGetValue(resource, out var map) ? map : null;

    public static IReadOnlyList<BskBone>? Skeleton(string path, GameFileSystem? files = null) => Cached(Skeletons, path, files, Bsk.Parse);

    public static IReadOnlyList<BmtMaterial>? MaterialSet(string path, GameFileSystem? files = null) => Cached(MaterialSets, path, files, Bmt.Parse);

    /// <summary>The resources that a compound joins; none when it is missing.</summary>
    public static IReadOnlyList<string> Compound(string path, GameFileSystem? files = null)
    {
        path = ClientFiles.Normalize(path);
        return Compounds.TryGetValue(path, out var known)
            ? known
            : Compounds[path] = (files ?? ClientFiles.Files).Read(Archive, path) is { } bytes ? MapFormats.ParseCompound(bytes) : [];
    }

    /// <summary>A mesh for one taker: the one read ahead, else read now; null when the file is missing.</summary>
    public static BmsMesh? TakeMesh(string path, GameFileSystem? files = null) => TakePrepared(path, files)?.Source;

    /// <summary>The same with what a worker prepared for drawing it.</summary>
    public static ZyrPreparedMesh? TakePrepared(string path, GameFileSystem? files = null)
    {
        path = ClientFiles.Normalize(path);
        if (Pending.TryRemove(path, out var ahead))
            return ahead;
        if (!ThreadReadBuffer.TryParse(files ?? ClientFiles.Files, Archive, path, Bms.Parse, out var mesh))
            return null;
        MeshMaterials[path] = mesh.Material ?? "";
        return new(mesh);
    }

    /// <summary>Where a material's picture lies; null when it has none.</summary>
    public static string? TexturePath(string bmtPath, BmtMaterial material) =>
        string.IsNullOrEmpty(material.DiffuseMapPath) ? null
        : material.IsAbsolutePath ? material.DiffuseMapPath
        : ClientFiles.DirectoryOf(bmtPath) + material.DiffuseMapPath;

    /// <summary>
    /// Reads everything that a model needs, on the worker that calls. It never fails: what can't be read is left to the
    /// main thread, which reports it.
    /// </summary>
    /// <param name="path">A resource or a compound of some.</param>
    /// <param name="clips">How many of its motions to read, too.</param>
    public static void Prefetch(string path, GameFileSystem files, int clips = 0)
    {
        try
        {
            if (!IsCompound(path))
                PrefetchModel(path, files, clips);
            else
                foreach (var part in Compound(path, files))
                    if (!IsCompound(part))
                        Prefetch(part, files, clips);
        }
        catch (Exception)
        {
            // The main thread reads it again and tells.
        }
    }

    /// <summary>Drops meshes that were read ahead before the last call. Somebody still waits for the others.</summary>
    public static void ForgetPending()
    {
        foreach (var (path, mesh) in Pending)
            if (mesh.IsOld)
                Pending.TryRemove(path, out _);
            else
                mesh.IsOld = true;
    }

    /// <summary>An engine mesh of this file exists, or no longer does; while it does, nobody reads the file ahead.</summary>
    internal static void MarkBuilt(string path, bool isBuilt)
    {
        if (isBuilt)
            BuiltMeshes[path] = true;
        else
            BuiltMeshes.TryRemove(path, out _);
    }

    static void PrefetchModel(string path, GameFileSystem files, int clips)
    {
        var resource = Bsr(path, files);
        if (!string.IsNullOrEmpty(resource.SkeletonPath))
            Skeleton(resource.SkeletonPath, files);
        var used = new HashSet<string>(StringComparer.OrdinalIgnoreCase);
        var lightmaps = new List<string>();
        foreach (var mesh in resource.Meshes)
            used.Add(ParseAhead(mesh.Path, files, lightmaps, isDrawn: true));
        if (!string.IsNullOrEmpty(resource.CollisionPath))
            ParseAhead(resource.CollisionPath, files, lightmaps, isDrawn: false);
        if (resource.MaterialSets is [var set, ..] && MaterialSet(set.Path, files) is { } materials)
            ZyrTextureCache.DecodeAhead(materials.Where(material => used.Contains(material.Name)).Select(material => TexturePath(set.Path, material)), Archive, files);
        ZyrTextureCache.DecodeAhead(lightmaps, Archive, files);
        foreach (var clip in resource.Animations.Take(clips))
            ZyrAnimationCache.Get(clip, files);
    }

    /// <returns>The name of the mesh's material.</returns>
    static string ParseAhead(string path, GameFileSystem files, List<string> lightmaps, bool isDrawn)
    {
        path = ClientFiles.Normalize(path);
        if ((BuiltMeshes.ContainsKey(path) || Pending.ContainsKey(path)) && MeshMaterials.TryGetValue(path, out var known))
            return known;
        try
        {
            if (!ThreadReadBuffer.TryParse(files, Archive, path, Bms.Parse, out var mesh))
                return "";
            var prepared = new ZyrPreparedMesh(mesh);
            if (isDrawn)
                prepared.Prepare();
            if (isDrawn && mesh is { LightmapPath.Length: > 0, Uvs1: not null })
                lightmaps.Add(mesh.LightmapPath);
            MeshMaterials[path] = mesh.Material ?? "";
            Pending[path] = prepared;
            return mesh.Material ?? "";
        }
        catch (Exception)
        {
            return "";
        }
    }

    static List<T>? Cached<T>(ConcurrentDictionary<string, List<T>?> cache, string path, GameFileSystem? files, Func<byte[], int, List<T>> parse)
    {
        path = ClientFiles.Normalize(path);
        if (cache.TryGetValue(path, out var known))
            return known;
        ThreadReadBuffer.TryParse(files ?? ClientFiles.Files, Archive, path, parse, out var read);
        return cache[path] = read;
    }

    static bool IsCompound(string path) => path.EndsWith(CompoundEnding, StringComparison.OrdinalIgnoreCase);

    static ConcurrentDictionary<string, T> Paths<T>() => new(StringComparer.OrdinalIgnoreCase);
}
