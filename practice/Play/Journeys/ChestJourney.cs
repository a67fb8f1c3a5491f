namespace ZyrMobile.Practice.Play.Journeys;

public sealed class ChestJourney : Journey
{
    public override string Name => "chest";
    public override string Shows => "registers for an event, enters it, fetches the prize from the chest, and links it in the chat";
    public override string Servers => "Pack";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.CloseNews();

        await player.TalkTo(Names.Objects.Juggler);
        await player.Tap("Register to Special Events");
        await player.Tap("Riddles");
        await player.Tap("Register");
        // Sooner it would be the second half of a double click, which doesn't take him out again.
        await player.Pause(0.5);
        await player.Tap("Deregister");
        await player.Miss("Deregister");
        await player.Tap("Sack Race");
        await player.See("Three times round the well");
        await player.Picture("events");
        await player.Tap("Register");
        await player.See("Taking part costs 1,250 gold. Go on?");
        await player.Picture("fee");
        await player.Tap("Yes");
        await player.See("Deregister");
        await player.See("Enter");
        await player.Picture("race begins");
        await player.Tap("Enter");

        var bag = WorldSteps.World!.Services.Inventory!;
        await player.See("lies in your chest");
        await player.Tap("Alarm 31001");
        await player.See("Item Chest");
        await player.Picture("chest");
        await player.Tap(((UiRect)(await player.See("Row 0")).Owner.GetBelow<Button>()!.Transform).ScreenArea.Center);
        await player.Until(() => Slot() != 0, "the prize lies in the bag");
        await player.Tap("Take All");
        await player.Until(static () => WorldSteps.World!.Feature<ZyrChestFeature>()!.Book is { TakingAll: false, Items.Count: 0 }, "and so does everything else");
        await player.Tap("Tab 1");
        await player.Picture("taken");
        await player.Press(Key.Escape);

        await player.Press(Key.I);
        await player.Tap($"Slot {Slot()}");
        await player.Tap("Link to chat");
        await player.Pause(0.5);
        await player.Press(Key.Enter);
        // He reads it first: what has only just come isn't meant.
        await player.Pause(0.5);
        await player.Tap("Rowan:<Heron Sword>");
        await player.Picture("linked");

        byte Slot() => bag.BagSlots.FirstOrDefault(slot => bag.Get(slot)?.RefItemId == Names.Objects.FineSword);
    }
}
