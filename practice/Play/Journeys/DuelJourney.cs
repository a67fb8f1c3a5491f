using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class DuelJourney : Journey
{
    public override string Name => "duel";
    public override string Shows => "another player: spared in peace, struck once both wear a team's cape, and risen again; on a hill, too, where she is of his party";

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
        // Who stands beside him hears also what he calls to everybody.
        await player.Press(Key.Tab);
        await player.Type("duel");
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
        // She is still the one he has chosen, and strikes.
        var mana = Mana();
        await player.Press(Key.D5);
        await player.Until(() => Mana() < mana, "he heals himself");
        // On a slow machine she may be up again by now.
        await player.FightUntil(() => she!.Dead || she.PvpCape == 0, "she falls");
        await player.See("You have won the duel");
        await player.Picture("won");
        await player.Until(() => !she!.Dead && she.PvpCape == 0, "she rises, and there is peace");

        // Somebody of his party fights him wherever they are, and goes on with him afterwards.
        await player.JoinNeighbour();
        player.Practice.Servers.Summon(Names.Account.Man, Names.Gates.FarHill);
        await player.Arrive("he is on the hill");
        await player.Until(() => (she = VillageSteps.Everybody().Find(static one => one is { DisplayName: Names.People.Neighbour, Model: not null })) != null, "she is there, too");
        WorldSteps.World!.Services.Send(ChatProtocol.Say(ChatType.Private, 0, "duel", Names.People.Neighbour));
        await player.Until(() => she!.PvpCape != 0 && VillageSteps.Me.PvpCape != 0, "both wear a cape again");
        await player.Pause(2);
        await player.Picture("hill");
        player.Practice.Servers.Refresh();
        await player.Attack(she!);
        await player.Beat(she!);
        await player.See("Accept party invitation?");
        await player.Picture("again");
        await player.Tap("Accept");
        await player.Until(static () => WorldSteps.World!.Services.IsPartyMember(Names.People.Neighbour), "they go on together");

        static uint Mana()
        {
            WorldSteps.World!.Services.MyVitals(out _, out _, out var now, out _);
            return now;
        }
    }
}
