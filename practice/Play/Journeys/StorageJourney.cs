namespace ZyrMobile.Practice.Play.Journeys;

public sealed class StorageJourney : Journey
{
    public override string Name => "storage";
    public override string Shows => "takes potions and gold out of the storage, moves arrows in it, and lets it be put in order";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.TalkTo(Names.Objects.Innkeeper);
        await player.Picture("innkeeper");
        await player.Tap("Look after my things (10 gold each).");

        await player.See("GDR_STORAGE_SLOT_100");
        await player.See("1,200");
        await player.Picture("storage");
        var bag = WorldSteps.World!.Services.Inventory!;
        var potions = Potions();
        // By its title the bag beside it closes; then only the button is called so.
        await player.Tap("Bag");
        await player.Pause(0.5);
        await player.Tap("GDR_STORAGE_SLOT_100");
        await player.Tap("Bag");
        await player.Until(() => Potions() > potions, "the potions are in the bag");

        var gold = bag.Gold;
        await player.Tap("GDR_STORAGE_BTN_MONEY");
        await player.See("Take gold out");
        await player.Type("200");
        await player.Picture("gold");
        await player.Press(Key.Enter);
        await player.See("1,000");
        await player.Until(() => bag.Gold == gold + 200, "the gold is in the purse");

        await player.Tap("GDR_SPIN_NEXT");
        await player.Pause(0.5);
        await player.Tap("GDR_STORAGE_SLOT_101");
        await player.Tap("GDR_STORAGE_SLOT_124");
        await player.Pause(1);
        await player.Picture("moved");
        await player.Tap("Auto Order");
        await player.See("Your storage is in order");
        await player.Tap("GDR_SPIN_PREV");
        await player.Picture("ordered");
        await player.Press(Key.Escape);
        await player.Miss("GDR_STORAGE_SLOT_100");

        int Potions() => bag.BagSlots.Select(slot => bag.Get(slot)).Where(static item => item?.RefItemId == Names.Objects.Potion).Sum(static item => item!.Stack);
    }
}
