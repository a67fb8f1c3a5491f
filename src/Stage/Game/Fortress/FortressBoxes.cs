using System.Globalization;
using ZyrMobile.Formats;
using ZyrMobile.Stage.Game.Trade;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>What asks before something is done in a fortress. Nothing follows when the player doesn't agree.</summary>
sealed class FortressBoxes(WindowContext context) : IDisposable
{
    const string File = "ifmessagebox.txt";
    const string Tax = "GDR_MB_TAX_", Make = "GDR_MB_MAKEITEM_WND_";

    const int GoldDigits = 15, CountDigits = 3;

    readonly Amount amount = new(context);
    readonly ZyrSimpleQuestionBox confirm = new(context.Root, context.Layouts, context.Text, context.Scale);
    Question? question;

    /// <param name="text">With the markup of the game's texts.</param>
    public void Confirm(string text, Action agreed)
    {
        confirm.Close();
        confirm.AskColored(context.Say("UIIT_STT_CONFIRM_BOX", "Confirmation window"), text, 0, yes =>
        {
            if (yes)
                agreed();
        });
    }

    /// <param name="current">Percent, as the wanted one.</param>
    public void TaxModify(string fortress, short current, short wanted, Action agreed) => Ask(new(context, "MsgBoxTaxModify", 292, 178, Tax + "MODIFY_BTN_", agreed,
    [
        (Tax + "MODIFY_MAIN_TEXT", Fill("UIIT_MSG_FORT_MANAGER_TAXCHANGE_WINDOW1", fortress)),
        (Tax + "MODIFY_CURRENT_TAX_TEXT", Fill("UIIT_MSG_FORT_MANAGER_TAXCHANGE_WINDOW2", current)),
        (Tax + "MODIFY_MODIFY_TAX_TEXT", Fill("UIIT_MSG_FORT_MANAGER_TAXCHANGE_WINDOW3", wanted)),
    ]));

    public void MakeItemCancel(string item, ushort count, Action agreed) => Ask(new(context, "MsgBoxMakeItemCancel", 286, 160, Make + "BTN_", agreed,
    [
        (Make + "MAIN_TEXT", Fill("UIIT_MSG_FORT_SMITH_PRODUCT_CANCEL_WINDOW", item)),
        (Make + "ITEM_COUNT_EDIT", count.ToString(CultureInfo.InvariantCulture)),
    ]));

    /// <param name="taken">Gets how much gold, never 0.</param>
    public void TaxLevy(ulong most, Action<ulong> taken) =>
        Ask("MsgBoxTaxLevy", 286, 151, Tax + "LEVY_", null, Tax + "LEVY_EDIT", GoldDigits, NumPadKind.Gold, most, most, taken);

    /// <param name="taken">Gets how many.</param>
    public void MakeItem(string item, Action<ushort> taken) => Ask("MsgBoxMakeItem", 286, 160, Make + "SLOT_",
        (Make + "SLOT_MAIN_TEXT", Fill("UIIT_MSG_FORT_SMITH_PRODUCT_WINDOW", item)), Make + "SLOT_ITEM_COUNT_EDIT", CountDigits, NumPadKind.Quantity, FortressProduction.MostAtOnce, 0,
        count => taken((ushort)count));

    /// <summary>Closes those of the windows.</summary>
    public void Close()
    {
        amount.Close();
        question?.Dispose();
        question = null;
    }

    /// <summary>Takes back whatever is asked.</summary>
    public void CloseAll()
    {
        Close();
        confirm.Close();
    }

    public void Dispose() => CloseAll();

    string Fill(string key, params object?[] values) => FortressText.Format(context.Say(key, key), values);

    void Ask(Question next)
    {
        Close();
        question = next;
        next.Open();
    }

    void Ask(string section, int width, int height, string buttons, (string Control, string Text)? about, string edit, int digits, NumPadKind pad, ulong most, ulong first,
        Action<ulong> taken)
    {
        Close();
        amount.Ask(section, width, height, buttons, about, edit, digits, pad, most, first, taken);
    }

    /// <summary>Something to agree to, with texts in their places.</summary>
    /// <param name="buttons">What the names of its two buttons begin with.</param>
    sealed class Question(WindowContext context, string section, int width, int height, string buttons, Action agreed, (string Control, string Text)[] texts)
        : FramedBox(context, "Fortress question", width, height)
    {
        protected override bool Asks => true;
        protected override string LayoutFile => File;
        protected override IReadOnlyList<string> Sections => [section];
        protected override string Title => Context.Say("UIIT_STT_CONFIRM_BOX", "Confirmation window");

        protected override PcWindow Build()
        {
            var box = base.Build();
            var size = box.Root.SizeDelta / Context.Scale;
            var ground = PcLayoutBuilder.Place(box.Root, "Ground", 16, 40, size.X - 32, size.Y - 56, Context.Scale);
            PcLayoutBuilder.Tile(ground, PcLayoutBuilder.GroundTile, Context.Scale);
            ground.Owner.Index = 0;
            return box;
        }

        protected override void Built(PcWindow window)
        {
            window.Use(buttons + "CONFIRM", Agree);
            window.Use(buttons + "CANCLE", Close);
            foreach (var (control, text) in texts)
                window.SetText(control, text);
            window.Find<PcEdit>(Make + "ITEM_COUNT_EDIT")?.Interactable = false;
        }

        protected override bool TakeEnter()
        {
            // What was begun in the forge is too dear for a key.
            if (section != "MsgBoxTaxModify")
                return false;
            Agree();
            return true;
        }

        void Agree()
        {
            Close();
            agreed();
        }
    }

    sealed class Amount(WindowContext context) : TypingBox(context.Root, context.Layouts, context.Text, context.Scale)
    {
        PcEdit? field;
        ulong largest;
        bool isGold;
        Action<ulong>? taken;

        private protected override bool EnterConfirms => isGold;

        public void Ask(string section, int width, int height, string buttons, (string Control, string Text)? about, string edit, int digits, NumPadKind pad, ulong most,
            ulong first, Action<ulong> done)
        {
            (largest, isGold) = (most, pad == NumPadKind.Gold);
            if (!Show("Fortress box", width, height, Say("UIIT_STT_CONFIRM_BOX", "Confirmation window"), () =>
            {
                var window = Section(File, section);
                if (about is var (control, text))
                    window.SetText(control, text);
                OnClick(window, buttons + "BTN_CONFIRM", Confirm);
                OnClick(window, buttons + "BTN_CANCLE", Close);
                field = window.Edit(edit);
                Take(field, digits, pad, 0, most, maxKey: true, typed => MoneyBoxRules.Normalize(typed, most, 0, cutLeast: false));
                field?.Text = first.ToString(CultureInfo.InvariantCulture);
            }))
                return;
            taken = done;
            field?.Focus();
        }

        public override void Confirm()
        {
            var (chosen, done) = (MoneyBoxRules.Value(field?.Text, largest), taken);
            // Nothing is no amount: the box waits for one.
            if (!IsOpen || chosen == 0)
                return;
            Close();
            done?.Invoke(chosen);
        }

        private protected override void Forget() => (taken, field) = (null, null);
    }
}
