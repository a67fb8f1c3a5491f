using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>What the player and another one give each other. Only answers of the server change the offers and close the window.</summary>
public sealed partial class ZyrExchangeWindow : GameWindow
{
    readonly ExchangeSide mine, partner;
    readonly Inventory inventory;
    readonly Action<string> notice;
    readonly TradeUi ui;
    readonly ExchangeProtocol.ExchangeButton button = new();

    string partnerName = "", warningText = "";
    string? partnerGuild;
    byte partnerJob = ExchangeProtocol.NoJobSuit;
    ZyrEntity? partnerEntity;

    public ZyrExchangeWindow(WindowContext context, ExchangeSide mine, ExchangeSide partner, Inventory inventory, Action<string> notice) : base(context)
    {
        (this.mine, this.partner, this.inventory, this.notice) = (mine, partner, inventory, notice);
        ui = new(context.Root, context.Data, context.Layouts, context.Text, context.Scale) { Equipped = slot => inventory.Get(slot) };
    }

    /// <summary>Which items of the bag are offered has changed.</summary>
    public event Action? BagLocksChanged;

    /// <summary>Null before it was first opened.</summary>
    public UiRect? Root => Window?.Root;
    public IMessageBox? Questions { get => ui.Questions; set => ui.Questions = value; }
    public Func<string?>? MyName { get; set; }
    public Func<string?>? MyGuild { get; set; }
    public Func<byte>? MyJobState { get; set; }
    public Func<string, bool>? IsFriend { get; set; }

    /// <summary>Somebody's name and guild, of whom at least one belongs to the player's guild or union.</summary>
    public Func<string, string?, bool>? IsAlly { get; set; }
    public Action<NotifyKind, string>? Notify { get; set; }

    /// <summary>Shows the text of a code of a type.</summary>
    public Action<byte, ushort>? ServerMessage { get; set; }

    /// <summary>Whether a point of the screen is over the bag.</summary>
    public Func<Vector2, bool>? OverInventory { get; set; }

    protected override long Revision => mine.Revision + partner.Revision + inventory.Changes;

    public void SetPartner(ZyrEntity? partner, ZyrEntity? me)
    {
        partnerEntity = partner;
        this.me = me;
        ShowPortraits();
    }

    /// <param name="jobState">4 without a job suit.</param>
    public void Open(string? name, string? guild, byte jobState)
    {
        (partnerName, partnerGuild, partnerJob) = (name ?? "", guild, jobState);
        button.Reset();
        Open();
        if (!IsOpen)
            return;
        Unpick();
        log?.Clear();
        FollowOldLayout();
        ShowPortraits();
        Started();
        WarnOfPartner();
    }

    /// <summary>Draws what both offer now.</summary>
    public void Refresh() => Changed();

    /// <summary>Asks the server to end the exchange.</summary>
    public void Cancel()
    {
        Unpick();
        Context.Send(ExchangeProtocol.Cancel());
    }

    // What the server answered: its result, 1 for yes, and why not.
    public void ConfirmAnswered(byte result, ushort error)
    {
        if (result == ExchangeProtocol.Done)
        {
            button.Confirmed(true);
            mine.Confirmed = true;
            Changed();
            GuardApproval();
        }
        else if (result == ExchangeProtocol.Refused)
            Refuse(error);
    }

    public void AcceptAnswered(byte result, ushort error)
    {
        if (result == ExchangeProtocol.Refused)
            Refuse(error);
        button.Accepted(result == ExchangeProtocol.Done);
        Changed();
    }

    public void PartnerConfirmed()
    {
        button.PartnerConfirm();
        partner.Confirmed = true;
        Changed();
        GuardApproval();
    }

    /// <summary>The bag's item is offered here.</summary>
    public bool LocksBagSlot(byte slot) => IsOpen && mine.FromBag.ContainsValue(slot);

    public override void CloseByPlayer() => Cancel();

    /// <summary>
    /// "Approve" has come alive where "Confirm" stood, unread. Neither the second half of a double click means it, nor who
    /// presses again because the answer took long.
    /// </summary>
    void GuardApproval()
    {
        if (button is not { MineConfirmed: true, Enabled: true } || Root is not { } window)
            return;
        UiInput.DropTaps(window.Owner);
        Guard();
    }

    protected override void Closed()
    {
        Unpick();
        ui.Money.Close();
        partnerEntity = me = null;
        ShowPortraits();
        Handlers.Run(BagLocksChanged, "after an exchange was closed");
    }
}
