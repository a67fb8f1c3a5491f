using System.Numerics;

namespace ZyrMobile.Engine.Drawing;

/// <summary>What one camera sees, in the order in which it is to be drawn.</summary>
static class DrawOrder
{
    static ulong[] keys = new ulong[256];
    static int[] places = new int[256];
    static int count, run;
    static (ulong High, ulong Low) runOf;

    /// <returns>Places in <see cref="RenderList.Items"/>; inverted, those in <see cref="RenderList.Once"/>.</returns>
    public static ReadOnlySpan<int> Of(Vector3 eye)
    {
        (count, run, runOf) = (0, 0, default);
        var items = RenderList.Items;
        var once = RenderList.Once;
        var slots = RenderList.ItemSlots;
        var at = 0;
        for (var i = 0; i < slots.Length; i++)
        {
            if (!RenderList.IsInView(slots[i]))
                continue;
            while (at < once.Length && once[at].CompareTo(items[i]) < 0)
                Take(once[at], ~at++, eye);
            Take(items[i], i, eye);
        }
        while (at < once.Length)
            Take(once[at], ~at++, eye);
        keys.AsSpan(0, count).Sort(places.AsSpan(0, count));
        GatherLights();
        return places.AsSpan(0, count);
    }

    // Items come in the order of the list. Runs of equal ones are drawn from near to far, so that what they hide needs
    // no colour; the high queues from far to near, then as they come: by age.
    static void Take(in DrawItem item, int place, Vector3 eye)
    {
        // Most effects show only some of their parts at a time.
        if (!RenderList.IsInView(item.Slot) || item.Owner is ShapeRenderer shape && shape.IndicesOf(item.Part).IsEmpty)
            return;
        if (count == keys.Length)
        {
            Array.Resize(ref keys, count * 2);
            Array.Resize(ref places, count * 2);
        }
        if (runOf != (item.High, item.Low))
            (run, runOf) = (run + 1, (item.High, item.Low));
        // 31 bits that grow with the distance, and 20 for the place in the list.
        var distance = (ulong)BitConverter.SingleToUInt32Bits(Vector3.DistanceSquared(RenderList.CenterOf(item.Slot), eye));
        var queue = (item.High >> 48 & 0x1FFF) << 51;
        keys[count] = queue | (item.IsFarToNear
            ? 0x7FFFFFFF - distance << 20 | (uint)Math.Min(count, 0xFFFFF)
            : (ulong)Math.Min(run, 0xFFFFF) << 31 | distance);
        places[count++] = place;
    }

    // What only adds light looks the same in any order: where nothing else comes between, equal materials share a draw.
    // A fight has hundreds of sparks, glows and trails in view.
    static void GatherLights()
    {
        var items = RenderList.Items;
        var once = RenderList.Once;
        var start = 0;
        for (var i = 0; i <= count; i++)
        {
            if (i < count)
            {
                ref readonly var item = ref places[i] < 0 ? ref once[~places[i]] : ref items[places[i]];
                if (item.IsFarToNear && item.Material.State.OnlyAdds)
                {
                    keys[i] = (ulong)(uint)item.Material.Id << 32 | (uint)i;
                    continue;
                }
            }
            if (i - start > 2)
                keys.AsSpan(start, i - start).Sort(places.AsSpan(start, i - start));
            start = i + 1;
        }
    }
}
