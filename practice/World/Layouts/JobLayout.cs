/*
 * Builds the league's windows as data in two forms. Files yields pairs of file name and text made
 * with the nested Page, which appends one row per call and counts the control numbers itself;
 * Heads and Places add the rows that both rankings share. Shrines instead returns a list of
 * controls whose numbers and parents are written out, and LayoutFiles passes that list to
 * ControlFile.Encode. In the text form an earlier row lies above a later one, so grounds and wells
 * are added after what stands on them, except in the alias window.
 */
using System.Text;
using ZyrMobile.Formats;
using static ZyrMobile.Practice.Layouts.ControlFile;

namespace ZyrMobile.Practice.Layouts;

/// <summary>The windows of the league: two rankings, earlier jobs, the name for the work, and the shrines.</summary>
static class JobLayout
{
    /// <summary>
    /// Each colour is four fields of a row in one string, so Add writes it without quotes. The last
    /// three numbers of Tan and Cream match the hexadecimal values in Shrines: 0xD6C4A0 is 214,
    /// 196, 160.
    /// </summary>
    const string Tan = "255, 214, 196, 160", Cream = "255, 254, 251, 216", White = "255, 255, 255, 255";
    /// <summary>
    /// Verbatim strings keep both backslashes, so the text files hold them doubled. The paths in
    /// Shrines have single ones, because they never pass through the text form.
    /// </summary>
    const string Ground = @"interface\\ifcommon\\bg_tile\\com_bg_tile_b.ddj", Well = @"interface\\ifcommon\\com_blacksquare_";

    public static IEnumerable<(string File, string Text)> Files()
    {
        const string rank = "GDR_JOB_RANK_", gift = "GDR_JOB_CONTRIBUTION_RANK_";

        var page = new Page();
        Heads(page, 46, (0, 44, "UIIT_STT_GUILD_RANK", 1), (50, 100, "UIIT_STT_JOB_ALIAS", 0), (154, 40, "UIIT_STT_LEVEL", 1), (198, 80, "UIIT_STT_JOB", 0), (280, 80, "UIIT_STT_EXP", 1));
        // Ten places from 66 end at 324, and the spin control takes 332 to 348, so all fits on the
        // ground, which ends at 358.
        Places(page, rank, "CIFJobRankSlot", 66);
        yield return ("ifjobrank.txt", page.Ground(12, 36, 364, 322).Text);
        // The x values and widths repeat those given to Heads, without the 16 that Heads adds.
        // Places puts each slot at x 16, which is what keeps heads and columns in line; change
        // them together.
        yield return ("ifjobrankslot.txt", new Page().Label(rank + "RANK", 0, 4, 44, 1).Label(rank + "ALIAS", 50, 4, 100, 0).Label(rank + "GRADE", 154, 4, 40, 1)
            .Label(rank + "GRADENAME", 198, 4, 80, 0).Label(rank + "EXP", 280, 4, 80, 1).Text);

        const string mine = gift + "INFO_";
        page = new Page().Label(mine + "PML", 32, 50, 324, 1).Label(mine + "NOEXIST", 20, 74, 348, 1, "UIIT_STT_JOB_NO_DEEDS");
        foreach (var (name, key, x, width) in new[] { ("ALIAS", "UIIT_STT_JOB_ALIAS", 32, 110), ("GRADE", "UIIT_STT_LEVEL", 150, 60), ("AMOUNT", "", 220, 136) })
            page.Label($"{mine}{name}_STA", x, 72, width, 1, key, Tan).Label(mine + name, x, 92, width, 1);
        // The well spans 42 to 116 and so holds the player's own heads and values. It is added
        // after them to lie behind them.
        page.Add(gift + "WELL", "CIFFrame", 20, 42, 348, 74, picture: Well).Label(gift + "STA_TITLE", 20, 126, 348, 1, color: Tan);
        Heads(page, 150, (0, 44, "UIIT_STT_GUILD_RANK", 1), (60, 120, "UIIT_STT_JOB_ALIAS", 0), (184, 50, "UIIT_STT_LEVEL", 1));
        page.Label(gift + "SUBJ_STA_CONTRIBUTION", 258, 150, 106, 2, color: Tan);
        Places(page, gift, "CIFJobContributionRankSlot", 170);
        yield return ("ifjobcontributionrank.txt", page.Ground(12, 36, 364, 452).Text);
        yield return ("ifjobcontributionrankslot.txt", new Page().Label(gift + "RANK", 0, 4, 44, 1).Label(gift + "ALIAS", 60, 4, 120, 0).Label(gift + "GRADE", 184, 4, 50, 1)
            .Label(gift + "AMOUNT", 242, 4, 106, 2).Text);

        const string before = "GDR_PREV_JOB_INFO_";
        page = new();
        foreach (var (i, word) in new[] { "MERCHANT", "HUNTER", "THIEF" }.Index())
        {
            var (name, y) = ($"{before}{word}_", 44 + i * 25);
            // Set anew in each round, so the first two rows start visible and all controls of the
            // last row start hidden.
            page.StartsHidden = word == "THIEF";
            // The order within a row matters: the EXP text lies over the gauge, and the gauge over
            // the board, which is one pixel larger on every side.
            page.Add(name + "ICON", "CIFStatic", 20, y, 20, 20, picture: $@"interface\\ifcommon\\com_job_{word.ToLowerInvariant()}.ddj")
                .Label(name + "GRADE", 48, y + 2, 66, 0).Label(name + "GRADENAME", 116, y + 2, 94, 0).Label(name + "EXP", 214, y + 2, 130, 1, color: White)
                .Add(name + "EXP_GAUGE", "CIFGauge", 215, y + 3, 128, 14, picture: @"interface\\playerinfo\\pi_gauge_job.ddj")
                .Add(name + "BOARD", "CIFFrame", 214, y + 2, 130, 16, picture: Well);
        }
        page.Label(before + "THIEF_GRADE_STA", 48, 96, 20, 0);
        // Reset only here, so that the extra THIEF label above is hidden with its row, while the
        // button and the ground are not.
        page.StartsHidden = false;
        yield return ("ifprevjobinfo.txt", page.Button(before + "OK_BTN", 144, 124, "UIIT_CTL_CONFIRM").Ground(12, 36, 340, 118).Text);

        const string alias = "GDR_JOB_ALIAS_";
        // The ground lies in front, and the program makes the field and a button that are missing.
        yield return ("ifjobalias.txt", new Page().Add(alias + "BG", "CIFNormalTile", 16, 40, 265, 109, picture: Ground)
            .Label(alias + "STA_NAME", 24, 58, 48, 0, "UIIT_STT_JOB_ALIAS", Tan)
            .Add(alias + "WELL", "CIFFrame", 71, 54, 112, 22, picture: Well)
            .Button(alias + "BTN_CHECK", 189, 53, "UIIT_STT_DUPLICATE").Button(alias + "BTN_OK", 74, 113, "UIIT_CTL_CONFIRM")
            .Label(alias + "STA_RULE", 24, 86, 250, 0, "UIIT_STT_JOB_ALIAS_RULE", Tan).Text
            + new Page("AliasModify", 50).Label(alias + "STA_COST", 24, 108, 90, 0, "UIIT_STT_JOB_ALIAS_FEE", Tan).Label(alias + "COST", 120, 108, 144, 2).Text);
    }

    /// <summary>Two shrines, one below the other, each with its own numbers from 6 to 19.</summary>
    public static List<Ui2dtControl> Shrines()
    {
        const int width = 420, height = 366, part = 134, first = 86;
        const uint tan = 0xD6C4A0, cream = 0xFEFBD8;

        var all = new List<Ui2dtControl>
        {
            Of(Ui2dtKind.Window, 1, 0, 0, 0, width, height, key: "UIIT_STT_SHRINE_TITLE"),
            Of(Ui2dtKind.Tile, 2, 0, 8, 36, width - 16, height - 44, @"interface\ifcommon\bg_tile\com_bg_tile_b.ddj"),
            Of(Ui2dtKind.Frame, 3, 0, 0, 0, width, height, @"interface\frame\mframe_wnd_"),
        };
        foreach (var (i, key) in new[] { "UIIT_STT_SHRINE_POINTS", "UIIT_STT_SHRINE_WINNER" }.Index())
            all.Add(Of(Ui2dtKind.Static, 40 + i, 0, 16, 44 + 18 * i, width - 32, 16, key: key, color: tan, across: 1));
        // The second shrine starts at 86 + 134 = 220. Its window is 130 high, which leaves a gap
        // of 4 between the two.
        foreach (var (id, top) in new[] { (4, first), (20, first + part) })
        {
            all.Add(Of(Ui2dtKind.Window, id, 0, 16, top, width - 32, part - 4));
            Text(6, 20, 2, 380, cream, 1);
            Text(7, 24, 24, 120, tan, 0);
            Text(8, 150, 24, 240, cream, 0);
            Text(9, 24, 44, 120, tan, 0);
            Text(10, 150, 44, 240, cream, 0);
            Text(11, 24, 64, 120, tan, 0);
            Text(12, 150, 64, 240, cream, 0);
            all.Add(Of(Ui2dtKind.Static, 14, id, 90, top + 92, 240, 14, @"interface\ifcommon\com_green_grad_gage.ddj"));
            Text(18, 24, 90, 60, cream, 0);
            Text(19, 338, 90, 60, cream, 0);

            // Captures id and top of the current round, so both shrines reuse the same control
            // numbers under different parents. Places are counted from the whole window, not from
            // the parent, hence top + y.
            void Text(int control, int x, int y, int wide, uint color, uint across) =>
                all.Add(Of(Ui2dtKind.Static, control, id, x, top + y, wide, 16, color: color, across: across));
        }
        return all;
    }

    static void Heads(Page page, int y, params (int X, int Width, string Key, int Across)[] heads)
    {
        foreach (var (i, head) in heads.Index())
            page.Label($"GDR_HEAD_{i}", 16 + head.X, y, head.Width, head.Across, head.Key, Tan);
    }

    /// <summary>
    /// Names run from 01 to 10, with a step of 26 for places 24 high. The spin control follows 6
    /// below the last place.
    /// </summary>
    static void Places(Page page, string prefix, string slot, int top)
    {
        for (var i = 0; i < 10; i++)
            page.Add($"{prefix}STA_SLOT_{i + 1:00}", slot, 16, top + i * 26, 356, 24);
        page.Add(prefix + "SPIN_CTRL", "CIFSpinButtonCtrl", 164, top + 266, 60, 16);
    }

    /// <summary>A section of a layout file, written control by control; the uppermost come first.</summary>
    sealed class Page(string section = "Create", int firstId = 1)
    {
        readonly StringBuilder text = new($"#section : {section}\n");
        int id = firstId;

        public string Text => text.ToString();

        /// <summary>Whether what is added next shows only when the program shows it.</summary>
        public bool StartsHidden { get; set; }

        /// <summary>
        /// The number comes from a running count, so a control inserted in the middle renumbers all
        /// that follow it in the section. A tripled brace in the string gives one literal brace and
        /// then a value: x 16 and y 66 begin as {16, 66.
        /// </summary>
        public Page Add(string name, string kind, int x, int y, int width, int height, string key = "", int across = 1, string color = Cream, string picture = "")
        {
            text.Append($"[{name}, {id++}, {kind}, 0, 0, {{{x}, {y}, {width}, {height}}}, {{0, 0, 0, 0}}, {(StartsHidden ? 64 : 0)}, \"{key}\", {across}, 1, 0, {color}, \"{picture}\"]\n");
            return this;
        }

        public Page Label(string name, int x, int y, int width, int across, string key = "", string color = Cream) => Add(name, "CIFStatic", x, y, width, 16, key, across, color);
        public Page Button(string name, int x, int y, string key) => Add(name, "CIFButton", x, y, 76, 24, key, picture: @"interface\\ifcommon\\com_button.ddj");
        /// <summary>
        /// The constant needs its class name here, because this method of the same name hides it.
        /// </summary>
        public Page Ground(int x, int y, int width, int height) => Add("GDR_GROUND", "CIFNormalTile", x, y, width, height, picture: JobLayout.Ground);
    }
}
