using ZyrMobile.Formats;

namespace ZyrMobile.Stage.UI;

/// <summary>The message box as the player sees it: built once, and filled anew for each request.</summary>
sealed class MessageBoxView
{
    const int MaxPromptRows = 6;

    /// <summary>How far letters like g hang out of a low row, in desktop pixels.</summary>
    const int LettersBelow = 4;
    const float Moved = 1e-5f;

    readonly BoxTexts texts;
    readonly Func<string, string?>? lookUp;
    readonly float scale;
    readonly BoxFrame frame;
    readonly Panel question, notice, input;
    readonly UiRect editFrame, editGround;
    readonly PcEdit edit;
    MessageBoxRequest? shown;
    ZyrNumPad? pad;

    /// <param name="root">Covers the screen, so that nothing else can be touched.</param>
    public MessageBoxView(UiRect root, InterfaceRegistry? ui, Func<string, string?>? text, float scale, Action<bool> end, Action submitted, Action? unsendable)
    {
        (Root, lookUp, this.scale, texts) = (root, text, scale, new(text));
        frame = new(ZyrUi.Centered(ZyrUi.Rect(root, "CIFMessageBox"), 0, 0), ui, scale);

        var file = ui?.Layout(BoxFrame.LayoutFile);
        question = new(frame, file, "MsgBoxINIF", "GDR_MBIN_STATIC_MESSAGE", "GDR_MBIN_STATIC_MESSAGE1",
            "GDR_MBIN_BTN_OK", "GDR_MBIN_BTN_CANCEL", MessageBoxLayout.QuestionRowHeight, scale, end);
        notice = new(frame, file, "MsgBoxSimple", "GDR_SIMPLE_TEXTBOX_MESSAGE", "GDR_SIMPLE_TEXTBOX_MESSAGE",
            "GDR_SIMPLE_BTN_OK", "GDR_SIMPLE_BTN_CANCEL", MessageBoxLayout.LineHeight, scale, end);
        input = new(frame, file, "MsgBoxInsertMsg", "GDR_MB_INSERT_MSG_TITLE", "GDR_MB_INSERT_MSG_TITLE",
            "GDR_MB_INSERT_MSG_BTN_OK", "GDR_MB_INSERT_MSG_BTN_CANC", InputBoxLayout.Narrow.PromptHeight, scale, end);

        var section = file?.Section("MsgBoxInsertMsg");
        editGround = PcLayoutBuilder.Place(input.Root, "GDR_MB_INSERT_MSG_EDIT_BG", 0, 0, 1, 1, scale);
        PcLayoutBuilder.Tile(editGround, section?.Find(editGround.Owner.Name)?.Ddj ?? @"interface\ifcommon\bg_tile\com_bg_tile_e.ddj", scale);
        editFrame = PcLayoutBuilder.Place(input.Root, "GDR_MB_INSERT_MSG_EDIT_FRAME", 0, 0, 1, 1, scale);
        PcLayoutBuilder.Frame8(editFrame, section?.Find(editFrame.Owner.Name)?.Ddj ?? @"interface\frame\frame_msg_", scale);
        var place = PcLayoutBuilder.Place(input.Root, "GDR_MB_INSERT_MSG_EDIT", 0, 0, 1, 1, scale);
        var control = section?.Find(place.Owner.Name);
        edit = PcEdit.Create(place, null, control?.ClientRect, control?.FontIndex ?? 0, Alignment.MiddleLeft, BoxFrame.ColorOf(control), scale)!;
        edit.Submitted += _ => submitted();
        edit.Unsendable = unsendable;

        root.Owner.ActiveSelf = false;
        root.Owner.Add<PcWindowShownWatch>();
        PcResizeWatch.On(root).Resized += Place;
    }

    public UiRect Root { get; }
    public UiRect Box => frame.Box;
    public string Typed => edit.Text;

    public void Show(MessageBoxRequest request)
    {
        shown = request;
        var panel = PanelOf(request);
        foreach (var each in (Panel[])[question, notice, input])
            each.Root.Owner.ActiveSelf = each == panel;
        frame.Title.Text = request.Shape switch
        {
            MessageBoxShape.InsertMsg => texts.Of(request.Title, "UIIT_STT_INPUT_BOX", "Input window"),
            MessageBoxShape.Simple when request.HasOneButton => texts.Of(request.Title, "UIIT_STT_EVENTGUIDE", "Alarm"),
            _ => texts.Of(request.Title, "UIIT_STT_CONFIRM_BOX", "Confirmation window"),
        };
        var asks = request.Shape != MessageBoxShape.InsertMsg && !request.HasOneButton;
        panel.Ok.Label.Text = asks ? texts.Of(request.Yes, YesNoText.YesKey, YesNoText.Yes) : texts.Of(request.Yes, "UIIT_CTL_CONFIRM", "Confirm");
        panel.No.Label.Text = asks ? texts.Of(request.No, YesNoText.NoKey, YesNoText.No) : texts.Of("UIIT_CTL_CANCEL", "Cancel");
        panel.No.Button.Owner.ActiveSelf = !request.HasOneButton;
        panel.Text.Clear();
        foreach (var (line, color) in request.Lines)
            panel.Text.AddLine(line, color ?? panel.Text.DefaultColor);

        Root.Owner.ActiveSelf = true;
        Root.Owner.Index = int.MaxValue;
        Box.AnchoredPosition = default;
        if (request.Shape == MessageBoxShape.InsertMsg)
            StartInput(request);
        Place();
    }

    public void Hide()
    {
        shown = null;
        edit.Blur();
        ClosePad();
        Root.Owner.ActiveSelf = false;
    }

    void StartInput(MessageBoxRequest request)
    {
        (edit.Limit, edit.Numeric, edit.Text) = (request.Limit, request.Numeric, request.Initial ?? "");
        if (request.Numeric)
            pad = ZyrNumPad.Attach(edit, Root, lookUp, scale, request.Pad, request.Least, () => request.Most ?? NumPadInput.Largest(edit.Limit), request.Most != null);
        // Nothing that a packet asks takes the typing away.
        if (!request.IsByServer || !SoftKeyboardLift.AnyBoxTyping)
            edit.Focus();
    }

    void ClosePad()
    {
        pad?.Close();
        pad = null;
        edit.TapInstead = null;
    }

    Panel PanelOf(MessageBoxRequest request) => request.Shape switch
    {
        MessageBoxShape.InsertMsg => input,
        MessageBoxShape.Simple => notice,
        _ => question,
    };

    /// <summary>Sizes the box for its text and the screen.</summary>
    void Place()
    {
        if (shown == null)
            return;
        var room = Root.Size.Y / scale;
        var plan = shown.Shape switch
        {
            MessageBoxShape.InsertMsg => PlaceInput(shown, room),
            MessageBoxShape.Simple => PlaceNotice(shown, room),
            _ => PlaceQuestion(shown, room),
        };
        frame.Resize(plan.Width, plan.Height);
        var fit = MessageBoxLayout.FitScale(Box.Size.X, Box.Size.Y, Root.Size.X, Root.Size.Y);
        Box.LocalScale = new(fit);
        // One that the player moved stays there.
        if (Box.AnchoredPosition.LengthSquared() < Moved * Moved)
            Box.AnchoredPosition = new(MathF.Round(fit * scale * plan.OffsetX), 0);
        PcDragArea.KeepInside(Box);
    }

    MessageBoxPlan PlaceQuestion(MessageBoxRequest request, float room)
    {
        // The frame lies over the rest of the width, but not in a wider box.
        var frame = request.Width > 0 ? 0 : MessageBoxLayout.TileX;
        var width = MessageBoxLayout.QuestionWidth - 2 * frame;
        question.Text.WrapAt(width);
        question.Text.Measure(out _, out var rows);
        var plan = MessageBoxLayout.Question(rows, !request.HasOneButton);
        plan = plan with
        {
            Width = Math.Max(plan.Width, request.Width),
            TextX = plan.TextX + frame + request.TextShift,
            TextWidth = width,
            ButtonX = [.. plan.ButtonX.Select(x => x + request.ButtonShift)],
        };
        return question.Place(MessageBoxLayout.LimitRows(plan, MessageBoxLayout.RowsThatFit(plan, room)));
    }

    MessageBoxPlan PlaceNotice(MessageBoxRequest request, float room)
    {
        notice.Text.WrapAt(MessageBoxLayout.MaxTextWidth);
        notice.Text.Measure(out var widest, out var rows);
        var plan = MessageBoxLayout.Note(widest + 1, rows, !request.HasOneButton);
        return notice.Place(MessageBoxLayout.LimitRows(plan, MessageBoxLayout.RowsThatFit(plan, room)));
    }

    MessageBoxPlan PlaceInput(MessageBoxRequest request, float room)
    {
        var layout = InputBoxLayout.ForLimit(request.Limit);
        input.Text.LineHeight = layout.PromptHeight;
        input.Text.WrapAt(layout.PromptWidth);
        input.Text.Measure(out _, out var rows);
        var fitting = (int)MathF.Floor((room - layout.Height) / layout.PromptHeight) + 1;
        rows = Math.Clamp(rows, 1, Math.Clamp(fitting, 1, MaxPromptRows));
        layout = layout.WithPromptRows(rows);
        PcLayoutBuilder.Move(editFrame, layout.FrameX, layout.FrameY, layout.FrameWidth, layout.FrameHeight, scale);
        // It reaches below its frame, lest a gap opens between them at some scale.
        PcLayoutBuilder.Move(editGround, layout.TileX - 1, layout.TileY - 1, layout.TileWidth + 2, layout.TileHeight + 2, scale);
        PcLayoutBuilder.Move((UiRect)edit.Transform, layout.EditX, layout.EditY, layout.EditWidth, layout.EditHeight, scale);
        return input.Place(new()
        {
            Width = layout.Width, Height = layout.Height, TextX = layout.PromptX, TextY = layout.PromptY, TextWidth = layout.PromptWidth,
            RowHeight = layout.PromptHeight, Rows = rows, ButtonX = [layout.OkX, layout.CancelX], ButtonY = layout.ButtonY,
        });
    }

    /// <summary>What one kind of box has inside its frame: a text and two buttons.</summary>
    sealed class Panel
    {
        readonly float scale;

        public Panel(BoxFrame frame, InterfaceLayout? file, string section, string text, string colored, string ok, string no, int rowHeight,
            float scale, Action<bool> end)
        {
            this.scale = scale;
            var layout = file?.Section(section);
            Root = PcLayoutBuilder.Place(frame.Box, section, 0, 0, 0, 0, scale);
            Text = PcLayoutBuilder.AddTextList(Root, text, 0, 0, 1, 1, scale, Alignment.UpperCenter, rowHeight);
            Text.DefaultColor = BoxFrame.ColorOf(layout?.Find(colored));
            Ok = frame.Button(Root, layout, ok, () => end(true));
            No = frame.Button(Root, layout, no, () => end(false));
        }

        public UiRect Root { get; }
        public PcTextList Text { get; }
        public FrameButton Ok { get; }
        public FrameButton No { get; }

        public MessageBoxPlan Place(MessageBoxPlan plan)
        {
            PcLayoutBuilder.Move((UiRect)Text.Transform, plan.TextX, plan.TextY, plan.TextWidth, plan.TextHeight + LettersBelow, scale);
            Ok.Move(plan.ButtonX[0], plan.ButtonY);
            No.Move(plan.ButtonX[^1], plan.ButtonY);
            return plan;
        }
    }
}
