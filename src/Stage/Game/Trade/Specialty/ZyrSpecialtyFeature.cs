using KestravaSecurityApi;
using ZyrMobile.IO;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Trade goods: bought into a transport at one trade store and sold at another.</summary>
/// <param name="pets">Among them the cart that carries the goods.</param>
public sealed partial class ZyrSpecialtyFeature(Func<ZyrCosFeature?> pets) : WorldFeature
{
    const double LongestWait = 86_400;
    const ushort OnlyIntoTransports = 6203;

    readonly NpcTalkLock locks = new();
    readonly List<(uint RefItemId, uint Price)> prices = [];
    readonly List<SpecialtyTrade.Quote> quotes = [];
    Task<SpecialtyTables>? loading;
    ZyrStoreWindow? store;
    SpecialtyDealWindow? calculator;
    TradeInfoWindow? info;
    Dictionary<uint, uint>? origins;
    bool showsBanditGoods, listsBargain, boughtHere;
    double bargainEnds;

    /// <summary>The world's.</summary>
    public static ZyrSpecialtyFeature? Current { get; private set; }

    /// <summary>The player's fame as a trader.</summary>
    public byte TradeLevel { get; private set; }
    public SpecialtyMarket Market { get; } = new();

    /// <summary>A trade store is open.</summary>
    public bool SpecialtyLocked => locks.Has(SpecialtyTrade.ModeSpecialty);

    /// <summary>A buyer of stolen goods is open.</summary>
    public bool StolenGoodsLocked => locks.Has(SpecialtyTrade.ModeStolenGoods);
    public bool BargainTimeRuns => Clock.Real < bargainEnds;
    public double BargainSecondsLeft => Math.Max(0, bargainEnds - Clock.Real);

    ItemPriceTable Prices => World.Data?.ItemExtras?.Prices ?? ItemPriceTable.Empty;
    SpecialtyTables Tables => loading is { IsCompletedSuccessfully: true, Result: var tables } ? tables : SpecialtyTables.Empty;
    int PartyMembers => World.PartyNames?.Count ?? 0;
    CosInfo? Transport => pets()?.Transport;
    ZyrCosWindow? CartWindow => pets()?.Window;
    short TaxRate => World.NpcWindow?.CurrentTaxRate ?? 0;

    /// <summary>What the transport's goods are worth.</summary>
    public ulong ValueOf(CosInfo transport)
    {
        ulong total = 0;
        foreach (var item in transport.Items.Values)
            if (Prices.TryGet(item.RefItemId, out var row) && StoreRules.Times(item.Stack, row.Price) is var worth)
                total = total > ulong.MaxValue - worth ? ulong.MaxValue : total + worth;
        return total;
    }

    /// <summary>Adds what a trade good's tooltip says about its price here.</summary>
    /// <returns>How many lines.</returns>
    public int PriceLines(ZyrItem? item, bool inTransport, List<string> into) => SpecialtyTooltip.Lines(item, SpecialtyLocked, StolenGoodsLocked, inTransport, Market,
        item != null && Prices.TryGet(item.RefItemId, out var row) ? row.Price : 0, TaxRate, PartyMembers, Text, into);

    public override void Tick(float deltaTime)
    {
        TickRuns();
        if (bargainEnds > 0 && !BargainTimeRuns)
            EndBargainTime();
        if (locks.Held && World.NpcWindow is not { Stands: true })
            LeaveStore();
    }

    protected override void Attached()
    {
        Current = this;
        Observe(NpcProtocol.OpenResponse, OnOpened);
        Observe(NpcProtocol.CloseResponse, _ => LeaveStore());
        On(SpecialtyTrade.MarketPrices, packet =>
        {
            if (SpecialtyTrade.TryReadMarketPrices(packet, prices))
                Market.Apply(prices);
        });
        On(SpecialtyTrade.TradeLevel, packet =>
        {
            TradeLevel = SpecialtyTrade.TryReadTradeLevel(packet, out var level) ? level : TradeLevel;
            CartWindow?.Changed();
        });
        On(SpecialtyTrade.QuoteResponse, OnQuotes);
        Observe(BargainGoods.StateOpcode, OnWaitingTime);
        Observe(BargainGoods.NoticeOpcode, OnNotice);
        Listen(() => World.BagMoveAnswered += OnItemsMoved, () => World.BagMoveAnswered -= OnItemsMoved);
        if (World.NpcWindow is { } talk)
        {
            Listen(() => talk.StoreBuilt += Hook, () => talk.StoreBuilt -= Hook);
            Listen(() => talk.TradeInfoHandler += ShowTradeInfo, () => talk.TradeInfoHandler -= ShowTradeInfo);
            Listen(() => talk.Hidden += CloseInfo, () => talk.Hidden -= CloseInfo);
        }
        if (CartWindow is { } cart)
            (cart.LoadOf, cart.PriceLines, cart.SellAll, cart.DroppedOutside) = (LoadOf, PriceLines, AskSellAll, OnDropped);
        if (ClientFiles.Files is { } files)
            loading = ZyrLoads.Run("specialty tables", () => LoadTables(files));
    }

    protected override void Detached()
    {
        LeaveStore();
        EndBargainTime();
        info?.Dispose();
        calculator?.Dispose();
        if (store != null)
            (store.Listed, store.BuyRequested, store.SellRefused, store.GoodDropped, store.CloseAsked) = (null, null, null, null, null);
        if (CartWindow is { } cart)
            (cart.LoadOf, cart.PriceLines, cart.SellAll, cart.DroppedOutside) = (null, null, null, null);
        Market.Clear();
        (info, calculator, store, origins, loading) = (null, null, null, null, null);
        (showsBanditGoods, listsBargain, TradeLevel) = (false, false, 0);
        Current = null;
    }

    static SpecialtyTables LoadTables(GameFileSystem files)
    {
        try
        {
            return SpecialtyTables.Load(files);
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] trade tables: {failure.GetBaseException().Message}");
            return SpecialtyTables.Empty;
        }
    }

    string? Text(string key) => World.Text(key, "");
    string Say(string key, string fallback) => World.Text(key, fallback)!;

    void Hook(ZyrStoreWindow built)
    {
        store = built;
        (built.Listed, built.BuyRequested, built.SellRefused, built.GoodDropped, built.CloseAsked) = (IsListed, BuyRequested, SellRefused, GoodDropped, CloseAsked);
    }

    bool IsListed(ShopGood good) => good.Item is not { } item || SpecialtyTrade.Listed(item.Type, showsBanditGoods);

    /// <summary>Nothing can be bought or sold any more.</summary>
    void LeaveStore()
    {
        calculator?.Close();
        CloseInfo();
        EndRuns();
        boughtHere = false;
        locks.Clear();
        CartWindow?.Changed();
    }

    ZyrCosWindow.Load LoadOf(CosInfo cart) => new(ValueOf(cart), TradeLevel, SpecialtyAllSell.ButtonEnabled(SpecialtyLocked, CosSaleRules.HasItems(cart), disabled: false));

    List<string> PriceLines(ZyrItem item)
    {
        List<string> lines = [];
        if (World.NpcWindow is { CanSell: true })
            PriceLines(item, inTransport: true, lines);
        return lines;
    }

    void OnOpened(Packet packet)
    {
        if (!SpecialtyTrade.TryReadOpened(packet, out var action, out var bandits))
            return;
        locks.Opened(action, World.NpcWindow?.OpenNpcModes);
        if (action != SpecialtyTrade.ActionSpecialty)
            return;
        (boughtHere, showsBanditGoods) = (false, bandits);
        FillMarket();
        store?.Refill();
        // The player may have closed it before the answer came.
        if (store is { IsOpen: true } open)
            pets()?.ShowTransport(open.Root);
    }

    // Until the server tells the market's prices, the list's hold.
    void FillMarket()
    {
        Market.Clear();
        listsBargain = false;
        foreach (var good in (store?.Tabs ?? []).SelectMany(static tab => tab.Goods))
            if (good.Item is { } item && SpecialtyTrade.IsTradeGood(item.Type) && IsListed(good))
            {
                listsBargain |= SpecialtyTrade.IsBanditGood(item.Type);
                Market.Set(item.Id, Prices.TryGet(item.Id, out var row) ? row.SellPrice : 0);
            }
    }

    void OnWaitingTime(Packet packet)
    {
        if (!BargainGoods.TryReadTime(packet, out var seconds))
            return;
        bargainEnds = Clock.Real + Math.Min(seconds, LongestWait);
        World.Buffs?.Board?.SetTimer(BargainGoods.BoardKind, BargainGoods.Icon, bargainEnds, BargainGoods.BoardSeconds, left => BargainGoods.TooltipText(left, Text));
    }

    void EndBargainTime()
    {
        if (bargainEnds > 0)
            World.Buffs?.Board?.RemoveTimer(BargainGoods.BoardKind);
        bargainEnds = 0;
    }

    /// <summary>The bargain sale may end while the player is in the store.</summary>
    void OnNotice(Packet packet)
    {
        if (packet.RemainingRead() >= sizeof(ushort) && packet.ReadUInt16() == BargainGoods.NoticeSellEnd &&
            SpecialtyLocked && store is { Stands: true } && showsBanditGoods && listsBargain && !CloseAsked())
            World.NpcWindow?.Close(tellServer: true);
    }

    /// <summary>Asks before the player closes a store in which he couldn't buy bargains for a while afterwards.</summary>
    bool CloseAsked()
    {
        var step = BargainGoods.OnStoreClose(Transport != null, listsBargain, showsBanditGoods, boughtHere, BargainTimeRuns, SpecialtyLocked, otherPath: false);
        if (step == BargainGoods.CloseStep.Ask)
            World.AskSimple(Say("UIIT_STT_CONFIRM_BOX", "Confirmation window"),
                [(Say(BargainGoods.QuestionKey, "You cannot purchase bargain priced special goods for 10 minutes if you choose to close the shop window."), uint.MaxValue)],
                yes =>
                {
                    if (yes)
                        World.NpcWindow?.Close(tellServer: true);
                });
        return step != BargainGoods.CloseStep.Close;
    }

    void ShowTradeInfo(ZyrEntity npc)
    {
        if (World is not { HudRoot: not null, Ui: not null } || info is { IsOpen: true })
            return;
        info ??= new(World.Windows()!, centre => World.TrySend(SpecialtyTrade.RequestQuotes(centre)));
        if (Tables.TradeCentres.Count > 0)
            origins ??= SpecialtyTrade.CentresOfGoods(Tables, World.Data?.Shops);
        info.Open([.. Tables.TradeCentres.Select(centre => new TradeInfoWindow.Centre(centre.NpcId, CentreName(centre.NpcId))).Where(static centre => centre.Name.Length > 0)]);
    }

    string CentreName(uint npc) => SpecialtyTrade.CentreName(World.Data?.GetObject(npc), key => World.Data?.Names?.Get(key)) ?? "";

    void OnQuotes(Packet packet)
    {
        if (info is { IsOpen: true } && SpecialtyTrade.TryReadQuotes(packet, quotes))
            info.AddRows(quotes.Select(quote => new TradeInfoWindow.Row(
                World.Data?.GetObject(quote.RefItemId) is { } good ? World.Data.DisplayName(good) ?? good.CodeName : $"{quote.RefItemId}",
                origins?.TryGetValue(quote.RefItemId, out var centre) == true ? CentreName(centre) : "", quote.Percent)));
    }

    void CloseInfo() => info?.Close();
}
