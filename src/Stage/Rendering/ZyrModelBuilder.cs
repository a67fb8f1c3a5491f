using ZyrMobile.Client;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.Rendering;

/// <summary>Builds models from game resources. Main thread only; workers read the files ahead.</summary>
public static partial class ZyrModelBuilder
{
    static readonly LogOnce Warned = new();

    /// <summary>Builds a model at the top of the scene, in its resting pose.</summary>
    /// <param name="materialSetIndex">Beyond the resource's sets, the nearest one.</param>
    /// <exception cref="FileNotFoundException">The resource is missing.</exception>
    /// <exception cref="FormatException">It is damaged.</exception>
    public static ZyrModel BuildResource(string bsrPath, int materialSetIndex = 0)
    {
        var resource = ZyrResources.Bsr(bsrPath);
        var root = new SceneObject(resource.Name);
        try
        {
            var model = root.Add<ZyrModel>();
            model.Resource = resource;
            AddSkeleton(model);
            var materials = LoadMaterialSet(resource, materialSetIndex);
            foreach (var mesh in resource.Meshes)
                model.BaseParts.Add(ZyrMeshCache.Info(mesh.Path) is { } info
                    ? AddPart(model, info, MaterialOf(materials, resource, materialSetIndex, info, bsrPath))
                    : null);
            return model;
        }
        catch
        {
            root.Destroy();
            throw;
        }
    }

    /// <summary>A copy of a built model, which shares its meshes and materials.</summary>
    public static ZyrModel Clone(ZyrModel template)
    {
        var copy = template.Owner.Copy().Get<ZyrModel>()!;
        foreach (var piece in copy.Pieces)
            ZyrEquipment.SetMotion(piece, ZyrAnimationType.Stand, false);
        return copy;
    }

    /// <summary>Adds a mesh that the bones of a skeleton bend.</summary>
    public static SkinnedRenderer AddSkinned(SceneObject parent, ZyrMeshInfo info, Material material, ZyrSkeleton skeleton)
    {
        using var probe = ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.Renderers);
        var mesh = ZyrMeshCache.Skinned(info, skeleton);
        var part = new SceneObject(info.Name, parent) { Layer = parent.Layer };
        var renderer = part.Add<SkinnedRenderer>(skin =>
        {
            (skin.Mesh, skin.Material, skin.Rig) = (mesh, material, skeleton.Rig);
            // Roomy enough for every pose, so that no motion has to work it out.
            skin.LocalBounds = new(default, new(Math.Max(mesh.Bounds.Extents.Length() * 2 + mesh.Bounds.Center.Length(), 1)));
        });
        ZyrClothSkinned.Attach(renderer);
        return renderer;
    }

    /// <summary>Adds a stiff mesh.</summary>
    public static MeshRenderer AddStatic(SceneObject parent, ZyrMeshInfo info, Material material)
    {
        using var probe = ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.Renderers);
        var mesh = ZyrMeshCache.Static(info, out var cloth);
        if (info is { LightmapPath.Length: > 0, HasUv1: true })
            material = WithLightmap(material, info.LightmapPath);
        var part = new SceneObject(info.Name, parent) { Layer = parent.Layer };
        var renderer = part.Add<MeshRenderer>(stiff => (stiff.Mesh, stiff.Material) = (mesh, material));
        if (cloth)
            ZyrCloth.Attach(part, info.Path);
        return renderer;
    }

    /// <summary>The material of a mesh with everything that the resource does to it; a glaring one when it is missing.</summary>
    internal static Material MaterialOf(ZyrMaterialSet materials, BsrResource resource, int materialSetIndex, ZyrMeshInfo info, string bsrPath)
    {
        if (materials.TryGetValue(info.Material, out var found))
            return WithMods(found, resource, MaterialIndex(resource, materialSetIndex, info.Material), bsrPath);
        Warn($"No material \"{info.Material}\" for {info.Path} in {bsrPath}");
        return FallbackMaterial();
    }

    /// <summary>Writes a warning the first time that it comes up.</summary>
    public static void Warn(string message)
    {
        if (Warned.First(message))
            Log.Warning(message);
    }

    static void AddSkeleton(ZyrModel model)
    {
        using var probe = ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.Skeletons);
        if (string.IsNullOrEmpty(model.Resource.SkeletonPath))
            return;
        if (ZyrResources.Skeleton(model.Resource.SkeletonPath) is not { } bones)
        {
            Warn("Missing skeleton " + model.Resource.SkeletonPath);
            return;
        }
        model.Skeleton = ZyrSkeleton.Build(bones, model.Owner, ClientFiles.Normalize(model.Resource.SkeletonPath));
        model.Animator = model.Owner.Add<ZyrAnimator>();
        model.Animator.Bones = model.Skeleton.Bones;
    }

    static Renderer AddPart(ZyrModel model, ZyrMeshInfo info, Material material) =>
        model.Skeleton != null && info.IsSkinned
            ? AddSkinned(model.Owner, info, material, model.Skeleton)
            : AddStatic(model.Owner, info, material);
}
