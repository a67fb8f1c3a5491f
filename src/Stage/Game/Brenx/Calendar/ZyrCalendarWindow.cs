/*
 * Shows one month as a grid of days on the first tab and the rewards on the second. Build makes
 * the controls once, with the pictures of the month and days still empty; Redraw then fills them
 * from the feature's Data, whose changes it learns of through Revision. Tick follows the server's
 * clock, writes the time by itself and asks for a redraw only when the date changes. The taps on
 * the arrows and on the attendance button go to the feature, which answers by raising its version.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>A month with the days on which the player came, and what he gets for them.</summary>
public sealed partial class ZyrCalendarWindow(WindowContext context, ZyrCalendarFeature feature) : GameWindow(context)
{
    const int Width = 597, Height = 422;
    const string Event = @"interface\event\summer_", ButtonDdj = Event + "button.ddj";

    static readonly string[] months = ["jan", "feb", "mar", "apr", "may", "jun", "jul", "aug", "sep", "oct", "nov", "dec"];
    static readonly string[] weekDays = ["sun", "mon", "tue", "wed", "thu", "fri", "sat"];

    readonly Picture[] year = new Picture[4], monthNumber = new Picture[2];
    /// <summary>
    /// There is one week more than Cells. Redraw uses as many as the month needs and hides the
    /// others.
    /// </summary>
    readonly Day[] days = new Day[CalendarProtocol.Cells + CalendarProtocol.DaysAWeek];
    readonly PcTab[] tabs = new PcTab[2];
    readonly UiRect[] pages = new UiRect[2];
    Picture monthName = null!;
    PcText time = null!;
    Button attend = null!;
    CalDate today;
    /// <summary>
    /// No second of a day equals -1, so the first Tick writes the time.
    /// </summary>
    int second = -1;

    protected override WindowFit? Centred => WindowPlacement.BrenxFit;
    protected override long Revision => feature.DataVersion;

    /// <summary>The server's clock goes on, and its next day can be marked.</summary>
    public void Tick()
    {
        feature.ServerNow(out var date, out var now);
        // The text is written directly when the second changes; redrawing the whole month for it
        // would be needless.
        if (now != second)
            time.Text = "Server Time " + CalendarProtocol.Clock(second = now);
        if (date == today)
            return;
        // A new day matters even if the server sends nothing: the attendance button may become
        // usable, and without a loaded calendar the shown month follows today.
        today = date;
        Changed();
    }

    protected override PcWindow Build()
    {
        var scale = Context.Scale;
        var frame = PcLayoutBuilder.MainFrame(Context.Root, "Daily calendar", @"interface\frame\mall_sub_wnd02_", Width, Height, "", scale);
        // The frame's own close button stays as it is when the game lacks this picture.
        if (frame.Button("Close") is { } close && ZyrUiTextures.Get(Event + "close.ddj") != null)
            PcLayoutBuilder.ShowStates(close, Event + "close.ddj");
        var body = PcLayoutBuilder.Place(frame.Root, "Body", 0, 0, Width, Height, scale);
        BrenxTitleUi.Tile(body, "Tile", @"interface\ifcommon\bg_tile\com_bg_tile_o.ddj", 40, 40, 517, 342, scale);
        PcLayoutBuilder.PictureButton(body, "Prev", Event + "month_left_arrow.ddj", 354, 50, 16, 12, scale).Clicked += () => feature.StepMonth(-1);
        PcLayoutBuilder.PictureButton(body, "Next", Event + "month_right_arrow.ddj", 568, 50, 16, 12, scale).Clicked += () => feature.StepMonth(1);
        for (var i = 0; i < year.Length; i++)
            year[i] = BrenxTitleUi.Picture(body, $"Year {i}", null, 376 + 16 * i, 47, 20, 20, scale);
        for (var i = 0; i < monthNumber.Length; i++)
            monthNumber[i] = BrenxTitleUi.Picture(body, $"Count {i}", null, 448 + 26 * i, 26, 36, 44, scale);
        monthName = BrenxTitleUi.Picture(body, "Month", null, 506, 45, 56, 24, scale);
        time = BrenxTitleUi.Text(body, "", Alignment.MiddleCenter, 422, 398, 196, 20, Vector4.One, scale);
        AddTab(0, "BRENX_UI_DAILY_CALENDAR_TAB_ATTENDANCE", "Attendance");
        AddTab(1, "BRENX_UI_DAILY_CALENDAR_TAB_REWARD", "Reward");
        // AddTab must have run for both tabs, since it makes the pages that are filled here.
        // ShowTab comes after them because it goes through all tabs and pages.
        BuildDays(pages[0]);
        BuildRewards(pages[1]);
        PcLayoutBuilder.OverFrame(frame, body);
        ShowTab(0);
        return frame;

        void AddTab(int tab, string key, string name)
        {
            tabs[tab] = PcTab.Create(body, $"Tab {tab}", 13 + 96 * tab, 49, 96, 24, Event + "tab_off.ddj", Event + "tab.ddj", Context.Say(key, name), scale);
            tabs[tab].Button.Clicked += () => ShowTab(tab);
            pages[tab] = PcLayoutBuilder.Place(body, name, 0, 0, Width, Height, scale);
            BrenxTitleUi.Picture(pages[tab], "Box", Event + "main_box.ddj", 13, 71, 580, 304, scale);
        }
    }

    /// <summary>
    /// Sets the time and the date at once, without waiting for the feature's next tick.
    /// </summary>
    protected override void Opened() => Tick();

    protected override void Redraw(PcWindow window)
    {
        var data = feature.Data;
        // Until a calendar has come, the month of the server's today is shown, and StepMonth does
        // nothing.
        var month = data.Loaded ? data.ShownMonth : today;
        // Digits are taken from the right: 2024 puts 4 in the last picture, then 2, 0 and 2. A
        // shorter year gets zeros in front.
        for (var (i, left) = (year.Length - 1, month.Year); i >= 0; i--, left /= 10)
            BrenxTitleUi.SetPicture(year[i], $"{Event}year_{left % 10}.ddj");
        BrenxTitleUi.SetPicture(monthName, $"{Event}{months[month.Month - 1]}.ddj");
        // Month 7 leaves the first place empty and shows 7 in the second; month 12 shows 1 and 2,
        // month 10 shows 1 and 0.
        BrenxTitleUi.SetPicture(monthNumber[0], month.Month < 10 ? null : $"{Event}count_1.ddj");
        BrenxTitleUi.SetPicture(monthNumber[1], $"{Event}count_{month.Month % 10}.ddj");
        var date = CalendarProtocol.GridStart(month);
        var shown = CalendarProtocol.CellsOf(month);
        for (var i = 0; i < days.Length; i++)
        {
            // A cell past the needed weeks gets null and hides. The second argument is the count
            // of weeks, by which each cell finds its height.
            days[i].Show(i < shown ? date : null, shown / CalendarProtocol.DaysAWeek, data, Context.Scale);
            date = date.NextDay();
        }
        attend.Interactable = feature.MayAttend;
        ShowRewards();
    }

    void ShowTab(int shown)
    {
        // Sets the look of each tab and the visibility of its page in one step, so that the two
        // can't disagree.
        for (var i = 0; i < tabs.Length; i++)
            tabs[i].On = pages[i].Owner.ActiveSelf = i == shown;
    }

    void BuildDays(UiRect page)
    {
        // Where the names of the days stand: they are of unlike widths.
        int[] x = [36, 114, 192, 270, 348, 426, 504], y = [20, 22, 22, 20, 22, 20, 22];
        var scale = Context.Scale;

        attend = BrenxTitleUi.TextButton(page, "Attend", ButtonDdj, 229, 386, 129, 24, Context.Say("BRENX_UI_DAILY_CALENDAR_ATTENDANCE_ATTEND", "Check the attendance"), scale, feature.Attend);
        BrenxTitleUi.Picture(page, "Day tab", Event + "day_tab.ddj", 23, 87, 557, 26, scale);
        // The offsets count from the corner of the box picture at 13, 71: the first name stands at
        // 49, 91.
        for (var i = 0; i < weekDays.Length; i++)
            BrenxTitleUi.Picture(page, $"Weekday {i}", $"{Event}{weekDays[i]}.ddj", 13 + x[i], 71 + y[i], i == 0 ? 36 : 40, 16, scale);
        for (var i = 0; i < days.Length; i++)
            days[i] = new(page, i, scale);
    }

    /// <summary>A day of the month.</summary>
    sealed class Day
    {
        const int Left = 23, Top = 123, BoxWidth = 80, WeeksHeight = 240;

        readonly int column, row;
        readonly Picture box, icon, stamp;
        readonly Picture[] digits;

        public Day(UiRect page, int index, float scale)
        {
            (row, column) = Math.DivRem(index, CalendarProtocol.DaysAWeek);
            var name = $"Day {index}";
            // Sizes are 0 here because they depend on the month's count of weeks; Show sets them
            // before the day is seen. The other pictures are children of the box and move with it.
            box = BrenxTitleUi.Picture(page, name, null, 0, 0, 0, 0, scale);
            digits = [BrenxTitleUi.Picture(box.Rect, name + " digit 0", null, 1, 1, 24, 20, scale), BrenxTitleUi.Picture(box.Rect, name + " digit 1", null, 13, 1, 24, 20, scale)];
            icon = BrenxTitleUi.Picture(box.Rect, name + " icon", null, 0, 0, 0, 0, scale);
            stamp = BrenxTitleUi.Picture(box.Rect, name + " stamp", null, 0, 0, 0, 0, scale);
        }

        /// <param name="day">Null where the month needs no such week.</param>
        /// <param name="weeks">They share the same height, however many.</param>
        public void Show(CalDate? day, int weeks, CalendarData data, float scale)
        {
            box.Owner.ActiveSelf = day != null;
            if (day is not { } date)
                return;
            // Five weeks give 48 pixels each and six give 40. With five, the row with index 2
            // begins at 123 + 96 = 219.
            var height = WeeksHeight / weeks;
            PcLayoutBuilder.Move(box.Rect, Left + BoxWidth * column, Top + height * row, BoxWidth, height, scale);
            BrenxTitleUi.SetPicture(box, data.InRange(date) ? Event + "select_box.ddj" : Event + "day_box.ddj");
            var prefix = Event + (CalDate.WeekDay(date.Year, date.Month, date.Day) == 0 ? "holiday_" : "day_");
            // Day 7 shows its only digit in the first place and leaves the second empty; day 23
            // shows 2 and 3.
            BrenxTitleUi.SetPicture(digits[0], $"{prefix}{(date.Day < 10 ? date.Day : date.Day / 10)}.ddj");
            BrenxTitleUi.SetPicture(digits[1], date.Day < 10 ? null : $"{prefix}{date.Day % 10}.ddj");
            var isEnd = date == data.End;
            // If the calendar starts and ends on the same day, the end's icon wins.
            BrenxTitleUi.SetPicture(icon, isEnd ? Event + "end_icon.ddj" : date == data.Start ? Event + "start_icon.ddj" : null);
            PcLayoutBuilder.Move(icon.Rect, isEnd ? -8 : -24, isEnd ? height - 26 : 16, 68, 24, scale);
            BrenxTitleUi.SetPicture(stamp, data.IsAttended(date) ? Event + "stamp.ddj" : null);
            // The stamp is a square, 4 pixels lower than the box and 2 away from its right edge:
            // at a height of 48 it is 44 wide and stands at x = 80 - 2 - 44 = 34.
            var seal = height - 4;
            PcLayoutBuilder.Move(stamp.Rect, BoxWidth - 2 - seal, 3, seal, seal, scale);
        }
    }
}
