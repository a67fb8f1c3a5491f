/*
 * Shows who leads in one job and how far each has come in his level. The base list pages through
 * the rows and writes rank, alias and level; Fill adds the percentage and the title, measuring a
 * row's experience against what `needed` gives for its level.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Who has come farthest in a job.</summary>
/// <param name="needed">Experience that a level of a job takes.</param>
sealed class JobRankWindow(WindowContext context, Func<byte, int, long> needed)
    : JobRankingList(context, "Job ranking", 369, "GDR_JOB_RANK_", "ifjobrankslot.txt")
{
    protected override string LayoutFile => "ifjobrank.txt";

    protected override string Heading => Job switch
    {
        JobProtocol.Hunter => Context.Say("UIIT_STT_JOBGUILD_HUNTER_MENU_JOBRANK", "Ranking - Hunter activity"),
        JobProtocol.Thief => Context.Say("UIIT_STT_JOBGUILD_THIEF_MENU_JOBRANK", "Ranking - Thief activity"),
        _ => Context.Say("UIIT_STT_JOBGUILD_TRADER_MENU_JOBRANK", "Ranking - Merchant activity"),
    };

    protected override void Fill(PcWindow slot, JobRankRow? row)
    {
        // The country is that of the ranked character, not of the player.
        var title = row is { } known ? JobSuitRules.TargetClassKey(Job, known.Country, known.Level) : null;
        Write(slot, "EXP", row is { } shown ? $"{JobProtocol.RankPercent(shown.Value, needed(Job, shown.Level))}%" : "");
        Write(slot, "GRADENAME", title == null ? "" : Context.Say(title, title));
    }
}
