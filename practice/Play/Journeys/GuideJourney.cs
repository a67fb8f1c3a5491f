/*
 * Walks through the beginner's guide as a player would, checking texts and taking pictures on the
 * way. Go first closes the greeting, then opens the pages with H and taps from heading to heading,
 * seeing a page's text before its picture is taken. Last it turns the OpenGuide option off and
 * reaches a page through the alarm icon, so the first two parts have to run before that option
 * changes.
 */
using ZyrMobile.Data;
using ZyrMobile.Net;
using ZyrMobile.Stage.Game.Options;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class GuideJourney : Journey
{
    public override string Name => "guide";
    public override string Shows => "the guide greets a beginner, and its pages tell how to live in the village";
    public override string Servers => "Beginners";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.See("Finding your way");
        await player.Picture("welcome");
        await player.Press(Key.Escape);
        await player.Miss("Finding your way");

        await player.Press(Key.H);
        await player.See("First days");
        await player.Picture("start");
        await player.Tap("First days");
        await player.Tap("Fighting");
        await player.See("When something growls");
        await player.Picture("fighting");
        await player.Tap("Village life");
        await player.Tap("Riding");
        await player.See("On horseback");
        await player.Picture("riding");
        await player.Tap("Quests");
        await player.Tap("In Hollowbrook");
        await player.Tap("Teeth at the Wo...");
        await player.Picture("quests");
        await player.Press(Key.Escape);
        await player.Miss("First days");

        // Whoever wants no window gets an icon.
        ZyrOptions.Current[OptionSet.GameIndex.OpenGuide] = false;
        await player.Press(Key.P);
        // The name looked for is built from the same constant as the one tapped below, so a
        // changed EventGuide value is followed in both places. Seeing it here proves that the icon
        // exists before P is pressed a second time and the picture is taken.
        await player.See($"Alarm {AlarmGuideIds.EventGuide}");
        await player.Press(Key.P);
        await player.Picture("icon");
        await player.Tap($"Alarm {AlarmGuideIds.EventGuide}");
        await player.See("In good company");
        await player.Picture("friends");
    }
}
