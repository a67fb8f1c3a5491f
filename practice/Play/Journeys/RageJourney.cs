namespace ZyrMobile.Practice.Play.Journeys;

public sealed class RageJourney : Journey
{
    public override string Name => "rage";
    public override string Shows => "full of anger: he rages, grows and glows, strikes harder, and is himself again";
    public override string Servers => "Rage, RageSeconds=10, Wolves=2";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        var me = VillageSteps.Me;
        await player.Picture("angry");
        await player.Tap("Berserk face button");
        await player.Until(() => ZyrBerserkFeature.InBerserk(me), "he rages");
        await player.Pause(0.3);
        await player.Picture("begins");
        await player.Pause(1);
        await player.Picture("rages");

        var wolf = await player.Spot(Names.Objects.Wolf, "a wolf");
        await player.Attack(wolf);
        await player.LookFromTheSide(wolf);
        await player.Picture("strikes");

        await player.Until(() => !ZyrBerserkFeature.InBerserk(me), "the rage is over");
        await player.Pause(1.5);
        await player.Picture("over");
    }
}
