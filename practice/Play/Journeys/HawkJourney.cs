using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class HawkJourney : Journey
{
    public override string Name => "hawk";
    public override string Shows => "a hawk hovers over him, strikes his prey, and comes home; he lays a fire, too";
    public override string Servers => "Hawk, Wolves=3";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        ZyrHawk? hawk = null;
        await player.Until(() => (hawk = Scene.Current.First<ZyrHawk>()) != null, "the hawk is there");
        await player.Pause(4); // the village's name covers her at first
        await player.Picture("hovers");

        ZyrEntity? wolf = null;
        await player.Until(() => (wolf = VillageSteps.Near(Names.Objects.Wolf)) != null, "a wolf is in sight");
        // She strikes when the server says so, also while he does nothing: what is counted then is her blow.
        Scene.Current.First<ZyrCameraRig>()?.TurnToward(wolf!.Position);
        await player.Pause(0.7);
        // Her blessing has his own number.
        player.Practice.Servers.Say(HawkProtocol.Attack, VillageSteps.Me.UniqueId, wolf!.UniqueId, (ushort)12);
        await player.Until(static () => ZyrFloatingText.ShownCount > 0, "her blow counts");
        await player.Picture("counts");
        await player.Until(() => hawk!.Mover.State == HawkMover.Idle, "she comes back");

        await player.Choose(wolf);
        await player.Press(Key.D8);
        await player.Until(static () => ZyrSkillObjectFeature.Current!.LiveCount > 0, "a fire burns at his feet");
        await player.Pause(0.6);
        await player.Picture("fire");
        await player.Press(Key.D1);
        await player.Until(() => hawk!.Mover.State == HawkMover.Attacking, "she strikes");
        await player.LookFromTheSide(wolf!);
        await player.Picture("strikes");
        await player.Until(() => hawk!.Mover.State == HawkMover.Idle, "she is home again");
        await player.Picture("home");
    }
}
