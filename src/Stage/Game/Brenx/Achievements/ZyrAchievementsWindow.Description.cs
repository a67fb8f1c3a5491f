/*
 * Fills the window's right side with text on the chosen title or achievement. BuildDescription
 * makes the list and the Use Title button once; Explain rewrites the lines at each redraw, between
 * Begin and End, and picks ExplainTitle or ExplainAchievement by the tab that shows. All of them
 * share explained, which goes back to 0 when its entry can no longer be found.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// What it says of the title or achievement that the player tapped.
public sealed partial class ZyrAchievementsWindow
{
    void BuildDescription(UiRect content, float scale)
    {
        BrenxTitleUi.Tile(content, "Description tile", Parts + "tile_d.ddj", 265, 122, 186, 231, scale);
        var list = PcLayoutBuilder.AddTextList(content, "Description", 269, 126, 160, 184, scale, Alignment.UpperLeft);
        PcLayoutBuilder.AddScrollBar(content, Context.Layouts, "Description scroll", 435, 138, 184, scale).Bind(list);
        description = new(list);
        use = BrenxTitleUi.TextButton(content, "Use title", Folder + "achiev_use_button.ddj", 265, 328, 171, 24, Context.Say("BRENX_UI_ACHIEVEMENT_TITLE_USE_TITLE", "Use Title"), scale, () =>
        {
            // UseTitle comes last, so the throttle isn't spent on an empty choice or on the title
            // already worn.
            if (explained != 0 && explained != Book.CurrentTitle && achievements.UseTitle(explained))
                usedAt = Book.Version;
            Changed();
        });
    }

    /// <summary>What is gone meanwhile isn't explained any more.</summary>
    void Explain()
    {
        description.Begin();
        // The lines are added inside this condition: ExplainTitle runs only for a chosen title,
        // and its result also decides whether the button shows.
        use.Owner.ActiveSelf = showsTitles && explained != 0 && ExplainTitle();
        if (!showsTitles && explained != 0 && !ExplainAchievement())
            explained = 0;
        description.End();
    }

    bool ExplainTitle()
    {
        // Needs the player's own title and its table row; if either is missing, the choice is
        // dropped before any line is added.
        if (Book.FindTitle(explained) is not { } title || Refs.Title(explained) is not { } known)
        {
            explained = 0;
            return false;
        }
        Add(Context.Say("BRENX_UI_ACHIEVEMENT_TITLE_NAME", "Title Name"));
        Add($" <{achievements.TitleText(title)}>");
        if (Refs.Achievement(known.Linked) is { } giver)
        {
            Add(Context.Say("BRENX_UI_ACHIEVEMENT_TITLE_RELATED_ACHIEVEMENT", "Related Achievement"));
            description.Add(0, " " + achievements.KeyText(giver.NameKey), related);
        }
        // After a request at book version 7 the button stays off until the version is no longer 7,
        // or another tap on a row resets usedAt.
        use.Interactable = explained != Book.CurrentTitle && usedAt != Book.Version;
        return true;
    }

    bool ExplainAchievement()
    {
        if (Book.Find(explained) is not { } entry || Refs.Achievement(explained) is not { } known)
            return false;
        Add($" <{achievements.KeyText(known.NameKey)}>");
        Add(Context.Say("BRENX_UI_ACHIEVEMENT_REQUIREMENTS", "Requirements"));
        // Quests without a table row are left out. An unfinished one with Data 3 and Count 10
        // shows 3 / 10, and a negative Count shows as 0.
        foreach (var quest in entry.Quests)
            if (known.Quest(quest.Id) is { } step)
                Add($"{achievements.KeyText(step.NameKey)} ({(quest.Done ? Finished : $"{AchievementProtocol.Number(quest.Data)} / {AchievementProtocol.Number(Math.Max(0, step.Count))}")})");
        Add(Context.Say("BRENX_UI_ACHIEVEMENT_REWARD", "Reward"));
        Add(achievements.KeyText(known.RewardKey));
        return true;
    }

    void Add(string line) => description.Add(0, line);
}
