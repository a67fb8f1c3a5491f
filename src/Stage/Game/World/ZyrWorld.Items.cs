using ZyrMobile.Engine;
using ZyrMobile.Net;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Answers about items, and the storage.
public sealed partial class ZyrWorld
{
    void OnItemAction(ItemAction answer)
    {
    }

    void OnEquipChange(EquipChange change)
    {
    }

    /// <summary>Loads the storage and opens it.</summary>
    void OpenStorage(ZyrEntity? npc)
    {
    }

    void FinishStorageData()
    {
    }

    /// <summary>A stall, alchemy, gacha or market is open.</summary>
    bool StorageMovesRefused() => false;
    int FreeBagSlots() => 0;

    /// <summary>The window no longer comes back with the interface.</summary>
    void ForgetKeptByF12(SceneObject? window)
    {
    }
}
