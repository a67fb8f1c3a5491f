using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class CaravanJourney : Journey
{
    public override string Name => "caravan";
    public override string Shows => "whistles for a packhorse, loads it with wool, and sells both on the far hill";
    public override string Servers => "Whistles";

    static Inventory Bag => WorldSteps.World!.Services.Inventory!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Use(Names.Objects.Whistle);
        await player.Press(Key.I);
        await player.Until(static () => VillageSteps.Nearest(Names.Objects.PackHorse) != null, "a packhorse comes");

        await player.SpeakTo(Names.Objects.Trader);
        await player.Tap("Prices elsewhere");
        await player.See("GDR_TRADEINFO_UPDATE_BTN");
        await player.Tap("Far Hill");
        await player.Tap("GDR_TRADEINFO_UPDATE_BTN");
        await player.See("150%");
        await player.Picture("prices");
        await player.Tap("GDR_TRADEINFO_STORE_0");
        await player.Miss("150%");
        await player.Until(static () => Finder.Find("GDR_TRADEINFO_UPDATE_BTN")?.Owner.GetBelow<Button>() is { Interactable: true }, "prices can be asked for again");
        await player.Tap("GDR_TRADEINFO_UPDATE_BTN");
        await player.See("80%");
        await player.Tap(((UiRect)Scene.Current.Find("Trade Export Details")!.Find("Close")!.Transform).ScreenArea.Center);
        await player.Miss("GDR_TRADEINFO_UPDATE_BTN");
        await player.Tap("Goods for the road");
        await player.See("GDR_COS_INV_NAME");
        await player.Picture("trader");
        var gold = Bag.Gold;
        await player.TapTwice("GDR_STORE_SLOT_100");
        await player.See("GDR_SPECIALTY_DEAL_COUNT_EDIT");
        await player.Tap("GDR_SPECIALTY_DEAL_COUNT_EDIT");
        await player.Press(Key.A, KeyModifiers.Shortcut);
        await player.Type("30");
        await player.Picture("calculator");
        await player.Tap("GDR_SPECIALTY_DEAL_BTN_OK");
        await player.Until(() => Bag.Gold == gold - 30 * 40, "the wool is paid");
        await player.Miss("GDR_SPECIALTY_DEAL_BTN_OK");
        await player.Picture("loaded");

        // A bargain has its price: he may not come for another one soon.
        await player.Tap("GDR_STORE_SLOT_102");
        await player.Tap("Buy");
        await player.See("GDR_SPECIALTY_DEAL_COUNT_EDIT");
        await player.Pause(0.3);
        await player.Tap("GDR_SPECIALTY_DEAL_BTN_OK");
        await player.Until(() => Bag.Gold == gold - 30 * 40 - 20 * 10, "so is the bargain");
        await player.Miss("GDR_SPECIALTY_DEAL_BTN_OK");
        await player.Press(Key.Escape);
        await player.See("more of it in ten minutes");
        await player.Picture("bargain");
        await player.Tap("Yes");
        await player.Miss("GDR_STORE_SLOT_100");
        await player.Pause(1);
        await player.Picture("waits");
        await player.Press(Key.Escape);
        await player.Miss("GDR_COS_INV_NAME");

        await player.TakeRoad(Names.Objects.Gate, "Far Hill");
        await player.SpeakTo(Names.Objects.HillTrader);
        gold = Bag.Gold;
        await player.Tap("Goods of the hill");
        await player.See("GDR_COS_INV_ALLSELL_BTN");
        await player.Picture("hill");
        await player.Tap("GDR_COS_INV_ALLSELL_BTN");
        await player.See("Yes");
        await player.Picture("everything");
        await player.Tap("Yes");
        await player.Until(() => Bag.Gold == gold + 30 * 60 + 20 * 20, "wool and cloth are sold");
        await player.Picture("sold");

        var pets = WorldSteps.World!.Feature<ZyrCosFeature>()!;
        var store = WorldSteps.World.Services.NpcWindow!.Store!;
        gold = Bag.Gold;
        await player.Drag((await player.See($"COS status {pets.Transport!.UniqueId}")).ScreenArea.Center, store.Root!.ScreenArea.Center);
        await player.See("Money box");
        await player.Picture("offered");
        await player.Tap("Confirm");
        await player.Until(() => pets.Transport == null && Bag.Gold == gold + Practice.Servers.PackHorse.Worth, "the packhorse stays with the trader");
    }
}
