using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The player's own stall, or one that he visits. The bag stands beside it.</summary>
public sealed class ZyrStallWindow : IBagPartner, IBagMoneyPartner
{
    const uint ChatColor = 0xFFDBC99B;

    readonly Stall stall;
    bool mine;

    public ZyrStallWindow(WindowContext context, Stall stall, Inventory inventory, Action<string> notice)
    {
        this.stall = stall;
        Root = ZyrUi.Rect(context.Root, "Stall");
        Root.Owner.ActiveSelf = false;
    }

    /// <summary>Which items of the bag are goods has changed.</summary>
    public event Action? BagLocksChanged;

    public UiRect Root { get; }
    public bool IsOpen => Root.Owner is { Gone: false, ActiveSelf: true };

    /// <summary>The player writes to those in the stall.</summary>
    public bool ChatTyping => false;
    public ZyrMainPopup? BagWindow { get; set; }
    public IMessageBox? Questions { get; set; }
    public Func<uint, string?>? NameOf { get; set; }
    public Func<ServerClientConfig?>? ServerConfig { get; set; }
    public Func<bool>? InTown { get; set; }

    /// <summary>Shows the text of a code of a type.</summary>
    public Action<byte, ushort>? ServerMessage { get; set; }

    /// <summary>A text has words that nobody may say.</summary>
    public Func<string, bool>? ChatRestricted { get; set; }
    public Action<string>? SendChat { get; set; }

    // A stall that goes on without its owner.
    public Func<bool>? OfflineEnabled { get; set; }
    public Action<OfflineStall.Press>? OfflinePressed { get; set; }

    /// <param name="mine">The player may change the goods.</param>
    public void Open(bool mine, string? ownerName)
    {
        this.mine = mine;
        Root.Owner.ActiveSelf = true;
        Refresh();
        BagWindow?.OpenBeside(Root, fresh: true);
    }

    public void Close()
    {
        Root.Owner.ActiveSelf = false;
        KitEvents.Run(BagLocksChanged, "after a stall was closed");
    }

    /// <summary>Asks the server to end the stall or the visit.</summary>
    public void CloseByPlayer() { }

    /// <summary>Draws what the stall has now.</summary>
    public void Refresh() => KitEvents.Run(BagLocksChanged, "after the goods of a stall changed");

    /// <summary>Tells what became of a change.</summary>
    public void ShowUpdate(in StallProtocol.UpdateNotes notes) { }
    public void AddChatLine(string? text, uint argb = ChatColor) { }

    /// <summary>The bag's item is for sale here.</summary>
    public bool LocksBagSlot(byte slot) => mine && IsOpen && stall.Goods.Any(good => good.Value.BagSlot == slot);

    public string? BagActionLabel(byte slot, ZyrItem item) => null;
    public bool BagAction(byte slot, ZyrItem item) => false;
    public bool DropFromBag(byte slot, ZyrItem item, Vector2 screen) => false;
    public bool BagSlotTapped(byte slot) => false;
    public bool HoldsBagSlot(byte slot) => false;

    /// <summary>Nobody drops gold while he has a stall.</summary>
    public bool MoneyButton() => true;
}
