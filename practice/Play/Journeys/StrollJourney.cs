using ZyrMobile.Formats;

namespace ZyrMobile.Practice.Play.Journeys;

/// <summary>With --minutes 60 an hour of the game, after which it must need no more memory than after the first minutes.</summary>
public sealed class StrollJourney : Journey
{
    const double FirstSeconds = 300, LongestWay = 90;
    const float MostGrowth = 1.05f;
    const int Megabyte = 1 << 20;

    public override string Name => "stroll";
    public override string Shows => "strolls through all regions, the gates and the cellar, for as many minutes as one says";
    public override string Servers => Trial.Servers;

    public override Task Go(Player player) => Trial.Run(player, async watch =>
    {
        var began = Clock.Real;
        long first = 0;
        while (true)
        {
            foreach (var place in RoundTheVale())
            {
                await Walk(player, place);
                await watch.Look($"a walk to {place:0}");
                if (first == 0 && Clock.Real - began > player.Minutes * 60)
                    return; // too short to say anything about memory
            }
            await Pass(player, Names.Gates.FarHill, new(4600, 0, 1200));
            await Pass(player, Names.Gates.Cellar, new(40, 0, 0));
            await Pass(player, Names.Gates.Village, new(960, 0, 1000));
            await watch.Look("the way through the gates");

            var (now, seconds) = (await Memory(player), Clock.Real - began);
            if (first == 0 && seconds > FirstSeconds)
                first = now;
            if (seconds < player.Minutes * 60)
                continue;
            player.Say($"memory at the end: {now / (double)first:0.000} of what it was in the beginning");
            if (now > first * MostGrowth)
                throw new InvalidOperationException($"It needs {now / Megabyte} MB, and {first / Megabyte} MB in the beginning");
            return;
        }
    });

    /// <summary>The middle of each region, in a ring, and home again.</summary>
    static IEnumerable<Vector3> RoundTheVale()
    {
        const float side = MapConstants.RegionSize;

        foreach (var (x, z) in new[] { (1, 0), (1, 1), (0, 1), (-1, 1), (-1, 0), (-1, -1), (0, -1), (1, -1), (0, 0) })
            yield return new((x + 0.5f) * side, 0, (z + 0.5f) * side);
    }

    // Water and steep ground may end the way earlier.
    static async Task Walk(Player player, Vector3 goal)
    {
        WorldSteps.World!.Services.WalkTo(goal);
        await player.Pause(1);
        for (var end = Clock.Real + LongestWay; VillageSteps.Me.IsMoving && Clock.Real < end;)
            await player.Frames(1);
    }

    static async Task Pass(Player player, uint gate, Vector3 walk)
    {
        player.Practice.Servers.Summon(Names.Account.Man, gate);
        await player.SeeWorld($"gate {gate}");
        await Walk(player, walk);
    }

    /// <summary>What the program needs once nothing is left to clear away.</summary>
    static async Task<long> Memory(Player player)
    {
        await player.Pause(15);
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        var (heap, all) = (GC.GetTotalMemory(forceFullCollection: false), Environment.WorkingSet);
        player.Say($"{heap / Megabyte} MB of objects, {all / Megabyte} MB in all");
        return heap;
    }
}
