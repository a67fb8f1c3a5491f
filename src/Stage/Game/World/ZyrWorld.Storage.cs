using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Asking for what a keeper stores, and opening it.
public sealed partial class ZyrWorld
{
    const byte StorageAction = 3;
    const ushort StorageNotReady = 0x1C0E;

    /// <summary>Whose storage was asked for; 0 when none is awaited.</summary>
    uint storageNpc;

    bool storageAskedAgain;
    readonly PartedPacket storageData = new(StorageProtocol.Data, WorldProtocol.MaxCharacterData);

    /// <summary>Loads the storage and opens it.</summary>
    void OpenStorage(ZyrEntity? npc)
    {
        if (npc == null)
            return;
        if (agent == null)
        {
            storage.Loaded = true;
            storageWindow?.Open(npc.UniqueId);
            return;
        }
        (storageNpc, storageAskedAgain) = (npc.UniqueId, false);
        TrySend(storage.Loaded ? NpcProtocol.Open(storageNpc, StorageAction) : StorageProtocol.RequestData(storageNpc, 0));
    }

    void FinishStorageData()
    {
        if (storageData.End() is not { } packet)
            return;
        try
        {
            StorageProtocol.ReadContents(packet, data, storage);
            storage.NotifyChanged();
            if (storageNpc != 0)
                TrySend(NpcProtocol.Open(storageNpc, StorageAction));
        }
        finally
        {
            if (!storage.Loaded)
                storageNpc = 0;
        }
    }

    void OnStorageAnswer(Packet packet)
    {
        if (NpcProtocol.ReadResult(packet, out var error))
            return;
        if (error == StorageNotReady && storageNpc != 0 && !storageAskedAgain)
        {
            storageAskedAgain = true;
            TrySend(StorageProtocol.RequestData(storageNpc, 1));
            return;
        }
        Log.Info($"[ZyrMobile] storage refused: 0x{error:X4}");
        storageNpc = 0;
    }

    /// <summary>Somewhere else things of the bag are at stake.</summary>
    bool StorageMovesRefused() =>
        StallShown() || Feature<ZyrAlchemyFeature>() is { WindowOpen: true } || Feature<ZyrGachaFeature>() is { WindowVisible: true }
        || Feature<ZyrConsignmentFeature>() is { WindowVisible: true };
}
