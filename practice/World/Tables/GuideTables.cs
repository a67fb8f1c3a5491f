using ZyrMobile.Data;

namespace ZyrMobile.Practice.Tables;

/// <summary>What the game guide lists, which moments of play lead to its pages, and the tips between. Its texts are among those of help.</summary>
public static class GuideTables
{
    const uint Quests = GameGuideData.QuestBase;

    /// <summary>Headings with their pages. The menu shows the last row of a heading first.</summary>
    static readonly (string Heading, string[] Pages)[] help = [("GUIDE_BEGIN", ["GUIDE_LEARN", "GUIDE_FIGHT", "GUIDE_WALK"]), ("GUIDE_VILLAGE", ["GUIDE_FRIENDS", "GUIDE_RIDE", "GUIDE_TRADE"])];

    /// <summary>The first of these conditions that comes true unlocks the page.</summary>
    static readonly (string Page, uint Kind, uint[] Conditions)[] moments =
    [
        ("GUIDE_WALK", EventGuideTable.KindOther, [EventGuideTable.OtherFirstLogin]),
        ("GUIDE_FIGHT", EventGuideTable.KindState, [EventGuideTriggers.StateHpLow]),
        ("GUIDE_LEARN", EventGuideTable.KindLevel, [2, 3, 4, 5, 6, 7, 8, 9, 10]),
        ("GUIDE_TRADE", EventGuideTable.KindOther, [EventGuideTable.OtherStall]),
        ("GUIDE_RIDE", EventGuideTable.KindItem, [EventGuideTriggers.ItemVehicle]),
        ("GUIDE_FRIENDS", EventGuideTable.KindWindow, [MainPopupPages.Party]),
        ("GUIDE_FALL", EventGuideTable.KindOther, [EventGuideTable.OtherDiedToTown]),
    ];

    static readonly string[] tips = ["HELP_MAP", "HELP_TURN", "HELP_SMITH"];

    /// <summary>All pages that moments of play unlock, a bit for each.</summary>
    public static ulong AllPages => (1UL << moments.Length) - 1;

    public static void Write(PracticeFolder folder)
    {
        Table("gameguidedata.txt", [.. Help(), .. moments.Select(static (moment, i) => Row(EventPage(i), 1, GameGuideData.EventBase, moment.Page + "_PAGE", moment.Page)), .. Errands()]);
        Table("eventguidedata.txt", moments.SelectMany(static (moment, i) => moment.Conditions.Select(condition => new TableRow(7).Set(3, moment.Kind, condition, 0, EventPage(i)))));
        Table("messagetipdata.txt", tips.Select(static (tip, i) => new TableRow(7).Set(1, i + 1, MessageTipTable.AnyCountry, 1, 140, 0, tip)));

        void Table(string file, IEnumerable<TableRow> rows) => folder.WriteText("Media", RefObjectTable.TextDataDir + file, TableRow.File(rows));
    }

    static uint EventPage(int moment) => GameGuideData.EventBase + 1 + (uint)moment;

    static IEnumerable<TableRow> Help()
    {
        uint id = 0;
        foreach (var (heading, pages) in help)
        {
            var above = ++id;
            yield return Row(above, 0, 0, "xxx", heading);
            foreach (var page in pages)
                yield return Row(++id, 1, above, page + "_PAGE", page);
        }
    }

    static IEnumerable<TableRow> Errands() =>
        Errand.All.Reverse().Select(static errand => Row(Quests + errand.Id, 1, Quests, errand.Says("PAGE"), errand.Name)).Prepend(Row(Quests, 0, 0, "xxx", "GUIDE_ERRANDS"));

    static TableRow Row(uint id, int level, uint heading, string page, string name) => new TableRow(7).Set(1, id, 0, level, heading, page, name);
}
