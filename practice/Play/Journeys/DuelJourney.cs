using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class DuelJourney : Journey
{
    public override string Name => "duel";
    public override string Shows => "another player: spared in peace, struck once both wear a team's cape, and risen again";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        ZyrEntity? she = null;
        await player.Until(() => (she = VillageSteps.Everybody().Find(static one => one is { DisplayName: Names.People.Neighbour, Model: not null })) != null, "the neighbour is there");
        await player.Choose(she!);
        await player.Tap(she!);
        await player.Pause(2);
        if (ZyrCombatFeature.InAttackState(VillageSteps.Me.UniqueId))
            throw new InvalidOperationException("He strikes somebody who is at peace with him");

        await player.Press(Key.Enter);
        await player.Until(() => player.IsTyping, "he begins to speak");
        await player.Type($"{Names.People.Neighbour}, a duel?");
        await player.Press(Key.Enter);
        await player.Until(() => she!.PvpCape != 0 && VillageSteps.Me.PvpCape != 0, "both wear a cape");
        await player.SeeMark(she!);
        await player.SeeMark(VillageSteps.Me);
        await player.Picture("capes");

        await player.Attack(she!);
        await player.LookFromTheSide(she!);
        await player.Picture("blow");
        await player.Until(static () => VillageSteps.MyHealth is var (now, most) && now < most, "she strikes back");
        await player.Picture("answer");
        // On a slow machine she may be up again by now.
        await player.FightUntil(() => she!.Dead || she.PvpCape == 0, "she falls");
        await player.Picture("won");
        await player.Until(() => !she!.Dead && she.PvpCape == 0, "she rises, and there is peace");
    }
}
