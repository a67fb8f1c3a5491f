using KestravaSecurityApi;

namespace ZyrMobile.Net;

// What the server tells of a fight. Invitations and refusals are for reading only: the notices have them.
public sealed partial class ArenaState
{
    const byte Entered = 4, Ended = 5, Started = 8, Finished = 9, News = 255;
    const byte PointsGained = 64, Ranks = 65, Scores = 136, RunsAlready = 240;

    /// <summary>A packet with less than it should have changes nothing.</summary>
    /// <param name="lines">Gets what the player reads in the chat.</param>
    /// <param name="timer">What becomes of the clock, and how long it runs.</param>
    public bool Apply(Packet? packet, List<string>? lines, out TimerAction timer, out uint timerMs)
    {
        (timer, timerMs) = (TimerAction.None, 0);
        var read = new KeepReader(packet);
        switch (read.U8())
        {
            case Entered:
                var (kind, rule) = (read.U8(), read.U8());
                if (read.Missed)
                    break;
                // What shows by now is an event's.
                if (Kind == Unset)
                    Reset();
                Begin();
                (Kind, Rule) = (kind, rule);
                Load(lines);
                ShowWindows(false);
                timer = TimerAction.Hide;
                Version++;
                break;
            case Ended:
                read.Skip(1);
                if (read.Missed || !Exists)
                    break;
                Reset();
                timer = TimerAction.Hide;
                break;
            case Started:
                var length = read.U32();
                if (read.Missed)
                    break;
                Begin();
                ShowWindows(true);
                (DurationMs, timer, timerMs) = (length, TimerAction.Run, length);
                Version++;
                break;
            case Finished:
                read.Skip(1);
                var (outcome, coins, exp) = (read.U8(), read.U8(), read.U32());
                if (!read.Missed)
                    Finish(outcome, coins, exp);
                break;
            case News:
                Take(read, out timer, out timerMs);
                break;
        }
        return !read.Missed;
    }

    void Finish(byte outcome, byte coins, uint exp)
    {
        Begin();
        Version++;
        if (!ResultLoaded)
            (ResultLoaded, ResultExists, ResultPicture) = (true, true, ResultDraw);
        if (!ResultExists)
            return;
        if (outcome is ResultWin or ResultLose or ResultDraw)
            ResultPicture = outcome;
        (Coins, SkillExp, ResultDragon, ResultTiger) = (coins, exp, ScoreDragon, ScoreTiger);
    }

    void Take(KeepReader read, out TimerAction timer, out uint timerMs)
    {
        (timer, timerMs) = (TimerAction.None, 0);
        switch (read.U8())
        {
            case PointsGained:
                read.U32();
                if (read.Missed || Exists)
                    break;
                Begin();
                Version++;
                break;
            case Ranks:
                TakeRanks(read);
                break;
            case Scores:
                var (tiger, dragon) = (read.U32(), read.U32());
                if (read.Missed)
                    break;
                SetScore(tiger, dragon);
                Version++;
                break;
            case RunsAlready:
                var (length, passed, kind, rule) = (read.U32(), read.U32(), read.U8(), read.U8());
                if (read.Missed)
                    break;
                if (Kind == Unset)
                {
                    Reset();
                    (Exists, Kind, Rule, DurationMs) = (true, kind, rule, length);
                    Load(null);
                }
                ShowWindows(true);
                (timer, timerMs) = (TimerAction.Run, length - Math.Min(passed, length));
                Version++;
                break;
        }
    }

    void TakeRanks(KeepReader read)
    {
        var (tiger, dragon, count) = (read.U32(), read.U32(), read.U8());
        List<ArenaRankRow> rows = [];
        for (var i = 0; i < count && !read.Missed; i++)
            rows.Add(new(read.U8(), read.Text(), read.U32()));
        if (read.Missed)
            return;
        SetScore(tiger, dragon);
        if (RankExists)
        {
            for (var i = 0; i < Math.Min(rows.Count, RankRows); i++)
                stored[i] = rows[i];
            (RankShown, RowsShown) = (true, RankRows);
            DrawRows();
        }
        Version++;
    }
}
