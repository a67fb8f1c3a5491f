using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

public sealed partial class ZyrStoreWindow
{
    /// <summary>The window itself: tabs with pages of goods, and what was sold last.</summary>
    sealed partial class View(ZyrStoreWindow owner) : GameWindow(owner.context)
    {
        const int FirstGoodId = 100, FirstBuyBackId = 50, Columns = 6, Pitch = 36, Left = 21, Top = 71, Side = 32;
        const int Width = 254, Height = 370;

        readonly PcSlot[] goods = new PcSlot[ShopData.SlotsPerPage];
        readonly PcSlot?[] buyBack = new PcSlot?[BuyBackList.Capacity];
        readonly List<PcTab> tabs = new(ShopData.TabWindows);
        TradeTooltip tooltip = null!;
        PcSpin? pages;
        Button? repair, repairAll;
        List<ShopGood> drawn = [];
        int tab;
        PcSlot? selected;
        double selectedAt;

        public UiRect? Root => Window?.Root;

        protected override long Revision => Trade?.BuyBack.Changes ?? 0;

        public void Show(string title)
        {
            Open();
            if (Window is not { } window)
                return;
            TradeUi.SetTitle(window.Root, ZyrUi.Plain(title));
            ShowTabs(window.Root);
            ChooseTab(0);
            var repairs = Trade?.OffersRepair(owner.Npc) == true;
            repair?.Owner.ActiveSelf = repairs;
            repairAll?.Owner.ActiveSelf = repairs;
        }

        public void Unselect()
        {
            selected?.Selected = false;
            selected = null;
            tooltip.Hide();
        }

        protected override PcWindow Build() => owner.ui.Frame("Store", "GDR_STORE", Width, Height, null);

        protected override void Built(PcWindow window)
        {
            var room = owner.ui.Inner(window.Root, "ifstore.txt");
            PcLayoutBuilder.OverFrame(window, room.Root);
            for (var i = 0; i < goods.Length; i++)
            {
                var at = i;
                var rect = room.ById.GetValueOrDefault(FirstGoodId + i) ?? PcLayoutBuilder.Place(room.Root, $"GDR_STORE_SLOT_{FirstGoodId + i}",
                    i % Columns * Pitch + Left, i / Columns * Pitch + Top, Side, Side, Context.Scale);
                var slot = goods[i] = new(rect, (byte)i, null, Context.Scale, _ => GoodTapped(at)) { BadgeLock = AlchemyData.BadgeLock };
                MakeDraggable(slot, screen =>
                {
                    if (GoodAt(at) is not { } good || Handlers.Ask(() => owner.GoodDropped?.Invoke(Tab!, good, screen) == true, false, "to take a good"))
                        return;
                    if (IsOverBag(screen))
                        owner.Buy(Tab!, good);
                });
            }
            for (var i = 0; i < buyBack.Length; i++)
                if (room.ById.GetValueOrDefault(FirstBuyBackId + i) is { } rect)
                {
                    var slot = buyBack[i] = new(rect, (byte)i, null, Context.Scale, SoldTapped);
                    MakeDraggable(slot, screen =>
                    {
                        if (slot.Item is { } item && IsOverBag(screen))
                            owner.AskBuyBack(item);
                    });
                }
            pages = room.Spin("GDR_STORE_SPIN_PAGE");
            pages?.ValueChanged += _ =>
            {
                Unselect();
                Changed();
            };
            (repair, repairAll) = (room.Button("GDR_STORE_BTN_REPAIR"), room.Button("GDR_STORE_BTN_REPAIRALL"));
            repair?.Clicked += owner.PickRepairs;
            repairAll?.Clicked += owner.RepairAll;
            tooltip = new(window.Root, Context.Scale) { Unpick = Unselect };
            for (var i = 0; i < goods.Length; i++)
            {
                var at = i;
                owner.ui.ExplainAtRest(goods[i], tooltip, Context.Scale, () => GoodAt(at) is { } good ? PriceOf(good) : null);
            }
            foreach (var sold in buyBack)
                if (sold != null)
                    owner.ui.ExplainAtRest(sold, tooltip, Context.Scale, () => sold.Item is { } item ? PriceOf(item) : null);
        }

        protected override void Redraw(PcWindow window)
        {
            drawn = Drawn(Tab);
            for (var i = 0; i < goods.Length; i++)
            {
                goods[i].ResetBadgeLock();
                goods[i].Set(GoodAt(i)?.AsItem(), showCount: false, showBadge: true);
            }
            for (var i = 0; i < buyBack.Length; i++)
            {
                var item = Trade?.BuyBack.Item(i);
                if (buyBack[i] == selected && selected != null && selected.Item != item)
                    Unselect();
                buyBack[i]?.Set(item, TradeUi.ShowsCount(item));
            }
        }

        public override void CloseByPlayer()
        {
            if (!Handlers.Ask(owner.CloseAsked, false, "to ask before a store is closed"))
                Close();
        }

        protected override void Closed()
        {
            Unselect();
            owner.OnClosed();
        }

        ShopTab? Tab => tab < owner.Tabs.Count ? owner.Tabs[tab] : null;

        List<ShopGood> Drawn(ShopTab? tab) => ShopData.Drawn(tab, good => Handlers.Ask(owner.Listed, good, true, "to say whether a good shows"));

        ShopGood? GoodAt(int place) => drawn.ElementAtOrDefault((pages?.Value ?? 0) * ShopData.SlotsPerPage + place);

        bool IsOverBag(Vector2 screen) => Handlers.Ask(owner.OverBag, screen, false, "to find the bag");

        void ShowTabs(UiRect window)
        {
            const int firstId = 200, x = 16, y = 38, width = 56, height = 24;

            foreach (var old in tabs)
                old.Button.Owner.Destroy();
            tabs.Clear();
            var shown = ShopData.TabsShown(owner.Tabs.Count);
            if (shown < owner.Tabs.Count)
                Log.Warning($"[ZyrMobile] a shop has {owner.Tabs.Count} tabs, of which {shown} show");
            for (var i = 0; i < shown; i++)
            {
                var (at, named) = (i, owner.Tabs[i]);
                var label = Context.Data?.Names?.Get(named.NameStrId) is { Length: > 0 } name ? name : named.Code;
                var made = PcTab.Create(window, $"Tab {firstId + i}", x + i * width, y, width, height, @"interface\ifcommon\com_short_tab_off.ddj",
                    @"interface\ifcommon\com_short_tab_on.ddj", label, Context.Scale, 4, 4, 7, 4);
                made.Button.Clicked += () => ChooseTab(at);
                tabs.Add(made);
            }
        }

        void ChooseTab(int chosen)
        {
            Unselect();
            tab = chosen;
            for (var i = 0; i < tabs.Count; i++)
                tabs[i].On = i == chosen;
            // All tabs have as many pages as the fullest.
            pages?.SetRange(0, ShopData.PagesOf(owner.Tabs.Select(each => Drawn(each).Count).DefaultIfEmpty().Max()) - 1);
            pages?.SetValueWithoutNotify(0);
            Changed();
        }
    }
}
