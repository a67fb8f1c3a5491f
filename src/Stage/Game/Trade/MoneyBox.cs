using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Trade;

/// <summary>Asks for amounts of gold, prices of a stall and whether to sell a pet. Whoever asks sends the request.</summary>
public sealed class MoneyBox(UiRect parent, InterfaceRegistry layouts, Func<string, string?> text, float scale) : TypingBox(parent, layouts, text, scale)
{
    const int FieldLimit = 19;

    PcEdit? amountField, priceField;
    ulong amountMost, priceMost;
    Action<ulong, ulong>? answer;

    public MoneyBoxKind Kind { get; private set; }

    // An Enter that was meant for something else must not throw gold away.
    private protected override bool EnterConfirms => Kind != MoneyBoxKind.Drop;

    /// <param name="held">What there is.</param>
    /// <param name="ok">Gets the amount, never 0.</param>
    /// <param name="most">In place of the kind's own limit.</param>
    public void OpenMoney(MoneyBoxKind kind, ulong held, Action<ulong> ok, ulong? most = null)
    {
        if (!MoneyBoxRules.IsMoney(kind))
            return;
        var header = Say(MoneyBoxRules.HeaderKey(kind), "Amount");
        if (!Show(kind, MoneyBoxRules.GoldIcon, header, most ?? MoneyBoxRules.MostAmount(kind, held), least: 0))
            return;
        Fill(MoneyBoxRules.FirstAmount(kind).ToString(CultureInfo.InvariantCulture), amountField);
        answer = (amount, _) =>
        {
            if (amount > 0)
                ok(amount);
        };
    }

    /// <param name="countLeastOne">Raises a count of 0.</param>
    /// <param name="ok">Gets count and price, never a count of 0.</param>
    public void OpenStall(
        MoneyBoxKind kind, ZyrItem? item, string? name, int count, int countMost, bool countLeastOne, ulong price, ulong priceMost,
        Action<int, ulong> ok)
    {
        if (!MoneyBoxRules.IsStall(kind))
            return;
        if (!Show(kind, IconOf(item), name, (ulong)Math.Max(0, countMost), countLeastOne ? 1UL : 0, priceMost))
            return;
        priceField?.Text = price.ToString(CultureInfo.InvariantCulture);
        Fill(Math.Max(0, count).ToString(CultureInfo.InvariantCulture), priceField);
        answer = (amount, typedPrice) =>
        {
            if (amount > 0)
                ok((int)Math.Min(amount, int.MaxValue), typedPrice);
        };
    }

    /// <summary>Asks before a pet is sold.</summary>
    public void OpenCos(string? icon, string? name, string price, Action ok)
    {
        if (!Show(MoneyBoxKind.Drop, icon, name, MoneyBoxRules.EditMost, least: 0, maxKey: false))
            return;
        Fill(price, amountField);
        answer = (_, _) => ok();
    }

    public override void Confirm()
    {
        if (!IsOpen)
            return;
        var (amount, price) = (MoneyBoxRules.Value(amountField?.Text, amountMost), MoneyBoxRules.Value(priceField?.Text, priceMost));
        var taken = answer;
        Close();
        taken?.Invoke(amount, price);
    }

    private protected override void Forget() => (answer, amountField, priceField) = (null, null, null);

    void Fill(string amount, PcEdit? focused)
    {
        amountField?.Text = amount;
        focused?.Focus();
    }

    bool Show(MoneyBoxKind kind, string? icon, string? name, ulong most, ulong least, ulong mostPrice = 0, bool maxKey = true)
    {
        Close();
        (Kind, amountMost, priceMost) = (kind, most, mostPrice);
        var title = Say(MoneyBoxRules.TitleKey(kind), kind == MoneyBoxKind.StallBuy ? "Agreement window" : "Confirmation window");
        return Show("Money box", MoneyBoxRules.Width, MoneyBoxRules.Height, title, () => Build(icon, name, least, maxKey));
    }

    void Build(string? icon, string? name, ulong least, bool maxKey)
    {
        var window = Section(MoneyBoxRules.Layout, MoneyBoxRules.Section);
        var isStall = MoneyBoxRules.IsStall(Kind);
        foreach (var part in (string[])["GDR_MBS_STATIC_NAME2", "GDR_MBS_STATIC_PRICE"])
            window.Find(part)?.Owner.ActiveSelf = false;
        foreach (var part in (string[])["GDR_MBS_STATIC_PRICET1", "GDR_MBS_EDIT_PRICE", "GDR_MBS_STATIC_AMOUNT"])
            window.Find(part)?.Owner.ActiveSelf = isStall;
        ShowIcon(window.Find("GDR_MBS_STATIC_ICON"), icon);
        window.SetText("GDR_MBS_STATIC_NAME1", ZyrUi.Plain(name));
        OnClick(window, "GDR_MBS_BTN_OK", Confirm, Say(MoneyBoxRules.OkKey(Kind), "Confirm"));
        OnClick(window, "GDR_MBS_BTN_CANCEL", Close, Say("UIIT_CTL_CANCEL", "Cancel"));

        var most = amountMost;
        amountField = window.Edit("GDR_MBS_EDIT_AMOUNT");
        Take(amountField, FieldLimit, isStall ? NumPadKind.Quantity : NumPadKind.Gold, least, most, maxKey,
            typed => MoneyBoxRules.Normalize(typed, most, least, cutLeast: least > 0));
        if (isStall)
        {
            var highest = priceMost;
            priceField = window.Edit("GDR_MBS_EDIT_PRICE");
            Take(priceField, FieldLimit, NumPadKind.Gold, 0, highest, maxKey, typed => MoneyBoxRules.Normalize(typed, highest, 0, cutLeast: false));
            // One buys what lies in the stall for its price, or not at all.
            if (Kind == MoneyBoxKind.StallBuy)
            {
                amountField?.ShowsOnly();
                priceField?.ShowsOnly();
            }
        }
        else if (amountField != null)
        {
            var field = (UiRect)amountField.Transform;
            PcLayoutBuilder.Move(field, MoneyBoxRules.AmountX, MoneyBoxRules.AmountY, MoneyBoxRules.AmountWidth, MoneyBoxRules.AmountHeight, window.Scale);
            field.Owner.Index = int.MaxValue;
            amountField.ShowPicture(false);
        }
    }
}
