namespace ZyrMobile.Practice.Play.Journeys;

public sealed class MarketDayJourney : Journey
{
    public override string Name => "market-day";
    public override string Shows => "a market in the village: all sell together, and whoever is there learns faster";
    public override string Servers => "MarketDay=1, News=0";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Tap("Alarm 179");
        await player.See("5/5");
        await player.Pause(1);
        await player.Picture("market");
        await player.Press(Key.Escape);
        await player.Miss("5/5");
        await player.Tap("Alarm 165");
        await player.See("Open to");
        await player.Picture("shrines");
    }
}
