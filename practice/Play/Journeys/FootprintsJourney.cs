/*
 * Walks to a few sandy places by the pond and waits at each for new footprints. The places are not
 * written down but worked out from the same land that the practice world is described by: its
 * pools, tiles and heights. Shore lists them, and the journey visits a few that lie close
 * together.
 */
using ZyrMobile.Formats;
using ZyrMobile.Practice.Land;
using static ZyrMobile.Practice.Play.WorldSteps;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class FootprintsJourney : Journey
{
    const int Pond = 1, Stops = 3;

    public override string Name => "footprints";
    public override string Shows => "to the pond, whose sand keeps the prints of his feet for a while";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        var prints = Scene.Current.First<ZyrFootprints>()!;
        var sand = Shore();
        // The first stop is the sand nearest to the village, at distance zero from itself; the
        // others are its closest neighbours, which keeps the walks short.
        foreach (var place in sand.OrderBy(place => Vector3.Distance(place, sand[0])).Take(Stops))
        {
            var before = prints.Count;
            World!.Services.AutoPathTo(Names.Regions.Village, place.X, place.Z);
            await player.Until(() => prints.Count >= before + 2 && !VillageSteps.Me.IsMoving, $"prints in the sand at {place:0}", 60);
        }
        await player.Picture("prints");
    }

    /// <summary>Where sand lies around the pond, the nearest to the village first.</summary>
    static List<Vector3> Shore()
    {
        const int cell = (int)MapConstants.CellSize;

        var land = new Vale();
        var (middle, reach, level, _) = land.Pools[Pond];
        var found = new List<Vector3>();
        // Dividing and multiplying whole numbers brings the start onto the grid: were a cell 20
        // wide, 50 would become 40. A cell counts only if its lowest corner is above the water,
        // and its middle is what gets listed.
        for (var x = (int)(middle.X - reach) / cell * cell; x < middle.X + reach; x += cell)
            for (var z = (int)(middle.Y - reach) / cell * cell; z < middle.Y + reach; z += cell)
                if (land.Tile(x, z, land.Height(x, z), 0) == Names.Tiles.Sand
                    && Math.Min(Math.Min(land.Height(x, z), land.Height(x + cell, z)), Math.Min(land.Height(x, z + cell), land.Height(x + cell, z + cell))) > level)
                    found.Add(new(x + cell / 2, 0, z + cell / 2));
        return [.. found.OrderBy(static place => Vector2.Distance(new(place.X, place.Z), Vale.Square))];
    }
}
