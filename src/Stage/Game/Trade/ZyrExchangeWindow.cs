using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>What the player and another one give each other.</summary>
public sealed class ZyrExchangeWindow
{
    readonly ExchangeSide mine;

    public ZyrExchangeWindow(WindowContext context, ExchangeSide mine, ExchangeSide partner, Inventory inventory, Action<string> notice)
    {
        this.mine = mine;
        Root = ZyrUi.Rect(context.Root, "Exchange");
        Root.Owner.ActiveSelf = false;
    }

    /// <summary>Which items of the bag are offered has changed.</summary>
    public event Action? BagLocksChanged;

    public UiRect Root { get; }
    public bool IsOpen => Root.Owner is { Gone: false, ActiveSelf: true };
    public IMessageBox? Questions { get; set; }
    public Func<string?>? MyName { get; set; }
    public Func<string?>? MyGuild { get; set; }
    public Func<byte>? MyJobState { get; set; }
    public Action<NotifyKind, string>? Notify { get; set; }

    /// <summary>Shows the text of a code of a type.</summary>
    public Action<byte, ushort>? ServerMessage { get; set; }

    /// <summary>Whether a point of the screen is over the bag.</summary>
    public Func<Vector2, bool>? OverInventory { get; set; }

    /// <param name="build">Makes the figures for the two portraits.</param>
    public void SetModels(Func<ZyrEntity, ZyrModel?> build) { }
    public void SetPartner(ZyrEntity? partner, ZyrEntity? me) { }

    /// <param name="jobState">4 without a job suit.</param>
    public void Open(string? name, string? guild, byte jobState)
    {
        Root.Owner.ActiveSelf = true;
        Refresh();
    }

    public void Close()
    {
        Root.Owner.ActiveSelf = false;
        KitEvents.Run(BagLocksChanged, "after an exchange was closed");
    }

    /// <summary>Draws what both offer now.</summary>
    public void Refresh() => KitEvents.Run(BagLocksChanged, "after the offers of an exchange changed");

    /// <summary>Asks the server to end the exchange.</summary>
    public void Cancel() { }

    // What the server answered: its result, 1 for yes, and why not.
    public void ConfirmAnswered(byte result, ushort error) { }
    public void AcceptAnswered(byte result, ushort error) { }
    public void PartnerConfirmed() { }
    public void Completed() { }
    public void Cancelled(ushort code) { }

    /// <summary>The bag's item is offered here.</summary>
    public bool LocksBagSlot(byte slot) => IsOpen && mine.FromBag.ContainsValue(slot);

    /// <summary>An item was let go; true when the window took it, even if nothing came of it.</summary>
    public bool DropFromBag(ZyrItem item, byte slot, Vector2 screen) => false;
}
