/*
 * Shows the mall and passes the player's wishes on to the feature. Built makes the page, the
 * menus, the tooltip and the preview; afterwards the main page, lists of goods and the basket all
 * go through Show, which replaces the page's content. What is tried on lives in tryOn, and the
 * preview reads it through callbacks only when it is made anew, so a change there has to be
 * followed by Redress. Purchases are filtered here and then handed to the feature's boxes.
 */
using System.Text;
using ZyrMobile.Stage.Game.Mall;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The item mall: its menu, a page of goods, and the player in what he tries on. Each visit has a new one.</summary>
public sealed partial class ZyrMallWindow : FramedBox
{
    const string RightSide = "GDR_RENEWAL_ITEM_MALL_RIGHT", MyInfo = "GDR_ITEM_MALL_MYINFO_";
    const int ShortestLink = 5;

    readonly ZyrMallFeature mall;
    readonly MallData data;
    readonly MallTryOn tryOn;
    readonly StringBuilder builder = new(256);
    MallMenu menu = null!;
    /// <summary>
    /// Null until Built, so Tick and Dispose have to allow for that.
    /// </summary>
    MallPage? page;
    MallGoodMenu goodMenu = null!;
    Trade.TradeTooltip tooltip = null!;
    /// <summary>
    /// Stays null when the layout has no right side; Redress then does nothing.
    /// </summary>
    MallPreview? preview;
    /// <summary>
    /// The feature's BasketChanges at the time the basket page was last shown.
    /// </summary>
    int basketSeen;

    internal ZyrMallWindow(WindowContext context, ZyrMallFeature mall, MallData data) : base(context, "CIFNewItemMall", 800, 600)
    {
        (this.mall, this.data) = (mall, data);
        tryOn = new(mall.CharacterByCode);
    }

    /// <summary>What was set aside shows, which the player can buy together.</summary>
    internal bool ShowsBasket { get; private set; }

    protected override string LayoutFile => "ifnewitemmall.txt";
    protected override IReadOnlyList<string> Sections { get; } = ["Create", "MyInfo"];
    protected override string Frame => @"interface\frame\mall_wnd_";
    protected override string Title => mall.Text("UIIT_STT_MIRELMALL", "Item Mall");
    protected override bool HasClose => true;
    protected override long Revision => mall.Changes;

    /// <summary>
    /// Asks the feature, which keeps the window open during a purchase or while a box is open.
    /// </summary>
    public override void CloseByPlayer() => mall.Close();

    /// <summary>Once a frame.</summary>
    internal void Tick() => page?.Tick();

    internal void Redress() => preview?.Invalidate();

    /// <summary>What was bought isn't only tried on any more.</summary>
    internal void Bought(MallPackage package)
    {
        if (tryOn.TakeOff(package))
            Redress();
    }

    internal void ShowMainPage()
    {
        menu.CloseRow();
        // Filters each section by what is on sale and leaves out those with nothing left, heading
        // included. A heading without a text shows its key.
        Show(false, from part in data.MainPage(ZyrMallFeature.Now)
                    let sold = OnSale(part.Goods)
                    where sold.Count > 0
                    select ((string?)mall.Text(part.Section.TextKey, part.Section.TextKey), (IReadOnlyList<MallGood>)sold));
    }

    internal void ShowGoods(IReadOnlyList<MallGood> goods) => Show(false, [(null, goods)]);

    internal void ShowBasket()
    {
        // Noted here so that Redraw doesn't take the page just shown for an outdated one.
        basketSeen = mall.BasketChanges;
        // Goods that are off sale stay in the basket and are only left out of the page.
        Show(true, [(null, OnSale(mall.Basket))]);
    }

    internal List<MallGood> OnSale(IEnumerable<MallGood> goods) => [.. goods.Where(mall.OnSale)];

    internal void BuyBasket() => BuyAll(mall.Basket, isBasket: true);

    internal void CloseGoodMenu()
    {
        goodMenu.Close();
        tooltip.Hide();
    }

    /// <summary>Shows the player in something, in place of what can't be worn with it.</summary>
    internal void TryOn(MallGood good)
    {
        // These cases pass in silence, while something that doesn't fit the character brings a
        // message.
        if (mall.IsDealing || mall.Boxes.IsOpen || !CanTryOn(good))
            return;
        if (!mall.CanWear(good.Package))
        {
            mall.EquipRefused();
            return;
        }
        tryOn.PutOn(good);
        Redress();
    }

    internal bool CanTryOn(MallGood good) => MallRules.CanTryOn(good.Package, mall.CharacterByCode);

    protected override void Built(PcWindow window)
    {
        // Advertisements, which nothing fills.
        foreach (var part in new[] { RightSide + "_EVENT_POPUP", RightSide + "_EVENT_POPUP_BTN", MyInfo + "MONEY_SIGN" })
            window.Find(part)?.Owner.ActiveSelf = false;
        page = new(mall, Context, window.Root, Tapped, CloseGoodMenu);
        menu = new(mall, Context, window.Root, data, this);
        BuildPreview(window);
        OnClick("GDR_RENEWAL_ITEM_MALL_MAIN_BTN", ShowMainPage);
        OnClick(RightSide + "_BTN02", TakeOff);
        OnClick(RightSide + "_MIRELBUYLIST_BTN03", () => mall.ShowMirelList(isBought: true));
        OnClick(RightSide + "_MIRELRECIEVELIST_BTN04", () => mall.ShowMirelList(isBought: false));
        OnClick(RightSide + "_BTN01", () => BuyAll(tryOn.Goods, isBasket: false));
        BindLink("BUY_MIREL_BTN", "UIIT_STT_MIRELMALL_BUY_MIREL_LINK");
        BindLink("COUPON_EXCHANGE_BTN", "UIIT_STT_MIRELMALL_COUPON_EXCHANGE_LINK");
        BindSearch(window);
        tooltip = new(window.Root, Context.Scale) { ClosesOnTouchAway = true };
        goodMenu = new(mall, Context, window, this);
        // Has to come last: it closes the menu's row, the good menu and the tooltip and fills the
        // page, so all four must exist.
        ShowMainPage();

        void OnClick(string button, Action pressed) => window.Use(button, () => Handlers.Run(pressed, $"after a press on {button}"));

        void BindLink(string name, string key)
        {
            if (window.Button(MyInfo + name) is not { } button)
                return;
            var link = mall.Text(key, "");
            // Checked with the same beginning that OpenLink adds, so the address tested is the one
            // opened. If the text fails, the button stays visible but can't be pressed.
            if (link.Length >= ShortestLink && LoginBlock.IsWebAddress("http://" + link))
                button.Clicked += () => ZyrMallFeature.OpenLink(link);
            else
            {
                button.Interactable = false;
                button.Owner.GetBelow<PcText>(inactiveToo: true)?.Color = Vector4.One;
            }
        }
    }

    protected override void Redraw(PcWindow window)
    {
        var (level, balance) = (mall.Text("UIIT_STT_LV_LEVEL", "Lv %d"), mall.Balance);
        window.SetText(MyInfo + "NAME", ZyrUi.Plain(mall.MyName));
        window.SetText(MyInfo + "LEVEL", PageKit.Printf(level, mall.MyLevel));
        window.SetText(MyInfo + "MIREL", MallRules.Number(balance.Mirel));
        window.SetText(MyInfo + "GIFT_MIREL", MallRules.Number(balance.GiftMirel));
        window.SetText(MyInfo + "POINT", MallRules.Number(balance.Point));
        // Comparing the counters keeps a mere change of balance from building the basket page
        // again. ShowBasket notes the new count, so this happens once a change.
        if (ShowsBasket && basketSeen != mall.BasketChanges)
            ShowBasket();
    }

    public override void Dispose()
    {
        // The boxes belong to the feature and would outlive this window.
        mall.Boxes.CloseAll();
        base.Dispose();
        page?.Dispose();
    }

    void Show(bool isBasket, IEnumerable<(string?, IReadOnlyList<MallGood>)> parts)
    {
        // Menu and tooltip refer to a cell of the page that is about to be replaced.
        CloseGoodMenu();
        ShowsBasket = isBasket;
        page!.Show(parts);
    }

    void BuildPreview(PcWindow window)
    {
        if (window.Find(RightSide) is not { } place)
            return;
        place.Owner.Add<ClipMask>();
        preview = ZyrUi.Fill(ZyrUi.Rect(place, "CIFRenderStatic")).Owner.Add<MallPreview>();
        // The callbacks read tryOn when they are called, not now, so Invalidate is enough to bring
        // in what is tried on later.
        preview.Read = () => mall.ReadModels(tryOn.Ids, tryOn.Pets);
        preview.Build = hour => mall.BuildModel(tryOn.Ids, hour);
        preview.LookChangesAt = (built, hour) => mall.TimeLookDiffers(tryOn.Ids, built, hour);
        preview.StartLooks = mall.StartTimeLooks;
        preview.BuildPets = () => mall.BuildPets(tryOn.Pets);
    }

    /// <summary>Explains a good, and then asks what to do with it.</summary>
    void Tapped(MallCell cell)
    {
        if (mall.Boxes.IsOpen)
            return;
        // Has to be asked before CloseGoodMenu hides the tooltip. A second tap on the same icon
        // only closes it; a tap on another cell explains that one instead.
        var wasExplained = tooltip.IsOpen && tooltip.ShownFor == cell.Icon;
        CloseGoodMenu();
        if (wasExplained)
            return;
        var package = cell.Good.Package;
        // A bundle lists its contents and a single item gets its usual tooltip. Where there is
        // nothing to explain, the menu opens at once.
        if (package.IsBundle)
            Explain(HelpBubble.RichText(builder, MallBundleTip.Lines(package, key => mall.Text(key, ""), mall.NameOf, mall.MyCountry)));
        else if (package.First?.AsItem() is { } item)
            // Beside an NPC's goods the prices are compared.
            Explain(mall.Trade.TooltipText(item, mall.NpcStoreOpen ? MallRules.PriceTooltipLines(package, mall.Trade.PriceLookup, null) : null));
        else
            goodMenu.Open(cell);

        void Explain(string text)
        {
            tooltip.Show(cell.Icon, text, (mall.Text("UIIT_STT_MIRELMALL_BUY", "Buy"), () => goodMenu.Open(cell)));
            // A touch on the cell itself mustn't count as one beside the tooltip, or the tooltip
            // could be gone before Tapped sees the second tap.
            tooltip.KeepOpenOn(cell.Rect);
        }
    }

    void TakeOff()
    {
        if (mall.Boxes.IsOpen)
            return;
        tryOn.Clear();
        Redress();
    }

    // What isn't sold at the moment waits, for the server would refuse it with all that follows.
    void BuyAll(IReadOnlyList<MallGood> goods, bool isBasket)
    {
        if (mall.IsDealing)
            return;
        // Of three goods with one sold out, AllBuy gets the other two. The warning needs goods of
        // which none can be bought; an empty list brings none. AllBuy is called in both cases, so
        // it has to take an empty array.
        MallGood[] sold = [.. goods.Where(mall.CanBuy)];
        if (sold.Length == 0 && goods.Count > 0)
            mall.Warn(mall.SoldOut);
        mall.Boxes.AllBuy(sold, isBasket);
    }
}
