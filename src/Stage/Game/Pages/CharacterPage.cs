/*
 * Fills the popup's character page from the player's data and sends his wishes for stat points.
 * Build makes the window from the layout file and ties the two plus buttons to AddPoint; Show
 * turns the window on and calls Refresh, which writes all values anew. Refresh does nothing while
 * the page is hidden, so it has to be called again when data changes while the page shows. The job
 * part is drawn either by the ThreeJobsSection or by ShowJob, as the server's configuration was at
 * Build.
 */
using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The popup's page about the player's stats, vitals and job.</summary>
public sealed partial class CharacterPage(PagesContext context, WindowContext windows) : IMainPopupPage
{
    /// <summary>The server is asked no more often.</summary>
    const double SecondsBetweenPoints = 0.25;

    const string LayoutFile = "ifplayerinfo_trijob2.txt", StrengthButton = "GDR_PI_BTN_ADDHP", IntellectButton = "GDR_PI_BTN_ADDMP";
    const string PlusPicture = @"interface\ifcommon\com_plus_button.ddj";
    const int Left = 13, Top = 38; // desktop pixels

    PcWindow? window;
    PageKit.Gauge? hp, mp, jobGauge;
    Picture? jobIcon;
    ThreeJobsSection? threeJobs;
    /// <summary>
    /// In seconds of Clock.Real, shared by both plus buttons.
    /// </summary>
    double nextPointAt;

    /// <summary>Null before the page was built.</summary>
    public PcWindow? Window => window;

    public char PageId => MainPopupPages.Character;
    public string TitleKey => "UIIT_STT_CHARACTER";
    public string TitleFallback => "Character";
    public bool IsShown => window is { Root.Owner: { Gone: false, IsActive: true } };

    public void Build(UiRect frame, float scale)
    {
        window = PcLayoutBuilder.Build(frame, windows.Layouts, LayoutFile, "Create", windows.Text, scale);
        window.MoveTo(Left, Top);
        (hp, mp, jobGauge) = (new(window["GDR_PI_GAUGE_HPGAUGE"]), new(window["GDR_PI_GAUGE_MPGAUGE"]), new(window["GDR_PI_JOB_EXP_GAUGE"]));
        // A layout without this control leaves the icon null.
        jobIcon = window["GDR_PI_JOB_ICON"] is { } holder ? PageKit.Picture(holder, "Job icon") : null;
        foreach (var button in (string[])[StrengthButton, IntellectButton])
        {
            PcLayoutBuilder.ChangePicture(window.Button(button), PlusPicture, focusStays: false);
            window.Use(button, () => AddPoint(button == StrengthButton));
        }
        // Empties the bar until a Refresh has a value for it.
        jobGauge.Set(0);
        // Decided once, here: a configuration that arrives after Build doesn't change the section
        // until the page is built again.
        if (context.World?.ServerConfig is { Enable3Jobs: true })
            threeJobs = new(window, scale, context.Text);
    }

    public void Show()
    {
        // The window has to be on before Refresh, which returns early when IsShown is false.
        window?.Root.Owner.ActiveSelf = true;
        Refresh();
    }

    public void Hide() => window?.Root.Owner.ActiveSelf = false;

    /// <summary>Asks the server for a point more. Its answer changes what the page shows.</summary>
    public void AddPoint(bool strength)
    {
        // Taps without points to spend, or too soon after the last request, are dropped and not
        // kept for later. After a request at 10.00 s the next one can go out from 10.25 s.
        if (context.Me is not { StatPoints: > 0 } || Clock.Real < nextPointAt)
            return;
        nextPointAt = Clock.Real + SecondsBetweenPoints;
        // Nothing is counted up or down here; the numbers stay until new data is there and Refresh
        // runs.
        context.Send(strength ? StatProtocol.IncreaseStrength() : StatProtocol.IncreaseIntellect());
    }

    /// <summary>Shows what is true now, while the page shows.</summary>
    public void Refresh()
    {
        if (!IsShown || context.Me is not { } me)
            return;
        Write("GDR_PI_SUBFRAME", me.Name);
        Write("GDR_PI_TEXT_LEVEL", CharacterSheet.LevelText(context.Text("UIIT_STT_LV_LEVEL", "Lv %d"), me.Level));
        Write("GDR_PI_TEXT_CURXP2", Digits(Math.Min(me.Exp, long.MaxValue)));
        // Shows 0 while the level table isn't loaded.
        Write("GDR_PI_TEXT_NEXTXP2", Digits(context.World?.Data?.Levels?.ExpToNext(me.Level) ?? 0));
        Write("GDR_PI_TEXT_STAT2", Digits(me.StatPoints));
        var noAcademy = context.Text("UIIT_STT_TC_CAMP_NOT_JOIN", "N/A");
        // Without an academy the same text stands that the academy is given as its fallback.
        Write("GDR_PI_HONOR_DATA", context.World?.Academy is { } academy ? academy.HonorText(me.Name, noAcademy) : noAcademy);
        window!["GDR_PI_TEXT_HONOR_STATIC"]?.Owner.ActiveSelf = true;
        window.Button(StrengthButton)?.Interactable = me.StatPoints > 0;
        window.Button(IntellectButton)?.Interactable = me.StatPoints > 0;
        ShowStats(me.Level);
        if (threeJobs != null)
            threeJobs.Refresh(me.JobType, me.JobLevel, me.JobExp, context.Levels.JobExpToNext(me.JobType, me.JobLevel), context.European);
        else
            ShowJob(me);
    }

    public void Destroy()
    {
        // Setting the window to null makes IsShown false, so a late Refresh ends at once.
        window?.Root.Owner.Destroy();
        (window, threeJobs) = (null, null);
    }

    void ShowStats(int level)
    {
        var sheet = context.Sheet;
        hp?.Set(CharacterSheet.Fraction(sheet.Hp, sheet.MaxHp));
        mp?.Set(CharacterSheet.Fraction(sheet.Mp, sheet.MaxMp));
        Write("GDR_PI_TEXT_HP_DAT", CharacterSheet.VitalText(sheet.Hp, sheet.MaxHp));
        Write("GDR_PI_TEXT_MP_DAT", CharacterSheet.VitalText(sheet.Mp, sheet.MaxMp));
        // Without stats these two are blanked, while the lines after the return below keep the
        // text they had. Health and mana don't depend on the stats and are written in either case.
        Write("GDR_PI_TEXT_STRENGTH_DAT", sheet.Stats is { Strength: var strength } ? Digits(strength) : "");
        Write("GDR_PI_TEXT_INTELLECT_DAT", sheet.Stats is { Intellect: var intellect } ? Digits(intellect) : "");
        if (sheet.Stats is not { } stats)
            return;
        Write("GDR_PI_TEXT_PHYATT_DAT", $"{Digits(stats.PhyAtkMin)} ~ {Digits(stats.PhyAtkMax)}");
        Write("GDR_PI_TEXT_PHYDEF_DAT", Digits(stats.PhyDef));
        Write("GDR_PI_TEXT_PHYBAL_DAT", $"{Digits(CharacterSheet.PhysicalBalance(stats.Strength, level))} %");
        Write("GDR_PI_TEXT_HIT_DAT", Digits(stats.HitRate));
        Write("GDR_PI_TEXT_MAGATT_DAT", $"{Digits(stats.MagAtkMin)} ~ {Digits(stats.MagAtkMax)}");
        Write("GDR_PI_TEXT_MAGDEF_DAT", Digits(stats.MagDef));
        Write("GDR_PI_TEXT_MAGBAL_DAT", $"{Digits(CharacterSheet.MagicalBalance(stats.Intellect, level))} %");
        Write("GDR_PI_TEXT_PARRY_DAT", Digits(stats.ParryRate));
    }

    void ShowJob(MyCharacter me)
    {
        // Stands for a missing alias and a missing title, by default "<Nothing>".
        var none = $"<{context.Text("UIIT_STT_NONE", "Nothing")}>";
        Write("GDR_PI_JOB_ALIAS", string.IsNullOrEmpty(me.JobAlias) ? none : me.JobAlias);
        PageKit.Show(jobIcon, CharacterSheet.JobIcon(me.JobType));
        var title = CharacterSheet.JobTitleKey(me.JobType, me.JobLevel, context.European);
        // No title key means no job to measure: the bar is empty and the text is "0%", whatever
        // experience the data holds.
        var (fraction, progress) = title == null ? (0, "0%") : CharacterSheet.JobProgress(me.JobExp, context.Levels.JobExpToNext(me.JobType, me.JobLevel));
        Write("GDR_PI_JOB_TITLE", title == null ? none : context.Text(title, title));
        Write("GDR_PI_JOB_GRADE", title == null ? "" : $"{Digits(me.JobLevel)} {context.Text("UIIT_STT_GRADE", "Level")}");
        Write("GDR_PI_JOB_EXP", progress);
        jobGauge?.Set(fraction);
    }

    void Write(string control, string? text) => PageKit.Set(window?.Text(control), text);

    /// <summary>
    /// The invariant culture keeps signs and decimal points the same whatever language the device
    /// uses.
    /// </summary>
    static string Digits<T>(T number) where T : IFormattable => number.ToString(null, CultureInfo.InvariantCulture);
}
