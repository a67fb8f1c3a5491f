/*
 * Opens the item mall, tries on and buys a cape, looks it up in the list of purchases and is then
 * refused a wolf he can't afford. The local Choose handles both goods and both actions. The free
 * places in the bag and the balance expected after the cape are kept, and serve again at the end
 * to show that the refused wolf changed nothing.
 */
namespace ZyrMobile.Practice.Play.Journeys;

public sealed class MallJourney : Journey
{
    public override string Name => "mall";
    public override string Shows => "tries on a cape in the item mall, buys it, and can't pay for a wolf";

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        var bag = WorldSteps.World!.Services.Inventory!;
        var mall = ZyrMallFeature.Current!;

        await player.Press(Key.F10);
        await player.See("To the item mall");
        await player.Picture("asked");
        await player.Press(Key.Enter);
        await player.See("New in the mall");
        await player.Pause(0.7);
        await player.Picture("front page");

        await Choose("MALL_CAPE", "Try on");
        await player.Picture("tried on");
        await Choose("MALL_CAPE", "Buy");
        await player.See("GDR_ITEMMALL_CONFIRM_EDIT_COUNT");
        await player.Picture("price");
        // Both are taken before Enter confirms the purchase. The cape costs 40, so a balance of
        // 100 must become 60, and 20 free places must become 19.
        var (free, paid) = (bag.FreeBagSlotCount, mall.Balance.Total - 40);
        await player.Press(Key.Enter);
        await player.Until(() => bag.FreeBagSlotCount == free - 1 && mall.Balance.Total == paid, "the cape is paid and in the bag");

        await player.Tap("GDR_RENEWAL_ITEM_MALL_RIGHT_MIRELBUYLIST_BTN03");
        await player.Tap("List them");
        await player.See("40mir");
        await player.Picture("bought");
        var list = await player.See("Mirel list");
        // Close is searched for below the list itself, so that the button of another window isn't
        // tapped.
        await player.Tap(((UiRect)list.Owner.Find("Close")!.Transform).ScreenArea.Center);
        await player.Miss("List them");

        await Choose("MALL_WOLF", "Try on");
        await player.Picture("with a wolf");
        await Choose("MALL_WOLF", "Buy");
        await player.See("GDR_ITEMMALL_CONFIRM_EDIT_COUNT");
        await player.Press(Key.Enter);
        await player.See("You do not have enough mirel.");
        await player.Picture("refused");
        // Compared with the state after the cape: free is from before it, hence the one less,
        // while paid has the 40 already taken off.
        if (bag.FreeBagSlotCount != free - 1 || mall.Balance.Total != paid)
            throw new InvalidOperationException("A wolf came though it was not paid");
        await player.Press(Key.Escape);
        await player.Miss("GDR_RENEWAL_ITEM_MALL_MAIN_BTN");

        // A tap explains a good, and then one chooses.
        async Task Choose(string good, string what)
        {
            await player.Tap("CIFNewItemMallShopItemSlot " + good);
            await player.Pause(0.3);
            await player.Tap("Buy");
            await player.Pause(0.3);
            // Anything but the exact word "Buy" tries the good on.
            await player.Tap(what == "Buy" ? "GDR_RENEWAL_BTN02" : "GDR_RENEWAL_BTN01");
        }
    }
}
