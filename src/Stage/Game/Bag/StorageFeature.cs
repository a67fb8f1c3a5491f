/*
 * Fetches the stored contents from the server, asks the keeper to open them, and shows the window
 * when the opening is confirmed. Open starts with the data request, or goes straight to the
 * opening request when storage.Loaded is true. The contents come as Begin, Data and End packets,
 * after which OnContents sends the opening request, and OnOpened shows the window. The field
 * awaited ties these steps together: a refusal or Leave sets it to 0, and later answers then open
 * nothing.
 */
using KestravaSecurityApi;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>What a keeper stores for the player: he is asked for it once a place, then opens it.</summary>
public sealed class StorageFeature : WorldFeature
{
    const byte StoreOption = 3;
    const ushort NotReady = 0x1C0E;

    readonly GameData data;
    readonly WorldLine line;
    readonly Storage storage;
    readonly ZyrStorageWindow window;
    readonly PartedPacket contents = new(StorageProtocol.Data, WorldProtocol.MaxCharacterData);

    /// <summary>Whose storage was asked for; 0 when none is awaited.</summary>
    uint awaited;
    /// <summary>
    /// Allows one repeat of the data request for each call of Open.
    /// </summary>
    bool askedAgain;

    public StorageFeature(GameData data, WorldLine line, WorldModels models, WindowContext windows, IMessageBox questions, ZyrMainPopup bag, ClientSettings? settings)
    {
        (this.data, this.line, storage) = (data, line, models.Storage);
        window = new(windows, storage, models.Inventory, text => World.Notice(text))
        {
            Questions = questions,
            BagWindow = bag,
            ServerMessage = (type, code) => World.ServerMessage(type, code),
            MovesRefused = () => World.IsHeld(Holds.StorageMoves),
            Settings = settings,
        };
        bag.AddPartner(window);
        window.Closed += () => World.NpcService.End(window.Npc);
    }

    public bool IsOpen => window.IsOpen;

    /// <summary>Loads what is stored, and shows it.</summary>
    public void Open(ZyrEntity? keeper)
    {
        if (keeper == null)
            return;
        // Offline no answer would come, so the storage counts as loaded and opens at once.
        if (line.Offline)
        {
            storage.Loaded = true;
            window.Open(keeper.UniqueId);
            return;
        }
        (awaited, askedAgain) = (keeper.UniqueId, false);
        line.Send(storage.Loaded ? NpcProtocol.Open(awaited, StoreOption) : StorageProtocol.RequestData(awaited, 0));
    }

    protected override void Attached()
    {
        // The gold comes in the Begin packet itself, ahead of the parts that contents collects.
        On(StorageProtocol.Begin, packet =>
        {
            storage.Gold = packet.ReadUInt64();
            contents.Begin();
        });
        On(StorageProtocol.Data, packet => WorldLine.TakePart(contents, packet));
        On(StorageProtocol.End, _ => OnContents());
        On(StorageProtocol.DataResponse, OnAsked);
        Observe(NpcProtocol.OpenResponse, OnOpened);
        Listen(() => World.TeleportStarted += Leave, () => World.TeleportStarted -= Leave);
        Keep(World.OnEscape(EscapeOrder.Storage, EscClose));
    }

    protected override void Detached() => Leave();

    void OnContents()
    {
        if (contents.End() is not { } packet)
            return;
        // When reading fails, the player is told and awaited becomes 0 before the exception goes
        // on, so no opening request follows for contents that were not read.
        try
        {
            StorageProtocol.ReadContents(packet, data, storage);
        }
        catch
        {
            TellItStaysClosed("The storage can't be opened now.");
            throw;
        }
        storage.NotifyChanged();
        // With no keeper awaited the contents are still taken over, but no window is asked for.
        if (awaited != 0)
            line.Send(NpcProtocol.Open(awaited, StoreOption));
    }

    void OnAsked(Packet packet)
    {
        if (NpcProtocol.ReadResult(packet, out var error))
            return;
        // The first NotReady sends the request again with 1 instead of 0 as its last argument. A
        // second one finds askedAgain set and falls through to the warning and the notice.
        if (error == NotReady && awaited != 0 && !askedAgain)
        {
            askedAgain = true;
            line.Send(StorageProtocol.RequestData(awaited, 1));
            return;
        }
        Log.Warning($"[ZyrMobile] storage refused: 0x{error:X4}");
        TellItStaysClosed(TradeMessages.Message(TradeMessages.Npc, error, key => data.Names?.Get(key)));
    }

    void TellItStaysClosed(string? reason)
    {
        World.Notice(reason);
        awaited = 0;
    }

    void OnOpened(Packet packet)
    {
        if (awaited == 0)
            return;
        // Only a success that names StoreOption shows the window. Any answer that gets this far
        // ends the wait, so the next one is ignored until Open is called again.
        if (NpcProtocol.ReadResult(packet, out _) && NpcProtocol.ReadOpenedAction(packet) == StoreOption)
            window.Open(awaited);
        awaited = 0;
    }

    // The keeper's talk is over with it.
    bool EscClose()
    {
        if (!IsOpen)
            return false;
        window.Close();
        if (World.NpcWindow is { IsOpen: true } talk)
            talk.Hide();
        return true;
    }

    void Leave()
    {
        window.Hide();
        // Parts of an unfinished transfer must not mix with the next one, and with Loaded set to
        // false the next Open asks for the contents anew.
        contents.Drop();
        (storage.Loaded, awaited) = (false, 0);
    }
}
