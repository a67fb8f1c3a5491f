using KestravaSecurityApi;

namespace ZyrMobile.Stage.Game;

// The guild's storage. Only one member at a time has it open, so its end has to be told whatever happens.
sealed partial class GuildKeeper
{
    const int NoStorage = 0;

    readonly Storage storage = new(guild: true);
    readonly PartedPacket contents = new(GuildKeeperProtocol.StorageChunk, GuildKeeperProtocol.MaxStorageBytes);
    ZyrStorageWindow? storageWindow;

    /// <summary>Whose storage was asked for, and whose is in use; 0 for none.</summary>
    uint askedStorage, openStorage;

    /// <summary>To open or close it.</summary>
    readonly AwaitedAnswer answer = new(patience: 10);

    public void Tick()
    {
        if (answer.IsOverdue)
        {
            // He may have opened it all the same, and then nobody else could.
            feature.Send(GuildKeeperProtocol.StorageClose(openStorage));
            EndTalk();
        }
    }

    /// <summary>Also while the whole interface is hidden.</summary>
    public void CloseStorage() => storageWindow?.Close();

    public bool CloseStorageIfOpen() => storageWindow?.CloseIfOpen() ?? false;

    public void OnNpcOpened(Packet packet)
    {
        if (askedStorage == NoStorage)
            return;
        if (!NpcProtocol.ReadResult(packet, out _))
            askedStorage = NoStorage;
        else if (NpcProtocol.ReadOpenedAction(packet) == GuildKeeperProtocol.NpcActionStorage)
        {
            (openStorage, askedStorage) = (askedStorage, NoStorage);
            Await(GuildKeeperProtocol.StorageOpen(openStorage));
        }
    }

    public void OnItemsMoved(ItemAction answer)
    {
        if (World.Inventory is { } bag)
            storage.Apply(answer, bag);
    }

    public void OnTeleported()
    {
        ForgetStorage();
        storageWindow?.Hide();
    }

    void AskStorage(uint keeper)
    {
        askedStorage = keeper;
        feature.Send(NpcProtocol.Open(keeper, GuildKeeperProtocol.NpcActionStorage));
    }

    void Await(Packet request)
    {
        answer.Asked();
        feature.Send(request);
    }

    void OnStorageOpened(Packet packet)
    {
        answer.Answered();
        GuildKeeperProtocol.TryReadStorageOpen(packet, out var ok, out var error, out var user);
        if (!ok)
        {
            if (error == GuildKeeperProtocol.ErrorStorageInUse)
                feature.Say("UIIT_MSG_GUILD_WAREHOUSE_USE", "At the moment guild member %s is using guild storage, so it cannot be opened.", user);
            else
                feature.SayError(error);
            EndTalk();
        }
        else if (openStorage != NoStorage && EnsureStorageWindow() is { } window)
        {
            // Until the contents come it shows the last visit's, and others may have been there since.
            storage.Loaded = false;
            window.Open(openStorage);
            feature.Send(GuildKeeperProtocol.StorageData(openStorage));
        }
    }

    void OnStorageBegin(Packet packet)
    {
        contents.Begin();
        if (packet.RemainingRead() < sizeof(ulong))
            return;
        storage.Gold = packet.ReadUInt64();
        storage.NotifyChanged();
    }

    void OnStorageChunk(Packet packet)
    {
        if (!contents.Add(packet))
            Log.Warning($"[ZyrMobile] guild storage data over {GuildKeeperProtocol.MaxStorageBytes} bytes refused");
    }

    void OnStorageEnd()
    {
        if (contents.End() is not { } packet || World.Data is not { } data)
            return;
        try
        {
            StorageProtocol.ReadContents(packet, data, storage);
        }
        catch (Exception failure) when (failure is FormatException or EndOfStreamException or InvalidDataException)
        {
            Log.Warning($"[ZyrMobile] broken guild storage data (0x3254): {failure.Message}");
            return;
        }
        storage.NotifyChanged();
    }

    /// <summary>Whether or not the server minds, the talk ends: it would hold the player.</summary>
    void OnStorageClosed(Packet packet)
    {
        if (GuildKeeperProtocol.TryReadResult(packet, out var ok, out var error) && !ok)
            feature.SayError(error);
        EndTalk();
    }

    void EndTalk()
    {
        if (openStorage != NoStorage)
            World.NpcService.End(openStorage);
        openStorage = NoStorage;
        answer.Answered();
    }

    ZyrStorageWindow? EnsureStorageWindow()
    {
        if (storageWindow != null || feature.Windows is not { } context || World.Inventory is not { } bag)
            return storageWindow;
        storageWindow = new(context, storage, bag, World.Notice)
        {
            BagWindow = World.MainPopup,
            ServerMessage = (type, code) => World.ServerMessage(type, code),
            MovesRefused = () => !storage.Loaded || World.StorageMovesRefused?.Invoke() == true,
            Settings = World.ClientSettings,
        };
        storageWindow.Closed += () =>
        {
            if (openStorage != NoStorage)
                Await(GuildKeeperProtocol.StorageClose(openStorage));
        };
        World.MainPopup?.AddPartner(storageWindow);
        return storageWindow;
    }

    void DetachStorage()
    {
        World.MainPopup?.RemovePartner(storageWindow);
        storageWindow?.Hide();
        storageWindow?.Root?.Owner.Destroy();
        storageWindow = null;
        contents.Drop();
        ForgetStorage();
    }

    void ForgetStorage()
    {
        (askedStorage, openStorage) = (NoStorage, NoStorage);
        answer.Answered();
    }
}
