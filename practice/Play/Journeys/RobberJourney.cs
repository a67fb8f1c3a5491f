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
        await player.TalkTo(Names.Objects.Gate);
        await player.Tap("Where does the road lead?");
        await player.Tap("Far Hill");
        await player.Until(static () => ZyrLoadingScreen.Current != null, "the way there begins");
        await player.SeeWorld("the far hill shows");
        await player.Until(static () => VillageSteps.Me.RidingOn == null && VillageSteps.Nearest(Names.Objects.Horse) != null, "his horse stands beside him");

        await player.Until(static () => VillageSteps.Nearest(Names.Objects.Robber, 400) != null, "the robber is near");
        var robber = VillageSteps.Nearest(Names.Objects.Robber, 400)!;
        var horse = robber.RidingOn!;
        WorldSteps.World!.Services.WalkTo(robber.Position);
        await player.Until(() => Vector3.Distance(VillageSteps.Me.Position, robber.Position) < 70, "he goes up to him");
        // His own horse follows him and steps into the way.
        for (var tries = 0; tries < 10 && robber.Hp == robber.MaxHp; tries++)
        {
            await player.Choose(robber);
            await player.Tap(robber);
            await player.Pause(2);
        }
        await player.Until(() => robber.Hp < robber.MaxHp, "they fight");
        await player.LookFromTheSide(robber);
        await player.Picture("fight");
        await player.Until(() => robber.Dead && horse.Dead, "the robber falls with his horse", 60);
        await player.Pause(1);
        await player.Picture("fallen");
    }
}
