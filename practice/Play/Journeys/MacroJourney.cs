/*
 * Fills in the hunting bot's settings page by page, saves them, drops the connection and looks for
 * the same choices after the new login. What is tapped in the first half is what the second half
 * searches for, so a change to one needs the same change in the other. Bot is looked up in the
 * current world at each use, which lets the same checks work before and after the line is lost.
 */
using ZyrMobile.Stage.Game.Macro;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class MacroJourney : Journey
{
    public override string Name => "macro";
    public override string Shows => "the settings of the program that hunts: skills, a hunting ground, a scroll and a party are chosen, saved, and there again after a new login";
    public override string Servers => "Bot";

    static ZyrMacroFeature Bot => WorldSteps.World!.Feature<ZyrMacroFeature>()!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Until(static () => Bot.Store.Ready, "his settings are there");
        await player.Tap("AutoSetting");
        await player.See("Configure Auto-Potion");
        await player.Pause(0.5);
        await player.Picture("potions");

        await player.Tap("Auto-Skills");
        await player.Tap("Configure Buff Skills");
        await player.Tap("Acquired 1");
        await player.Picture("skill");
        await player.Tap("Add");
        // The skill is moved away from the first place so that the later look at Use 12 tests
        // where it was kept, and not only that it was.
        await player.Drag("Use 1", "Use 12");
        await player.Picture("skills");
        await player.Tap("Configure Party Buffs");
        await player.Tap("Add");
        await player.Tap("Party skills 0");
        await player.Picture("party buffs");

        await player.Tap("Auto-Hunt");
        await player.Tap("30 m");
        // The second login must show this 70 m again.
        await player.Tap("70 m");
        await player.Picture("hunt");
        await player.Tap("Configure Auto-Scroll");
        await player.Press(Key.I);
        var bag = WorldSteps.World!.Services.Inventory!;
        var place = (await player.See("Scroll 300")).ScreenArea;
        // The bag's index for the scroll gives the name of its slot on the screen. The target is
        // the left end of the row, half its height in: a row starting at 100 and 40 high is hit at
        // 120.
        await player.Drag((await player.See($"Slot {bag.FindInBag(Names.Objects.HasteScroll)}")).ScreenArea.Center, new(place.Left + place.Height / 2, place.Center.Y));
        await player.Press(Key.I);
        await player.See("Scroll of Haste");
        await player.Until(static () => WorldSteps.World!.Services.Buffs!.Board!.Count > 0, "it is read at once");
        await player.Picture("scrolls");

        await player.Tap("Auto-Party");
        await player.Tap("Objective 1");
        await player.Tap("Accept form");
        await player.Tap("Automatic reform");
        await player.Fill("Name", Names.People.Neighbour);
        await player.Tap("Add typed");
        await player.Until(static () => WorldSteps.World!.Services.IsPartyMember(Names.People.Neighbour), "she has found his party and is let in");
        await player.Picture("party");
        await player.Tap("Save");
        await player.Miss("ZYR Macro");
        // The window closes before everything has been sent. Cutting the line while changes are
        // pending could lose them, and the checks below would then fail.
        await player.Until(static () => !Bot.Store.HasPending, "all is sent");
        await player.Pause(1); // and read

        await player.LoseLine();
        // The settings have to be loaded again before the window is opened, or the checks could
        // meet a page not yet filled.
        await player.Until(static () => Bot.Store.Ready, "his settings are there again");
        await player.Tap("AutoSetting");
        await player.Pause(0.5);
        await player.Tap("Auto-Skills");
        await player.Tap("Configure Buff Skills");
        await player.Picture("skills again");
        await player.Tap("Use 12");
        await player.See("Mend Lv 1");
        await player.Tap("Auto-Hunt");
        await player.See("70 m");
        await player.Tap("Configure Auto-Scroll");
        await player.See("Scroll of Haste");
        await player.Tap("Auto-Party");
        await player.See(Names.People.Neighbour);
        await player.See("Help with a quest");
        await player.Picture("party again");
    }
}
