using Silk.NET.OpenGL;

namespace ZyrMobile.Engine.Platform;

/// <summary>
/// Marks among the device's work, which tell that all before them is done.
/// <para>
/// A driver that draws with the processor makes one itself for each target that is drawn into, and frees it once all its threads have
/// passed. On a busy machine the last of them may still have to let go of the mark's lock, and then writes into memory that
/// belongs to something else: the program dies or hangs. While somebody holds the mark, it isn't freed.
/// </para>
/// </summary>
static class GpuFences
{
    /// <summary>More than such a driver has under way at once: when a place comes round again, its threads are long past.</summary>
    const int Held = 256;

    /// <summary>Indices between two marks: about half of what fills such a driver's memory.</summary>
    const int MostDrawn = 60_000;

    static readonly nint[] held = new nint[Held];
    static int next, drawn;

    /// <summary>Marks what was drawn so far. Whoever asks for it deletes it.</summary>
    public static nint Set()
    {
        Hold();
        return Make();
    }

    /// <summary>To be called when what is drawn into is complete.</summary>
    public static void Hold()
    {
        drawn = 0;
        if (!Gpu.IsSoftware)
            return;
        next = (next + 1) % Held;
        ref var place = ref held[next];
        if (place != 0)
            Gpu.Api.DeleteSync(place);
        place = Make();
    }

    /// <summary>
    /// To be called after each drawing. Such a driver works off what it was given whenever that fills its memory, and makes a
    /// mark then too: it must not come to that.
    /// </summary>
    public static void Drew(int indices)
    {
        drawn += indices;
        if (drawn > MostDrawn)
            Hold();
    }

    /// <summary>The context closes, and all marks with it.</summary>
    public static void Forget() => Array.Clear(held);

    static nint Make() => Gpu.Api.FenceSync(SyncCondition.SyncGpuCommandsComplete, SyncBehaviorFlags.None);
}
