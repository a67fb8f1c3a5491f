using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>On servers where one learns all three jobs: each with its level and experience, in place of the one job's lines.</summary>
sealed class ThreeJobsSection
{
    const string GaugeBack = @"interface\character\gauge_playerinfo.ddj", GaugePicture = @"interface\character\chr_job.ddj";
    const int RowHeight = 16, Bottom = 97, WantedIcon = 98, ArrangePoint = 99;

    static readonly string[] hidden =
    [
        "GDR_PI_JOB_ALIAS_STA", "GDR_PI_JOB_GRADE_STA", "GDR_PI_JOB_EXP_STA", "GDR_PI_JOB_ALIAS", "GDR_PI_JOB_TITLE", "GDR_PI_JOB_GRADE", "GDR_PI_DECO_JOB_AREA",
    ];

    // From top to bottom. The controls of a row are numbered from its first one in steps of three.
    static readonly (byte Job, int Top, int FirstId, string Label, string Rank)[] places =
    [
        (JobProtocol.Trader, 265, 76, "Trader", "Beginner"), (JobProtocol.Hunter, 283, 77, "Hunter", "Beginner"), (JobProtocol.Thief, 301, 78, "Thief", "Bandit"),
    ];

    readonly Dictionary<byte, Row> rows = [];
    readonly Func<string, string, string> text;
    readonly UiRect root;
    readonly float scale;

    /// <param name="text">A text of the game by its key, or the one beside it.</param>
    public ThreeJobsSection(PcWindow page, float scale, Func<string, string, string> text)
    {
        (this.scale, this.text) = (scale, text);
        foreach (var control in hidden)
            page.Find(control)?.Owner.ActiveSelf = false;
        root = ZyrUi.Fill(ZyrUi.Rect(page.Root, "Three jobs"));
        foreach (var (job, top, id, label, rank) in places)
        {
            Picture(id, 10, top, 16, RowHeight, CharacterSheet.JobIcon(job));
            Text(id + 3, 30, top, 45, label, Alignment.MiddleLeft);
            var level = Text(id + 6, 90, top, 50, "1 Level", Alignment.MiddleLeft);
            var title = Text(id + 9, 150, top, 50, rank, Alignment.MiddleCenter);
            Picture(id + 12, 229, top, 126, 13, GaugeBack);
            var gauge = new PageKit.Gauge(Picture(id + 18, 229, top + 2, 126, 8, GaugePicture));
            gauge.Set(0);
            rows[job] = new(level, title, Text(id + 15, 229, top, 126, "0% (0)", Alignment.MiddleCenter), gauge);
        }
        Picture(Bottom, 16, 320, 332, 36, @"interface\character\chr_window_mid_down.ddj");
        Picture(WantedIcon, 17, 331, 16, 16, @"interface\targetwindow\tw_job_wanted_rank.ddj");
        Text(ArrangePoint, 42, 329, 100, "Arrange point: 0", Alignment.MiddleLeft);
    }

    /// <summary>Fills the line of the player's job; the others keep what they say.</summary>
    /// <param name="needed">Experience that the level takes; 0 or -1 when there is no next one.</param>
    public void Refresh(byte job, byte level, uint experience, long needed, bool european)
    {
        if (!rows.TryGetValue(job, out var row) || CharacterSheet.JobTitleKey(job, level, european) is not { } title)
            return;
        var (fraction, progress) = CharacterSheet.JobProgress(experience, needed);
        PageKit.Set(row.Level, $"{level} {text("UIIT_STT_GRADE", "Level")}");
        PageKit.Set(row.Title, text(title, title));
        PageKit.Set(row.Progress, progress);
        row.Gauge.Set(fraction);
    }

    PcText Text(int id, int x, int y, int width, string shown, Alignment align) =>
        PcLayoutBuilder.AddText(root, shown, x, y, width, RowHeight, align, Vector4.One, scale, Name(id));

    UiRect? Picture(int id, int x, int y, int width, int height, string? picture) =>
        PcLayoutBuilder.AddPicture(root, Name(id), picture, x, y, width, height, scale)?.Rect;

    static string Name(int id) => $"Job {id}";

    sealed record Row(PcText Level, PcText Title, PcText Progress, PageKit.Gauge Gauge);
}
