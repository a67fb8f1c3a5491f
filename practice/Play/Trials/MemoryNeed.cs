using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Practice.Play;

/// <summary>What the program needs once nothing is left to clear away, in megabytes: the game's objects, and all of it.</summary>
readonly record struct MemoryNeed(float Objects, float All)
{
    /// <summary>Of the game's objects, and of the whole program: there the system keeps pieces of what was freed.</summary>
    const float MostGrowth = 1.05f, MostGrowthInAll = 1.2f;

    const float Megabyte = 1 << 20;

    // Idle workers end after 20 s, and with them the buffers that each has for reading files.
    static readonly TimeSpan WorkersEnd = TimeSpan.FromSeconds(25);

    public static async Task<MemoryNeed> Measure(Player player)
    {
        await player.Pause(15);
        Thread.Sleep(WorkersEnd);
        ZyrTextureCache.Pixels.Clear(); // only kept to be used again
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        var now = new MemoryNeed(GC.GetTotalMemory(forceFullCollection: false) / Megabyte, System.Environment.WorkingSet / Megabyte);
        player.Say($"{now.Objects:0.0} MB of objects, {now.All:0} MB in all");
        return now;
    }

    /// <summary>Measures again, and fails when it has become more.</summary>
    public async Task Compare(Player player)
    {
        var now = await Measure(player);
        var (objects, all) = (now.Objects / Objects, now.All / All);
        player.Say($"objects need {objects:0.000} of what they did in the beginning, the program {all:0.000}");
        if (objects > MostGrowth || all > MostGrowthInAll)
            throw new InvalidOperationException("It needs more and more memory");
    }
}
