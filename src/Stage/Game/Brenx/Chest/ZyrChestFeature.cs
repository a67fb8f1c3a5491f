using KestravaSecurityApi;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The chest in which the server keeps rewards and purchases until the player takes them into his bag.</summary>
public sealed class ZyrChestFeature : WorldFeature
{
    const string IconDdj = @"interface\ifcommon\tavix\chest_guide_1.ddj", GlowDdj = @"interface\ifcommon\tavix\chest_guide_2.ddj";

    /// <summary>Only the first pages have a button.</summary>
    const int LastPage = ChestProtocol.PageButtons - 1;

    // One for each list.
    readonly PageAsking items = new(ChestProtocol.KindItems), logs = new(ChestProtocol.KindLogs);

    /// <summary>The bag's answer to the last request: only then is known what room it has left.</summary>
    readonly AwaitedAnswer bag = new();
    ZyrChestWindow? window;
    bool iconEnabled, chestSeen;
    uint taken;

    public ChestBook Book { get; private set; } = new();
    public int FreeSlots => World.Inventory?.FreeBagSlotCount ?? 0;

    public void Toggle() => (window ??= World.Windows() is { } context ? new(context, this) : null)?.Toggle();

    public void Take(uint rowId)
    {
        if (FreeSlots == 0)
            TellFull();
        else
            World.Send(ChestProtocol.TakeRequest(rowId));
    }

    /// <summary>Takes one thing after another while there is room.</summary>
    public void TakeAll()
    {
        // The second half of a double click would ask for the same thing again, and its refusal end it all.
        if (!bag.IsPending)
            Do(Book.StartTakeAll(FreeSlots, out var row), row);
    }

    /// <summary>Goes on with taking everything, which waits while the window is closed.</summary>
    void TakeNext()
    {
        // An answer may come twice, or before the thing has left the chest: nothing is asked for again.
        if (Book.TakingAll && !bag.IsPending && window is { Stands: true } && !(Book.Items is [var first, ..] && first.Id == taken))
            Do(Book.NextTake(FreeSlots, out var row), row);
    }

    /// <summary>The player taps the button of a page.</summary>
    public void AskPage(bool ofLogs, int page)
    {
        var (shown, count) = ofLogs ? (Book.LogPage, Book.LogPages) : (Book.ItemPage, Book.ItemPages);
        if (page < count && page != shown)
            RequestPage(ofLogs, page);
    }

    public void RequestPage(bool ofLogs, int page)
    {
        if (page > LastPage)
            return;
        var asking = ofLogs ? logs : items;
        asking.Waiting = page;
        asking.Send(World);
    }

    public string ItemName(uint refItemId) => World.Data?.Items?.Get(refItemId) is { } item ? World.Text(item.NameStrId, "") ?? "" : "";

    public Texture? ItemIcon(uint refItemId) =>
        World.Data?.Items?.Get(refItemId)?.IconPath is { Length: > 0 } icon ? ZyrUiTextures.Get(@"icon\" + icon.TrimStart('\\')) : null;

    public override void Tick(float deltaTime)
    {
        items.Send(World);
        logs.Send(World);
    }

    protected override void Attached()
    {
        var settings = World.ClientSettings;
        iconEnabled = settings?.IsOn(ChestProtocol.IconSetting) == true;
        Book = new() { IconOnlyWithItems = iconEnabled && settings!.IsOn(ChestProtocol.IconOnlyWithItemsSetting) };
        chestSeen = false;

        On(ChestProtocol.Items, packet => Changed(Book.OnItems(packet, Known, out var icon), icon, seen: true));
        On(ChestProtocol.ItemAdded, OnItemAdded);
        On(ChestProtocol.ItemRemoved, packet =>
        {
            Changed(Book.OnItemRemoved(packet, out var icon), icon);
            TakeNext();
        });
        On(ChestProtocol.Logs, packet => Changed(Book.OnLogs(packet, Known)));
        On(ChestProtocol.LogAdded, packet => Changed(Book.OnLogAdded(packet, Known)));
        Listen(() => World.BagMoveAnswered += OnBagMoved, () => World.BagMoveAnswered -= OnBagMoved);
        Keep(BrenxMenu.Register(BrenxMenu.Chest, Toggle, () => chestSeen || World.ClientSettings?.GetString(ChestProtocol.IconSetting, null) != null));
        Keep(BrenxMenu.RegisterWindow(BrenxMenu.ChestWindow, Toggle));
        if (iconEnabled && !Book.IconOnlyWithItems)
            ShowIcon(ChestIconChange.Show);
    }

    protected override void Detached()
    {
        ShowIcon(ChestIconChange.Hide);
        window?.Dispose();
        window = null;
        items.Waiting = logs.Waiting = null;
    }

    bool Known(uint refItemId) => World.Data?.Items?.Get(refItemId) != null;

    void OnItemAdded(Packet packet)
    {
        var row = Book.OnItemAdded(packet, Known, out var icon);
        Changed(row != null, icon, seen: true);
        if (row != null)
            World.SystemLine(ChestProtocol.ReceivedLine(World.Text("BRENX_MSG_CHEST_ITEM_RECEIVED", "You have recieved item [%s] into your chest."), ItemName(row.RefItemId)),
                SystemMessageRules.ColorSystem);
    }

    void Changed(bool isRead, ChestIconChange icon = ChestIconChange.None, bool seen = false)
    {
        if (!isRead)
            return;
        chestSeen |= seen;
        window?.Changed();
        ShowIcon(icon);
    }

    void ShowIcon(ChestIconChange change)
    {
        if (change == ChestIconChange.Show)
            World.AlarmGuides?.Add(AlarmGuideIds.BrenxChest, IconDdj, GlowDdj, Toggle, AlarmGuidePictures.BrenxPeriodMs);
        else if (change == ChestIconChange.Hide)
            World.AlarmGuides?.Remove(AlarmGuideIds.BrenxChest);
    }

    void OnBagMoved(ItemAction answer)
    {
        window?.Changed();
        bag.Answered();
        if (!answer.Refused || !Book.StopAfterRefusal(taken))
            TakeNext();
    }

    void Do(ChestBook.Step step, uint row)
    {
        switch (step)
        {
            case ChestBook.Step.Take:
                taken = row;
                bag.Asked();
                World.Send(ChestProtocol.TakeRequest(row));
                break;
            case ChestBook.Step.InventoryFull:
                TellFull();
                break;
            case ChestBook.Step.Done:
                RequestPage(ofLogs: false, 0);
                break;
        }
        window?.Changed();
    }

    void TellFull() =>
        World.SystemLine(World.Text("BRENX_MSG_CHEST_INVENTORY_FULL_ERROR", "Inventory is full, cannot claim anymore items."), ExpMessages.TypeAlways);

    /// <summary>Asks for pages of one list, not too often: what is asked last waits for its turn.</summary>
    sealed class PageAsking(byte kind)
    {
        readonly SendThrottle throttle = new(ChestProtocol.PageGapSeconds);

        public int? Waiting { get; set; }

        public void Send(WorldServices world)
        {
            if (Waiting is not { } page || !throttle.May(Clock.Real))
                return;
            Waiting = null;
            world.Send(ChestProtocol.Page(kind, (uint)page));
        }
    }
}
