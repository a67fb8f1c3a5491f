namespace ZyrMobile.Stage.Game;

// The pet's window, and the bag from which things are carried to it.
public sealed partial class ZyrCosFeature
{
    ZyrCosWindow? MakeWindow()
    {
        if (World.Windows() is not { } windows)
            return null;
        if (World.MainPopup is { } bag)
            (bag.CosSlotAt, bag.BagToCos, bag.PetWindow) = (screen => Window?.SlotAt(screen) ?? -1, Give, () => Window is { SortLive: true } window ? window.Root : null);
        return new(windows, Roster)
        {
            AskName = AskName, SortBag = World.MainPopup, Bag = World.Inventory, Settings = World.ClientSettings,
            RentTime = pet => CosRent.LeftText(World.Inventory?.FindCosScroll(pet.UniqueId), Clock.Real, windows.Text),
            // What is over stays until the server ends it.
            SkillTime = pet => SkillTimesOf(pet.UniqueId) is { } times && times.TryFirst(Clock.Real, out var seconds)
                ? CosTimedJobs.SkillRowTime(seconds, windows.Text) ?? "" : null,
            InventoryTime = pet => TimedJobsOf(pet) is { } jobs && jobs.TryGet(CosTimedJobs.InventoryJob, out var job)
                ? CosTimedJobs.RowTime(job.Seconds, windows.Text) ?? "" : null,
        };
    }

    void DisposeWindow()
    {
        if (World.MainPopup is { } bag)
            (bag.CosSlotAt, bag.BagToCos, bag.PetWindow) = (null, null, null);
        Window?.Dispose();
        Window = null;
    }

    /// <summary>Transports take nothing out of the bag.</summary>
    void Give(byte bagSlot, byte petSlot)
    {
        if (Window?.Shown is { Kind: CosKind.PickPet } pet && petSlot < pet.InventorySize && World.Inventory?.Get(bagSlot) != null)
            World.Send(CosProtocol.BagToCos(pet.UniqueId, bagSlot, petSlot));
    }
}
