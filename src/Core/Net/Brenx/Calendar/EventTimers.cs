using System.Globalization;
using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>When an event of the server begins, or that it runs.</summary>
/// <param name="Type"><see cref="EventTimers.TypeDaily"/> or <see cref="EventTimers.TypeWeekly"/>; only the latter has a day and a time.</param>
/// <param name="Day">0 for Sunday to 6 for Saturday.</param>
/// <param name="Left">Seconds until it begins.</param>
/// <param name="At">Real time in seconds at which that was so.</param>
public readonly record struct EventTimerEntry(uint Id, byte Type, byte State, byte Day, byte Hour, byte Minute, byte Second, uint Left, double At)
{
    public bool Running => State == EventTimers.StateRunning;
}

/// <summary>What an event is called, by keys of texts.</summary>
public sealed record ScheduleRow(string CodeName, string NameStrId, string RegStrId);

/// <summary>The events that the server holds at fixed times. "Now" is real time in seconds.</summary>
public static class EventTimers
{
    public const byte TypeDaily = 1, TypeWeekly = 2, StateRunning = 1;
    public const int MaxEntries = 128, MaxFileBytes = 1 << 20, MaxFileRows = 10_000, MaxText = 127;

    /// <summary>That show at a time.</summary>
    public const int Rows = 10;

    public const string ScheduleFile = RefObjectTable.TextDataDir + @"tavix\refschedule.txt";

    const int HeadBytes = sizeof(uint) + 2, WeeklyBytes = 4 + sizeof(uint), ScheduleCells = 5;
    const uint Minute = 60, Hour = 3600;

    /// <summary>Names of the days, from Sunday on.</summary>
    public static readonly string[] DayKeys =
        [.. new[] { "SUN", "MON", "TUS", "WED", "THU", "FRI", "SAT" }.Select(static day => "UIIT_STT_FORT_MANAGER_WAR_SCHEDULE_" + day)];

    /// <summary>What is whole of the list counts.</summary>
    /// <param name="scheduled">Whether the game knows the event; others are left out.</param>
    public static void ReadList(Packet packet, Func<uint, bool> scheduled, double now, List<EventTimerEntry> into)
    {
        into.Clear();
        if (packet.RemainingRead() < sizeof(uint))
            return;
        for (var left = packet.ReadUInt32(); left > 0 && packet.RemainingRead() >= HeadBytes; left--)
        {
            var entry = new EventTimerEntry { Id = packet.ReadUInt32(), Type = packet.ReadUInt8(), State = packet.ReadUInt8(), At = now };
            if (entry.Type is not (TypeDaily or TypeWeekly) || packet.RemainingRead() < (entry.Type == TypeWeekly ? WeeklyBytes : sizeof(uint)))
                return;
            if (entry.Type == TypeWeekly)
                entry = entry with { Day = packet.ReadUInt8(), Hour = packet.ReadUInt8(), Minute = packet.ReadUInt8(), Second = packet.ReadUInt8() };
            entry = entry with { Left = packet.ReadUInt32() };
            if (into.Count < MaxEntries && scheduled(entry.Id))
                into.Add(entry);
        }
    }

    public static uint SecondsLeft(EventTimerEntry entry, double now) =>
        entry.Running ? 0 : (uint)Math.Max(0, entry.Left - Math.Floor(Math.Max(0, now - entry.At)));

    /// <param name="into">Gets the entries as they are now, in the order in which players read them.</param>
    public static void Snapshot(IReadOnlyList<EventTimerEntry> entries, double now, List<EventTimerEntry> into)
    {
        into.Clear();
        for (var i = 0; i < entries.Count; i++)
        {
            var left = SecondsLeft(entries[i], now);
            into.Add(entries[i] with { Left = left, State = left == 0 ? StateRunning : entries[i].State });
        }
        into.Sort(Compare);
    }

    /// <summary>What runs comes first, then what begins within a day, by its time.</summary>
    public static int Compare(EventTimerEntry a, EventTimerEntry b)
    {
        var group = Group(a);
        if (group != Group(b))
            return group.CompareTo(Group(b));
        var weeklyFirst = (b.Type == TypeWeekly).CompareTo(a.Type == TypeWeekly);
        if (group == 1)
            return First(a.Left.CompareTo(b.Left), weeklyFirst, a.Id.CompareTo(b.Id));
        return First(weeklyFirst, a.Left.CompareTo(b.Left), StartOf(a).CompareTo(StartOf(b)), a.Id.CompareTo(b.Id));

        static int Group(EventTimerEntry entry) => entry.Running ? 0 : entry.Left < CalendarProtocol.SecondsADay ? 1 : 2;
        static int StartOf(EventTimerEntry entry) => entry.Day << 24 | entry.Hour << 16 | entry.Minute << 8 | entry.Second;
        static int First(int one, int two, int three, int four = 0) => one != 0 ? one : two != 0 ? two : three != 0 ? three : four;
    }

    public static string Countdown(uint seconds) => seconds switch
    {
        < Minute => $"{seconds}s",
        < Hour => $"{seconds / Minute}m {seconds % Minute}s",
        _ => $"{seconds / Hour}h {seconds / Minute % Minute}m {seconds % Minute}s",
    };

    /// <param name="text">Gives the text of a key.</param>
    public static string DayAndTime(byte day, byte hour, byte minute, byte second, Func<string, string?>? text)
    {
        var name = day < DayKeys.Length && text?.Invoke(DayKeys[day]) is { Length: > 0 } found && found != DayKeys[day] ? found : $"<day:{day}>";
        return string.Create(CultureInfo.InvariantCulture, $"{name} {hour:00}:{minute:00}:{second:00}");
    }

    /// <summary>When it begins; empty for one that runs.</summary>
    /// <param name="text">As <see cref="DayAndTime"/> takes it.</param>
    public static string TimeText(EventTimerEntry entry, Func<string, string?>? text) => entry switch
    {
        { Running: true } => "",
        { Type: TypeWeekly, Left: >= CalendarProtocol.SecondsADay } => DayAndTime(entry.Day, entry.Hour, entry.Minute, entry.Second, text),
        { Type: TypeDaily or TypeWeekly } => Countdown(entry.Left),
        _ => "",
    };

    /// <summary>The events that the game knows, by their numbers.</summary>
    public static Dictionary<uint, ScheduleRow> ParseSchedule(byte[]? file)
    {
        var schedule = new Dictionary<uint, ScheduleRow>();
        if (file is not { Length: < MaxFileBytes })
            return schedule;
        foreach (var row in BrenxTitleText.Rows(file, MaxFileRows, ScheduleCells))
            if (row[0].Trim() is { Length: > 0 } id)
                schedule[uint.CreateSaturating(RankingTables.Atoi64(id))] = new(Cell(row, 1), Cell(row, 2), Cell(row, 3));
        return schedule;

        static string Cell(string[] row, int index) => index < row.Length && row[index].Trim() is { Length: <= MaxText } cell ? cell : "";
    }
}
