/*
 * Leaves the world through the system menu, first to the title and then out of the game. The first
 * attempt is broken off by walking, the second succeeds although he walks by auto path, and the
 * third although his joystick is locked. A setting saved at the start is checked after the new
 * login. The order matters: quitting comes last, since nothing can follow it.
 */
using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Stage.Game.SystemMenu;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class LeaveJourney : Journey
{
    public override string Name => "leave";
    public override string Shows => "from the world to the title, in again, and out of the game";

    // Until he has changed his mind, however slow the machine.
    public override string Servers => "LeaveSeconds=60";

    static ZyrGameSettingsFeature Settings => WorldSteps.World!.Feature<ZyrGameSettingsFeature>()!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        Settings.SetPage(GameSettingsValues.BlockFriendRequests, on: true);
        Settings.Save();
        await player.Press(Key.Escape);
        await player.See("System window");
        await player.Picture("menu");
        await player.Tap("GDR_SYSTEM_BTN_RESTART");
        await player.Until(static () => ZyrSystemFeature.IsLeaving, "the seconds are counted");
        await player.Picture("counted");
        // The key is held until the countdown has stopped, and then let go so that he doesn't walk
        // on through the later steps.
        player.Host.Window.Script.Key(Key.Left, down: true);
        await player.Until(static () => !ZyrSystemFeature.IsLeaving, "whoever walks stays");
        player.Host.Window.Script.Key(Key.Left, down: false);
        await player.Picture("stays");
        // Sixty seconds left time to break off the countdown; from here on it is meant to run out.
        player.Practice.Servers.Switches.LeaveSeconds = 3;

        // A walk that finds its way by itself doesn't keep him.
        var services = WorldSteps.World!.Services;
        services.AutoPathTo(Names.Regions.FarHill, 900, 900);
        await player.Until(() => services.AutoPathRoute.Count > 1, "he sets out");
        services.OpenRegistered(ZyrSystemFeature.MenuId);
        await player.Tap("GDR_SYSTEM_BTN_RESTART");
        await player.SeeTitle();
        await player.LogInAgain();
        await player.SeeCharacters();
        await player.EnterWorld();
        await player.SeeVillage();
        await player.Until(static () => Settings.BlockFriendRequests, "what he chose is kept");

        // Nor does a run that goes on by itself.
        var stick = Scene.Current.Find("JoystickZone")!.Get<ZyrJoystick>()!;
        // While he still arrives, he stops again.
        for (var tries = 0; tries < 10 && !stick.Locked; tries++)
        {
            var ring = stick.Base.ScreenArea;
            // Turns a distance in the stick's own units into one on the screen. If the base were
            // 200 units and drawn 100 high, a distance of 150 would become 75.
            await player.Drag(ring.Center, ring.Center + new Vector2(0, AutoRunLock.SpotDistance / OriginHud.StickBase * ring.Height));
            await player.Pause(0.5);
        }
        // The loop also ends after ten tries in vain, and this wait is what then fails.
        await player.Until(() => stick.Locked, "he runs on");
        WorldSteps.World!.Services.OpenRegistered(ZyrSystemFeature.MenuId);
        await player.Tap("GDR_SYSTEM_BTN_QUIT");
        await player.Until(() => !stick.Locked, "and stops to leave");
        player.HasQuit = true;
        // This condition can't come true, so the wait lasts until the game ends or the limit of 30
        // is reached.
        await player.Until(static () => false, "the end of the game", 30);
    }
}
