using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Practice.Land;
using ZyrMobile.Stage.Game;
using static ZyrMobile.Practice.Play.WorldSteps;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class FootprintsJourney : Journey
{
    public override string Name => "footprints";
    public override string Shows => "to the pond, whose sand keeps the prints of his feet for a while";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        var prints = Scene.Current.First<ZyrFootprints>()!;
        World!.Services.WalkTo(Shore(2.2f));
        await player.Until(() => prints.Count > 0, "he comes to the sand", 60);
        World!.Services.WalkTo(Shore(3));
        await player.Until(() => prints.Count > 8, "he leaves prints on it");
        await player.Pause(1);
        await player.Picture("prints");
        player.Say($"{prints.Count} prints, he stands at {Me:0}");
    }

    /// <summary>The sand between the pond and the grass, in a direction from the pond's middle.</summary>
    static Vector3 Shore(float angle)
    {
        var land = new Vale();
        var pond = land.Pools[1];
        var way = new Vector3(MathF.Sin(angle), 0, -MathF.Cos(angle));
        var (near, far) = (0f, pond.Reach);
        while (far - near > 1)
        {
            var at = new Vector3(pond.Centre.X, 0, pond.Centre.Y) + way * ((near + far) / 2);
            (near, far) = land.Height(at.X, at.Z) < pond.Level + 1 ? ((near + far) / 2, far) : (near, (near + far) / 2);
        }
        return new Vector3(pond.Centre.X, 0, pond.Centre.Y) + way * far;
    }
}
