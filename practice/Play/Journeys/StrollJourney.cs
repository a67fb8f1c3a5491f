using ZyrMobile.Formats;
using ZyrMobile.Practice.Land;

namespace ZyrMobile.Practice.Play.Journeys;

/// <summary>With --minutes 60 an hour of the game, after which it must need no more memory than after the first minutes.</summary>
public sealed class StrollJourney : Journey
{
    const double FirstSeconds = 300, LongestWay = 120;

    public override string Name => "stroll";
    public override string Shows => "strolls through all regions, the gates and the cellar, for as many minutes as one says";
    public override string Servers => Trial.Servers;

    public override Task Go(Player player) => Trial.Run(player, async watch =>
    {
        var began = Clock.Real;
        var random = new Random(player.Seed);
        MemoryNeed? first = null;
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
                first = seconds > FirstSeconds ? await MemoryNeed.Measure(player) : null;
            else if (seconds > player.Minutes * 60)
            {
                await before.Compare(player);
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
        await player.Arrive($"gate {gate}");
    }
}
