using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Stage.Rendering;

/// <summary>What shines on items. The glow of reinforced ones is one more texture that moves over their materials.</summary>
static partial class ZyrEquipment
{
    static readonly PropertyName OptionOn = "_OptionOn";

    static readonly Dictionary<(Material, ItemGlowRow), Material> GlowMaterials = [];

    /// <summary>Materials whose glowing copies are shown are in use, too; copies that nobody shows go.</summary>
    internal static void KeepOwners(ISet<Material> inUse)
    {
        foreach (var (key, glowing) in GlowMaterials)
            if (inUse.Contains(glowing))
                inUse.Add(key.Item1);
            else
            {
                GlowMaterials.Remove(key);
                glowing.Destroy();
            }
    }

    /// <summary>What shines on a piece: the effect of a rare one, the glow of its plus, and those of its options.</summary>
    static void AddLights(ZyrModel character, ItemFitting fitting, ItemRareEffect? rare, IReadOnlyList<ItemOptionEffect>? options, byte plus, ItemGlowRow? glow)
    {
        if (rare != null)
            fitting.Play(rare.Effect, rare.Bone, rare.Offset, rare.Scale);
        if (glow != null)
            ApplyGlow(character, fitting.Piece, glow);
        foreach (var option in options ?? [])
            if (option.Applies(plus))
                fitting.Play(option.Effect, option.Bone, option.Offset, option.Scale);
    }

    public static void ApplyGlow(ZyrModel character, ZyrEquipPiece piece, ItemGlowRow row)
    {
        using var probe = ZyrFrameProbe.BuildPart(ZyrFrameProbe.Build.Glow);
        if (ZyrTextureCache.Get(row.Texture, "Data") is not { } texture)
            return;
        texture.Texture.SetWrap(GpuWrap.Repeat, GpuWrap.Repeat);
        // Cloth shines like what it hangs from.
        Renderer[] shining = [.. piece.Renderers, .. piece.Renderers.Select(static each => each.Owner.Get<ZyrClothSkinned>()?.ClothRenderer).OfType<Renderer>()];
        foreach (var renderer in shining)
            for (var i = 0; i < renderer.Materials.Length; i++)
                if (renderer.Materials[i] is { Gone: false } own && own.Has(OptionOn))
                    renderer.SetMaterial(i, GlowingMaterial(own, row, texture.Texture));
        ZyrGlowClock.Add(character.Owner, shining, row);
    }

    static Material GlowingMaterial(Material own, ItemGlowRow row, Texture texture)
    {
        if (!GlowMaterials.TryGetValue((own, row), out var glowing) || glowing.Gone)
        {
            glowing = GlowMaterials[(own, row)] = own.Copy(own.Name + " +glow");
            glowing.Set(OptionOn, 1);
            glowing.Set("_OptionOps", new Vector4(row.Op0, row.Op1, row.AlphaTest ? 1 : 0, 0));
        }
        glowing.Set("_OptionMap", texture);
        return glowing;
    }
}
