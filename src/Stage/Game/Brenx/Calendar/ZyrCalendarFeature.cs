/*
 * Holds the attendance calendar and the event timers that the server sends, and owns the two
 * windows that show them. Packets come in through OnCalendar and OnTime, which change Data, the
 * clock or the timers and then raise DataVersion or TimersVersion; each window gives one of these
 * numbers as its Revision. The player's wishes go the other way: Attend and Receive only send a
 * request, and the mark or reward changes when an answer arrives. The windows are made at the
 * first toggle, ticked from here while open, and disposed in Detached.
 */
using KestravaSecurityApi;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The calendar in which the player marks each day that he comes, the server's clock, and the events that it announces.</summary>
public sealed class ZyrCalendarFeature : WorldFeature
{
    public const string GuidePicture = @"interface\ifcommon\tavix\summer_event_calendar.ddj";

    readonly BrenxServerClock clock = new();
    readonly List<EventTimerEntry> timers = new(EventTimers.MaxEntries);
    Dictionary<uint, ScheduleRow>? schedule;
    ZyrCalendarWindow? calendar;
    ZyrEventTimersWindow? timersWindow;

    // The server's day on which it last marked one, whichever that was.
    CalDate markedOn;

    public CalendarData Data { get; private set; } = new();

    /// <summary>Counts changes of the calendar and of the events.</summary>
    public int DataVersion { get; private set; }
    public int TimersVersion { get; private set; }
    public IReadOnlyList<EventTimerEntry> Timers => timers;

    /// <summary>
    /// Without a window context nothing opens and the field stays null, so the next toggle tries
    /// again.
    /// </summary>
    public void ToggleCalendar() => (calendar ??= World.Windows() is { } context ? new(context, this) : null)?.Toggle();
    public void ToggleTimers() => (timersWindow ??= World.Windows() is { } context ? new(context, this) : null)?.Toggle();

    /// <summary>Today is not marked yet.</summary>
    public bool MayAttend
    {
        get
        {
            ServerNow(out var today, out _);
            // The date that an answer names may differ from the clock's today, so the day on which
            // it came counts too: if it came on the 5th and named the 4th, markedOn still says no
            // for the rest of the 5th.
            return !Data.IsAttended(today) && today != markedOn;
        }
    }

    public void Attend()
    {
        if (MayAttend)
            World.Send(CalendarProtocol.AttendRequest());
    }

    public void Receive(uint rewardId)
    {
        if (rewardId != 0)
            World.Send(CalendarProtocol.ReceiveRequest(rewardId));
    }

    /// <param name="step">1 for the next month, -1 for the one before.</param>
    public void StepMonth(int step)
    {
        if (!Data.Loaded)
            return;
        var (year, month, _) = Data.ShownMonth;
        // January 2024 with step -1 gives December 2023, and December 2024 with step 1 gives
        // January 2025. The year stops at 0, a step of 0 counts as forward, and the day is 0
        // because a whole month is meant.
        Data.ShownMonth = step < 0
            ? month > 1 ? new(year, month - 1, 0) : new(Math.Max(0, year - 1), 12, 0)
            : month < 12 ? new(year, month + 1, 0) : new(year + 1, 1, 0);
        DataVersion++;
    }

    /// <param name="secondOfDay">Of the server's day.</param>
    public void ServerNow(out CalDate date, out int secondOfDay) => clock.Now(Clock.Real, out date, out secondOfDay);

    public string ItemName(uint refItem) => World.Data?.Items?.Get(refItem) is { } item ? World.Text(item.NameStrId, "") ?? "" : "";

    /// <summary>
    /// Leading backslashes go before the folder is put in front: \etc\a.ddj becomes icon\etc\a.ddj.
    /// </summary>
    public Texture? ItemIcon(uint refItem) => World.Data?.Items?.Get(refItem)?.IconPath is { Length: > 0 } icon ? ZyrUiTextures.Get(@"icon\" + icon.TrimStart('\\')) : null;

    /// <summary>What the game knows of an event; null for others.</summary>
    public ScheduleRow? Schedule(uint id) => (schedule ??= ReadSchedule()).GetValueOrDefault(id);
    public int ScheduleCount() => (schedule ??= ReadSchedule()).Count;

    public override void Tick(float deltaTime)
    {
        if (calendar is { IsOpen: true })
            calendar.Tick();
        if (timersWindow is { IsOpen: true })
            timersWindow.Tick();
    }

    protected override void Attached()
    {
        On(CalendarProtocol.Calendar, OnCalendar);
        On(CalendarProtocol.ServerTime, OnTime);
        Keep(BrenxMenu.Register(BrenxMenu.EventsSchedule, ToggleTimers, () => World.ClientSettings != null && ScheduleCount() > 0));
        Keep(BrenxMenu.RegisterWindow(BrenxMenu.CalendarWindow, ToggleCalendar));
        Keep(BrenxMenu.RegisterWindow(BrenxMenu.EventTimersWindow, ToggleTimers));
        if (World.ClientSettings?.IsOn(CalendarProtocol.IconSetting) == true)
            Listen(() => World.AlarmGuides?.Add(AlarmGuideIds.BrenxCalendar, GuidePicture, null, ToggleCalendar), () => World.AlarmGuides?.Remove(AlarmGuideIds.BrenxCalendar));
    }

    protected override void Detached()
    {
        // The fields are cleared as well, so that a later toggle makes new windows and doesn't use
        // disposed ones.
        calendar?.Dispose();
        timersWindow?.Dispose();
        (calendar, timersWindow) = (null, null);
    }

    void OnCalendar(Packet packet)
    {
        if (packet.RemainingRead() < sizeof(ushort))
            return;
        // A message whose guard fails ends in the default case and returns, so the version rises
        // only for one that could be read.
        switch (packet.ReadUInt16())
        {
            case CalendarProtocol.OpData when CalendarProtocol.ReadData(packet) is { } told:
                // The server knows best whether today is marked.
                (Data, markedOn) = (told, default);
                break;
            case CalendarProtocol.OpAttended when CalDate.Read(packet, out var date):
                ServerNow(out markedOn, out _);
                // A known date isn't added twice, yet markedOn may have changed, so the version
                // must rise all the same.
                if (Data.IsAttended(date))
                    break;
                // At the limit the first entry makes room for the new one.
                if (Data.Dates.Count >= CalendarProtocol.MaxDates)
                    Data.Dates.RemoveAt(0);
                Data.Dates.Add(date);
                break;
            case CalendarProtocol.OpReward when packet.RemainingRead() >= sizeof(uint) + 1:
                var id = packet.ReadUInt32();
                Data.Rewards.Find(reward => reward.Id == id)?.Receivable = packet.ReadUInt8() == 1;
                break;
            default:
                return;
        }
        DataVersion++;
    }

    void OnTime(Packet packet)
    {
        if (!CalendarProtocol.ReadTime(packet, out var date, out var second, out var valid))
            return;
        // Without a valid time the clock keeps its last setting, but the events are still read.
        if (valid)
            clock.Set(date, second, Clock.Real);
        // Reads on where ReadTime stopped in the same packet, so the two calls can't change
        // places.
        EventTimers.ReadList(packet, id => Schedule(id) != null, Clock.Real, timers);
        TimersVersion++;
    }

    static Dictionary<uint, ScheduleRow> ReadSchedule() =>
        ClientFiles.Table("refschedule.txt", static () => EventTimers.ParseSchedule(ClientFiles.ReadMedia(EventTimers.ScheduleFile)), static () => []);
}
