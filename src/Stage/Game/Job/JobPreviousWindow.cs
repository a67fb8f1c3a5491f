using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>How far the player came in each job that he has had.</summary>
/// <param name="needed">Experience that a level of a job takes.</param>
sealed class JobPreviousWindow(WindowContext context, Func<byte, int, long> needed) : FramedBox(context, "Previous jobs", 364, 164)
{
    const string Prefix = "GDR_PREV_JOB_INFO_";

    // By job, the first for traders.
    static readonly string[] words = ["MERCHANT", "THIEF", "HUNTER"];

    readonly PageKit.Gauge?[] gauges = new PageKit.Gauge?[words.Length];
    JobRecord[] records = [];
    int country;

    protected override string LayoutFile => "ifprevjobinfo.txt";
    protected override string Title => Context.Say("UIIT_STT_NPC_CHATTING_JOBINFO_OLD", "Check previous job information");
    protected override bool HasClose => true;

    /// <param name="shown">By job, the first for traders.</param>
    /// <param name="country">Of the player's character; jobs are called otherwise in each.</param>
    public void Open(JobRecord[] shown, int country)
    {
        if (IsOpen)
            return;
        (records, this.country) = (shown, country);
        Open();
    }

    protected override void Built(PcWindow window)
    {
        for (var i = 0; i < words.Length; i++)
            gauges[i] = new(window[$"{Prefix}{words[i]}_EXP_GAUGE"]);
        // Some layouts hide the thief's row.
        foreach (var part in (string[])["BOARD", "ICON", "GRADE_STA", "GRADE", "GRADENAME", "EXP", "EXP_GAUGE"])
            window.Show($"{Prefix}THIEF_{part}", true);
        window.Use(Prefix + "OK_BTN", Close);
    }

    protected override void Redraw(PcWindow window)
    {
        for (var i = 0; i < records.Length; i++)
        {
            var (job, record, prefix) = ((byte)(i + 1), records[i], Prefix + words[i]);
            var (fraction, progress) = JobProtocol.PreviousJobExp(record, needed(job, record.Level));
            var title = JobSuitRules.TargetClassKey(job, country, record.Level);
            PageKit.Set(window.Text(prefix + "_GRADE"), string.Create(CultureInfo.InvariantCulture, $"{record.Level} {Context.Say("UIIT_STT_GRADE", "Level")}"));
            PageKit.Set(window.Text(prefix + "_GRADENAME"), Context.Say(title, ""));
            PageKit.Set(window.Text(prefix + "_EXP"), progress);
            gauges[i]?.Set(fraction);
        }
    }
}
