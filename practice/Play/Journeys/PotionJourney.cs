/*
 * Hands the drinking of potions to the quick slot's own settings, lets the bot hunt until a potion
 * is gone, then lets the screen fall asleep and wakes it. The settings must be agreed to before
 * the bot starts, since its own drinking is switched off and nobody else would drink. Sleep is
 * reached by ticking the sleep feature by hand, so the journey doesn't sit the seconds out.
 */
using ZyrMobile.Stage.Game.Macro;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class PotionJourney : Journey
{
    public override string Name => "potion";
    public override string Shows => "bitten by wolves he drinks by himself; the bot hunts on, the screen falls asleep and is woken";

    public override string Servers => "Bot, Wolves=3";

    static ZyrMacroFeature Bot => WorldSteps.World!.Feature<ZyrMacroFeature>()!;
    /// <summary>
    /// Adds up the stacks of all slots, so a drink shows whichever stack it comes from.
    /// </summary>
    static int Potions => WorldSteps.World!.Services.Inventory!.Slots.Values.Where(static each => each.RefItemId == Names.Objects.Potion).Sum(static each => each.Stack);

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        // The bot could drink, too; here it leaves that to the quick slots.
        WorldSteps.World!.Services.ServerConfig!.UseIzyrAutoPotion = false;
        await player.Press(Key.T);
        var health = (await player.See("GDR_AUTO_POTION_SLOT_HP")).Owner;
        await player.Tap(AreaOf("CHECKBOX").Center);
        var slider = AreaOf("SLIDERCTRL");
        // Sets the slider near its right end: with a left edge at 100 and a width of 200, the tap
        // lands at 286.
        await player.Tap(slider.Center with { X = slider.Left + slider.Size.X * 0.93f });
        await player.Picture("settings");
        await player.Tap("GDR_AUTO_POTION_OK_BTN");

        var held = Potions;
        await player.Until(static () => Bot.Store.Ready, "the bot's settings are there");
        await player.Tap("MacroIcon");
        await player.Until(() => Potions < held, "he is bitten, and drinks", 40);
        await player.Picture("drinks");

        player.Host.Window.Script.MoveMouse(default);
        await player.Frames(2);
        // Stops 8 seconds short, where the warning shows; the 10 that follow lead 2 seconds past
        // the limit.
        Pass(Bot.SleepSeconds - 8);
        await player.See("Sleep mode in ");
        await player.Picture("warned");
        Pass(10);
        await player.See("Slide");
        await player.Pause(5);
        await player.Picture("asleep");
        // While the screen sleeps this key must not open the bag, which is looked for after
        // waking.
        await player.Press(Key.I);
        await player.WakeScreen();
        await player.Miss("Main popup");
        await player.Picture("awake");

        Area AreaOf(string part) => ((UiRect)health.Find("GDR_AUTOPOTION_SLOT_" + part)!.Transform).ScreenArea;
    }

    /// <summary>Nobody touches anything for so long.</summary>
    static void Pass(int seconds)
    {
        for (var i = 0; i < seconds; i++)
            WorldSteps.World!.Feature<ZyrSleepFeature>()!.Tick(1);
    }
}
