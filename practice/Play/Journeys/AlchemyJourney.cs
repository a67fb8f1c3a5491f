using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class AlchemyJourney : Journey
{
    public override string Name => "alchemy";
    public override string Shows => "makes a sword better and then worse, gives it an option, and breaks another one after a warning";
    public override string Servers => "Alchemy";

    static Inventory Bag => WorldSteps.World!.Services.Inventory!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Press(Key.Y);
        await player.See("Put in the equipment");
        await player.Pause(0.5);
        await player.Picture("window");

        var sword = WorkshopSteps.PlaceOf(Names.Objects.Sword);
        await player.PutIn(Names.Objects.Sword, Names.Objects.Elixir, Names.Objects.LuckyPowder);
        await player.Tap(WorkshopSteps.Action);
        await player.Pause(0.5);
        await player.Picture("working");
        await player.Until(() => Bag.Get(sword)!.Plus == 3, "the sword is better");
        await player.Pause(0.3);
        await player.Picture("better");

        await player.PutIn(Names.Objects.Elixir);
        await player.Tap(WorkshopSteps.Action);
        await player.Until(() => Bag.Get(sword)!.Plus == 2, "without powder it gets worse");
        await player.Pause(0.3);
        await player.Picture("worse");

        await player.PutIn(Names.Objects.OxStone);
        await player.Tap(WorkshopSteps.Action);
        await player.Until(() => Bag.Get(sword)!.MagParams.Count == 1, "it gives strength");

        // So fine a sword may break, and the player is warned.
        var free = Bag.FreeBagSlotCount;
        await player.PutIn(Names.Objects.FineSword, Names.Objects.Elixir);
        await player.Tap(WorkshopSteps.Action);
        await player.See("without Immortal");
        await player.Pause(0.5);
        await player.Picture("warned");
        await player.Press(Key.Enter);
        await player.Until(() => Bag.FreeBagSlotCount == free + 1, "it broke");
        await player.Pause(0.3);
        await player.Picture("broken");
        await player.Press(Key.Escape);
        await player.Miss("Put in the equipment");
    }
}
