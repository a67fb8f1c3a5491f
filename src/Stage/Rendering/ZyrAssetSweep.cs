using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.Rendering;

/// <summary>
/// Frees meshes, materials and textures of the caches that nothing in the scene shows any more. It looks at the whole
/// scene: once in a while, not in a steady frame. Main thread only.
/// </summary>
public static class ZyrAssetSweep
{
    static readonly HashSet<Mesh> Owned = [];

    /// <summary>Other caches let go of what they hold first.</summary>
    public static event Action? BeforeSweep;

    /// <summary>Hands over a mesh made at run time: it goes when nobody shows it.</summary>
    public static void Own(Mesh? mesh)
    {
        if (mesh != null)
            Owned.Add(mesh);
    }

    /// <returns>What was freed, for the log.</returns>
    public static string Run()
    {
        BeforeSweep?.Invoke();
        var meshes = new HashSet<Mesh>();
        var materials = new HashSet<Material>();
        var renderers = new List<Renderer>();
        Scene.Current.Collect(renderers, inactiveToo: true);
        foreach (var renderer in renderers)
        {
            if (renderer.Mesh != null)
                meshes.Add(renderer.Mesh);
            foreach (var material in renderer.Materials)
                if (material.Lives())
                    materials.Add(material);
        }

        var freedMeshes = ZyrMeshCache.Sweep(meshes);
        foreach (var mesh in Owned)
            if (mesh.Gone || !meshes.Contains(mesh))
            {
                Owned.Remove(mesh);
                mesh.Destroy();
                freedMeshes++;
            }
        ZyrModelAlpha.KeepOwners(materials);
        ZyrEquipment.KeepOwners(materials);
        var freedMaterials = ZyrModelBuilder.SweepMaterials(materials);

        var textures = new HashSet<Texture>();
        foreach (var material in materials)
            material.Values.CollectTextures(textures);
        var freedTextures = ZyrTextureCache.Sweep(textures);
        ZyrResources.ForgetPending();
        ZyrEffectAsset.ForgetAhead();
        return $"freed {freedMeshes} meshes, {freedMaterials} materials, {freedTextures} textures";
    }
}
