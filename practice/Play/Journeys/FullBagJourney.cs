using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class FullBagJourney : Journey
{
    public override string Name => "fullbag";
    public override string Shows => "a full bag: what lies on the ground stays there, and weapons only change places";
    public override string Servers => "FullBags";

    static Inventory Bag => WorldSteps.World!.Services.Inventory!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Press(Key.G);
        await player.See("full");
        await player.Picture("stays");
        await player.Press(Key.I);
        await player.Pause(1);
        await player.Tap("Slot 13");
        await player.Tap("Split");
        await player.Pause(3);
        await player.Agree();
        await player.See("full");
        await player.Picture("undivided");
        await player.Drag((await player.See("GDR_EQUIP_SLOT_106")).ScreenArea.Center, (await player.See("Slot 20")).ScreenArea.Center);
        await player.Pause(1);
        await player.Picture("exchanged");
        if (Bag.Get(6) == null || Bag.FreeBagSlotCount != 0)
            throw new InvalidOperationException("Something found room in a full bag");
    }
}
