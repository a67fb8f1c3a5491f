using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Trade;

/// <summary>The trade calculator: how many trade goods, what they cost and bring. It stays while they are bought or sold.</summary>
public sealed class SpecialtyDealWindow(WindowContext context) : GameWindow(context)
{
    const int Width = 241, Height = 298, CountDigits = 18;
    const string Prefix = "GDR_SPECIALTY_DEAL_";

    static readonly Vector4 grey = new(0.6f, 0.6f, 0.6f, 1);

    PcWindow body = null!;
    PcEdit? count;
    PcCombo? scales;
    Button? ok;
    ZyrNumPad? pad;
    string name = "";
    Action<int>? answer;
    Action? closed;
    bool isWriting, isDealing;

    /// <summary>Null while it is closed.</summary>
    public SpecialtyDeal? Deal { get; private set; }

    /// <summary>Goods change hands: nothing can be changed.</summary>
    public bool IsDealing
    {
        get => isDealing;
        set
        {
            isDealing = value;
            Changed();
        }
    }

    protected override bool Asks => true;

    /// <param name="ok">Gets the count.</param>
    public void Open(SpecialtyDeal deal, string name, Action<int> ok, Action closed)
    {
        Close();
        (Deal, this.name, answer, this.closed, isDealing) = (deal, name, ok, closed, false);
        Open();
        if (!IsOpen)
        {
            Closed();
            return;
        }
        WriteCount();
        scales?.Clear();
        for (var i = 0; i < deal.GradeCount; i++)
            scales?.Add(Context.Say($"UIIT_STT_TRADE_TRADESCALE{i + 1}", $"Scale {i + 1}"));
        // Still locked by the last deal, until it is drawn.
        count?.Interactable = true;
        count?.Focus();
    }

    protected override PcWindow Build() => PcLayoutBuilder.MainFrame(Context.Root, "Trade calculator", @"interface\messagebox\msgbox2_window_", Width, Height,
        Context.Say("UIIT_PAG_TRADE_CALCULATOR", "Trade calculator"), Context.Scale);

    protected override void Built(PcWindow window)
    {
        body = Context.Build(window.Root, "ifspecialtydeal.txt");
        PcLayoutBuilder.OverFrame(window, body.Root);
        count = body.Edit(Prefix + "COUNT_EDIT");
        scales = body.Combo(Prefix + "TRADEGRADE_COMBOBOX");
        ok = body.Use(Prefix + "BTN_OK", Confirm);
        scales?.Changed += ChooseScale;
        if (count == null)
            return;
        (count.Numeric, count.Limit) = (true, CountDigits);
        count.Changed += Typed;
        count.Submitted += _ =>
        {
            if (ZyrNumPad.TakeSubmit() && EngineHost.Options.Phone)
                Confirm();
        };
        pad = ZyrNumPad.Attach(count, null, Context.Text, Context.Scale, NumPadKind.Quantity, 0, () => (long)Math.Min(Deal?.MaxCount ?? 0, int.MaxValue), maxKey: true);
    }

    protected override void Redraw(PcWindow window)
    {
        if (Deal is not { } deal)
            return;
        body.SetText(Prefix + "ITEM_NAME", ZyrUi.Plain(name));
        body.SetText(Prefix + "BUYSUM", deal.BuySum);
        body.SetText(Prefix + "PROFITSUM", deal.ProfitSum);
        body.SetText(Prefix + "SELLSUM", deal.SellSum);
        // What doesn't apply is grey.
        foreach (var (label, isForSales) in new[] { ("STA_PROFITSUM", true), ("STA_SELLSUM", true), ("STA_TRADEGRADE", false) })
            body.Text(Prefix + label)?.Color = isForSales == deal.Buying ? grey : Vector4.One;
        count?.Interactable = !isDealing;
        ok?.Interactable = !isDealing;
        scales?.Interactable = !isDealing && deal.Buying;
        if (deal.Buying)
            scales?.SetSelectedWithoutNotify(deal.Grade);
    }

    public override void CloseByPlayer()
    {
        if (!isDealing)
            Close();
    }

    protected override void Closed()
    {
        var tell = closed;
        pad?.Close();
        (Deal, answer, closed, isDealing) = (null, null, null, false);
        Handlers.Run(tell, "after the trade calculator was closed");
    }

    void Confirm()
    {
        if (Deal is { } deal && !isDealing)
            Handlers.Run(answer, deal.Count, "to trade goods");
    }

    void Typed(string typed)
    {
        if (isWriting || Deal is not { } deal)
            return;
        var wanted = typed.Length == 0 ? 0 : long.TryParse(typed, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : long.MaxValue;
        deal.SetCount(wanted);
        if (deal.Count != wanted)
            WriteCount();
        Changed();
    }

    void ChooseScale(int scale)
    {
        if (Deal is not { } deal || isDealing || deal.CountForScale(scale) is not (>= 0 and var goods))
            return;
        deal.SetCount(goods);
        WriteCount();
        Changed();
    }

    void WriteCount()
    {
        isWriting = true;
        count?.Text = (Deal?.Count ?? 0).ToString(CultureInfo.InvariantCulture);
        isWriting = false;
    }
}
