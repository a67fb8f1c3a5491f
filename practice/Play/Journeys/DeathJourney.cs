namespace ZyrMobile.Practice.Play.Journeys;

public sealed class DeathJourney : Journey
{
    public override string Name => "death";
    public override string Shows => "the boar king wins: falling, the question, rising here and in town";
    public override string Servers => "King";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await Lose(player);
        await player.Picture("falls");
        await player.See("Rebirth box");
        await player.Picture("question");
        // He is not grown up yet, so he may rise where he fell.
        await player.Tap("Rise here");
        await player.Until(static () => !VillageSteps.Me.Dead, "he rises where he fell");
        await player.Miss("Rebirth box");
        await player.Picture("risen");

        // The line is cut while he lies there.
        await Lose(player);
        await player.LoseLine();
        await player.Until(static () => VillageSteps.Me.Dead, "he is still dead");
        await player.See("Rise in a safe place");
        await player.Picture("still dead");
        await player.Tap("Rise in a safe place");
        await player.Until(static () => ZyrLoadingScreen.Current != null || !VillageSteps.Me.Dead, "he is on his way to town");
        await player.SeeVillage();
        await player.Until(static () => !VillageSteps.Me.Dead, "he stands in town");
        await player.Picture("town");
    }

    static async Task Lose(Player player)
    {
        var king = await player.Spot(Names.Objects.BoarKing, "the boar king");
        await player.Picture("king");
        await player.Attack(king);
        await player.Until(static () => ZyrBuffs.Current!.StatesOf(VillageSteps.Me.UniqueId) != 0, "he is poisoned");
        await player.Picture("poisoned");
        await player.Until(static () => VillageSteps.Me.Dead, "he falls", 90);
    }
}
