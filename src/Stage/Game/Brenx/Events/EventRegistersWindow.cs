using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Lists events, tells about the chosen one, and has one button that registers, takes that back, or leads into it.</summary>
public sealed class EventRegistersWindow(WindowContext context, ZyrEventRegistersFeature registers) : GameWindow(context)
{
    const int Width = 492, Height = 298, RowStep = 23;
    const string Common = @"interface\ifcommon\", FieldTile = Common + @"bg_tile\com_bg_tile_e.ddj";

    readonly Row[] rows = new Row[EventRegisterPackets.Rows];
    RowScroll scroll = null!;
    PcTextList description = null!;
    Button register = null!;
    int chosen, shownVersion;
    string? told;

    protected override WindowFit? Centred => WindowPlacement.BrenxFit;
    protected override long Revision => registers.Version;

    EventRegisterEntry? Chosen => registers.Events.Find(entry => entry.Id == chosen && chosen != 0);

    protected override PcWindow Build()
    {
        var scale = Context.Scale;
        var frame = PcLayoutBuilder.MainFrame(Context.Root, "Events register", @"interface\messagebox\msgbox2_window_", Width, Height, Context.Text(EventRegisterPackets.CaptionKey), scale);
        var content = PcLayoutBuilder.Place(frame.Root, "Events register content", 0, 0, Width, Height, scale);
        BrenxTitleUi.Tile(content, "Ground", Common + @"bg_tile\com_bg_tile_b.ddj", 16, 40, 460, 242, scale);
        AddField(17, 188);
        AddField(216, 253);
        register = PcLayoutBuilder.TextButton(content, Context.Say(EventRegisterPackets.RegisterKey, ""), 121, 256, 112, 24, scale, Register);
        PcLayoutBuilder.TextButton(content, Context.Text(EventRegisterPackets.CancelKey)!, 259, 256, 112, 24, scale, Close);
        BuildList(PcLayoutBuilder.Place(content, "List", 21, 53, 183, 187, scale));
        description = PcLayoutBuilder.AddTextList(content, "Description", 220, 54, 230, 178, scale, Alignment.UpperLeft, lineHeight: 18);
        PcLayoutBuilder.AddScrollBar(content, Context.Layouts, "Description scroll", 452, 68, 136, scale).Bind(description);
        PcLayoutBuilder.OverFrame(frame, content);
        return frame;

        void AddField(int x, int width)
        {
            BrenxTitleUi.Frame(content, "Square", Common + "com_blacksquare_", x, 50, width, 188, scale);
            BrenxTitleUi.Tile(content, "Square tile", FieldTile, x + 4, 54, width - 8, 180, scale);
        }
    }

    protected override void Opened()
    {
        if (!WasOpen)
        {
            // Beside whom the player talks to.
            Window!.Root.AnchoredPosition += new Vector2(MathF.Round(EventRegisterPackets.CentreShift * Context.Scale), 0);
            PcDragArea.KeepInside(Window.Root);
        }
        registers.SendListRequest();
    }

    protected override void Redraw(PcWindow window)
    {
        // Another list may have the chosen event elsewhere.
        if (shownVersion != registers.Version && registers.Events.FindIndex(entry => entry.Id == chosen) is >= 0 and var place)
            scroll.Reveal(place);
        shownVersion = registers.Version;
        scroll.Fit(registers.Events.Count);
        for (var i = 0; i < rows.Length; i++)
            rows[i].Show(scroll.Top + i is var at && at < registers.Events.Count ? registers.Events[at] : null, chosen, Context);
        var entry = Chosen;
        var text = entry == null ? "" : Context.Text(entry.DescKey) ?? "";
        if (told != text)
            description.SetText(told = text, Vector4.One);
        if (EventRegisterPackets.ButtonKey(entry, out var enabled) is { } key)
            ZyrUi.SetLabel(register, Context.Say(key, ""));
        register.Interactable = enabled;
    }

    void Register()
    {
        if (Chosen is { } entry)
            registers.Act(entry);
    }

    void BuildList(UiRect list)
    {
        var scale = Context.Scale;
        var head = PcLayoutBuilder.Place(list, "Column", 0, 0, 168, 24, scale);
        PcLayoutBuilder.Bar3(head, Common + "com_bar02_", scale);
        BrenxTitleUi.Text(head, Context.Text(EventRegisterPackets.ColumnKey), Alignment.UpperLeft, 0, 0, 168, 24, Vector4.One, scale);
        BrenxTitleUi.Picture(list, "Gil shape", @"interface\guild\gil_shape.ddj", 168, 0, 15, 24, scale);
        var bar = PcLayoutBuilder.AddScrollBar(list, Context.Layouts, "Scroll", 167, 37, 117, scale);
        scroll = new(bar, rows.Length, Changed);
        for (var i = 0; i < rows.Length; i++)
        {
            var row = i;
            rows[i] = new(list, i, scale, () =>
            {
                if (rows[row].Id == 0)
                    return;
                chosen = rows[row].Id;
                Changed();
            });
        }
    }

    sealed class Row
    {
        readonly UiRect rect;
        readonly PcText name;
        bool? isChosen;

        public Row(UiRect list, int index, float scale, Action tapped)
        {
            rect = PcLayoutBuilder.Place(list, $"Row {index}", 0, 21 + RowStep * index, 167, 24, scale);
            name = BrenxTitleUi.Text(rect, "", Alignment.MiddleLeft, 10, 8, 151, 11, Vector4.One, scale);
            BrenxTitleUi.Touch(rect, "Touch", 0, 0, 167, 24, scale, tapped);
        }

        /// <summary>0 for an empty row.</summary>
        public int Id { get; private set; }

        public void Show(EventRegisterEntry? entry, int chosen, WindowContext context)
        {
            Id = entry?.Id ?? 0;
            name.Text = entry == null ? "" : context.Say(entry.NameKey, "");
            var on = Id != 0 && Id == chosen;
            if (isChosen == on)
                return;
            isChosen = on;
            PcLayoutBuilder.Bar3(rect, Common + (on ? "com_bar01select_" : "com_bar01_"), context.Scale);
        }
    }
}
