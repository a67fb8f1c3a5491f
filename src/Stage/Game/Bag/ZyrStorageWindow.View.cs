using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

public sealed partial class ZyrStorageWindow
{
    /// <summary>The window itself: a page of places, the pages' arrows and the gold.</summary>
    sealed partial class View(ZyrStorageWindow owner) : GameWindow(owner.context)
    {
        const int FirstSlotId = 100, Columns = 6, Pitch = 36, Left = 21, Top = 71, Side = 32;
        const int Width = 254, Height = 317;

        readonly PcSlot[] slots = new PcSlot[StorageProtocol.SlotsPerPage];
        readonly ContainerSortButtons sorting = new(owner.storage.Guild ? ContainerSort.Kind.GuildStorage : ContainerSort.Kind.Storage, owner, owner.context);
        TradeTooltip tooltip = null!;
        PcSpin? pages;
        PcText? gold;
        double pickedAt;
        ZyrItem? pickedItem;

        public UiRect? Root => Window?.Root;
        public int Page { get; private set; }

        /// <summary>The item that the next tap moves.</summary>
        public byte? Picked { get; private set; }

        protected override long Revision => owner.storage.Changes;

        public void ShowFirstPage()
        {
            Page = 0;
            Unpick();
            Open();
        }

        public void Unpick()
        {
            if (Picked == null)
                return;
            Picked = null;
            tooltip.Hide();
            Changed();
        }

        public IEnumerable<ZyrItem> ShownItems() => IsOpen ? slots.Select(static slot => slot.Item).OfType<ZyrItem>() : [];

        /// <summary>The place below a point; null beside all, and for those that the storage doesn't have.</summary>
        public byte? PlaceAt(Vector2 screen) =>
            Array.FindIndex(slots, slot => slot.Rect.Contains(screen)) is >= 0 and var at && !slots[at].Blocked ? NumberOf(at) : null;

        protected override PcWindow Build() => owner.storage.Guild
            ? owner.ui.Frame("Guild storage", "GDR_GUILDSTORAGEROOM", Width, Height, owner.Title)
            : owner.ui.Frame("Storage", "GDR_STORAGEROOM", Width, Height, owner.Title);

        protected override void Built(PcWindow window)
        {
            var room = owner.ui.Inner(window.Root, "ifstorageroom.txt");
            PcLayoutBuilder.OverFrame(window, room.Root);
            for (var i = 0; i < slots.Length; i++)
            {
                var at = i;
                var rect = room.ById.GetValueOrDefault(FirstSlotId + i) ?? PcLayoutBuilder.Place(room.Root, $"GDR_STORAGE_SLOT_{FirstSlotId + i}",
                    i % Columns * Pitch + Left, i / Columns * Pitch + Top, Side, Side, Context.Scale);
                slots[i] = new(rect, (byte)i, null, Context.Scale, _ => Tapped(at))
                {
                    BadgeLock = AlchemyData.BadgeLock,
                };
                MakeDraggable(slots[i], at);
            }
            pages = room.Spin("GDR_STORAGE_SPIN_PAGE");
            pages?.ValueChanged += page =>
            {
                Page = page;
                Unpick();
                Changed();
            };
            gold = room.Text("GDR_STORAGE_STA_MONEY");
            room.Use("GDR_STORAGE_BTN_MONEY", () =>
                owner.AskGold(owner.storage.Guild ? MoneyBoxKind.GuildWithdraw : MoneyBoxKind.Withdraw, owner.storage.Gold));
            sorting.Make(room.Root, owner.Settings);
            tooltip = new(window.Root, Context.Scale) { Unpick = Unpick };
            foreach (var slot in slots)
                owner.ui.ExplainAtRest(slot, tooltip, Context.Scale);
        }

        protected override void Redraw(PcWindow window)
        {
            var storage = owner.storage;
            var last = StorageProtocol.PagesOf(storage.Capacity) - 1;
            Page = Math.Clamp(Page, 0, last);
            pages?.SetRange(0, last);
            pages?.SetValueWithoutNotify(Page);
            if (Picked is { } picked && storage.Get(picked) != pickedItem)
                Unpick();
            for (var i = 0; i < slots.Length; i++)
            {
                var item = storage.Get(FirstOfPage + i);
                slots[i].Blocked = FirstOfPage + i >= storage.Capacity;
                slots[i].ResetBadgeLock();
                slots[i].Set(item, TradeUi.ShowsCount(item));
                slots[i].Selected = item != null && Picked == FirstOfPage + i;
            }
            if (gold != null)
                (gold.Text, gold.Color) = (GoldText.Format(storage.Gold), HudKit.Argb(GoldText.Color(storage.Gold)));
        }

        protected override void Closed()
        {
            Unpick();
            sorting.Stop();
            owner.OnHidden();
        }

        int FirstOfPage => Page * StorageProtocol.SlotsPerPage;

        byte NumberOf(int at) => (byte)(FirstOfPage + at);
    }
}
