/*
 * Tries out three things that stand as icons beside the buffs: a ticket is looked at, a lantern is
 * paused, and a hamper gives drinks until it is empty and is then refilled. TapIcon finds an icon
 * by its place among those shown, and OpenHamper goes on from there to the list of drinks. Go
 * waits for all three icons first, since the places mean nothing before.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class PassesJourney : Journey
{
    /// <summary>
    /// Places in the list that Icons returns, so they hold only while the icons keep this order.
    /// </summary>
    const int Lantern = 0, Ticket = 1, Hamper = 2;

    public override string Name => "passes";
    public override string Shows => "things that work for a time beside the buffs: a lantern is put out, a drink comes out of a hamper";

    public override string Servers => "Passes";

    static BuffBoard Board => WorldSteps.World!.Services.Buffs!.Board!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Until(static () => Board.Count == 3, "all three stand beside the buffs");
        await TapIcon(player, Ticket);
        await player.See("Fair Ticket");
        await player.Picture("ticket");
        await TapIcon(player, Lantern);
        await player.See("Learner's Lantern");
        await player.Picture("lantern");
        await player.Tap("Pause");
        await player.See("Pause your service time?");
        await player.Picture("question");
        await player.Tap("Yes");
        // The question has to be gone before the icon behind it is tapped again.
        await player.Miss("Pause your service time?");
        await TapIcon(player, Lantern);
        await player.See("Resume");
        await player.Picture("paused");
        await TapIcon(player, Lantern);

        await OpenHamper(player);
        await player.Picture("hamper");
        // The number in brackets is what is left. Taking a drink closes the window, so it is
        // opened again each time and counts 2, 1, 0.
        await player.Tap("Yarrow Potion(2)");
        await player.Miss("CompositeItem");
        await OpenHamper(player);
        await player.Tap("Yarrow Potion(1)");
        await player.Miss("CompositeItem");
        await OpenHamper(player);
        await player.See("Yarrow Potion(0)");
        await player.Picture("empty");
        // The practice server says that the hamper is full again, and the open window has to
        // follow from 0 back to 2.
        player.Practice.Servers.Say(BoardItems.LinkedRefilled, Names.Objects.Hamper, Names.Objects.Potion);
        await player.See("Yarrow Potion(2)");
        await player.Press(Key.Escape);
        await player.Miss("CompositeItem");
    }

    static async Task OpenHamper(Player player)
    {
        await TapIcon(player, Hamper);
        await player.Tap("Open");
        await player.See("CompositeItem");
    }

    /// <summary>
    /// Reads the icons anew for each tap, since they may have moved. A place beyond the last icon
    /// throws.
    /// </summary>
    static Task TapIcon(Player player, int place) => player.Tap(((UiRect)Icons()[place].Transform).ScreenArea.Center);

    /// <summary>
    /// Leaves out hidden icons, which would shift the places.
    /// </summary>
    static List<SceneObject> Icons() => [.. Board.Root.Owner.Children.Where(static part => part is { Name: "Buff", IsActive: true })];
}
