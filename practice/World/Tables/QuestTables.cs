using ZyrMobile.Data;

namespace ZyrMobile.Practice.Tables;

/// <summary>The errands as the game's tables of quests have them.</summary>
public static class QuestTables
{
    const int BothCountries = 3;

    public static void Write(PracticeFolder folder)
    {
        Table("questdata.txt", static errand => [new TableRow(16)
            .Set(1, errand.Id, errand.Code, errand.Level).Set(5, errand.Name, errand.Name).Set(8, errand.Says("PAGE"), "SN_" + Errand.CodeOf(errand.Giver), errand.Says("NOTE"))]);
        Table("questcontentsdata.txt", static errand => [new TableRow(16).Set(0, errand.Code, 0, BothCountries, Next(errand), 1)]);
        Table("refqusetreward.txt", static errand => [new TableRow(16)
            .Set(0, errand.Id, 0, 1, 1, errand.Items.Length > 0 ? 1 : 0, errand.Picks).Set(10, errand.Gold, errand.Experience)]);
        Table("refquestrewarditems.txt", static errand => errand.Items.Select(item => new TableRow(8).Set(0, errand.Id).Set(3, item.Item).Set(7, item.Count)));

        void Table(string file, Func<Errand, IEnumerable<TableRow>> rows) =>
            folder.WriteText("Media", RefObjectTable.TextDataDir + file, TableRow.File(Errand.All.SelectMany(rows)));
    }

    /// <summary>What it opens.</summary>
    static string Next(Errand errand) => string.Join(',', Errand.All.Where(next => next.After == errand.Id).Select(static next => next.Code)) is { Length: > 0 } codes ? codes : "xxx";
}
