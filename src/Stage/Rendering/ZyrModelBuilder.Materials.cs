/*
 * Makes, shares and destroys the materials of models. SetMaterial builds a base material through
 * CreateMaterial and keeps it in Materials; WithMods and WithLightmap take a finished material and
 * return a changed copy kept in Derived, or the same one when nothing changes. MaterialOf sends a
 * mesh's material through WithMods and AddStatic may then add a lightmap, so a lightmap copy can
 * stem from a modded copy. Keys in Derived begin with the source material's Id, which ties a copy
 * to its source. SweepMaterials drops from both caches what its caller doesn't list, so whatever
 * is still shown must be listed.
 */
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;
using ZyrMobile.Formats;

namespace ZyrMobile.Stage.Rendering;

/// <summary>The materials of all models: shared, and kept as long as something shows them.</summary>
static partial class ZyrModelBuilder
{
    public const string ModelShader = "ZyrMobile/Model", MissingName = "missing";

    const float AlphaRef = 128 / 255f, EnvMapAlphaRef = 1 / 255f;
    const long EnvMapAlphaTest = 2;
    const int Opaque = 2000, CutOut = 2450, Blended = 3000;
    // Darker colours than this were left out by whoever made the model.
    const float Darkest = 0.05f, Plain = 0.59f;

    static readonly Dictionary<string, Material> Materials = new(StringComparer.OrdinalIgnoreCase);
    // Copies of the above with a lightmap or a change of their own.
    static readonly Dictionary<string, Material> Derived = new(StringComparer.OrdinalIgnoreCase);
    static Material? fallback;

    // Their textures go with the device.
    static ZyrModelBuilder() => Gpu.Stopping += static () => SweepMaterials(new HashSet<Material>());

    public static ZyrMaterialSet LoadMaterialSet(BsrResource res, int index)
    {
        using var probe = ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.Materials);
        if (SetPath(res, index) is not { } path)
            return ZyrMaterialSet.Empty;
        // Flags below zero become -1, which lets CreateMaterial go by the material's own flags.
        // Others shrink to one bit: 7 gives 2, 5 gives 0.
        if (ZyrResources.MaterialSet(path) is { } entries)
            return new(path, entries, res.EnvMapFlags < 0 ? -1 : res.EnvMapFlags & EnvMapAlphaTest, res.DrawsBothFaces);
        Warn("Missing material set " + path);
        return ZyrMaterialSet.Empty;
    }

    /// <summary>The number by which modifiers call a material; -1 when the set lacks it.</summary>
    public static int MaterialIndex(BsrResource res, int setIndex, string name)
    {
        // The first of several equal names wins. SetPath clamps the set index just as it does for
        // LoadMaterialSet, so the number fits the set that was loaded.
        if (SetPath(res, setIndex) is { } path && ZyrResources.MaterialSet(path) is { } entries)
            for (var i = 0; i < entries.Count; i++)
                if (entries[i].Name.Equals(name, StringComparison.OrdinalIgnoreCase))
                    return i;
        return -1;
    }

    public static Material SetMaterial(string bmtPath, BmtMaterial m, long env, bool bothFaces)
    {
        // Holds what tells variants of one material apart: env 2 with both faces ends in
        // "|env2|both", while env -1 with one face adds nothing.
        var key = $"{bmtPath}|{m.Name}{(env >= 0 ? $"|env{env}" : "")}{(bothFaces ? "|both" : "")}";
        if (Materials.TryGetValue(key, out var known) && known.Lives())
            return known;
        // A material that names no picture gives no warning. One whose picture can't be had is
        // cached untextured, so the search isn't repeated while it lives.
        ZyrTexture? texture = null;
        if (ZyrResources.TexturePath(bmtPath, m) is { } path && (texture = ZyrTextureCache.Get(path, "Data")) == null)
            Warn($"No texture {path} for \"{m.Name}\" in {bmtPath}");
        return Materials[key] = CreateMaterial(m, texture, env, bothFaces);
    }

    /// <summary>A material of the caller's own.</summary>
    public static Material CreateMaterial(BmtMaterial m, ZyrTexture? texture, long envMapFlags, bool bothFaces)
    {
        ZyrSheen.EnsureApplied();
        var material = new Material(ModelShader, m.Name);
        var diffuse = new Vector3(m.Diffuse.R, m.Diffuse.G, m.Diffuse.B);
        if (Brightest(diffuse) < Darkest)
            diffuse = new(Plain);
        // Must follow the repair of diffuse, since a dark ambient takes over the repaired colour:
        // with diffuse at 0.04 and ambient at 0, both end as 0.59.
        var ambient = new Vector3(m.Ambient.R, m.Ambient.G, m.Ambient.B);
        if (Brightest(ambient) < Darkest)
            ambient = diffuse;
        material.Set("_MatDiffuse", new Vector4(diffuse, 1));
        material.Set("_MatAmbient", new Vector4(ambient, 1));
        material.SetKeyword("ZYR_UNLIT", (m.Flag & BmtMaterial.Unlit) != 0);
        material.Set("_Cull", bothFaces || (m.Flag & BmtMaterial.BothFaces) != 0 ? 0 : 2);
        // Without a picture the alpha flags below go unread, and the material stays untested.
        if (texture == null)
            return material;

        material.Set("_BaseMap", texture.Texture);
        // Below zero, the material's own flags decide: AlphaTested must be set and
        // NeverAlphaTested clear. From zero up those flags are ignored and one bit of envMapFlags
        // decides, with a far lower threshold.
        if (envMapFlags < 0 && (m.Flag & (BmtMaterial.AlphaTested | BmtMaterial.NeverAlphaTested)) == BmtMaterial.AlphaTested)
            TestAlpha(material, AlphaRef);
        else if (envMapFlags >= 0 && (envMapFlags & EnvMapAlphaTest) != 0)
            TestAlpha(material, EnvMapAlphaRef);
        return material;
    }

    /// <summary>The material as the resource changes, moves or polishes it.</summary>
    public static Material WithMods(Material material, BsrResource res, int materialIndex, string? resourcePath)
    {
        using var probe = ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.MaterialMods);
        var sheen = ZyrResources.EnvMap(res) is { } map && map.Draws(materialIndex) ? map : null;
        // The first mod that applies wins. Its position is needed too, because the env map is
        // asked whether it runs after that very mod.
        var modIndex = res.MaterialMods.FindIndex(each => each.AppliesTo(materialIndex));
        var mod = modIndex < 0 ? null : res.MaterialMods[modIndex];
        var motion = res.TextureAnimations.Find(each => each.Mode == 1 && each.AppliesTo(materialIndex));
        var runsAfter = mod != null && ZyrResources.EnvMap(res)?.RunsAfterMaterialMod(modIndex) == true;
        // A mod replaces the sheen unless the env map runs after it.
        if (mod != null && !runsAfter)
            sheen = null;
        if (mod == null && motion == null && sheen == null)
            return material;

        // Mods belong to a resource and count materials by number, so both are in the key beside
        // the material, which other resources may share.
        var key = $"{material.Id}|mods|{ClientFiles.Normalize(resourcePath ?? res.Name)}|{materialIndex}";
        if (Derived.TryGetValue(key, out var known) && known.Lives())
            return known;
        var copy = material.Copy(material.Name + " (mods)");
        if (mod != null)
            Apply(copy, mod, runsAfter ? ZyrResources.EnvMap(res) : null);
        if (motion is { Velocity: var v })
        {
            // Velocity is read as rows of four: the first two numbers of rows one and two scale,
            // those of row three move.
            copy.Set("_TexAniScale", new Vector4(v[0], v[1], v[4], v[5]));
            copy.Set("_TexAniMove", new Vector4(v[8], v[9], 0, 0));
        }
        if (sheen != null)
            ZyrSheen.Configure(copy, sheen, stageZeroDoubled: mod == null);
        return Derived[key] = copy;
    }

    /// <summary>The material under a building's own light; the same one when that is missing.</summary>
    public static Material WithLightmap(Material material, string lightmapPath)
    {
        var key = $"{material.Id}|{lightmapPath}";
        if (Derived.TryGetValue(key, out var known) && known.Lives())
            return known;
        if (ZyrTextureCache.Get(lightmapPath, "Data") is not { } light)
        {
            Warn("No lightmap " + lightmapPath);
            // Remembers the material itself, so the lightmap isn't sought again while it lives.
            // The same material can therefore stand in both caches, which SweepMaterials allows
            // for.
            return Derived[key] = material;
        }
        var copy = material.Copy(material.Name + " (lightmap)");
        // Set on the texture itself, not on the copy, so it holds wherever this texture is drawn.
        light.Texture.SetWrap(GpuWrap.Clamp, GpuWrap.Clamp);
        copy.Set("_Lightmap", light.Texture);
        copy.SetKeyword("ZYR_LIGHTMAP");
        return Derived[key] = copy;
    }

    /// <summary>What is drawn where a material is missing.</summary>
    public static Material FallbackMaterial()
    {
        // Made anew once it has been destroyed. SweepMaterials spares it even when WithLightmap
        // has put it into Derived.
        if (fallback.Lives())
            return fallback;
        fallback = new(ModelShader, MissingName);
        fallback.Set("_MatDiffuse", new Vector4(1, 0, 1, 1));
        fallback.Set("_MatAmbient", new Vector4(1, 0, 1, 1));
        return fallback;
    }

    /// <summary>Destroys the materials that nobody shows.</summary>
    public static int SweepMaterials(IReadOnlySet<Material> inUse)
    {
        // A set, because one material can stand under several keys; it is destroyed and counted
        // once.
        var doomed = new HashSet<Material>();
        foreach (var cache in (Dictionary<string, Material>[])[Materials, Derived])
            foreach (var (key, material) in cache)
                if (material.Gone || !inUse.Contains(material) && material != fallback)
                {
                    // Removing entries while walking a Dictionary is allowed in modern .NET;
                    // adding any here would break the loop.
                    cache.Remove(key);
                    if (material.Lives())
                        doomed.Add(material);
                }
        foreach (var material in doomed)
            material.Destroy();
        return doomed.Count;
    }

    /// <summary>
    /// Overwrites state in place, so it must get a copy of its own, as WithMods gives it, and never
    /// a shared material.
    /// </summary>
    static void Apply(Material material, BsrMaterialMod mod, BsrEnvMap? sheenAfter)
    {
        var (source, target) = mod.Blend ? (SourceFactor(mod.SrcBlend), TargetFactor(mod.SrcBlend, mod.DstBlend)) : (1, 0);
        // -1 means no test. An env map that runs after the mod overrules the mod's own test, even
        // to switch it off; otherwise an AlphaRef of 128 gives about 0.5.
        var alphaRef = sheenAfter != null ? sheenAfter.AlphaTest ? EnvMapAlphaRef : -1 : mod.AlphaTest ? mod.AlphaRef / 255f : -1;
        // The copy inherits these from CreateMaterial. The mod's threshold travels in _ModAlpha
        // instead.
        material.SetKeyword("ZYR_ALPHATEST", false);
        material.SetKeyword("ZYR_UNLIT", false);
        material.Set("_ModOn", 1);
        material.Set("_Cull", mod.CullNone ? 0 : 2);
        material.Set("_SrcBlend", source);
        material.Set("_DstBlend", target);
        material.Set("_ZWrite", mod.NoDepthWrite ? 0 : 1);
        material.Set("_ModOps", new Vector4(mod.ColorOp, mod.ColorArg1, mod.ColorArg2, mod.AlphaOp));
        // The last number marks blends that add to the full target: DstBlend 2 gives target 1 and
        // so sets it, unless SrcBlend is 12 or 13.
        material.Set("_ModAlpha", new Vector4(mod.AlphaArg1, mod.AlphaArg2, alphaRef, mod.Blend && target == 1 ? 1 : 0));
        material.Set("_ModTFactor", mod is { TFactorPulse: true, TFactorRate: > 0 } && mod.TFactorMax > mod.TFactorMin
            ? new Vector4(mod.TFactorMin / 255f, mod.TFactorMax / 255f, mod.TFactorRate * 10 / 255, 0)
            : new Vector4(1, 1, 0, 0));
        if (mod.HasDiffuse)
            material.Set("_MatDiffuse", new Vector4(mod.DiffuseR, mod.DiffuseG, mod.DiffuseB, 1));
        // Blending outranks the alpha test: a mod with both is queued as blended.
        material.Queue = mod.Blend ? Blended : alphaRef >= 0 ? CutOut : Opaque;
    }

    static void TestAlpha(Material material, float reference)
    {
        material.Set("_Cutoff", reference);
        material.SetKeyword("ZYR_ALPHATEST");
        material.Queue = CutOut;
    }

    // Files count blend factors from 1 and have two that set both factors at once; the engine has codes of its own.
    static int SourceFactor(uint value) => value switch { 12 => 5, 13 => 10, 14 => 1, _ => Factor(value, 1) };

    /// <summary>
    /// Sources 12 and 13 fix the target, whatever DstBlend says: 12 gives 5 and 10, the same pair
    /// as source 5 with target 6.
    /// </summary>
    static int TargetFactor(uint source, uint value) => source switch
    {
        12 => 10,
        13 => 5,
        _ => value switch { 12 => 10, 13 => 5, 14 => 1, _ => Factor(value, 0) },
    };

    /// <summary>
    /// Unknown numbers fall back to 1 for the source and 0 for the target, the pair that Apply uses
    /// without blending.
    /// </summary>
    static int Factor(uint value, int otherwise) => value switch
    {
        1 or 15 => 0, 2 => 1, 3 => 3, 4 => 6, 5 => 5, 6 => 10, 7 => 7, 8 => 8, 9 => 2, 10 => 4, 11 => 9,
        _ => otherwise,
    };

    static float Brightest(Vector3 color) => Math.Max(color.X, Math.Max(color.Y, color.Z));

    /// <summary>
    /// An index out of range is clamped: of three sets, -1 gives the first and 9 the last. Null
    /// comes back when there are no sets.
    /// </summary>
    static string? SetPath(BsrResource res, int index) => res.MaterialSets.Count == 0
        ? null
        : ClientFiles.Normalize(res.MaterialSets[Math.Clamp(index, 0, res.MaterialSets.Count - 1)].Path);
}
