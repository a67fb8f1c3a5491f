/*
 * Shows last week's contribution ranking of one job, called a donation for traders, above a panel
 * with the player's own amount since. The base list pages through the rows and calls Fill for the
 * amount in each place, while Built adds one text line and Redraw rewrites the headings and the
 * panel. The character is fetched through the delegate at each Redraw, so the panel follows
 * whoever is played at that moment.
 */
using System.Globalization;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Who gave most to the league last week, and what the player has given since. Traders call it a donation.</summary>
sealed class JobContributionWindow(WindowContext context, Func<MyCharacter?> me)
    : JobRankingList(context, "Job contributions", 500, Prefix, "ifjobcontributionrankslot.txt")
{
    const string Prefix = "GDR_JOB_CONTRIBUTION_RANK_", Mine = Prefix + "INFO_";

    /// <summary>
    /// Name endings that follow Mine. Redraw shows them exactly when NOEXIST is hidden, so the
    /// panel's two states never overlap.
    /// </summary>
    static readonly string[] mineOnly = ["PML", "ALIAS_STA", "GRADE_STA", "AMOUNT_STA", "ALIAS", "GRADE", "AMOUNT"];

    PcText? line;

    protected override string LayoutFile => "ifjobcontributionrank.txt";

    protected override string Heading => IsDonation
        ? Context.Say("UIIT_STT_JOBGUILD_TRADER_MENU_DONATIONRANK", "Ranking - Weekly donation")
        : Context.Say("UIIT_STT_JOBGUILD_HUNTER_MENU_CONTRIBUTERANK", "Ranking - Weekly contribution");

    bool IsDonation => Job == JobProtocol.Trader;

    protected override void Built(PcWindow window)
    {
        base.Built(window);
        line = window[Mine + "PML"] is { } place ? PcLayoutBuilder.AddText(place, "", 0, 0, 324, 15, Alignment.MiddleCenter, Vector4.One, Context.Scale) : null;
        // Redraw gives this line the output of GameMarkup.ToRich, whose tags would show as letters
        // without rich text.
        line?.RichText = true;
    }

    protected override void Redraw(PcWindow window)
    {
        base.Redraw(window);
        var amount = IsDonation ? Context.Say("UIIT_STT_DONATION", "Donation amount") : Context.Say("UIIT_STT_CONTRIBUTE", "Contribution");
        Write(window, "SUBJ_STA_CONTRIBUTION", amount);
        Write(window, "STA_TITLE", IsDonation
            ? Context.Say("UIIT_STT_JOBGUILD_CONTRIBUTERANK", "Last week's donation ranking")
            : Context.Say("UIIT_STT_JOBGUILD_CONTRIBUTERANK2", "Last week's contribution ranking"));

        // The panel needs an alias, some experience and the job of the ranking: a hunter who reads
        // the traders' list gets NOEXIST.
        var mine = me() is { JobAlias: not (null or ""), JobExp: > 0 } who && who.JobType == Job ? who : null;
        foreach (var control in mineOnly)
            window.Show(Mine + control, mine != null);
        window.Show(Mine + "NOEXIST", mine == null);
        if (mine == null)
            return;
        PageKit.Set(line, GameMarkup.ToRich(PageKit.Printf(IsDonation
            ? Context.Say("UIIT_STT_JOBGUILD_MYCONTRIBUTE", "[%s]'s donation details this week till now.")
            : Context.Say("UIIT_STT_JOBGUILD_MYCONTRIBUTE2", "[%s]'s contribution details this week till now."), mine.JobAlias), oneLine: true));
        Write(window, "INFO_AMOUNT_STA", amount);
        Write(window, "INFO_ALIAS", mine.JobAlias);
        Write(window, "INFO_GRADE", Digits(mine.JobLevel));
        Write(window, "INFO_AMOUNT", mine.JobContribution.ToString(CultureInfo.InvariantCulture));
    }

    /// <summary>
    /// An empty place gets an empty text, which wipes the amount that the page before left there.
    /// </summary>
    protected override void Fill(PcWindow slot, JobRankRow? row) => Write(slot, "AMOUNT", row is { } shown ? GoldText.Format((long)shown.Value) : "");
}
