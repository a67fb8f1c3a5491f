using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Answers of NPCs and gates, and what the storage holds.
public sealed partial class ZyrWorld
{
    const byte StorageAction = 3;
    const ushort StorageNotReady = 0x1C0E;

    /// <summary>Whose storage was asked for; 0 when none is awaited.</summary>
    uint storageNpc;
    bool storageAskedAgain;
    MemoryStream? storageData;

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
        if (storageData == null)
            return;
        var packet = new Packet(StorageProtocol.Data, encrypted: false, massive: false, storageData.ToArray());
        packet.Lock();
        storageData = null;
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

    void OnNpcAnswer(Packet packet)
    {
        if (packet.Opcode == NpcProtocol.OpenResponse)
        {
            npcLock.OnOpenAnswer(packet, services.NpcWindow?.OpenNpcModes);
            packet.SeekRead(0, SeekOrigin.Begin);
        }
        var accepted = NpcProtocol.ReadResult(packet, out var error);
        if (!accepted)
        {
            ZyrErrorLog.Refusal("NPC", error);
            Notice(TradeMessages.Message(TradeMessages.Npc, error, GameText));
        }
        if (packet.Opcode == NpcProtocol.TeleportResponse)
        {
            services.NpcWindow?.TeleportAnswered();
            if (accepted)
                AutoPath.TeleportAccepted();
            else
                AutoPath.TeleportRefused();
        }
        else if (storageNpc != 0)
        {
            if (accepted && NpcProtocol.ReadOpenedAction(packet) == StorageAction)
                storageWindow?.Open(storageNpc);
            storageNpc = 0;
        }
    }

    void OnReturnPoint(Packet packet)
    {
        const byte general = 5;
        if (!NpcProtocol.ReadResult(packet, out _))
            return;
        var text = services.Text("UIIT_MSG_STATE_REBIRTH_POINT_APPOINT", "Resurrection spawn point has changed.");
        services.SystemLine(text, general);
        services.Warn(text);
    }

    /// <summary>The bag or the storage got more places.</summary>
    void OnSizeChanged(Packet packet)
    {
        var change = ExpansionProtocol.Read(packet);
        if (change.Kind == ExpansionProtocol.KindInventory && services.Inventory is { } bag && ExpansionProtocol.ApplyInventory(bag, change.Size))
            bag.NotifyChanged();
        else if (change.Kind == ExpansionProtocol.KindStorage && ExpansionProtocol.ApplyStorage(storage, change.Size))
            storage.NotifyChanged();
    }
}
