using System.Numerics;
using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>What a storage holds. The bag stands beside it, and items go both ways.</summary>
public sealed class ZyrStorageWindow : IBagPartner, IBagMoneyPartner, IContainerSortHost
{
    readonly Storage storage;

    public ZyrStorageWindow(WindowContext context, Storage storage, Inventory inventory, Action<string> notice)
    {
        this.storage = storage;
        Root = ZyrUi.Rect(context.Root, "Storage");
        Root.Owner.ActiveSelf = false;
    }

    /// <summary>The NPC's service has to end.</summary>
    public event Action? Closed;

    public UiRect Root { get; }
    public bool IsOpen => Root.Owner is { Gone: false, ActiveSelf: true };

    /// <summary>The keeper's unique id; 0 for none.</summary>
    public uint Npc { get; private set; }

    /// <summary>The bag that opens beside it.</summary>
    public ZyrMainPopup? BagWindow { get; set; }
    public IMessageBox? Questions { get; set; }

    /// <summary>Shows the text of a code of a type.</summary>
    public Action<byte, ushort>? ServerMessage { get; set; }
    public Func<bool>? MovesRefused { get; set; }

    public bool SortLive => IsOpen;
    public ZyrMainPopup? SortBag => BagWindow;

    public void Open(uint npcUid)
    {
        Npc = npcUid;
        Root.Owner.ActiveSelf = true;
    }

    public void Close()
    {
        if (!IsOpen)
            return;
        Root.Owner.ActiveSelf = false;
        Closed?.Invoke();
        Npc = 0;
    }

    public string? BagActionLabel(byte slot, ZyrItem item) => null;
    public bool BagAction(byte slot, ZyrItem item) => false;
    public bool DropFromBag(byte slot, ZyrItem item, Vector2 screen) => false;
    public bool BagSlotTapped(byte slot) => false;
    public bool HoldsBagSlot(byte slot) => false;
    public bool MoneyButton() => false;

    public void FillSortSlots(List<ZyrItem?> slots)
    {
        for (var slot = 0; slot < storage.Capacity; slot++)
            slots.Add(storage.Get(slot));
    }

    public Packet? SortMove(BagSort.Move move) => Npc == 0 ? null : storage.MovePacket(move.From, move.To, move.Count, Npc);

    /// <summary>Storages have no button for that.</summary>
    public MoveAllStep NextMoveAll(out Packet? packet)
    {
        packet = null;
        return MoveAllStep.Done;
    }
}
