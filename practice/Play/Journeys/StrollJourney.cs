using ZyrMobile.Formats;
using ZyrMobile.Practice.Land;
using ZyrMobile.Stage.Rendering;

namespace ZyrMobile.Practice.Play.Journeys;

/// <summary>With --minutes 60 an hour of the game, after which it must need no more memory than after the first minutes.</summary>
public sealed class StrollJourney : Journey
{
    const double FirstSeconds = 300, LongestWay = 120;

    /// <summary>Of the game's objects, and of the whole program: there the system keeps pieces of what was freed.</summary>
    const float MostGrowth = 1.05f, MostGrowthInAll = 1.2f;

    const float Megabyte = 1 << 20;

    // Idle workers end after 20 s, and with them the buffers that each has for reading files.
    static readonly TimeSpan WorkersEnd = TimeSpan.FromSeconds(25);

    public override string Name => "stroll";
    public override string Shows => "strolls through all regions, the gates and the cellar, for as many minutes as one says";
    public override string Servers => Trial.Servers;

    public override Task Go(Player player) => Trial.Run(player, async watch =>
    {
        var began = Clock.Real;
        var random = new Random(player.Seed);
        (float Objects, float All)? first = null;
        while (true)
        {
            foreach (var region in RoundTheVale())
            {
                await Walk(player, region, random);
                await watch.Look($"a walk to region {region}");
                if (first == null && Clock.Real - began > player.Minutes * 60)
                    return; // too short to say anything about memory
            }
            await Pass(player, Names.Gates.FarHill);
            await Walk(player, Names.Regions.FarHill, random);
            await Pass(player, Names.Gates.Cellar);
            await WalkDownstairs(player, random);
            await Pass(player, Names.Gates.Village);
            await watch.Look("the way through the gates");

            // Always at the same place: what stands around it counts, too.
            var seconds = Clock.Real - began;
            if (first is not { } before)
                first = seconds > FirstSeconds ? await Memory(player) : null;
            else if (seconds > player.Minutes * 60)
            {
                var now = await Memory(player);
                var (objects, all) = (now.Objects / before.Objects, now.All / before.All);
                player.Say($"objects need {objects:0.000} of what they did in the beginning, the program {all:0.000}");
                if (objects > MostGrowth || all > MostGrowthInAll)
                    throw new InvalidOperationException("It needs more and more memory");
                return;
            }
        }
    });

    /// <summary>All regions in a ring, and home again.</summary>
    static IEnumerable<int> RoundTheVale()
    {
        foreach (var (x, y) in new[] { (1, 0), (1, 1), (0, 1), (-1, 1), (-1, 0), (-1, -1), (0, -1), (1, -1), (0, 0) })
            yield return MapConstants.RegionId(MapConstants.RegionX(Names.Regions.Village) + x, MapConstants.RegionY(Names.Regions.Village) + y);
    }

    /// <summary>Anywhere in a region; water and rocks he leaves.</summary>
    static async Task Walk(Player player, int region, Random random)
    {
        const int margin = 300, side = (int)MapConstants.RegionSize - margin;

        WorldSteps.World!.Services.AutoPathTo(region, random.Next(margin, side), random.Next(margin, side));
        await Arrive(player);
    }

    static async Task WalkDownstairs(Player player, Random random)
    {
        const int stairs = 100, below = 300;

        foreach (var place in new Vector3[] { new(0, Floors.StairsDrop, stairs), new(0, 0, below), new(random.Next(-100, 100), 0, below + random.Next(50, 150)) })
        {
            WorldSteps.World!.Services.WalkTo(place);
            await Arrive(player);
        }
    }

    static async Task Arrive(Player player)
    {
        await player.Pause(1);
        for (var end = Clock.Real + LongestWay; (WorldSteps.World!.Services.AutoPathBusy || VillageSteps.Me.IsMoving) && Clock.Real < end;)
            await player.Frames(1);
    }

    static async Task Pass(Player player, uint gate)
    {
        player.Practice.Servers.Summon(Names.Account.Man, gate);
        await player.Until(static () => ZyrLoadingScreen.Current != null, "the way there begins");
        await player.SeeWorld($"gate {gate}");
    }

    /// <summary>What the program needs once nothing is left to clear away, in megabytes.</summary>
    static async Task<(float Objects, float All)> Memory(Player player)
    {
        await player.Pause(15);
        Thread.Sleep(WorkersEnd);
        ZyrTextureCache.Pixels.Clear(); // only kept to be used again
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        var (objects, all) = (GC.GetTotalMemory(forceFullCollection: false) / Megabyte, System.Environment.WorkingSet / Megabyte);
        player.Say($"{objects:0.0} MB of objects, {all:0} MB in all");
        return (objects, all);
    }
}
