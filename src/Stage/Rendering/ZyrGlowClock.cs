/*
 * Drives the moving glow on a model's renderers. Add files a group of renderers as a Part and
 * shows it at once; LateUpdate then turns frame time into whole milliseconds and steps each Part's
 * clock, whose offset and factor go into the renderers' own properties. A Part whose renderers are
 * all gone is dropped.
 */
using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;

namespace ZyrMobile.Stage.Rendering;

/// <summary>Moves the glow of what a model wears. Unseen, frozen or faded, it stands still.</summary>
[UpdateOrder(late: FrameOrder.Glow)]
public sealed class ZyrGlowClock : Component
{
    static readonly PropertyName OffsetName = "_OptionOffset", FactorName = "_OptionFactor";

    readonly List<Part> parts = [];
    /// <summary>
    /// The fraction of a millisecond carried to the next frame, below 1.
    /// </summary>
    double left;

    /// <summary>Lets renderers of a model glow.</summary>
    public static void Add(SceneObject? model, IEnumerable<Renderer> renderers, ItemGlowRow? row)
    {
        if (!model.Lives() || row == null)
            return;
        var part = new Part(row, [.. renderers]);
        (model.Get<ZyrGlowClock>() ?? model.Add<ZyrGlowClock>()).parts.Add(part);
        part.Show();
    }

    protected override void LateUpdate()
    {
        using var probe = ZyrFrameProbe.Section(ZyrFrameProbe.Part.GlowClock);
        // With frames of 16.7 ms the first gives 16 and keeps 0.7, the second makes 17.4 and gives
        // 17. A frame longer than LongestFrame counts only as that.
        left += Math.Min(Clock.Delta, Clock.LongestFrame) * 1000;
        var whole = (int)left;
        left -= whole;
        var animator = Owner.Get<ZyrAnimator>();
        var ms = animator is { Frozen: true } ? 0 : GlowClock.ObjectMs(whole, animator?.Speed ?? 1);
        if (ms == 0)
            return;
        // Backwards, since RemoveAt shifts the later parts.
        for (var i = parts.Count - 1; i >= 0; i--)
            if (!parts[i].Step(ms))
                parts.RemoveAt(i);
    }

    protected override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        // The copy gets its own renderer lists and new clocks; the source's progress isn't carried
        // over.
        foreach (var part in ((ZyrGlowClock)source).parts)
            parts.Add(new(part.Row, part.Renderers.ConvertAll(map.Of)));
    }

    sealed class Part(ItemGlowRow row, List<Renderer> renderers)
    {
        GlowClock clock = new();

        public ItemGlowRow Row => row;
        public List<Renderer> Renderers => renderers;

        /// <returns>False when nothing is left that glows.</returns>
        public bool Step(int ms)
        {
            renderers.RemoveAll(static renderer => renderer.Gone);
            // One visible renderer moves the whole part, one faded renderer stops it.
            if (renderers.Exists(static renderer => renderer.IsVisible) && !renderers.Exists(ZyrModelAlpha.IsFaded))
            {
                clock.Step(ms, row);
                Show();
            }
            return renderers.Count > 0;
        }

        public void Show()
        {
            foreach (var renderer in renderers)
            {
                renderer.Properties!.Set(OffsetName, new Vector4(clock.U, clock.V, 0, 0));
                renderer.Properties.Set(FactorName, new Vector4(clock.R, clock.G, clock.B, 1));
            }
        }
    }
}
