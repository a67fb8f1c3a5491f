/*
 * Follows an academy from its founding at the innkeeper's to its end. The neighbour is invited
 * directly, somebody else joins through an entry on the board, and the entry is changed and
 * deleted before the academy is dissolved. Taps and keys drive the windows, while waits on the
 * world's Academy make sure that the state behind them has changed, too.
 */
using ZyrMobile.Data;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class SchoolJourney : Journey
{
    public override string Name => "school";
    public override string Shows => "founds an academy, takes the neighbour in, and somebody who has read of it on the board, and ends it";

    static WorldServices World => Scene.Current.First<ZyrWorld>()!.Services;
    /// <summary>
    /// Whether an academy has been founded is told by Exists, not by null; the object itself has to
    /// be there before.
    /// </summary>
    static Academy Academy => World.Academy!;

    public override async Task Go(Player player)
    {
        // Switched on before he enters the village, and so before the innkeeper is asked.
        player.Practice.Servers.Switches.Veterans = true;
        await player.ToVillage();
        await player.TalkTo(Names.Objects.Innkeeper);
        await player.Tap("I want to found an academy.");
        await player.See("It costs 100,000 gold.");
        await player.Picture("fee");
        await player.Press(Key.Enter);
        await player.Until(static () => Academy.Exists, "it is founded");
        World.NpcWindow!.Close(tellServer: true);
        await player.Pause(0.5);

        ZyrEntity? neighbour = null;
        // Being listed isn't enough, she needs a model, too. The lambda keeps whom it found, so
        // neighbour isn't null once the wait is over.
        await player.Until(() => (neighbour = VillageSteps.Everybody().Find(static one => one is { DisplayName: Names.People.Neighbour, Model: not null })) != null, "the neighbour is there");
        World.Select(neighbour!.UniqueId);
        // The invitation below names nobody, so she has to be the selected one before its button
        // is tapped.
        await player.Until(() => ZyrNameplates.SelectedUid == neighbour.UniqueId, "she is chosen");
        World.MainPopup!.OpenPage(MainPopupPages.Academy);
        await player.Tap("GDR_APPRENTICESHIP_BTN_INVITE");
        await player.Until(static () => Academy.FindByName(Names.People.Neighbour) != null, "she learns here");
        await player.See("GDR_APPRENTICESHIPSLOT_STATIC_NAME");
        await player.Picture("guardian");

        await player.Tap("GDR_APPRENTICESHIP_BTN_MATCH");
        await player.See("Beginners are welcome");
        await player.Tap("GDR_MENTORMATCH_REGISTER_BTN");
        await player.Fill("GDR_MB_MENTOR_MATCH_EDIT", "Patience and porridge");
        await player.Picture("register");
        await player.Tap("GDR_MB_MENTOR_MATCH_BTN_CONFIRM");
        await player.See("Your academy seeks members now.");
        await player.See("Patience and porridge");
        await player.Picture("board");
        await player.See("would like to join your academy.");
        await player.Pause(0.5);
        await player.Tap("Yes");
        // Three are the founder, the neighbour and the one who answered the entry; at two, nobody
        // has come through the board yet.
        await player.Until(static () => Academy.Members.Count == 3, "whoever has read it learns here, too");
        await player.Tap("GDR_MENTORMATCH_MODIFY_BTN");
        await player.Fill("GDR_MB_MENTOR_MATCH_EDIT", "Porridge alone");
        await player.Tap("GDR_MB_MENTOR_MATCH_BTN_CONFIRM");
        await player.See("Your academy's entry has been changed.");
        await player.Tap("GDR_MENTORMATCH_DELETE_BTN");
        await player.See("Your academy seeks no more members.");
        World.OpenMenu("#102");
        // The board's greeting has to be gone before a button of the academy's own page is tapped.
        await player.Miss("Beginners are welcome");

        await player.Tap("GDR_APPRENTICESHIP_DISSOLVE_APPRENTICESHIP_BTN");
        await player.See("Shall your academy close");
        await player.Press(Key.Enter);
        await player.Until(static () => !Academy.Exists, "it has ended");
        await player.Picture("ended");
    }
}
