/*
 * Plays an apprentice's whole way: he applies at the board and graduates with a rating, applies
 * again and leaves, and at last reads the ranking at the innkeeper's. Steps wait either for a text
 * on the screen or for the academy's state in the world's services, so that a tap does not come
 * before the answer to the one before it. Both applications go through SeeTaken, which ends with
 * the academy's page open.
 */
using ZyrMobile.Data;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class AcademyJourney : Journey
{
    public override string Name => "academy";
    public override string Shows => "looks for an academy, joins it, learns and graduates, and reads who has most honour";

    public override string Servers => "QuickLessons";

    /// <summary>
    /// Looked up in the current scene at each use, so it may be read only once a world is there,
    /// that is after ToVillage.
    /// </summary>
    static WorldServices World => Scene.Current.First<ZyrWorld>()!.Services;
    static Academy Academy => World.Academy!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        World.OpenMenu("#99");
        await player.See("Academy board");
        await player.Picture("none");
        await player.Tap("Academy board");
        await player.See("Come and learn the sword");
        await player.Pause(0.5);
        await player.Tap("Beginners are welcome");
        await player.Picture("board");
        await player.Tap("Apply");
        await SeeTaken(player);
        await player.Picture("apprentice");
        await player.Tap("Lessons at dawn");
        await player.Picture("notice");
        await player.Tap("Close");

        await player.Tap("Graduate");
        await player.See("How has your guardian taught you?");
        await player.Tap("Rating 0");
        await player.Picture("judge");
        await player.Tap("Confirm");
        // Waits for the state rather than for a text: the popup is closed only when the academy is
        // really gone from the services.
        await player.Until(static () => !Academy.Exists, "he has graduated");
        World.MainPopup!.Close();

        // The second time he has no patience.
        World.OpenMenu("#102");
        // The board is fetched anew, and then nothing on it is chosen.
        await player.Pause(0.5);
        await player.Tap("Beginners are welcome");
        await player.Tap("Apply");
        await SeeTaken(player);
        await player.Picture("again");
        await player.Tap("Leave");
        await player.See("Do you want to leave the academy?");
        await player.Press(Key.Enter);
        // The same end as after graduating, reached by the other way out.
        await player.Until(static () => !Academy.Exists, "he has left");
        World.MainPopup.Close();

        await player.TalkTo(Names.Objects.Innkeeper);
        await player.Picture("innkeeper");
        await player.Tap("Whose academy is honoured most?");
        await player.See("Gentian");
        await player.See("GDR_APPRENTICESHIPHONOR_SLOT_NAME");
        await player.Picture("ranking");
    }

    /// <summary>Turns from the board to the page of the academy that took him.</summary>
    static async Task SeeTaken(Player player)
    {
        // The name is checked as well, so that being taken by another academy does not count.
        await player.Until(static () => Academy is { Exists: true, GuardianName: "Gentian" }, "the academy that he chose takes him");
        await player.See("Lessons at dawn");
        await player.Pause(0.5);
        await player.Press(Key.Escape);
        await player.Pause(0.5);
        await player.Press(Key.Escape);
        // The board has to be gone first; otherwise what is seen next might still belong to it and
        // not to the page opened below.
        await player.Miss("Come and learn the sword");
        // Leaves this page open, since the callers tap Graduate or Leave on it next.
        World.MainPopup!.OpenPage(MainPopupPages.Academy);
        await player.See("Lessons at dawn");
    }
}
