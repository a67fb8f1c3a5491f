using KestravaSecurityApi;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What the player puts up: items of the bag wait in the list until he registers them together.
public sealed partial class ZyrConsignmentFeature : IBagPartner
{
    /// <summary>Registrations under way, by the bag's slots.</summary>
    readonly Dictionary<byte, ConsignmentRegisterRow> sent = [];
    readonly AwaitedAnswer registered = new(patience: 10);

    bool IBagPartner.IsOpen => window is { RegisterVisible: true };

    /// <summary>The bag's item is being registered.</summary>
    public bool LocksBagSlot(byte slot) => IsUnderWay(slot) || Book.Registration.PendingRows.Any(row => row.Slot == slot);

    // One that is answered late still finds what it was about.
    bool IsUnderWay(byte slot) => registered.IsPending && sent.ContainsKey(slot);

    public string? BagActionLabel(byte slot, ZyrItem item) => window is { RegisterVisible: true } ? Say("UIIT_CTL_STALL_REGISTER", "Register") : null;

    public bool BagAction(byte slot, ZyrItem item)
    {
        if (window is not { RegisterVisible: true })
            return false;
        Offer(slot, item, -1);
        return true;
    }

    public bool DropFromBag(byte slot, ZyrItem item, Vector2 screen)
    {
        if (window is not { RegisterVisible: true, Root: { } root } || !IconDrag.IsOver(root, screen))
            return false;
        if (window.RegisterRowAt(screen) is >= 0 and var row)
            Offer(slot, item, row);
        return true;
    }

    public bool BagSlotTapped(byte slot) => false;
    public bool HoldsBagSlot(byte slot) => false;

    /// <summary>Fills the rows of the player's list from the book; what waits there goes back to the bag.</summary>
    internal void DrawRegistration(int sortKey)
    {
        if (Book.Registration.Draw(sortKey).Count == 0)
            return;
        CloseQuestion();
        World.Inventory?.NotifyChanged();
    }

    /// <summary>What it was about is out of sight, and a "Yes" would do nothing.</summary>
    internal void CloseQuestion() => boxes?.Close();

    internal void DropPending() => DrawRegistration(0);

    internal void AskRegister()
    {
        if (alchemyOpen?.Invoke() == true)
            Line(ConsignmentMessages.AlchemyOpen);
        else if (Requests().ToList() is { Count: > 0 } rows)
            Boxes.AskRegister(Book.Registration.PendingDeposit(), agreed => Register(rows, agreed));
    }

    internal void AskCancel()
    {
        var (kind, registration) = (Book.Registration.CancelKind(), Book.Registration);
        // The click was on its way to one thing that has just gone.
        if (kind == ConsignmentRegistration.Cancelling.CancelAll && Input.Now - changedAt < ClickGuard.Seconds)
            return;
        var row = registration.Picked >= 0 ? registration.Rows[registration.Picked] : null;
        var (slot, id) = (row?.Slot, row?.Record?.Id);
        var item = row?.Item?.Ref ?? World.Data?.Items?.Get(row?.Record?.RefItemId ?? 0);
        Boxes.AskCancel(kind, item == null ? "" : World.Data?.DisplayName(item) ?? item.CodeName, () =>
        {
            switch (kind)
            {
                case ConsignmentRegistration.Cancelling.CancelAll:
                    World.TrySend(ConsignmentProtocol.CancelAll());
                    break;
                case ConsignmentRegistration.Cancelling.CancelPicked when id is { } picked:
                    World.TrySend(ConsignmentProtocol.Cancel(picked));
                    break;
                case ConsignmentRegistration.Cancelling.ClearPending:
                    DropPending();
                    break;
                case ConsignmentRegistration.Cancelling.ClearPicked:
                    if (registration.PendingRows.FirstOrDefault(row => row.Slot == slot) is { } waiting)
                        registration.Drop(waiting);
                    World.Inventory?.NotifyChanged();
                    break;
            }
            window?.Changed();
        });
    }

    void ListenToRegistrations()
    {
        On(ConsignmentProtocol.RegisterResponse, OnRegistered);
        On(ConsignmentProtocol.CancelResponse, OnCancelled);
        Listen(() => World.Inventory?.Changed += OnBagChanged, () => World.Inventory?.Changed -= OnBagChanged);
    }

    void OnBagChanged()
    {
        if (World.Inventory is not { } bag || !Book.Registration.DropMoved(bag))
            return;
        changedAt = Clock.UnscaledTime;
        CloseQuestion();
        window?.Changed();
    }

    /// <param name="row">Where it was let go; −1 for nowhere.</param>
    void Offer(byte slot, ZyrItem item, int row)
    {
        var registration = Book.Registration;
        switch (ConsignmentRules.CanRegister(registration.FirstFreeRow(), fromBag: true, Boxes.HoldsGoods, item, World.MainPopup?.SlotLocked?.Invoke(slot) ?? LocksBagSlot(slot),
            row >= 0 && registration.Rows[row].Waits))
        {
            case ConsignmentDrop.Ok:
                var stack = item.Stack;
                Boxes.AskPrice(item, price =>
                {
                    if (window is { RegisterVisible: true } && World.Inventory?.Get(slot) == item && item.Stack == stack &&
                        registration.AddPending(slot, item, ConsignmentRegistration.CountOf(item), price) >= 0)
                        World.Inventory.NotifyChanged();
                    window?.Changed();
                });
                break;
            case ConsignmentDrop.PageFull:
                Line(ConsignmentMessages.NoRoom);
                break;
            case ConsignmentDrop.CannotTrade:
                World.ServerMessage(ServerMessages.Item, ExchangeProtocol.ErrorCannotTrade);
                break;
            case ConsignmentDrop.CashItem:
                TellRefusal(ConsignmentMessages.CashItem);
                break;
        }
    }

    IEnumerable<ConsignmentRegisterRow> Requests() => Book.Registration.PendingRows.Where(row => !IsUnderWay(row.Slot)).Select(row =>
        new ConsignmentRegisterRow(row.Slot, row.Count, row.Item!.RefItemId, World.Data?.StallGroup(row.Item.Ref?.Type.Value ?? 0) ?? 0, row.Price));

    void Register(List<ConsignmentRegisterRow> rows, bool agreed)
    {
        if (!agreed)
            Line(ConsignmentMessages.NotAgreed);
        // Only what the box was about.
        else if (rows.SequenceEqual(Requests()) && ConsignmentProtocol.Register(rows) is { } request && World.TrySend(request))
        {
            registered.Asked();
            foreach (var row in rows)
                sent[row.Slot] = row;
        }
    }

    void OnRegistered(Packet packet)
    {
        var records = IsDone(packet) ? ConsignmentProtocol.ReadRegistered(packet) : [];
        foreach (var record in records)
            if (sent.Remove((byte)(record.BagIndex + InventoryProtocol.FirstBagSlot), out var row))
                (record.Count, record.Price) = (row.Count, row.Price);
        // What was sent after it is answered later.
        if (records.Count == 0)
            sent.Clear();
        registered.Answered();
        if (records.Count > 0)
            foreach (var slot in Book.Registration.Acknowledged(records))
                World.Inventory?.Slots.Remove(slot);
        World.Inventory?.NotifyChanged();
        if (records.Count > 0)
            ShowNews();
    }

    void OnCancelled(Packet packet)
    {
        if (!IsDone(packet) || World.Data is not { } data)
            return;
        foreach (var back in ConsignmentProtocol.ReadCancelled(packet, data))
        {
            Book.Registration.Cancelled(back.Id);
            Receive(back.Slot, back.Item);
        }
        World.Inventory?.NotifyChanged();
        ShowNews();
    }
}
