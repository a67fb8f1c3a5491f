namespace ZyrMobile.Practice.Play.Journeys;

public sealed class StoreJourney : Journey
{
    public override string Name => "store";
    public override string Shows => "buys a shield, and a horn for tokens, sells and buys back, also out of the middle, and has a sword repaired";

    public override string Servers => "Seller";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        var services = WorldSteps.World!.Services;
        var bag = services.Inventory!;

        await player.TalkTo(Names.Objects.Smith);
        await player.Tap("Trade at the smithy");
        await player.See("GDR_STORE_SLOT_100");
        await player.Picture("weapons");
        await player.SeeChange("Tab 201", () => player.Tap("Supplies"), "the chosen tab is lit");
        await player.Pause(0.3);
        await player.Tap("GDR_STORE_SLOT_100");
        await player.Picture("shield");

        // His own things are explained instead of it.
        await player.Tap("Slot 13");
        await player.See("Sell");
        await player.Miss("Buy");
        await player.Picture("own");
        await player.Tap("GDR_STORE_SLOT_100");
        await player.Miss("Sell");
        var (gold, free) = (bag.Gold, bag.FreeBagSlotCount);
        await player.Tap("Buy");
        await player.Picture("asked");
        await player.Press(Key.Enter);
        await player.Until(() => bag.Gold == gold - 320 && bag.FreeBagSlotCount == free - 1, "the shield is paid and in the bag");

        await player.Tap("GDR_STORE_SLOT_105");
        await player.Picture("tokens");
        await player.Tap("Buy");
        await player.Picture("horn");
        await player.Press(Key.Enter);
        await player.Until(() => bag.BagSlots.Any(slot => bag.Get(slot) is { RefItemId: Names.Objects.Token, Stack: 3 }), "two tokens are gone");
        await player.Tap("GDR_STORE_SLOT_105");
        await player.Pause(0.3);
        await player.Tap("Buy");
        await player.See("GDR_ITEMMALL_CONFIRM_EDIT_COUNT");
        await player.Pause(0.3);
        await player.Type("2");
        await player.Press(Key.Enter);
        await player.See("You have too few tokens for that.");

        await player.Tap("Repair all");
        await player.See("Yes");
        await player.Picture("repair");
        await player.Tap("Yes");
        await player.Until(() => bag.Get(6)!.Durability == 60, "the sword is whole again");

        var potions = VillageSteps.PlaceOf(Names.Objects.Potion);
        (gold, free) = (bag.Gold, bag.FreeBagSlotCount);
        await player.Drag($"Slot {potions}", "GDR_STORE_SLOT_110");
        await player.See("GDR_MBS_CONFIRM_EDIT_COUNT");
        await player.Picture("sale");
        await player.Press(Key.Enter);
        await player.Until(() => bag.Gold > gold && bag.FreeBagSlotCount == free + 1, "the potions are sold");
        await player.Pause(0.5);
        await player.Tap("GDR_STORE_SLOT_50");
        await player.Picture("sold");
        await player.Tap("Buy back");
        await player.See("GDR_MBS_CONFIRM_EDIT_COUNT");
        await player.Press(Key.Enter);
        await player.Until(() => bag.Gold == gold && bag.FreeBagSlotCount == free, "the potions are back");

        // The shop remembers more sales than the window shows.
        potions = VillageSteps.PlaceOf(Names.Objects.Potion);
        foreach (var count in new[] { 7, 1, 1, 4, 3, 2 })
        {
            var left = bag.Get(potions)!.Stack - count;
            await player.Drag($"Slot {potions}", "GDR_STORE_SLOT_110");
            await player.See("GDR_MBS_CONFIRM_EDIT_COUNT");
            await player.Pause(0.3);
            await player.Type($"{count}");
            await player.Press(Key.Enter);
            await player.Until(() => bag.Get(potions)?.Stack == left, $"{count} sold");
        }
        await player.Tap("GDR_STORE_SLOT_52");
        await player.Picture("middle");
        await player.Tap("Buy back");
        await player.See("GDR_MBS_CONFIRM_EDIT_COUNT");
        await player.Press(Key.Enter);
        await player.Until(() => bag.BagSlots.Any(slot => bag.Get(slot) is { RefItemId: Names.Objects.Potion, Stack: 4 }), "the four are back");
        await player.Press(Key.Escape);
        await player.Miss("GDR_STORE_SLOT_100");
    }
}
