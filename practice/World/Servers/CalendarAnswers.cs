/*
 * Keeps for each character a book of the days on which he came and the rewards he took, and
 * answers his calendar packets from it. Welcome sends the time and the whole calendar; after that,
 * Attend marks today and sends the state of the rewards anew, and Receive hands one out. IsDue
 * decides for all three whether a reward can be had, so what the client is shown and what it gets
 * follow one rule. Days are dates by UTC.
 */
using KestravaSecurityApi;
using ZyrMobile.Net;
using ZyrMobile.Practice.Tables;

namespace ZyrMobile.Practice.Servers;

/// <summary>Marks the days on which somebody came, rewards him for them, and tells when the village holds its events.</summary>
sealed class CalendarAnswers : ISubject
{
    // Everybody has come on the days before, this month.
    const int DaysBefore = 2;

    /// <summary>
    /// The place in this table, counted from 1, is the id that clients send and Taken remembers, so
    /// another order would pass a taken reward's id on to a different one.
    /// </summary>
    static readonly (byte Type, int Days, uint Item, uint Count, bool Premium)[] rewards =
    [
        (CalendarProtocol.Continuity, 1, Names.Objects.Potion, 5, false), (CalendarProtocol.Continuity, 3, Names.Objects.ManaPotion, 10, false),
        (CalendarProtocol.Continuity, 7, Names.Objects.ReturnScroll, 3, true), (CalendarProtocol.Accumulation, 1, Names.Objects.Arrows, 50, false),
        (CalendarProtocol.Accumulation, 10, Names.Objects.ReturnScroll, 2, false), (CalendarProtocol.Accumulation, 20, Names.Objects.ReverseScroll, 5, false),
    ];

    sealed class Book
    {
        /// <summary>
        /// On the 2nd only the 1st is filled in, and on the 1st nothing, since the month has to be
        /// today's.
        /// </summary>
        public HashSet<DateTime> Days { get; init; } = [.. Enumerable.Range(1, DaysBefore).Select(static back => Today.AddDays(-back)).Where(static day => day.Month == Today.Month)];
        public HashSet<uint> Taken { get; init; } = [];
    }

    /// <summary>
    /// Cut to midnight, as days are found in the set by equality; with a time of day, two visits on
    /// one day would count twice.
    /// </summary>
    static DateTime Today => ServerTime.UtcNow.Date;

    public void AddTo(PacketServer server)
    {
        server.OnPlayer(CalendarProtocol.Attend, (client, who, _) =>
        {
            if (!BookOf(who).Days.Add(Today))
                return;
            var marked = Answer(CalendarProtocol.OpAttended);
            Write(marked, Today);
            client.Send(marked);
            // One more day can make several rewards due, so all are told again: with both days
            // before filled in, the first visit makes 3 in a row, enough for ids 1, 2 and 4.
            for (var id = 1u; id <= rewards.Length; id++)
                client.Send(Reward(id, IsDue(who, id)));
        });
        server.OnPlayer(CalendarProtocol.Receive, (client, who, request) =>
        {
            var id = request.ReadUInt32();
            if (!IsDue(who, id))
                return;
            // Looked at before the reward is noted as taken; the other way round, a full bag would
            // cost him the reward.
            if (who.Belongings.FreePlaces == 0)
            {
                BagAnswers.Refuse(client, BagAnswers.BagFull);
                return;
            }
            BookOf(who).Taken.Add(id);
            BagAnswers.Give(client, who, new(rewards[id - 1].Item, rewards[id - 1].Count));
            client.Send(Reward(id, isDue: false));
        });
    }

    public void Welcome(ServerClient client, PracticeCharacter who)
    {
        client.Send(Time());
        var first = new DateTime(Today.Year, Today.Month, 1);
        var all = Answer(CalendarProtocol.OpData);
        Write(all, first);
        Write(all, first.AddMonths(1).AddDays(-1));
        Write(all, first);
        all.WriteUInt8(0);
        all.WriteUInt32(rewards.Length);
        for (var id = 1u; id <= rewards.Length; id++)
        {
            var (type, days, item, count, premium) = rewards[id - 1];
            all.WriteUInt32(id);
            all.WriteUInt8(type);
            all.WriteUInt32Array<uint>([(uint)days, item, count]);
            all.WriteUInt8Array([0, premium ? (byte)1 : (byte)0, IsDue(who, id) ? (byte)1 : (byte)0]);
        }
        var marked = BookOf(who).Days;
        all.WriteUInt32(marked.Count);
        foreach (var day in marked)
            Write(all, day);
        client.Send(all);
    }

    /// <summary>What time it is here, and when the next hunt, dance and race begin.</summary>
    static Packet Time()
    {
        const byte saturday = 6, raceHour = 18;

        var now = ServerTime.UtcNow;
        // Sunday is 0 and gives (6 - 0 + 7) % 7 = 6 days, Saturday gives 0. On a Saturday from
        // 18:00 on, the race moves on by a week, so that the difference written below isn't
        // negative when it becomes unsigned.
        var race = Today.AddDays((saturday - (int)Today.DayOfWeek + 7) % 7).AddHours(raceHour);
        if (race <= now)
            race = race.AddDays(7);
        var packet = new Packet(CalendarProtocol.ServerTime);
        packet.WriteUInt8(0);
        Write(packet, now);
        packet.WriteUInt32((uint)now.TimeOfDay.TotalSeconds);
        packet.WriteUInt32(3);
        Begin(RankingFiles.MorningHunt, EventTimers.TypeDaily, EventTimers.StateRunning);
        packet.WriteUInt32(0);
        Begin(RankingFiles.EveningDance, EventTimers.TypeDaily, 0);
        packet.WriteUInt32(5400);
        Begin(RankingFiles.SaturdayRace, EventTimers.TypeWeekly, 0);
        packet.WriteUInt8Array([saturday, raceHour, 0, 0]);
        packet.WriteUInt32((uint)(race - now).TotalSeconds);
        return packet;

        void Begin(uint id, byte type, byte state)
        {
            packet.WriteUInt32(id);
            packet.WriteUInt8Array([type, state]);
        }
    }

    static Book BookOf(PracticeCharacter who) => who.Notes.Of<Book>();

    /// <summary>Rewards are numbered from 1 on.</summary>
    static bool IsDue(PracticeCharacter who, uint id)
    {
        if (id < 1 || id > rewards.Length)
            return false;
        var (days, taken) = (BookOf(who).Days, BookOf(who).Taken);
        var inRow = 0;
        while (days.Contains(Today.AddDays(-inRow)))
            inRow++;
        var (type, needed, _, _, premium) = rewards[id - 1];
        // Continuity counts back from today, so it is 0 until he has attended today; the other
        // kind counts all marked days, but also only once today is among them. Premium rewards are
        // never due.
        return !premium && !taken.Contains(id) && (type == CalendarProtocol.Continuity ? inRow : days.Contains(Today) ? days.Count : 0) >= needed;
    }

    static Packet Reward(uint id, bool isDue)
    {
        var packet = Answer(CalendarProtocol.OpReward);
        packet.WriteUInt32(id);
        packet.WriteUInt8(isDue ? 1 : 0);
        return packet;
    }

    static Packet Answer(ushort kind)
    {
        var packet = new Packet(CalendarProtocol.Calendar);
        packet.WriteUInt16(kind);
        return packet;
    }

    static void Write(Packet packet, DateTime day)
    {
        packet.WriteUInt16(day.Year);
        packet.WriteUInt8Array([(byte)day.Month, (byte)day.Day]);
    }
}
