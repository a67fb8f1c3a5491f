/*
 * Visits a trader's stall on market day, buys five things and checks that the market's count is
 * full and that the buff for extra experience shows. The stall is entered and left by messages to
 * the server, while the purchases go through the window. World here stands for the services of the
 * current world, not for the world itself.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class MarketDayJourney : Journey
{
    public override string Name => "market-day";
    public override string Shows => "a market in the village: he buys from a trader who came for it, and once enough is sold everybody learns faster";
    public override string Servers => "MarketDay=1, News=0";

    static WorldServices World => WorldSteps.World!.Services;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        ZyrEntity? trader = null;
        // The search runs again at each look and keeps its result in trader. Nobody found, or a
        // trader without title or booth, doesn't match, so trader is set once the wait is over.
        await player.Until(() => (trader = VillageSteps.Everybody().Find(static one => one.DisplayName == Names.People.MarketTrader)) is { StallTitle: not null, Booth: not null }, "a trader has opened his stall");
        await player.Pause(1);
        await player.Picture("square");
        World.Send(StallProtocol.Visit(trader!.UniqueId));
        await player.See("GDR_STALL_GREETING");
        for (var slot = 0; slot < 5; slot++)
        {
            // Gold is read anew for each purchase, and the next one waits until it has dropped.
            // The five rounds, slots 0 to 4, are what the 5/5 below counts.
            var gold = World.Inventory!.Gold;
            await player.Tap($"CIFStallSlot {slot}");
            await player.Tap("Buy");
            await player.Tap("GDR_MBS_BTN_OK");
            await player.Until(() => World.Inventory.Gold < gold, "something is bought");
        }
        await player.Picture("stall");
        World.Send(StallProtocol.Leave());
        await player.Miss("GDR_STALL_GREETING");
        // The bag came with the stall.
        await player.Press(Key.Escape);
        await player.Tap("Alarm 179");
        await player.See("5/5");
        await player.Pause(1);
        await player.Picture("market");
        await player.Tap("Alarm 179");
        await player.Miss("5/5");
        await player.Tap("Buff");
        await player.See("Extra experience from fights");
        await player.Picture("gift");
        await player.Tap("Buff");
        await player.Miss("Extra experience from fights");
        await player.Tap("Alarm 165");
        await player.See("Open to");
        await player.Picture("shrines");
        await player.Press(Key.Escape);
        await player.Miss("Open to");
    }
}
