/*
 * Leaves a selling stall behind and checks after two log-ins that it has earned money. Go asks to
 * go offline before anything is for sale, then fills the stall by messages and asks again. The
 * gold counted at the start is the yardstick at the end, so nothing else may change it in between.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class OfflineStallJourney : Journey
{
    public override string Name => "offline-stall";
    public override string Shows => "leaves his stall open when he goes, ends it to log in again, and finds what it has sold";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        var services = WorldSteps.World!.Services;
        var gold = services.Inventory!.Gold;
        services.Send(StallProtocol.Open("Rowan's corner"));
        await player.See("GDR_STALL_GREETING");
        await player.Pause(0.5);
        await player.Tap("Go Offline");
        await player.See("Open your stall before going offline.");
        await player.Press(Key.Enter);
        // The neighbour looks only at what she can pay.
        services.Send(StallProtocol.Add(0, 14, 5, 90_000, 0, network: false));
        // Twenty at 30 make the 600 gold awaited at the end; the sum fits only if the dear row
        // before stays unsold.
        services.Send(StallProtocol.Add(1, 13, 20, 30, 0, network: false));
        services.Send(StallProtocol.SetSelling(true, network: false));
        await player.See("Open for business");
        await player.Tap("Go Offline");
        await player.See("Yes");
        await player.Picture("asked");
        await player.Tap("Yes");
        await player.See("Your shop keeps selling after you log out.");
        await player.Pause(0.5);
        await player.Press(Key.Enter);
        await player.SeeTitle();

        // This log-in finds the stall still open and only ends it; the characters come after the
        // next one.
        await player.LogInAgain();
        await player.See("Disconnect");
        await player.Picture("still-open");
        await player.Tap("Disconnect");
        await player.LogInAgain();
        await player.SeeCharacters();
        await player.EnterVillage();
        // Asks for the world anew, as services was taken before he logged out.
        await player.Until(() => WorldSteps.World!.Services.Inventory!.Gold == gold + 600, "his draughts are sold");
        await player.Picture("back");
    }
}
