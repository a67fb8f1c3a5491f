namespace ZyrMobile.Practice.Play;

/// <summary>What one does at the alchemy window.</summary>
public static class WorkshopSteps
{
    /// <summary>The button that begins whatever the tab does.</summary>
    public const string Action = "#22";

    /// <summary>Carries things from the bag into the window, once it takes any.</summary>
    public static async Task PutIn(this Player player, params uint[] items)
    {
        var work = WorldSteps.World!.Feature<ZyrAlchemyFeature>()!;
        await player.Until(() => work.TakesItems, "the window takes something");
        foreach (var item in items)
        {
            await player.Drag($"Slot {VillageSteps.PlaceOf(item)}", Action);
            await player.Pause(0.2);
        }
    }

    /// <summary>The same for one thing and a certain place.</summary>
    public static async Task PutInto(this Player player, uint item, string place) =>
        await player.Drag($"Slot {VillageSteps.PlaceOf(item)}", place);
}
