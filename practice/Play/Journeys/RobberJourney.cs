/*
 * Rides from the village to the far hill, attacks a mounted robber there and waits until his horse
 * is dead as well. The order of the steps matters, since the horse has to be read off its rider
 * before the fight.
 */
namespace ZyrMobile.Practice.Play.Journeys;

public sealed class RobberJourney : Journey
{
    public override string Name => "robber";
    public override string Shows => "goes to the far hill on horseback and meets a robber who rides, too: he and his horse fall together";
    public override string Servers => "Pets";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.CallHorse();
        await player.TakeRoad(Names.Objects.Gate, "Far Hill");
        await player.Until(static () => VillageSteps.Me.RidingOn == null && VillageSteps.Nearest(Names.Objects.Horse) != null, "his horse stands beside him");

        await player.Until(static () => VillageSteps.Nearest(Names.Objects.Robber, 400) != null, "the robber is near");
        var robber = VillageSteps.Nearest(Names.Objects.Robber, 400)!;
        // RidingOn is null for whoever doesn't ride, so the horse is kept before the first blow;
        // the last wait asks this same object whether it is dead.
        var horse = robber.RidingOn!;
        await player.Attack(robber);
        await player.LookFromTheSide(robber);
        await player.Picture("fight");
        await player.Beat(robber);
        await player.Until(() => horse.Dead, "his horse falls with him");
        await player.Pause(1);
        await player.Picture("fallen");
    }
}
