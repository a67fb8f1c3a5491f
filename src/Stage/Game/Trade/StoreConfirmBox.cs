/*
 * Builds a box in which a count is chosen, shows what that count costs and hands the count to a
 * callback. Open serves selling, buying back and storage with a single price field, while OpenBuy
 * lays out the price rows that PackagePrice gives. Both close the earlier question, set kind, max
 * and the price sources, let TypingBox.Show run the build method, and call Start only when that
 * succeeded. From then on arrows and typing lead to ShowPrice, and Confirm closes the box and runs
 * the callback.
 */
using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Trade;

/// <summary>Asks how many to buy, sell or store, and shows the price.</summary>
public sealed class StoreConfirmBox(UiRect parent, InterfaceRegistry layouts, Func<string, string?> text, float scale)
    : TypingBox(parent, layouts, text, scale)
{
    const int Width = PackagePrice.BoxRowWidth, SellHeight = 175, BuyHeight = 155;
    const int GroundX = 16, GroundY = 40, GroundWidth = 295, BuyGroundHeight = 106;
    const int BuyX = 82, CancelX = 170, ButtonFromBottom = 40;
    const string BuyLayout = "ifitemmallconfirmbuy.txt", RowLayout = "ifitemmallconfirmslot.txt", Create = "Create";

    static readonly string[] countParts =
        ["GDR_MBS_CONFIRM_EDIT_COUNT", "GDR_MBS_CONFIRM_STA_COUNT", "GDR_MBS_CONFIRM_BUY_BLACKSQUARE_6", "GDR_MBS_CONFIRM_EDIT_BG6"];

    /// <summary>
    /// One entry per price row of the buy layout; ShowPrice uses the bit to reckon the row's value.
    /// The field is null where the layout has none.
    /// </summary>
    readonly List<(int Bit, PcEdit? Field)> rows = [];
    readonly List<Button> arrows = [];
    Kind kind;
    PcEdit? priceField, countField;
    /// <summary>
    /// The count that the box started with, which Count falls back on without a count field, and
    /// the upper limit, never below 0.
    /// </summary>
    int first, max;
    Func<int, ulong>? priceOf;
    Action<int>? answer;

    // Of what is bought.
    PackagePayment payment = new();
    Func<string, string?>? priceText;
    Func<uint>? myPoints;
    ulong goldUnit, pointValue;
    PointBox? points;

    /// <summary>
    /// Picks the layout, the confirm button's label and whether the count can be changed, which
    /// only Buy and Sell allow.
    /// </summary>
    public enum Kind { Buy, Sell, BuyBack, StoragePut, StorageTake }

    /// <summary>The count that shows; the largest one for what is no number.</summary>
    public int Count => countField == null ? first : countField.Text is not { Length: > 0 } typed ? 0
        : long.TryParse(typed, NumberStyles.None, CultureInfo.InvariantCulture, out var count) ? (int)Math.Min(count, int.MaxValue) : max;

    /// <summary>For everything but buying.</summary>
    /// <param name="price">The price of a count.</param>
    public void Open(Kind kind, ZyrItem? item, string? name, int initial, int max, Func<int, ulong>? price, Action<int> ok)
    {
        // Refused before Close, so a box that is already open stays as it is.
        if (kind == Kind.Buy)
        {
            Log.Error("[ZyrMobile] the buy box opens with OpenBuy (its price rows)");
            return;
        }
        // Must come before the fields are set, because Close calls Forget, which would clear
        // priceOf again.
        Close();
        (this.kind, this.max, priceOf) = (kind, Math.Max(0, max), price);
        // Build reads kind and max, so both are set by now. Only a stored count may start above
        // max; Confirm still cuts it down.
        if (Show("Store confirmation", Width, SellHeight, Say("UIIT_STT_CONFIRM_BOX", "Confirmation window"), () => Build(item, name)))
            Start(kind == Kind.StoragePut ? Math.Max(0, initial) : Math.Clamp(initial, 0, this.max), ok);
    }

    /// <param name="goldUnit">What one costs in gold, with taxes.</param>
    public void OpenBuy(
        ZyrItem? item, string? name, int max, PackagePayment? payment, ulong goldUnit, Func<string, string?> priceText, Func<uint>? myPoints,
        Action<int> ok)
    {
        Close();
        (kind, this.max, this.payment, this.goldUnit) = (Kind.Buy, Math.Max(0, max), payment ?? new(), goldUnit);
        (this.priceText, this.myPoints, pointValue) = (priceText, myPoints, PackagePrice.BoxPointValue(payment));
        // The rows are reckoned before the box is shown, since growth, the height they add, goes
        // into the box, its ground and its buttons.
        var priceRows = PackagePrice.BoxRows(payment, out var growth);
        if (Show("Store confirmation", Width, BuyHeight + growth, "", () => BuildBuy(item, name, priceRows, growth)))
            Start(StoreRules.FirstToBuy, ok);
    }

    public override void Confirm()
    {
        // Typing 12 with a max of 5 answers 5. With a count below 1 the box stays open and nothing
        // is answered, so a max of 0 can't be confirmed.
        var count = Math.Min(Count, max);
        if (!IsOpen || count < 1)
            return;
        // Kept aside because Close clears answer. Closing first also lets the callback open this
        // box again without having its new question closed.
        var taken = answer;
        Close();
        taken?.Invoke(count);
    }

    /// <summary>
    /// Runs on each Close, also the one at the start of Open and OpenBuy and the one after a failed
    /// build.
    /// </summary>
    private protected override void Forget()
    {
        points?.Close();
        rows.Clear();
        arrows.Clear();
        (countField, priceField, priceOf, answer, payment, priceText, myPoints, pointValue) = (null, null, null, null, new(), null, null, 0);
    }

    void ShowPrice(int count, bool opening = false)
    {
        if (kind != Kind.Buy)
        {
            // The price is asked for only if the layout has a price field, as a null-conditional
            // assignment skips its right side otherwise.
            priceField?.Text = Handlers.Ask(priceOf, count, 0UL, "to tell a price").ToString(CultureInfo.InvariantCulture);
            return;
        }
        foreach (var (bit, field) in rows)
            field?.Text = PackagePrice.BoxText(bit, PackagePrice.BoxValue(payment, bit, goldUnit, count, opening, pointValue), opening);
    }

    void Build(ZyrItem? item, string? name)
    {
        var window = Section(MoneyBoxRules.Layout, "MsgBoxStoreConfirm");
        string[] hidden = HidesCount(item) ? countParts
            : kind == Kind.StorageTake ? ["GDR_MBS_CONFIRM_EDIT_ITEM_NAME", "GDR_MBS_CONFIRM_STA_PRICE"]
            : [];
        foreach (var part in hidden)
            window.Find(part)?.Owner.ActiveSelf = false;
        // Found before Connect, which locks it against typing.
        priceField = window.Edit("GDR_MBS_CONFIRM_EDIT_PRICE");
        Connect(window, "GDR_MBS_CONFIRM_", "SELL", item, name);
    }

    void BuildBuy(ZyrItem? item, string? name, List<PackagePrice.BoxRow> priceRows, int growth)
    {
        const string Prefix = "GDR_ITEMMALL_CONFIRM_";
        var window = Section(BuyLayout, Create);
        PcLayoutBuilder.Move(window.Find(Prefix + "BUY_BG"), GroundX, GroundY, GroundWidth, growth + BuyGroundHeight, window.Scale);
        foreach (var row in priceRows)
        {
            var shown = Section(RowLayout, Create, row.Y);
            shown.SetText(Prefix + "STA_1", PackagePrice.Lookup(priceText, row.LabelKey));
            shown.SetText(Prefix + "STA_2", PackagePrice.Lookup(priceText, row.UnitKey));
            var field = shown.Edit(Prefix + "EDIT");
            field?.Interactable = false;
            rows.Add((row.Bit, field));
            if (row.Bit == PackagePayment.PointBit)
                OnClick(Section(RowLayout, PackagePrice.PointButtonSection, row.Y), PackagePrice.PointButtonName, AskPoints);
        }
        priceField = rows is [var top, ..] ? top.Field : null;
        // Keeps the buttons 40 above the lower edge however many rows there are: a growth of 20
        // gives 155 + 20 − 40 = 135.
        var y = BuyHeight + growth - ButtonFromBottom;
        PcLayoutBuilder.Move(window.Find(Prefix + "BTN_BUY"), BuyX, y, MessageBoxLayout.ButtonWidth, MessageBoxLayout.ButtonHeight, window.Scale);
        PcLayoutBuilder.Move(window.Find(Prefix + "BTN_CANCEL"), CancelX, y, MessageBoxLayout.ButtonWidth, MessageBoxLayout.ButtonHeight, window.Scale);
        Connect(window, Prefix, "BUY", item, name);
    }

    void Connect(PcWindow window, string prefix, string confirm, ZyrItem? item, string? name)
    {
        var (key, fallback) = kind switch
        {
            Kind.Buy => ("UIIT_STT_BUY", "Buy"),
            Kind.Sell => ("UIIT_STT_SELL", "Sell"),
            Kind.StoragePut => ("UIIT_STT_DEPOSIT", "Deposit"),
            Kind.StorageTake => ("UIIT_STT_WITHDRAW", "Withdraw"),
            _ => ("UIIT_STT_RE_BUY_OBJECT", "Buy back"),
        };
        // The layout of Open has one confirm button, named SELL, for all its kinds, so the label
        // must be set by kind.
        OnClick(window, $"{prefix}BTN_{confirm}", Confirm, Say(key, fallback));
        OnClick(window, prefix + "BTN_CANCEL", Close, Say("UIIT_CTL_CANCEL", "Cancel"));
        ShowIcon(window.Find(prefix + "BUY_ITEM_ICON"), IconOf(item));
        if (window.Edit(prefix + "EDIT_ITEM_NAME") is { } nameField)
            (nameField.Text, nameField.Interactable) = (name ?? "", false);
        priceField?.Interactable = false;

        ConnectCount(window, prefix);
    }

    void AskPoints()
    {
        if (!IsOpen || points is { IsOpen: true })
            return;
        // Close here is this box's own, so Escape in the point box gives up the whole purchase.
        points = new(this, UsePoints) { OnEscape = Close };
        points.Open(Handlers.Ask(myPoints, 0U, "to tell the player's points"));
    }

    // From then on the count is fixed: the points were reckoned for it.
    void UsePoints(string typed)
    {
        if (!PackagePrice.BoxPointsUsed(payment, Count, typed, out pointValue))
            return;
        ShowPrice(Count);
        countField?.Interactable = false;
        foreach (var arrow in arrows)
            arrow.Interactable = false;
    }

    // Whoever stores a single thing has no count to choose.
    bool HidesCount(ZyrItem? item) => kind == Kind.StoragePut && !TradeUi.IsStack(item);

    /// <summary>
    /// Runs after the build, when the fields exist. It sets first before SetCount, and focuses the
    /// count only where it can be changed.
    /// </summary>
    void Start(int count, Action<int> ok)
    {
        (answer, first) = (ok, count);
        SetCount(count, opening: true);
        if (countField is { Interactable: true })
            countField.Focus();
    }

    void SetCount(int count, bool opening = false)
    {
        countField?.Text = count.ToString(CultureInfo.InvariantCulture);
        ShowPrice(count, opening);
    }

    void ConnectCount(PcWindow window, string prefix)
    {
        countField = window.Edit(prefix + "EDIT_COUNT");
        // The least is 0 so that the field may pass through zero while typing; Confirm is what
        // refuses it.
        Take(countField, NumPadInput.MaxDigits, NumPadKind.Quantity, 0, (ulong)max, maxKey: true, Typed);
        // Other requests move all there is.
        var hasArrows = kind is Kind.Buy or Kind.Sell;
        countField?.Interactable = hasArrows;
        foreach (var (arrow, step) in new[] { ("SPINBTN_UP", 1), ("SPINBTN_DOWN", -1) })
        {
            window.Find(prefix + arrow)?.Owner.ActiveSelf = hasArrows;
            if (!hasArrows || window.Find<Button>(prefix + arrow) is not { } button)
                continue;
            // Starts from what is typed now and stays within 0 and max: with a max of 20, a step
            // up from 20 gives 20 and a step down from 0 gives 0.
            button.Clicked += () =>
            {
                SetCount(Math.Clamp(Count + step, 0, max));
                countField?.Focus();
            };
            arrows.Add(button);
        }
    }

    /// <summary>
    /// Called by Take on each change; what it returns replaces the text if it differs. With a max
    /// of 30, a typed 45 becomes 30 and the price is that of 30.
    /// </summary>
    string Typed(string typed)
    {
        // An emptied buy field keeps the last price on show; for other kinds it counts as 0 and
        // the price follows.
        if (typed.Length == 0 && kind == Kind.Buy)
            return typed;
        var count = Math.Min(Count, max);
        ShowPrice(count);
        return Count > max ? count.ToString(CultureInfo.InvariantCulture) : typed;
    }
}
