/*
 * Gathers what can complete a word in the console, chosen by the F key that was released.
 * ZyrGmConsoleHost asks PopupRows, which hands game data to GmConsolePopup for matching against
 * the word. Data that isn't loaded yields an empty list, so callers needn't check for it.
 */
namespace ZyrMobile.Stage.Game;

// What F1 to F4 offer for the word before the caret.
public sealed partial class ZyrGmConsoleFeature
{
    /// <summary>
    /// The values are the numbers of the keys themselves, so F3 arrives as 3.
    /// </summary>
    const int Commands = 1, Monsters = 2, Items = 3, Waypoints = 4;

    /// <param name="key">1 to 4.</param>
    /// <param name="control">Held with F2 for skills.</param>
    internal List<GmPopupRow> PopupRows(int key, bool control, string word) => key switch
    {
        Commands => GmConsolePopup.Commands(word),
        Monsters when control => GmConsolePopup.Skills(SkillsOf(World.Data?.Skills), word),
        Monsters => GmConsolePopup.ByName(Entries(World.Data?.Characters), word),
        Items => GmConsolePopup.ByName(Entries(World.Data?.Items).Concat(QuestEntries()), word),
        Waypoints when console != null => GmConsolePopup.Waypoints(console.Waypoints, word),
        _ => [],
    };

    /// <summary>
    /// Evaluated only when the popup rows are made; the name is null while no names are loaded.
    /// </summary>
    IEnumerable<GmConsolePopup.Entry> Entries(RefObjectTable? table) => table == null ? [] : table.All.Where(static row => row.InService)
        .Select(row => new GmConsolePopup.Entry(row.CodeName, row.NameStrId, World.Data?.Names?.Get(row.NameStrId)));

    /// <summary>
    /// Takes quests only from a load that has already succeeded. Until then F3 offers items alone,
    /// and the frame never waits.
    /// </summary>
    IEnumerable<GmConsolePopup.Entry> QuestEntries() => ZyrGameTables.Quests(World.Data) is { IsCompletedSuccessfully: true, Result: { } quests }
        ? quests.Ordered.Select(quest => new GmConsolePopup.Entry(quest.CodeName, null, quests.Text(quest.NameKey)))
        : [];

    static IEnumerable<(uint, string, string)> SkillsOf(SkillTable? table) =>
        table == null ? [] : table.All.Where(static skill => skill.InService).Select(static skill => (skill.Id, skill.CodeName, skill.BasicName));
}
