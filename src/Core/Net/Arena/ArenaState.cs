namespace ZyrMobile.Net;

/// <summary>
/// The player's fight in the arena, as the server tells it: which one, the scores and the best, and how it ended. Events
/// of the server can show their scores here, too.
/// </summary>
public sealed partial class ArenaState
{
    /// <summary>Kind and rule that nobody has told yet.</summary>
    public const byte Unset = 255;

    /// <summary>Whoever fights for the flag has no list of the best.</summary>
    public const byte FlagRule = 2;
    public const int RankRows = 5;
    public const byte ResultWin = 1, ResultLose = 2, ResultDraw = 3;

    /// <summary>What the player reads when a fight begins twice.</summary>
    public const string RankAssert = "ASSERT - m_pRankWnd != NULL", ScoreAssert = "ASSERT - m_pScoreWnd != NULL";

    /// <summary>The best as the server told them last, and as they are drawn: a row without points hides news of those below.</summary>
    readonly ArenaRankRow[] stored = new ArenaRankRow[RankRows];
    readonly ArenaRankRow?[] drawn = new ArenaRankRow?[RankRows];

    public bool Exists { get; private set; }
    public byte Kind { get; private set; } = Unset;
    public byte Rule { get; private set; } = Unset;
    public uint DurationMs { get; private set; }

    public bool ScoreExists { get; private set; }
    public bool ScoreShown { get; private set; }
    public uint ScoreTiger { get; private set; }
    public uint ScoreDragon { get; private set; }

    public bool RankExists { get; private set; }
    public bool RankShown { get; private set; }
    public int RowsShown { get; private set; } = RankRows;

    /// <summary>An event shows its scores here.</summary>
    public bool LogOurs { get; private set; }

    /// <summary>A result came. It shows until the player closes it.</summary>
    public bool ResultLoaded { get; private set; }
    public bool ResultExists { get; private set; }
    public byte ResultPicture { get; private set; } = ResultDraw;
    public uint ResultDragon { get; private set; }
    public uint ResultTiger { get; private set; }

    // What the player won.
    public byte Coins { get; private set; }
    public uint SkillExp { get; private set; }

    /// <summary>Counts what changes the windows.</summary>
    public int Version { get; private set; }

    /// <summary>One of the best, by his place from 0 on; null when nobody was told of.</summary>
    public ArenaRankRow? DrawnRow(int row) => (uint)row < RankRows ? drawn[row] : null;

    /// <summary>Shows the scores of an event, or hides them.</summary>
    public void ShowLog(bool shown)
    {
        LogOurs = shown;
        if (shown)
        {
            Begin();
            if (!ScoreExists && !RankExists)
                Load(null);
            if (ScoreExists && RankExists)
                ShowWindows(true);
        }
        else
        {
            ShowWindows(false);
            // An event is over, a fight isn't.
            Exists = Kind != Unset;
        }
        Version++;
    }

    /// <summary>Takes the scores of an event. Whether they show stays as it is.</summary>
    public void SetLog(BattleLogData data)
    {
        if (ScoreExists)
            (ScoreDragon, ScoreTiger) = (data.Left, data.Right);
        if (RankExists)
        {
            for (var i = 0; i < RankRows; i++)
                stored[i] = i < data.Count && data.Rows[i] is { Points: > 0 } row ? new(row.Type, row.Name, row.Points) : ArenaRankRow.Empty;
            DrawRows();
            RowsShown = Array.FindIndex(stored, static row => row.Score == 0) is >= 0 and var end ? end : RankRows;
        }
        Version++;
    }

    public void CloseResult()
    {
        if (!ResultExists)
            return;
        ResultExists = false;
        Version++;
    }

    /// <summary>The player leaves the world.</summary>
    public void Leave() => Reset();

    void Begin()
    {
        if (!Exists)
            (Exists, Kind, Rule, DurationMs) = (true, Unset, Unset, 0);
    }

    /// <param name="lines">Gets what the player reads when the windows are there already.</param>
    void Load(List<string>? lines)
    {
        if (Rule != FlagRule)
        {
            if (RankExists)
                lines?.Add(RankAssert);
            else
            {
                (RankExists, RankShown, RowsShown) = (true, true, RankRows);
                Array.Fill(stored, ArenaRankRow.Empty);
                Array.Clear(drawn);
            }
        }
        if (ScoreExists)
            lines?.Add(ScoreAssert);
        else
            (ScoreExists, ScoreShown, ScoreTiger, ScoreDragon) = (true, true, 0, 0);
    }

    void ShowWindows(bool shown) => (ScoreShown, RankShown) = (shown && ScoreExists, shown && RankExists);

    void Reset()
    {
        (Exists, Kind, Rule, DurationMs) = (false, Unset, Unset, 0);
        (ScoreExists, ScoreShown, ScoreTiger, ScoreDragon) = (false, false, 0, 0);
        (RankExists, RankShown, LogOurs) = (false, false, false);
        (ResultLoaded, ResultExists) = (false, false);
        Version++;
    }

    void SetScore(uint tiger, uint dragon)
    {
        if (ScoreExists)
            (ScoreShown, ScoreTiger, ScoreDragon) = (true, tiger, dragon);
    }

    void DrawRows()
    {
        for (var i = 0; i < RankRows && stored[i].Score != 0; i++)
            drawn[i] = stored[i];
    }
}
