using static ZyrMobile.Practice.Play.WorldSteps;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class FarWalkJourney : Journey
{
    const float HalfWay = 2000;

    public override string Name => "far-walk";
    public override string Shows => "to the far hill by himself: on foot when the gate takes nobody, stopped by a wolf, to an isle where only a circle of stones leads, from there through the gate, and into a fold without a way in";
    public override string Servers => "GatesClosed";

    static WorldServices Services => World!.Services;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        SetOut();
        await player.Until(static () => Services.AutoPathBusy, "he sets out");
        await player.Until(static () => Services.AutoPathRoute.Count > 1 && Ahead() > HalfWay, "the gate takes nobody: he goes on foot");
        await player.Pause(1);
        await player.Picture("on-foot");

        player.Practice.Servers.Ambush();
        await player.Until(static () => !Services.AutoPathBusy, "a wolf stops him");
        await player.Picture("wolf");
        var wolf = VillageSteps.Everybody().Where(static one => one is { RefObjId: Names.Objects.Wolf, Dead: false }).MinBy(static one => Vector3.Distance(one.Position, Me))!;
        await player.Attack(wolf);
        await player.Beat(wolf);

        // The server may take a while to say that the fight is over. From so near to the gate its way is the shorter one.
        player.Practice.Servers.Switches.GatesClosed = false;
        Services.AutoPathTo(Names.Regions.Village, 960, 1100);
        await player.Until(static () => !Services.AutoPathBusy, "he goes back to the gate");

        Services.AutoPathTo(Names.Regions.Isle, 900, 900);
        await player.Until(static () => Vector3.Distance(Me, Services.ScenePosition(Names.Regions.Village, Practice.Land.Vale.ValeStones.X, 0, Practice.Land.Vale.ValeStones.Y)) < 70, "he comes to the stones", 40);
        await player.Picture("stones");
        await player.Arrive("the isle shows");
        await player.Until(static () => !Services.AutoPathBusy, "he is where he wanted to go");
        await player.Picture("isle");

        SetOut();
        // The village shows so briefly between two gates that nobody may see it.
        await player.Until(static () => IsNear(Names.Regions.FarHill, Names.Gates.HillX % 1920 - 60, Names.Gates.HillZ - 40), "he comes to the hill's foot", 60);
        await player.Picture("arrived");

        Services.AutoPathTo(Names.Regions.Village, Practice.Land.Vale.Fold.X + 20, Practice.Land.Vale.Fold.Y + 10);
        await player.Until(static () => IsNear(Names.Regions.Village, Practice.Land.Vale.Fold.X + 20, Practice.Land.Vale.Fold.Y + 10), "he is in the fold", 60);
        await player.Picture("fold");
    }

    static void SetOut() => Services.AutoPathTo(Names.Regions.FarHill, Names.Gates.HillX % 1920 - 60, Names.Gates.HillZ - 40);

    static bool IsNear(int region, float x, float z)
    {
        if (Services.AutoPathBusy || ZyrLoadingScreen.Current != null)
            return false;
        var way = Services.ScenePosition(region, x, 0, z) - Me;
        return new Vector2(way.X, way.Z).Length() < 30;
    }

    /// <summary>How far east the way leads that he is walking.</summary>
    static float Ahead()
    {
        var (region, x, _) = Services.AutoPathRoute[^1];
        return Services.ScenePosition(region, x, 0, 0).X - Me.X;
    }
}
