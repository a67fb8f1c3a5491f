using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.Rendering;

/// <summary>
/// Engine meshes, shared by all models: one for each mesh file, or for each mesh and skeleton file where bones bend it.
/// Main thread only.
/// </summary>
public static class ZyrMeshCache
{
    static readonly Dictionary<string, ZyrMeshInfo?> Infos = new(StringComparer.OrdinalIgnoreCase);
    // The skeleton's key is empty for stiff meshes.
    static readonly Dictionary<(string Path, string Skeleton), Mesh> Meshes = new(KeyComparer.Instance);
    // Parsed for their summary, until their engine mesh is made.
    static readonly Dictionary<string, ZyrPreparedMesh> Parsed = new(StringComparer.OrdinalIgnoreCase);
    static readonly Dictionary<string, ClothTemplate> Cloths = new(StringComparer.OrdinalIgnoreCase);

    static ZyrMeshCache() => ClientFiles.Reloaded += static () =>
    {
        Infos.Clear();
        Parsed.Clear();
    };

    public static int Count => Meshes.Count;

    /// <summary>What a mesh file holds; null when it is missing or unreadable, which is reported once.</summary>
    public static ZyrMeshInfo? Info(string path)
    {
        path = ClientFiles.Normalize(path);
        if (Infos.TryGetValue(path, out var known))
            return known;
        ZyrMeshInfo? info = null;
        try
        {
            if (ZyrResources.TakePrepared(path) is { } mesh)
            {
                info = new(path, mesh.Source);
                Parsed[path] = mesh;
            }
            else
                Log.Warning("Missing mesh " + path);
        }
        catch (Exception failure)
        {
            Log.Warning($"Unreadable mesh {path}: {failure.Message}");
        }
        return Infos[path] = info;
    }

    /// <summary>The mesh without bones.</summary>
    public static Mesh Static(ZyrMeshInfo info, out bool cloth)
    {
        using var probe = ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.Meshes);
        if (!Meshes.TryGetValue((info.Path, ""), out var mesh) || mesh.Gone)
        {
            var prepared = Take(info);
            mesh = ZyrMeshFactory.Build(prepared);
            if (prepared.Cloth != null)
                Cloths[info.Path] = prepared.Cloth;
            Meshes[(info.Path, "")] = mesh;
        }
        cloth = Cloths.ContainsKey(info.Path);
        return mesh;
    }

    /// <summary>The mesh as the bones of a skeleton bend it.</summary>
    public static Mesh Skinned(ZyrMeshInfo info, ZyrSkeleton skeleton)
    {
        var key = (info.Path, skeleton.Key);
        if (Meshes.TryGetValue(key, out var mesh) && mesh.Lives())
            return mesh;
        using var probe = ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.Meshes);
        var prepared = Take(info);
        var names = prepared.Source.BoneNames;
        var found = new bool[names.Count];
        // The slot behind the mesh's last bone is that of no bone.
        var numbers = new ushort[names.Count + 1];
        for (var i = 0; i < names.Count; i++)
            (numbers[i], found[i]) = ((ushort)skeleton.NumberOf(names[i]), skeleton.Bones.ContainsKey(names[i]));
        numbers[^1] = (ushort)skeleton.Bones.Count;

        var weights = found.Contains(false) || prepared.Weights == null ? ZyrBoneWeights.Of(prepared.Source, found) : prepared.Weights;
        mesh = ZyrMeshFactory.Build(prepared);
        var bones = Array.ConvertAll(weights.Slots, slot => numbers[slot]);
        mesh.SetSkin(bones, weights.Weights);
        ZyrClothSkinned.Register(mesh, prepared, bones, weights.Weights);
        return Meshes[key] = mesh;
    }

    /// <summary>The cloth of a stiff mesh; null when it has none.</summary>
    public static ClothTemplate? Cloth(string path) => Cloths.GetValueOrDefault(path);

    /// <summary>Destroys the meshes that nobody shows.</summary>
    public static int Sweep(IReadOnlySet<Mesh> inUse)
    {
        Parsed.Clear();
        var count = 0;
        foreach (var (key, mesh) in Meshes)
        {
            if (mesh.Lives() && inUse.Contains(mesh))
                continue;
            mesh.Destroy();
            Meshes.Remove(key);
            ZyrResources.MarkBuilt(key.Path, false);
            if (key.Skeleton == "")
                Cloths.Remove(key.Path);
            count++;
        }
        return count;
    }

    static ZyrPreparedMesh Take(ZyrMeshInfo info)
    {
        if (!Parsed.Remove(info.Path, out var mesh))
            mesh = ZyrResources.TakePrepared(info.Path) ?? throw new FileNotFoundException("Missing mesh " + info.Path);
        ZyrResources.MarkBuilt(info.Path, true);
        return mesh;
    }

    sealed class KeyComparer : IEqualityComparer<(string Path, string Skeleton)>
    {
        public static readonly KeyComparer Instance = new();

        public bool Equals((string Path, string Skeleton) a, (string Path, string Skeleton) b) =>
            a.Path.Equals(b.Path, StringComparison.OrdinalIgnoreCase) && a.Skeleton.Equals(b.Skeleton, StringComparison.OrdinalIgnoreCase);

        public int GetHashCode((string Path, string Skeleton) key) =>
            HashCode.Combine(key.Path.GetHashCode(StringComparison.OrdinalIgnoreCase), key.Skeleton.GetHashCode(StringComparison.OrdinalIgnoreCase));
    }
}
