using ZyrMobile.Net;

namespace ZyrMobile.Practice.Tables;

/// <summary>The rankings of the village, and the events that it holds at fixed times.</summary>
static class RankingFiles
{
    public const uint Players = 1, Guilds = 2, Hunters = 3;
    public const uint MorningHunt = 1, EveningDance = 2, SaturdayRace = 3;

    const int Gold = unchecked((int)0xFFF2C14E);

    public static void Write(PracticeFolder folder)
    {
        Table(RankingTables.RankFile, $"{Players}\tPLAYERS\tSN_TOP_PLAYERS_RANK\t1\t0", $"{Guilds}\tGUILDS\tSN_TOP_GUILDS_RANK\t2\t0", $"{Hunters}\tHUNTERS\tSN_TOP_HUNTERS_RANK\t1\t0");
        Table(RankingTables.ColumnFile, $"{Players}\tSN_RANK_COLUMN_CHARNAME\t40", $"{Players}\tSN_RANK_COLUMN_GUILDNAME\t35", $"{Players}\tSN_RANK_COLUMN_POINTS\t25",
            $"{Guilds}\tSN_RANK_COLUMN_GUILDNAME\t70", $"{Guilds}\tSN_RANK_COLUMN_POINTS\t30", $"{Hunters}\tSN_RANK_COLUMN_CHARNAME\t70", $"{Hunters}\tSN_RANK_COLUMN_POINTS\t30");
        Table(RankingTables.ConfigFile, [.. from id in new[] { Players, Guilds, Hunters } from place in Enumerable.Range(1, 3) select $"{id}\t{place}\t{place}\tinterface\\ranking\\medal_{place}.ddj\t{Gold}"]);
        Table(EventTimers.ScheduleFile, $"{MorningHunt}\tHUNT\tSN_EVENT_HUNT\tSN_EVENT_AT_WELL", $"{EveningDance}\tDANCE\tSN_EVENT_DANCE\tSN_EVENT_COME", $"{SaturdayRace}\tRACE\tSN_EVENT_RACE\tSN_EVENT_AT_WELL");

        void Table(string file, params string[] rows) => folder.WriteText("Media", file, string.Join("\r\n", rows) + "\r\n");
    }
}
