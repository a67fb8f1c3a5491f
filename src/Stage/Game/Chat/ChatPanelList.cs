using ZyrMobile.Stage.UI;
using static ZyrMobile.Stage.Game.SidePanelKit;

namespace ZyrMobile.Stage.Game;

/// <summary>Drops down below one of the panel's buttons: those whom the player whispered with, or the chat's commands.</summary>
sealed class ChatPanelList
{
    const float RowHeight = 32, Width = 190, Left = TabWidth + Pad, Top = BarHeight + 10, LeastHeight = 36;
    const int Title = -1;

    readonly ChatWindow chat;
    readonly HudKit kit;
    readonly UiRect panel, dismiss, box;
    readonly KeptRows<int, Row> rows;
    readonly ScrollView scroll;
    bool showsCommands;

    public ChatPanelList(UiRect panel, HudKit kit, ChatWindow chat)
    {
        (this.panel, this.kit, this.chat) = (panel, kit, chat);
        // Tabs and the buttons above the lines close it themselves.
        dismiss = ZyrUi.Rect(panel, "List dismiss");
        dismiss.Fill(new(TabWidth, 0, 0, Pad + BarHeight));
        Tappable(dismiss, (Action)(() => Hide()) + UiInput.Uncovered);
        box = At(panel, "List", Left, Top, Width, LeastHeight);
        Rounded(box, ChatPanel.GoldColor, 2).TakesTouches = true;
        var inside = ZyrUi.Rect(box, "Inside");
        inside.Fill(new(2));
        Rounded(inside, ChatPanel.ListColor, 2).TakesTouches = true;
        inside.Owner.Add<ClipMask>();
        var content = ZyrUi.Rect(inside, "Rows");
        (content.AnchorMin, content.AnchorMax, content.Pivot) = (new(0, 1), Vector2.One, new(0.5f, 1));
        (content.AnchoredPosition, content.SizeDelta) = (default, default);
        scroll = inside.Owner.Add<ScrollView>(made => made.Content = content);
        rows = new(content, RowHeight, MakeRow, static row => row.Root);
        Hide();
    }

    public void Toggle(bool commands)
    {
        if (box.Owner.ActiveSelf && showsCommands == commands)
            Hide();
        else
            Show(commands);
    }

    public void Show(bool commands)
    {
        showsCommands = commands;
        rows.Begin();
        if (!commands)
            rows.Next(Title).Set(Title, kit.Text("UIIT_CTL_WHISPER_LIST", "Whisper list"), HudKit.Argb(Data.SystemMessageRules.ColorSystem));
        for (var i = 0; i < (commands ? ChatCommands.ModeRows : chat.WhisperCount); i++)
            rows.Next(i).Set(i, commands ? chat.ModeLabel(i) : chat.WhisperName(i), Vector4.One);
        rows.End();
        box.AnchoredPosition = new(commands ? Math.Min(ChatPanel.CommandsLeft, panel.Size.X - Width - Pad) : Left, -Top);
        box.SizeDelta = new(Width, Math.Max(LeastHeight, Math.Min(rows.Count * RowHeight + 4, panel.Size.Y - ChatPanel.LinesTop - ChatPanel.LinesBottom)));
        scroll.VerticalPosition = 1;
        (dismiss.Owner.ActiveSelf, box.Owner.ActiveSelf) = (true, true);
    }

    /// <returns>Whether it was open.</returns>
    public bool Hide()
    {
        var wasOpen = box.Owner.ActiveSelf;
        (dismiss.Owner.ActiveSelf, box.Owner.ActiveSelf) = (false, false);
        return wasOpen;
    }

    void Choose(Row row)
    {
        if (row.Number == Title)
            return;
        Hide();
        if (showsCommands)
            chat.OnModeRow(row.Number);
        else
            chat.WhisperTo(row.Text);
    }

    Row MakeRow(UiRect content)
    {
        var rect = ZyrUi.Rect(content, "Row");
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (new(0, 1), Vector2.One, new(0.5f, 1));
        (rect.AnchoredPosition, rect.SizeDelta) = (default, new(0, RowHeight));
        var back = rect.Owner.Add<Picture>();
        var row = new Row(rect, PcLayoutBuilder.Caption(rect, "", FontSize(kit, 14), Alignment.MiddleLeft, Vector4.One, new(10, 0, 6, 0)));
        ChatPanel.AddOutline(row.Label);
        rect.Owner.Add<Button>(button => (button.Target, button.StateColors) = (back, RowColors)).Clicked += () => HudKit.Guard(() => Choose(row));
        return row;
    }

    sealed class Row(UiRect root, PcText label)
    {
        public UiRect Root => root;
        public PcText Label => label;
        public int Number { get; private set; }

        /// <summary>Who it names, whoever has whispered since.</summary>
        public string Text { get; private set; } = "";

        public void Set(int number, string? text, Vector4 color) => (Number, Text, label.Text, label.Color) = (number, text ?? "", text ?? "", color);
    }
}
