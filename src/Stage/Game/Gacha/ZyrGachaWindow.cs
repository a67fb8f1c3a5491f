using ZyrMobile.Stage.Game.Alchemy;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The machine: its prizes, the player's bag, and the card that he plays. He chooses a prize first.</summary>
/// <param name="mode">How it plays by itself.</param>
sealed partial class ZyrGachaWindow(WindowContext context, ZyrGachaFeature feature, Inventory bag, IReadOnlyList<GachaPrize> prizes, int mode)
    : FramedBox(context, "CIFGhaCha", 673, 428)
{
    const string Prefix = "GDR_GHACHA_", Guide = Prefix + "GRADATION", Money = "GDR_CHACHA_STA_MONEY"; // misspelt in the layouts
    const string EdgePicture = @"interface\pet\pt_edge_effect.ddj";
    const int PrizeFirstId = 100, CardSlotId = 112, EdgeFrames = 9;
    const double EdgeStep = 0.05, DoubleTapSeconds = 0.35;

    readonly PcSlot?[] slots = new PcSlot?[GachaRules.SlotsPerPage];
    readonly Picture?[] edges = new Picture?[GachaRules.SlotsPerPage];
    PcSpin? pages;
    Button? play;
    PcSlot? cardSlot;
    TradeTooltip tooltip = null!;

    /// <summary>The chosen prize's place on the page; −1 for none.</summary>
    int selected = -1;
    int card = -1;
    (uint Item, ushort Stack) cardSeen;

    /// <summary>What came of the last roll, until the player does something else.</summary>
    string? result;

    PcSlot? lastTapped;
    double lastTapAt;

    /// <summary>Of the prize that was chosen last.</summary>
    public uint PrizeRow { get; private set; }

    protected override string LayoutFile => "ifghacha.txt";
    protected override IReadOnlyList<string> Sections => ["Create", "Inventory"];
    protected override string Frame => @"interface\frame\mgame_wnd_";
    protected override string Title => Context.Say("UIIT_PAG_GACHA_TITLE", "Vivez ADA");
    protected override bool HasClose => true;
    protected override long Revision => bag.Changes;

    /// <summary>What lies in the machine: a card to play, or the last one, if it has won.</summary>
    ZyrItem? Card => card < 0 ? null : bag.Get(GachaRules.DrawSlot(card));
    bool CardPlays => IsPlayCard(Card);

    public override void CloseByPlayer() => feature.RequestClose();

    public override void Dispose()
    {
        bag.Effect -= PlayEffect;
        animation.Stop();
        base.Dispose();
        sheet?.Dispose();
    }

    protected override void Built(PcWindow window)
    {
        tooltip = new(window.Root, Context.Scale) { ClosesOnTouchAway = true };
        pages = window.Spin(Prefix + "SPIN_PAGE");
        pages?.SetRange(0, GachaRules.LastPage(prizes.Count) ?? 0);
        pages?.ValueChanged += _ => Choose(-1);
        play = window.Use(Prefix + "BTN_START", OnPlay);
        for (var i = 0; i < slots.Length; i++)
        {
            if (window[$"{Prefix}SLOT_{PrizeFirstId + i}"] is not { } rect)
                continue;
            var at = i;
            slots[i] = new(rect, (byte)(PrizeFirstId + i), null, Context.Scale, slot =>
            {
                Explain(slot);
                if (!Rolling && slot.Item != null)
                    Choose(at);
            });
            feature.Trade.ExplainAtRest(slots[i]!, tooltip, Context.Scale);
            edges[i] = PageKit.Picture(rect, "Chosen");
            edges[i]!.Texture = ZyrUiTextures.Get(EdgePicture);
        }
        if (window[Prefix + "CARD_SLOT"] is { } place)
        {
            cardSlot = new(place, CardSlotId, null, Context.Scale, slot =>
            {
                Explain(slot);
                if (slot.Item != null && IsSecondTap(slot))
                    Register(-1);
            });
            IconDragHandle.OnSlot(cardSlot, static () => true, tooltip.Hide, screen =>
            {
                if (AlchemyUi.Contains(window.Root, screen))
                    Register(-1);
            });
        }
        BuildBag(window);
        BuildStage(window);
        bag.Effect += PlayEffect;
    }

    protected override void Redraw(PcWindow window)
    {
        FollowCard();
        for (var i = 0; i < slots.Length; i++)
        {
            slots[i]?.Set(PrizeAt(i) is { } prize ? PrizeItem(prize) : null, showCount: false);
            edges[i]?.IsEnabled = i == selected;
        }
        cardSlot?.Set(Card, showCount: false);
        window.SetText(Guide, result ?? (
            selected < 0 ? Context.Say("UIIT_MSG_GACHA_CHOICE", "Choose item of desire.")
            : CardPlays ? Context.Say("UIIT_MSG_GACHA_BUTTON_CLICK", "Click PLAY button.")
            : Context.Say("UIIT_MSG_GACHA_ENTRY", "Register Vivez ADA card.")));
        window.Text(Guide)?.Bold = true;
        play?.Interactable = saysStop || selected >= 0 && CardPlays;
        window.SetText(Money, GoldText.Format(bag.Gold));
        DrawBag();
    }

    static bool IsPlayCard(ZyrItem? item) => item?.Ref is { } row && GachaRules.IsPlayCard(row.Type);

    GachaPrize? PrizeAt(int slot) => slot + GachaRules.SlotsPerPage * (pages?.Value ?? 0) is var at && at < prizes.Count ? prizes[at] : null;

    ZyrItem PrizeItem(GachaPrize prize)
    {
        var item = new ZyrItem { Ref = Context.Data?.Items?.Get(prize.ItemId), RefItemId = prize.ItemId, Stack = (ushort)Math.Min(prize.Count, ushort.MaxValue) };
        item.Durability = ShopGood.BoughtDurability(item);
        return item;
    }

    void Choose(int slot)
    {
        (selected, result) = (slot, null);
        if (slot >= 0 && PrizeAt(slot) is { } prize)
            PrizeRow = prize.RowId;
        Changed();
    }

    /// <summary>The player puts a card in. It stays there until it is played or moved in the bag.</summary>
    void Register(int index)
    {
        if (!CardPlays)
            PutCard(index);
    }

    /// <summary>Puts a card of the bag into the machine, where it stays in the bag; −1 for none.</summary>
    void PutCard(int index)
    {
        if (Rolling || selected < 0 || index >= 0 && !IsPlayCard(bag.Get(GachaRules.DrawSlot(index))))
            return;
        (card, result) = (index, null);
        cardSeen = Seen(Card);
        Changed();
    }

    /// <summary>The card was played, or moved away.</summary>
    void FollowCard()
    {
        if (card < 0 || Seen(Card) == cardSeen)
            return;
        cardSeen = Seen(Card);
        if (GachaRules.OnCardSlotChanged(Card) != GachaRules.CardSlotChange.Keep)
            card = -1;
    }

    static (uint, ushort) Seen(ZyrItem? item) => item == null ? default : (item.RefItemId, item.Stack);

    void Explain(PcSlot slot)
    {
        if (slot.Item is { Ref: not null } item && tooltip.ShownFor != slot.Rect)
            tooltip.Show(slot.Rect, feature.Trade.TooltipText(item));
        else
            tooltip.Hide();
    }

    bool IsSecondTap(PcSlot slot)
    {
        var isSecond = slot == lastTapped && Input.Now - lastTapAt <= DoubleTapSeconds;
        (lastTapped, lastTapAt) = (isSecond ? null : slot, Input.Now);
        return isSecond;
    }
}
