namespace ZyrMobile.Practice.Play.Journeys;

public sealed class NewsJourney : Journey
{
    public override string Name => "news";
    public override string Shows => "what the server announces: a fair, a beast in the hills, a smith's lucky hand";
    public override string Servers => "News=3";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.See("The autumn fair begins on the village square.");
        await player.Pause(0.3);
        await player.Picture("fair");
        await player.See("[Old Bristleback] has been seen in the hills.");
        await player.See("The smith had a lucky hand: a sword of Hollowbrook shines like new.");
        await player.Pause(0.3);
        await player.Picture("all");
    }
}
