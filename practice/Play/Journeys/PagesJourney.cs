/*
 * Goes through the bag, the character, the skills and the actions, and then uses some of the
 * actions. Go sits and stands by the same button, puts the wave on a quick slot, and changes the
 * cape through the Free PvP window. What he does is checked by his state in the world, not by the
 * windows. TapTeam needs the Free PvP window open, and Go closes it only after the cape is off
 * again.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class PagesJourney : Journey
{
    /// <summary>
    /// The number FreePvp has for the blue cape; its button is found at 8 + 3 = 11.
    /// </summary>
    const byte Blue = 3;

    public override string Name => "pages";
    public override string Shows => "the pages about the character, his skills and his actions; he waves by a bar and puts on a cape";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Press(Key.I);
        await player.AskAbout("Slot 13");
        await player.Picture("about a potion");
        await player.Press(Key.I);
        await player.Press(Key.C);
        await player.See("GDR_PI_TEXT_LEVEL");
        await player.Picture("character");

        await player.Press(Key.S);
        await player.See("GDR_SKILL_TEXT_SP_NUM");
        await player.Pause(0.5);
        await player.Tap("GDR_STMS_SLOT_SKILL");
        await player.Picture("skills");

        await player.Tap("Menu");
        await player.Tap("#105");
        await player.See("Action 1000");
        await player.Tap("Action 1000");
        // The same button sits him down and stands him up, so each tap waits for the last to take
        // effect.
        await player.Until(static () => VillageSteps.Me.Sitting, "he sits down");
        await player.See("Control tooltip");
        await player.Pause(1);
        await player.Picture("sitting");
        await player.Tap("Action 1000");
        await player.Until(static () => !VillageSteps.Me.Sitting, "he stands up");
        await player.Tap("Action 1000");
        await player.Until(static () => VillageSteps.Me.Sitting, "he sits down again");
        // The key is held until he has stood up and then let go; left down, it would keep him
        // walking through the later steps.
        player.Host.Window.Script.Key(Key.Up, true);
        await player.Until(static () => !VillageSteps.Me.Sitting, "he stands up to walk");
        player.Host.Window.Script.Key(Key.Up, false);

        // The wave is tapped from this slot further down, when the actions are closed.
        await player.Drag("Action 4000", "Skill8");
        await player.Pause(0.5);

        // Who wears the cape of a team may be fought by the others.
        await player.Tap("Action 1017");
        await TapTeam(8 + Blue);
        await player.Pause(1);
        await player.Picture("changing");
        await player.Until(static () => WorldSteps.World!.Services.Me!.FreePvp == Blue, "he wears the blue cape");
        await player.Press(Key.A);
        await player.Miss("Action 1000");
        await player.Pause(1);
        await player.Picture("cape");

        await player.Tap("Skill8");
        // He may be in several states at once, so only the bit for emotions is looked at.
        await player.Until(static () => (VillageSteps.Me.MotionStates & MotionBits.Emotion) != 0, "he waves");
        await player.Pause(0.8);
        await player.Picture("waving");
        // Control 7 takes the cape off, and FreePvp goes back to 0.
        await TapTeam(7);
        await player.Until(static () => WorldSteps.World!.Services.Me!.FreePvp == 0, "he takes the cape off");
        await player.Press(Key.Escape);
        await player.Miss("Free PvP");

        async Task TapTeam(int control)
        {
            var window = await player.See("Free PvP");
            await player.Pause(0.5);
            // Looks for the control inside this window, as a number like #11 may well be in
            // another window too.
            await player.Tap(((UiRect)window.Owner.Find($"#{control}")!.Transform).ScreenArea.Center);
        }
    }
}
