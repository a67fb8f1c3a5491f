using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The player's own stall, or one that he visits. The bag stands beside it; only answers of the server change the stall.</summary>
public sealed partial class ZyrStallWindow : GameWindow, IBagPartner, IBagMoneyPartner
{
    readonly Stall stall;
    readonly Inventory inventory;
    readonly Action<string> notice;
    readonly TradeUi ui;
    bool mine;
    string ownerName = "";

    /// <summary>What the player asked for, by its slot: until the answer others may have changed the stall.</summary>
    readonly Dictionary<byte, StallGood> asked = [];

    public ZyrStallWindow(WindowContext context, Stall stall, Inventory inventory, Action<string> notice) : base(context)
    {
        (this.stall, this.inventory, this.notice) = (stall, inventory, notice);
        ui = new(context.Root, context.Data, context.Layouts, context.Text, context.Scale) { Equipped = slot => inventory.Get(slot) };
    }

    /// <summary>Which items of the bag are goods has changed.</summary>
    public event Action? BagLocksChanged;

    /// <summary>Null before it was first opened.</summary>
    public UiRect? Root => Window?.Root;

    /// <summary>The player writes to those in the stall.</summary>
    public bool ChatTyping => IsOpen && chatInput is { Field.IsTyping: true };
    public ZyrMainPopup? BagWindow { get; set; }
    public IMessageBox? Questions { get => ui.Questions; set => ui.Questions = value; }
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

    protected override long Revision => stall.Revision + inventory.Changes;

    bool Owns => mine && IsOpen;
    bool Changes => Owns && !stall.Selling;

    /// <param name="mine">The player may change the goods.</param>
    public void Open(bool mine, string? ownerName)
    {
        var isFresh = !IsOpen;
        if (!Stands || mine != this.mine)
        {
            chat?.Clear();
            chatInput?.Text = "";
        }
        (this.mine, this.ownerName) = (mine, ownerName ?? "");
        asked.Clear();
        Open();
        if (!IsOpen)
            return;
        Unpick();
        BagWindow?.OpenBeside(Root, isFresh);
    }

    /// <summary>Asks the server to end the stall or the visit.</summary>
    public override void CloseByPlayer()
    {
        Unpick();
        Context.Send(mine ? StallProtocol.Close() : StallProtocol.Leave());
    }

    /// <summary>Draws what the stall has now.</summary>
    public void Refresh() => Changed();

    /// <summary>What the player has bought in this slot.</summary>
    public StallGood? TakeBought(byte slot) => asked.Remove(slot, out var seen) ? seen : stall.Get(slot);

    /// <summary>The bag's item is for sale here.</summary>
    public bool LocksBagSlot(byte slot) => Owns && IsGood(slot);

    protected override void Closed()
    {
        Unpick();
        chatInput?.Blur();
        ui.Money.Close();
        Handlers.Run(BagLocksChanged, "after a stall was closed");
    }

    bool IsGood(byte bagSlot)
    {
        foreach (var (_, good) in stall.Goods)
            if (good.BagSlot == bagSlot)
                return true;
        return false;
    }
}
