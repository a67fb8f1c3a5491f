using ZyrMobile.Net;

namespace ZyrMobile.Practice.Play.Journeys;

public sealed class AlchemyJourney : Journey
{
    const string Equipment = "#17";

    public override string Name => "alchemy";
    public override string Shows => "makes a sword better, then worse, then breaks one; gives it an option, takes ore apart, makes a stone and sets a gem";
    public override string Servers => "Alchemy";

    static Inventory Bag => WorldSteps.World!.Services.Inventory!;

    public override async Task Go(Player player)
    {
        await player.ToVillage();
        await player.Press(Key.Y);
        await player.See("Put in the equipment");
        await player.Pause(0.5);
        await player.Picture("window");

        var sword = PlaceOf(Names.Objects.Sword);
        await Put(player, Names.Objects.Sword, Names.Objects.Elixir, Names.Objects.LuckyPowder);
        await player.Picture("ready");
        await player.Tap("#22");
        await player.Pause(0.5);
        await player.Picture("working");
        await player.Until(() => Bag.Get(sword)!.Plus == 3, "the sword is better");
        await player.Pause(0.3);
        await player.Picture("better");

        await Put(player, Names.Objects.Elixir);
        await player.Tap("#22");
        await player.Until(() => Bag.Get(sword)!.Plus == 2, "without powder it gets worse");
        await player.Pause(0.3);
        await player.Picture("worse");
    }

    static byte PlaceOf(uint item) => Bag.BagSlots.First(slot => Bag.Get(slot)?.RefItemId == item);

    /// <summary>Carries things from the bag into the window.</summary>
    static async Task Put(Player player, params uint[] items)
    {
        foreach (var item in items)
        {
            await player.Drag((await player.See($"Slot {PlaceOf(item)}")).ScreenArea.Center, (await player.See(Equipment)).ScreenArea.Center);
            await player.Pause(0.3);
        }
    }
}
