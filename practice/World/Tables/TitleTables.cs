/*
 * Fills the Media folder with the small tables of titles, achievements, name icons, guides and
 * notices about a unique monster. The achievements are declared once as records, and Write turns
 * them into tab-separated rows, one for an achievement and one for a step. Ids tie the tables
 * together: a step's row carries its achievement's id, and a title's row the id of the achievement
 * that gives it.
 */
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Tables;

/// <summary>What a server with extra features knows of titles, achievements and its own icons, and how it words great deeds.</summary>
static class TitleTables
{
    /// <summary>Icons that stand beside names.</summary>
    public const uint Crown = 1, Paw = 2;

    public const int QuestType = 2, EventType = 5;

    /// <summary>Icons below the map: one calls the server, one joins parties.</summary>
    public const int WellGuide = 3, PartyGuide = 4;

    /// <param name="Title">That it gives, 0 for none.</param>
    public sealed record Achievement(uint Id, int Type, string Name, uint Title, params Step[] Steps);
    /// <summary>
    /// Count is how often the step has to be done, and ends its row in the quests file.
    /// </summary>
    public sealed record Step(uint Id, string Name, int Count);

    public static readonly Achievement Named = new(1, 1, "ACH_NAMED", 101, new Step(11, "ACH_NAMED_WEAR", 1));
    public static readonly Achievement Wolves = new(2, QuestType, "ACH_WOLVES", 102, new Step(21, "ACH_WOLVES_WOLF", 5), new Step(22, "ACH_WOLVES_BOAR", 3));
    public static readonly Achievement Fair = new(3, EventType, "ACH_FAIR", 0, new Step(31, "ACH_FAIR_PIE", 1000));
    /// <summary>
    /// Has to stand below the achievements it lists: static fields are set from top to bottom, and
    /// further up it would gather nulls.
    /// </summary>
    public static readonly IReadOnlyList<Achievement> Achievements = [Named, Wolves, Fair];

    /// <summary>Everybody has this one.</summary>
    public const uint Newcomer = 103;

    public static void Write(PracticeFolder folder)
    {
        Table(BrenxTitleTables.RefVuveFile, "1\tinterface\\vuve\\icon_level.ddj", "2\tinterface\\vuve\\icon_level.ddj", "3\tinterface\\vuve\\icon_level.ddj");
        Table(BrenxTitleTables.CharacterIconsFile, $"{Crown}\tcrown\tetc/name_crown.ddj", $"{Paw}\tpaw\tetc/name_paw.ddj");
        // Texts are found by keys made from the name: ACH_WOLVES asks for SN_ACH_WOLVES and
        // SN_ACH_WOLVES_REWARD.
        Table(AchievementRefs.AchievementsFile, [.. Achievements.Select(static each => $"1\t{each.Id}\t{each.Name}\tSN_{each.Name}\tSN_{each.Name}_REWARD\t{each.Type}\t0\t0\t0")]);
        Table(AchievementRefs.QuestsFile, [.. from each in Achievements from step in each.Steps select $"{step.Id}\t{each.Id}\t{step.Name}\tSN_{step.Name}\t0\t0\t{step.Count}"]);
        // Titles are listed by hand, not drawn from Achievements, so a new achievement with a
        // title needs its row here too. Fair gives title 0 and so has none.
        Table(AchievementRefs.TitlesFile, $"1\t{AchievementProtocol.TagTitleId}\tOWN\tSN_TITLE_OWN\t1\t0", $"1\t{Newcomer}\tNEWCOMER\tSN_TITLE_NEWCOMER\t1\t0",
            $"1\t{Named.Title}\tNAMED\tSN_TITLE_NAMED\t{Named.Type}\t{Named.Id}", $"1\t{Wolves.Title}\tWOLVES\tSN_TITLE_WOLVES\t{Wolves.Type}\t{Wolves.Id}");
        Table(WebGuideTables.GuidesFile, $"{WellGuide}\twell\t\t\t1000\t{WebGuideTables.ActionProcedure}\t",
            $"{PartyGuide}\tparty\tinterface\\ifcommon\\tavix\\facebook_guide_1.ddj\tinterface\\ifcommon\\tavix\\facebook_guide_2.ddj\t1000\t{WebGuideTables.ActionWindow}\t31068");
        Table(WebGuideTables.WebFile, "1\tnews\tNews\t800\t600\thttps://hollowbrook.example/news\t1");

        Table(UniqueNotifications.FileName, "// monster\tkind\ttext\tbanner\tchat\tsystem messages\tcolour",
            $"{Names.Objects.BoarKingCode}\tappear\tUNIQUE_BOAR_KING_COMES\t{(int)TextNotification.Alert.Blue}\t0\t1\t{TextNotification.DefaultColor}",
            $"{Names.Objects.BoarKingCode}\tdeath\tUNIQUE_BOAR_KING_DIES\t{(int)TextNotification.Alert.Green}\t0\t1\t{TextNotification.DefaultColor}");

        // Takes the file's path within Media as it is, with no text folder put before it.
        void Table(string file, params string[] rows) => folder.WriteText("Media", file, string.Join("\r\n", rows) + "\r\n");
    }
}
