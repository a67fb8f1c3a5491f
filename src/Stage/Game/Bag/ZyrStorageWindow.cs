using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>What a storage holds. The bag stands beside it, and items go both ways; only the server's answers move them.</summary>
public sealed partial class ZyrStorageWindow : IBagPartner, IBagMoneyPartner, IContainerSortHost
{
    readonly Storage storage;
    readonly Inventory inventory;
    readonly WindowContext context;
    readonly Action<string> notice;
    readonly TradeUi ui;
    readonly View view;
    bool hidesQuietly;

    public ZyrStorageWindow(WindowContext context, Storage storage, Inventory inventory, Action<string> notice)
    {
        (this.context, this.storage, this.inventory, this.notice) = (context, storage, inventory, notice);
        ui = new(context.Root, context.Data, context.Layouts, context.Text, context.Scale) { Equipped = slot => inventory.Get(slot) };
        view = new(this);
    }

    /// <summary>The NPC's service has to end.</summary>
    public event Action? Closed;

    /// <summary>Null before it was first opened.</summary>
    public UiRect? Root => view.Root;
    public bool IsOpen => view.IsOpen;

    /// <summary>The keeper's unique id; 0 for none.</summary>
    public uint Npc { get; private set; }

    /// <summary>The bag that opens beside it.</summary>
    public ZyrMainPopup? BagWindow { get; set; }
    public IMessageBox? Questions { get => ui.Questions; set => ui.Questions = value; }

    /// <summary>Shows the text of a code of a type.</summary>
    public Action<byte, ushort>? ServerMessage { get; set; }
    public Func<bool>? MovesRefused { get; set; }

    /// <summary>Which buttons that tidy it the server allows.</summary>
    public ClientSettings? Settings { get; init; }

    public bool SortLive => view.Stands;
    public ZyrMainPopup? SortBag => BagWindow;

    string Title => storage.Guild ? ui.Text("UIIT_STT_GUILD_WAREHOUSE", "Guild storage") : ui.Text("UIIT_STT_STORAGEROOM", "Storage");

    public void Open(uint npcUid)
    {
        var isFresh = !IsOpen;
        Npc = npcUid;
        view.ShowFirstPage();
        if (!IsOpen || BagWindow is not { } bag)
            return;
        bag.OpenBeside(Root, isFresh);
        bag.MoreSpiritSlots = view.ShownItems;
    }

    public void Close() => view.Close();
    public bool CloseIfOpen() => view.CloseIfOpen();

    /// <summary>Hides it without a word to the keeper, who is far away by now.</summary>
    public void Hide()
    {
        hidesQuietly = true;
        view.Close();
        hidesQuietly = false;
    }

    public void FillSortSlots(List<ZyrItem?> slots)
    {
        for (var slot = 0; slot < storage.Capacity; slot++)
            slots.Add(storage.Get(slot));
    }

    public Packet? SortMove(BagSort.Move move) => Npc == 0 || AreMovesRefused ? null : storage.MovePacket(move.From, move.To, move.Count, Npc);

    /// <summary>Storages have no button for that.</summary>
    public MoveAllStep NextMoveAll(out Packet? packet)
    {
        packet = null;
        return MoveAllStep.Done;
    }

    void OnHidden()
    {
        ui.Confirm.Close();
        ui.Money.Close();
        if (!hidesQuietly)
            Handlers.Run(Closed, "to end a storage");
    }

    void Move(byte from, byte to)
    {
        if (from != to && storage.Get(from) is { } item)
            Send(storage.MovePacket(from, to, Math.Max((ushort)1, item.Stack), Npc));
    }

    void TakeOut(byte slot)
    {
        if (storage.Get(slot) == null)
            return;
        if (inventory.FirstFreeBagSlot is { } free)
            Take(slot, free);
        else
            notice(ui.Text(ServerMessages.BagFullKey, ServerMessages.BagFull));
    }

    void Take(byte slot, byte bagSlot)
    {
        if (inventory.IsBagSlot(bagSlot) && Storage.TakeBoxCount(storage.Get(slot)) > 0 && storage.Get(slot) != null)
            Send(storage.TakePacket(slot, bagSlot, Npc));
    }

    void PutIn(byte bagSlot)
    {
        // What a guild keeps, the server alone decides.
        if (!storage.Guild && !IsStorable(bagSlot))
            return;
        if (storage.QuickPutTarget(view.Page) is { } free)
            Send(storage.PutPacket(bagSlot, free, Npc));
        else
            notice("The storage is full");
    }

    /// <summary>Asks first, because the keeper takes a fee.</summary>
    void AskPut(byte bagSlot, byte place)
    {
        if (!IsStorable(bagSlot) || inventory.Get(bagSlot) is not { } item)
            return;
        Storage.PutBoxCount(item, storage.Get(place), out var initial, out var most);
        ui.Confirm.Open(StoreConfirmBox.Kind.StoragePut, item, ui.Describe(item), initial, most, _ => (ulong)storage.DepositFeeFor(item), _ =>
        {
            // Only what was asked about goes.
            if (IsOpen && inventory.Get(bagSlot) == item)
                Send(storage.PutPacket(bagSlot, storage.PutTarget(place), Npc));
        });
    }

    bool IsStorable(byte bagSlot)
    {
        if (Storage.Storable(inventory.Get(bagSlot)))
            return true;
        ServerMessage?.Invoke(ServerMessages.Item, Storage.NotStorableMessage);
        return false;
    }

    void AskGold(MoneyBoxKind kind, ulong held) => ui.Money.OpenMoney(kind, held, amount =>
    {
        if (MoneyBoxRules.Request(kind, amount) is { } request)
            context.Send(request);
    });

    bool AreMovesRefused => Handlers.Ask(MovesRefused, false, "to allow moves in a storage");

    void Send(Packet request)
    {
        if (!AreMovesRefused)
            context.Send(request);
    }
}
