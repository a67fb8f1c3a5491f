using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.Market;

/// <summary>What the market asks: prices, and before something is bought, registered or taken back.</summary>
sealed class ConsignmentBoxes(WindowContext context, TradeUi ui) : IDisposable
{
    readonly Box price = new(context, "open_market_1_1.2dt", 3, 4), cancel = new(context, "open_market_1_2.2dt", 23, 24);
    readonly Box register = new(context, "open_market_1_3.2dt", 23, 24), buy = new(context, "open_market_1_4.2dt", 3, 4);

    /// <summary>Goods are registered, bought or taken back as the box shows them.</summary>
    public bool HoldsGoods => cancel.IsOpen || register.IsOpen || buy.IsOpen;

    public void AskPrice(ZyrItem item, Action<ulong> answer) => price.Ask(window =>
    {
        Show(window, item.Ref, ui.ItemName(item), ConsignmentRules.RegisterCount(item));
        if (window.Edit("#16") is not { } field)
            return;
        price.TakePrice(field);
        field.Text = "1";
        field.Focus();
    }, window => answer(ConsignmentRules.EditValue(window.Edit("#16")?.Text)));

    /// <param name="name">Of the picked item.</param>
    public void AskCancel(ConsignmentRegistration.Cancelling kind, string name, Action answer) => cancel.Ask(window => CommunityUi.Write(window["#25"], GameTextFormat.Fill(kind switch
    {
        ConsignmentRegistration.Cancelling.ClearPending => ui.Text("UIIT_STT_OPEN_MARKET_TEMP_ENTER_CANCEL_ALL", "Take everything back that waits?"),
        ConsignmentRegistration.Cancelling.CancelAll => ui.Text("UIIT_STT_OPEN_MARKET_ENTER_CANCEL_ALL", "Take all your goods back?"),
        ConsignmentRegistration.Cancelling.CancelPicked => ui.Text("UIIT_STT_OPEN_MARKET_ENTER_CANCEL", "Take [%s] back?"),
        _ => ui.Text("UIIT_STT_OPEN_MARKET_TEMP_ENTER_CANCEL", "Take [%s] back?"),
    }, [name])), _ => answer());

    /// <param name="answer">Gets whether the player has agreed to the terms.</param>
    public void AskRegister(ulong deposit, Action<bool> answer) => register.Ask(window =>
    {
        CommunityUi.Write(window["#26"], GameTextFormat.Fill(ui.Text("UIIT_MSG_OPEN_MARKET_ENTER", "The deposit is %d gold. Register?"), [deposit]));
        CommunityUi.Write(window["#28"], ui.Text("UIIT_MSG_OPEN_MARKET_WARNING", ""));
        window.Check("#30")?.SetWithoutNotify(true);
    }, window => answer(window.Check("#30")?.On != false));

    public void AskBuy(ConsignmentRecord record, Action answer) => buy.Ask(window =>
    {
        var row = ui.Data?.Items?.Get(record.RefItemId);
        Show(window, row, row == null ? "" : ui.Data!.DisplayName(row) ?? row.CodeName, ConsignmentRules.IsSingle(row) ? 1 : record.Count);
        window.Edit("#16")?.Text = record.Price.ToString(CultureInfo.InvariantCulture);
        window.Edit("#16")?.ShowsOnly();
    }, _ => answer());

    public void Close()
    {
        foreach (var box in new[] { price, cancel, register, buy })
            box.Close();
    }

    public void Dispose()
    {
        foreach (var box in new[] { price, cancel, register, buy })
            box.Dispose();
    }

    static void Show(PcWindow window, RefObject? item, string name, uint count)
    {
        CommunityUi.SetPicture(window.Find("#10"), IconFile.Of(item?.IconPath));
        CommunityUi.Write(window.Find("#11/#15") ?? window["#15"], name);
        window.Edit("#17")?.Text = count.ToString(CultureInfo.InvariantCulture);
        window.Edit("#17")?.ShowsOnly();
    }

    /// <summary>One of them, which keeps its controls and is filled anew for each question.</summary>
    sealed class Box(WindowContext context, string file, int ok, int cancel) : GameWindow(context)
    {
        /// <summary>Beyond all edges of the screen.</summary>
        const float BesideReach = 20000;

        Action<PcWindow>? confirmed;
        PcEdit? price;

        protected override bool Asks => true;

        public void Ask(Action<PcWindow> fill, Action<PcWindow> confirmed)
        {
            Close();
            Open();
            if (!IsOpen)
                return;
            this.confirmed = confirmed;
            fill(Window!);
        }

        /// <summary>Makes a field take prices.</summary>
        public void TakePrice(PcEdit field)
        {
            if (price != null)
                return;
            price = field;
            field.Numeric = true;
            // A click beside the box does nothing. It would take the typing away, and Enter would sell for the price that stands there.
            var beside = ZyrUi.Rect(Window!.Root, "Beside");
            beside.Fill(new(-BesideReach));
            beside.Owner.Index = 0;
            ZyrUi.Touchable(beside);
            field.Changed += typed =>
            {
                if (ConsignmentRules.EditNumber(typed, 1, ConsignmentRules.MaxPrice, clampLeast: false, clampMost: true, keepEmpty: true) is var clean && clean != typed)
                    field.Text = clean;
            };
            field.Submitted += _ =>
            {
                if (ZyrNumPad.TakeSubmit())
                    Confirm();
            };
            ZyrNumPad.Attach(field, null, Context.Text, Context.Scale, NumPadKind.Gold, 0, static () => (long)ConsignmentRules.MaxPrice, maxKey: true);
        }

        protected override PcWindow Build()
        {
            var window = PcLayoutBuilder.BuildNif(Context.Root, CommunityUi.LoadNif(file) ?? throw new FileNotFoundException($"{file} is missing"), Context.Text, Context.Scale);
            if (window.Root.Owner.Get<Graphic>() == null)
                window.Root.Owner.Add<Picture>(static clear => clear.Color = default);
            window.Root.Owner.Add<KeepsTyping>();
            return window;
        }

        protected override void Built(PcWindow window)
        {
            window.ButtonById(ok)?.Clicked += Confirm;
            window.ButtonById(cancel)?.Clicked += Close;
        }

        protected override void Closed() => confirmed = null;

        protected override bool TakeEnter()
        {
            // The answer to another question took the cursor away: what he has typed since then doesn't stand there.
            if (price != null)
                price.Focus();
            else
                Confirm();
            return true;
        }

        void Confirm()
        {
            var answer = confirmed;
            Close();
            answer?.Invoke(Window!);
        }
    }
}
