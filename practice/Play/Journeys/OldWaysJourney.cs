/*
 * Trades with the neighbour on a server started with older settings and windows. Go waits until
 * the settings have arrived, then finds her, selects her, exchanges and compares his gold with
 * what he had before. The order matters: she must be there to be selected, and selected before
 * Exchange is tapped.
 */
namespace ZyrMobile.Practice.Play.Journeys;

public sealed class OldWaysJourney : Journey
{
    public override string Name => "old-ways";
    public override string Shows => "a server that tells its settings in the short way, where goods are exchanged in the older window";
    public override string Servers => "OldWays, OldWindows";

    static WorldServices World => WorldSteps.World!.Services;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        // The three values must match at once; while the settings are null the pattern fails and
        // the wait goes on.
        await player.Until(static () => World.ServerConfig is { AnyMacro: true, StallNetworkFeePercent: 2, ServerName: Names.Account.Server }, "the game knows what the server has");
        await player.See("AutoSetting");

        var gold = World.Inventory!.Gold;
        ZyrEntity? neighbour = null;
        // The condition also keeps whom it finds, so neighbour is set once the wait ends.
        await player.Until(() => (neighbour = VillageSteps.Everybody().Find(static one => one.DisplayName == Names.People.Neighbour)) != null, "the neighbour is there");
        World.Select(neighbour!.UniqueId);
        await player.Tap("Exchange");
        await player.See("GDR_EXCHANGE_BUTTON_EXCHANGE");
        await player.Pause(3);
        await player.Picture("offers");
        await player.Tap("GDR_EXCHANGE_BUTTON_EXCHANGE");
        await player.Pause(3);
        await player.Tap("GDR_EXCHANGE_BUTTON_EXCHANGE");
        await player.Until(() => World.Inventory!.Gold == gold + 300, "her gold is his");
        await player.Miss("GDR_EXCHANGE_BUTTON_EXCHANGE");
    }
}
