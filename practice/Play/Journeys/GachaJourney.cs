/*
 * Plays a card for a chosen prize and then has the won card changed for the prize itself. Both
 * parts begin with a talk to the juggler, and the machine's window has to be closed in between.
 * The screen's words lead from step to step: prize, card, start, result. Only the end is checked
 * in the inventory.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class GachaJourney : Journey
{
    public override string Name => "gacha";
    public override string Shows => "plays a card at the juggler's machine, and has it changed for the flute that it has won";
    public override string Servers => "Keepsakes";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        var bag = WorldSteps.World!.Services.Inventory!;
        await player.TalkTo(Names.Objects.Juggler);
        await player.Picture("juggler");
        await player.Tap("Play a card");
        await player.See("What would you like to win?");
        await player.Pause(0.5);
        await player.Tap("GDR_GHACHA_SELECT_COMBOBOX1");
        await player.Tap("Keepsakes");
        await player.Pause(UiInput.TapPause);
        await player.Tap("GDR_GHACHA_SELECT_COMBOBOX2");
        await player.Picture("choices");
        await player.Tap("For the book");
        await player.Pause(0.2);
        await player.Tap("To the machine");

        await player.See("Choose what you would like to win.");
        await player.Tap("GDR_GHACHA_SLOT_102");
        await player.See("Double-click a card in your bag.");
        // The labels here count from the first place that the draw can use, while PlaceOf counts
        // from the start of the inventory. Were the first place 13, a card in place 15 would be
        // "Slot 2".
        var card = $"Slot {VillageSteps.PlaceOf(Names.Objects.FairCard) - GachaRules.DrawSlot(0)}";
        await player.TapTwice(card);
        await player.See("Everything is ready.");
        await player.Tap("GDR_GHACHA_BTN_START");
        // Long enough for the machine to be turning in the picture; the wait for the words of the
        // win comes after it.
        await player.Pause(2.5);
        await player.Picture("rolling");
        await player.See("It sings!");
        await player.Picture("won");

        await player.Press(Key.Escape);
        await player.Miss("GDR_GHACHA_BTN_START");
        await player.TalkTo(Names.Objects.Juggler);
        await player.Tap("Change won cards");
        // The flute may come into any place of the bag, so all of its places are searched.
        await player.Until(() => bag.BagSlots.Any(slot => bag.Get(slot)?.RefItemId == Names.Objects.Flute), "the card has become a flute");
        await player.See("The card has become");
        await player.Picture("changed");
    }
}
