/*
 * Lists the announced events in a fixed set of rows over which a scroll bar moves. Each second
 * Tick writes the server's time and asks for a redraw; Redraw takes a fresh snapshot of the
 * feature's timers and Fill puts one entry, or nothing, into each row. A new list from the server
 * also causes a redraw, through Revision, and brings the scroll back to the top. A tapped row is
 * remembered by its event's id and not by its place.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Which events of the server run, when the others begin, and how one takes part.</summary>
public sealed class ZyrEventTimersWindow(WindowContext context, ZyrCalendarFeature feature) : GameWindow(context)
{
    /// <summary>
    /// Rows are 24 high but only 23 apart, so that neighbours share a line of one pixel.
    /// </summary>
    const int Width = 602, Height = 326, RowStep = 23, FromCentre = 240;
    const string Timer = @"interface\eventtimer\", RowBar = Timer + "com_bar01_", ChosenRowBar = Timer + "com_bar01select_";

    /// <summary>
    /// X counts from the list's corner but CellX from the row's, which itself begins at 3. The
    /// second header thus covers 183 to 263 and its cell 191 to 255, with 8 pixels free on either
    /// side. Row.Show fills the cells in this order.
    /// </summary>
    static readonly (int X, int Width, int CellX, int CellWidth, string Key, string Name)[] columns =
    [
        (3, 180, 8, 164, "BRENX_UI_NEW_EVENT_TIMERS_COLUMN_NAME_TEXT", "Name"),
        (183, 80, 188, 64, "BRENX_UI_NEW_EVENT_TIMERS_COLUMN_STATUS_TEXT", "Status"),
        (263, 120, 268, 104, "BRENX_UI_NEW_EVENT_TIMERS_COLUMN_TIME_TEXT", "Remaining Time"),
        (383, 160, 388, 144, "BRENX_UI_NEW_EVENT_TIMERS_COLUMN_REGISTER_TEXT", "Register Method"),
    ];

    static readonly Vector4 running = new(0, 1, 0, 1);

    readonly Row[] rows = new Row[EventTimers.Rows];
    readonly List<EventTimerEntry> entries = new(EventTimers.MaxEntries);
    RowScroll scroll = null!;
    PcText clock = null!;
    long second = -1;
    int shownVersion = -1;
    uint chosen;

    protected override WindowFit? Centred => WindowPlacement.BrenxFit;
    protected override long Revision => feature.TimersVersion;

    /// <summary>Everything counts down once a second.</summary>
    public void Tick()
    {
        // The fraction is cut off, so 12.1 and 12.9 count as the same second and only the first
        // call in it does any work.
        var now = (long)Clock.Real;
        if (now == second)
            return;
        second = now;
        feature.ServerNow(out _, out var secondOfDay);
        clock.Text = CalendarProtocol.Clock(secondOfDay);
        // The mark of a tapped row lasts until the next full second.
        chosen = 0;
        Changed();
    }

    protected override PcWindow Build()
    {
        var scale = Context.Scale;
        var frame = PcLayoutBuilder.MainFrame(Context.Root, "Event timers", @"interface\frame\mframe_wnd_", Width, Height, Context.Say("BRENX_UI_NEW_EVENT_TIMERS_CAPTION_TEXT", "Event Timers"), scale);
        var body = PcLayoutBuilder.Place(frame.Root, "Body", 0, 0, Width, Height, scale);
        BrenxTitleUi.Tile(body, "Tile", Timer + "com_bg_tile_main.ddj", 33, 61, 539, 237, scale);
        BrenxTitleUi.Frame(body, "Frame", Timer + "subframe_", 17, 45, 571, 269, scale);
        var list = PcLayoutBuilder.Place(body, "List", 24, 48, 559, 258, scale);
        BrenxTitleUi.Frame(list, "Square", @"interface\ifcommon\com_blacksquare_", 0, 0, 559, 258, scale);
        BrenxTitleUi.Tile(list, "List tile", Timer + "com_bg_tile_list.ddj", 4, 4, 551, 250, scale);
        foreach (var (i, column) in columns.Index())
        {
            var header = PcLayoutBuilder.Place(list, $"Column {i}", column.X, 3, column.Width, 24, scale);
            PcLayoutBuilder.Bar3(header, Timer + "com_bar02_", scale);
            BrenxTitleUi.Text(header, Context.Say(column.Key, column.Name), Alignment.MiddleCenter, 0, 0, column.Width, 24, Vector4.One, scale);
        }
        BrenxTitleUi.Picture(list, "Gil shape", Timer + "gil_shape.ddj", 543, 3, 15, 24, scale);
        var bar = PcLayoutBuilder.AddScrollBar(list, Context.Layouts, "Scroll", 542, 40, 185, scale);
        scroll = new(bar, rows.Length, Changed);
        for (var i = 0; i < rows.Length; i++)
        {
            // A lambda would share the loop's own variable, which equals rows.Length once the loop
            // is over; the copy keeps each row's index.
            var row = i;
            rows[i] = new(list, i, scale, () =>
            {
                // An empty row has the id 0, and a tap on it leaves the choice as it was.
                if (rows[row].Id is not 0 and var id)
                    chosen = id;
                Changed();
            });
        }
        clock = PcLayoutBuilder.AddText(body, "", 446, 12, 196, 20, Alignment.MiddleCenter, Vector4.One, scale);
        clock.Size = ZyrUi.FontSize(UiText.FontPixels(1), scale);
        PcLayoutBuilder.OverFrame(frame, body);
        return frame;
    }

    protected override void Opened()
    {
        // Only the first opening moves the window to the left of the middle; afterwards it isn't
        // shifted again. KeepInside follows because the shift could push it past the edge of a
        // narrow screen.
        if (!WasOpen)
        {
            // Beside the calendar's place.
            Window!.Root.AnchoredPosition -= new Vector2(MathF.Round(FromCentre * Context.Scale), 0);
            PcDragArea.KeepInside(Window.Root);
        }
        scroll.ToStart();
        // Makes Tick run in full even if the window was closed and opened within one second.
        second = -1;
        Tick();
    }

    protected override void Redraw(PcWindow window)
    {
        // Only a new list goes back to the top. The redraws of each second leave the player's
        // place alone.
        if (shownVersion != feature.TimersVersion)
        {
            shownVersion = feature.TimersVersion;
            scroll.ToStart();
        }
        EventTimers.Snapshot(feature.Timers, Clock.Real, entries);
        // The scroll must know the new count before Top is read for the rows. With Top at 3, the
        // first row shows entries[3].
        scroll.Fit(entries.Count);
        for (var i = 0; i < rows.Length; i++)
            Fill(rows[i], scroll.Top + i);
    }

    void Fill(Row row, int at)
    {
        // Rows beyond the last entry are emptied, as they may still hold an event of a longer
        // list. They are never marked: their id 0 would equal a chosen of 0, so the comparison
        // below can't serve for them.
        if (at >= entries.Count)
        {
            row.Show(0, "", "", Vector4.One, "", "");
            row.Choose(false, Context.Scale);
            return;
        }
        var entry = entries[at];
        var known = feature.Schedule(entry.Id);
        row.Show(entry.Id, Text(known?.NameStrId),
            entry.Running ? Context.Say("BRENX_UI_NEW_EVENT_TIMERS_STATE_RUNNING_TEXT", "Running") : Context.Say("BRENX_UI_NEW_EVENT_TIMERS_STATE_COMING_TEXT", "Upcoming"),
            entry.Running ? running : Vector4.One, EventTimers.TimeText(entry, Context.Text), Text(known?.RegStrId));
        // Comparing ids lets the mark follow its event when the rows scroll.
        row.Choose(entry.Id == chosen, Context.Scale);
    }

    string Text(string? key) => Context.Say(key, "");

    sealed class Row
    {
        readonly UiRect rect;
        readonly PcText[] cells = new PcText[columns.Length];
        /// <summary>
        /// Null until the first Choose, so that even false draws the bar once. After that only a
        /// change does, although Choose is called at every redraw.
        /// </summary>
        bool? isChosen;

        public Row(UiRect list, int index, float scale, Action tapped)
        {
            // The first row begins at 25 and the next at 48, below the headers.
            rect = PcLayoutBuilder.Place(list, $"Row {index}", 3, 25 + RowStep * index, 538, 24, scale);
            foreach (var (i, column) in columns.Index())
                cells[i] = BrenxTitleUi.Text(rect, "", Alignment.MiddleCenter, column.CellX, 8, column.CellWidth, 11, Vector4.One, scale);
            BrenxTitleUi.Touch(rect, "Touch", 0, 0, 538, 24, scale, tapped);
        }

        /// <summary>Of the event, 0 without one.</summary>
        public uint Id { get; private set; }

        public void Show(uint id, string name, string state, Vector4 stateColor, string time, string register)
        {
            Id = id;
            (cells[0].Text, cells[1].Text, cells[2].Text, cells[3].Text) = (name, state, time, register);
            cells[1].Color = stateColor;
        }

        public void Choose(bool chosen, float scale)
        {
            if (isChosen == chosen)
                return;
            isChosen = chosen;
            PcLayoutBuilder.Bar3(rect, chosen ? ChosenRowBar : RowBar, scale);
        }
    }
}
