using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>
/// A question of one feature. Several features may ask at once; each question can end by itself, and yes can be
/// refused for a while.
/// </summary>
public sealed class ZyrSimpleQuestionBox(UiRect? hud, InterfaceRegistry? ui, Func<string, string?>? text, float scale)
{
    const string Section = "MsgBoxSimple", Message = "GDR_SIMPLE_TEXTBOX_MESSAGE", OkButton = "GDR_SIMPLE_BTN_OK", CancelButton = "GDR_SIMPLE_BTN_CANCEL";
    const float LeastScale = 0.01f;

    readonly float scale = Math.Max(scale, LeastScale);
    readonly BoxTexts texts = new(text);
    UiRect? root;
    Func<bool>? yesAllowed;
    Action<bool>? answer;
    double closeAt = double.NaN;

    /// <summary>Also while the whole interface is hidden.</summary>
    public bool IsOpen => root is { Owner.Gone: false };

    /// <param name="timeoutMs">After this time the box goes without an answer; below 1 it stays.</param>
    /// <param name="yesAllowed">While it gives false, yes does nothing.</param>
    /// <returns>False when the box still asks something, or can't be shown.</returns>
    public bool Ask(string? title, string? message, int timeoutMs, Func<bool>? yesAllowed, Action<bool>? answer) => Ask(title,
        look => SimpleQuestionProtocol.IsSml(message) ? AddMarkup(message!, look) : AddRows(list => list.SetText(message, BoxFrame.ColorOf(look))), ownLabels: true,
        timeoutMs, yesAllowed, answer);

    /// <summary>Asks with a text of the game, which may have colours and line breaks.</summary>
    /// <inheritdoc cref="Ask(string, string, int, Func{bool}, Action{bool})"/>
    public bool AskColored(string? title, string? markup, int timeoutMs, Action<bool>? answer)
    {
        var rows = new List<(string Text, uint Color)>();
        JobSml.Rows(markup, uint.MaxValue, rows);
        return Ask(title, _ => AddRows(list => rows.ForEach(row => list.AddLine(row.Text, HudKit.Argb(row.Color)))), ownLabels: false, timeoutMs, null, answer);
    }

    /// <param name="ownLabels">The buttons say what the layout has for them, if anything.</param>
    bool Ask(string? title, Func<IfControl?, MessageBoxPlan> addMessage, bool ownLabels, int timeoutMs, Func<bool>? yesAllowed, Action<bool>? answer)
    {
        if (IsOpen || hud is not { Owner.Gone: false })
            return false;
        try
        {
            Build(title, addMessage, ownLabels);
        }
        catch (Exception failure)
        {
            Log.Error("[ZyrMobile] a question could not be shown", failure);
            Close();
            return false;
        }
        (this.yesAllowed, this.answer) = (yesAllowed, answer);
        closeAt = timeoutMs < 1 ? double.NaN : Clock.UnscaledTime + timeoutMs / 1000.0;
        PcWindowPlace.Centre(root);
        return true;
    }

    /// <summary>Takes the question away without an answer.</summary>
    public void Close()
    {
        (yesAllowed, answer, closeAt) = (null, null, double.NaN);
        root?.Owner.Destroy();
        root = null;
    }

    void Build(string? title, Func<IfControl?, MessageBoxPlan> addMessage, bool ownLabels)
    {
        root = PcLayoutBuilder.Place(hud!, "CIFMessageBox (simple)", 0, 0, 0, 0, scale);
        var frame = new BoxFrame(root, ui, scale);
        frame.Title.Text = UiText.PlainMessage(title, BoxTexts.MaxLength);
        var layout = ui?.Layout(BoxFrame.LayoutFile)?.Section(Section);
        var plan = addMessage(layout?.Find(Message));
        frame.Resize(plan.Width, plan.Height);
        // A long text of the server may not push the buttons off the screen.
        root.LocalScale = new(MessageBoxLayout.FitScale(root.SizeDelta.X, root.SizeDelta.Y, hud!.Size.X, hud.Size.Y));
        AddButton(OkButton, YesNoText.YesKey, YesNoText.Yes, 0, true);
        AddButton(CancelButton, YesNoText.NoKey, YesNoText.No, 1, false);
        root.Owner.Add<ZyrSimpleQuestionBoxHost>(host => host.Question = this);

        void AddButton(string name, string key, string fallback, int place, bool yes)
        {
            var button = frame.Button(root, layout, name, () => Answer(yes));
            button.Label.Text = texts.Of(ownLabels && layout?.Find(name)?.Text is { Length: > 0 } own ? own : key, fallback);
            button.Move(plan.ButtonX[place], plan.ButtonY);
        }
    }

    MessageBoxPlan AddRows(Action<PcTextList> write)
    {
        var list = PcLayoutBuilder.AddTextList(root!, Message, 0, 0, 1, 1, scale, Alignment.UpperCenter, MessageBoxLayout.LineHeight);
        write(list);
        list.WrapAt(MessageBoxLayout.MaxTextWidth);
        list.Measure(out var widest, out var rows);
        var plan = MessageBoxLayout.Note(widest + 1, rows, twoButtons: true);
        plan = MessageBoxLayout.LimitRows(plan, MessageBoxLayout.RowsThatFit(plan, hud!.Size.Y / scale));
        PcLayoutBuilder.Move((UiRect)list.Transform, plan.TextX, plan.TextY, plan.TextWidth, plan.TextHeight, scale);
        return plan;
    }

    /// <summary>Texts of the server may have colours, and lines that are aligned one by one.</summary>
    MessageBoxPlan AddMarkup(string message, IfControl? look)
    {
        var size = PcLayoutBuilder.FontSize(scale);
        var pieces = new List<PmlItem>();
        var color = look?.FontColor is [var a, var r, var g, var b] ? (uint)((a & 255) << 24 | (r & 255) << 16 | (g & 255) << 8 | b & 255) : uint.MaxValue;
        var align = look == null ? SimpleQuestionProtocol.AlignCenter : SimpleQuestionProtocol.AlignFromHAlign(look.HAlign);
        var plan = SimpleQuestionProtocol.LayoutSml(message, color, align, (c, bold) => hud!.LetterWidth(c, size, bold) / scale, pieces);
        var holder = PcLayoutBuilder.Place(root!, "CIFPML", plan.Box.TextX, plan.Box.TextY, plan.PmlWidth, Math.Max(1, plan.PmlHeight), scale);
        foreach (var piece in pieces)
        {
            var label = PcLayoutBuilder.Caption(holder, piece.Text ?? "", size, Alignment.UpperLeft, HudKit.Argb(piece.Color));
            PcLayoutBuilder.Move(label.Rect, piece.X, piece.Y, piece.Width + 2, piece.Height, scale);
            label.Bold = piece.Bold;
        }
        return plan.Box;
    }

    void Answer(bool yes)
    {
        if (!IsOpen || yes && !Handlers.Ask(yesAllowed, true, "to allow an answer"))
            return;
        var taken = answer;
        Close();
        Handlers.Run(taken, yes, "to take the answer to a question");
    }

    /// <summary>Watches the time and takes the keys.</summary>
    sealed class ZyrSimpleQuestionBoxHost : OpenWindow
    {
        public ZyrSimpleQuestionBox Question { get; set; } = null!;

        protected internal override bool WantsEnter => true;

        protected override void Update()
        {
            if (Clock.UnscaledTime >= Question.closeAt)
                Question.Close();
        }

        protected internal override bool TakeEnter()
        {
            Question.Answer(true);
            return true;
        }

        protected internal override bool TakeEscape()
        {
            Question.Answer(false);
            return true;
        }

        protected internal override void End() => Question.Close();

        protected override void Destroyed()
        {
            if (Question.root?.Owner == Owner)
                Question.Close();
        }
    }
}
