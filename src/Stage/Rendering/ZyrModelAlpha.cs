/*
 * Fades models by swapping materials for blended twins. Set clamps the opacity and calls Apply:
 * the first value below 1 makes Collect swap the materials and note each swap as a Slot, later
 * values only write the renderers' property, and 1 makes Restore undo the swaps. Twins and the set
 * of faded renderers are static and shared by all models, so renderers must leave that set when
 * they are restored, destroyed or found gone.
 */
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.Rendering;

/// <summary>
/// Fades a whole model. While it is see-through its materials give way to blended twins, which all models share; the
/// opacity itself is each renderer's own.
/// </summary>
public sealed class ZyrModelAlpha : Component
{
    /// <summary>
    /// MaxSlots limits the swaps of one model. MaxTwins is only the count from which TwinOf clears
    /// out dead twins before making another.
    /// </summary>
    const int MaxSlots = 256, MaxTwins = 4096, Blended = 3000;

    static readonly PropertyName AlphaName = "_ZyrAlpha";
    static readonly Dictionary<Material, Material> Twins = [];
    /// <summary>
    /// Lets Collect recognise a twin, so that it isn't given a twin of its own.
    /// </summary>
    static readonly HashSet<Material> TwinSet = [];
    static readonly HashSet<Renderer> Faded = [];
    /// <summary>
    /// Scratch list for Collect, emptied after use so that it keeps no renderers.
    /// </summary>
    static readonly List<Renderer> Found = [];

    readonly List<Slot> slots = new(16);
    readonly List<Renderer> renderers = new(16);
    float alpha = 1;

    static ZyrModelAlpha() => ZyrAssetSweep.BeforeSweep += FreeGone;

    /// <summary>How visible the model is, 0 to 1.</summary>
    public static float Of(ZyrModel? model) => model.Lives() && model.Owner.Get<ZyrModelAlpha>() is { } fade ? fade.alpha : 1;

    public static void Set(ZyrModel? model, float alpha)
    {
        if (!model.Lives())
            return;
        // Clamp would let NaN through, so it counts as fully visible; 1.3 becomes 1 and -0.2
        // becomes 0.
        alpha = float.IsNaN(alpha) ? 1 : Math.Clamp(alpha, 0, 1);
        var fade = model.Owner.Get<ZyrModelAlpha>();
        // A model that was never faded needs no component to be fully visible.
        if (fade == null && alpha == 1)
            return;
        (fade ?? model.Owner.Add<ZyrModelAlpha>()).Apply(alpha);
    }

    public static bool IsFaded(Renderer? renderer) => renderer != null && Faded.Contains(renderer);

    /// <summary>Materials whose twins are shown are in use, too.</summary>
    public static void KeepOwners(ISet<Material> inUse)
    {
        // While a twin is shown its own material is on no slot of that renderer, yet Restore will
        // need it.
        foreach (var (own, twin) in Twins)
            if (own.Lives() && inUse.Contains(twin))
                inUse.Add(own);
    }

    /// <summary>Destroys twins whose own materials are gone.</summary>
    public static void FreeGone()
    {
        // Removing from a Dictionary while walking it is allowed; adding would end the walk with
        // an exception.
        foreach (var (own, twin) in Twins)
            if (own.Gone)
            {
                Twins.Remove(own);
                TwinSet.Remove(twin);
                twin.Destroy();
            }
    }

    protected override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        // The copy's renderers show the twins already.
        var other = (ZyrModelAlpha)source;
        alpha = other.alpha;
        // Without these slots the copy could not get its own materials back, as Collect passes
        // over twins.
        slots.AddRange(other.slots.Select(slot => slot with { Renderer = map.Of(slot.Renderer) }));
        renderers.AddRange(other.renderers.Select(map.Of));
        Faded.UnionWith(renderers);
    }

    protected override void Destroyed()
    {
        foreach (var renderer in renderers)
            Faded.Remove(renderer);
    }

    /// <summary>What was put on meanwhile fades, too.</summary>
    public void RenderersChanged()
    {
        if (alpha == 1)
            return;
        // Drops swaps whose renderer is gone or whose material was replaced since, which also
        // makes room under MaxSlots.
        slots.RemoveAll(static slot => !slot.Shows);
        // Must come before the list is pruned, or the gone renderers would stay in Faded.
        foreach (var renderer in renderers)
            if (renderer.Gone)
                Faded.Remove(renderer);
        renderers.RemoveAll(static renderer => renderer.Gone);
        Collect();
        Apply(alpha);
    }

    void Apply(float value)
    {
        alpha = value;
        if (value == 1)
        {
            Restore();
            return;
        }
        // Empty on the first step away from 1, or when nothing was found to swap; then the model
        // is searched again.
        if (renderers.Count == 0)
            Collect();
        foreach (var renderer in renderers)
            if (renderer.Lives())
                renderer.Properties!.Set(AlphaName, value);
    }

    void Collect()
    {
        Found.Clear();
        // Hidden parts are swapped as well, so they are faded if shown later.
        Owner.CollectBelow(Found, inactiveToo: true);
        foreach (var renderer in Found)
        {
            var before = slots.Count;
            // Once MaxSlots is reached, the remaining materials stay as they are.
            for (var i = 0; i < renderer.Materials.Length && slots.Count < MaxSlots; i++)
                if (renderer.Materials[i] is { Gone: false } own && own.Shader.Name == ZyrModelBuilder.ModelShader && !TwinSet.Contains(own))
                {
                    var twin = TwinOf(own);
                    slots.Add(new(renderer, i, own, twin));
                    renderer.SetMaterial(i, twin);
                }
            // A renderer with three swapped materials gets three slots but one entry here; one
            // that is already faded isn't listed twice.
            if (slots.Count > before && Faded.Add(renderer))
                renderers.Add(renderer);
        }
        Found.Clear();
    }

    void Restore()
    {
        // A material put on since the swap is left alone.
        foreach (var slot in slots)
            if (slot.Shows)
                slot.Renderer.SetMaterial(slot.Index, slot.Own);
        foreach (var renderer in renderers)
        {
            if (renderer.Lives())
                renderer.Properties!.Set(AlphaName, 1);
            Faded.Remove(renderer);
        }
        slots.Clear();
        renderers.Clear();
    }

    static Material TwinOf(Material own)
    {
        if (Twins.TryGetValue(own, out var known) && known.Lives())
            return known;
        // Frees only twins whose own material is gone, so the count can still pass MaxTwins.
        if (Twins.Count >= MaxTwins)
            FreeGone();
        var twin = own.Copy(own.Name + " (alpha)");
        twin.Set("_SrcBlend", 5);
        twin.Set("_DstBlend", 10);
        twin.Queue = Blended;
        TwinSet.Add(twin);
        return Twins[own] = twin;
    }

    /// <summary>A material that gave way to its twin.</summary>
    readonly record struct Slot(Renderer Renderer, int Index, Material Own, Material Twin)
    {
        /// <summary>
        /// The index is checked because the renderer may have fewer materials than at the swap.
        /// </summary>
        public bool Shows => Renderer.Lives() && Index < Renderer.Materials.Length && Renderer.Materials[Index] == Twin;
    }
}
