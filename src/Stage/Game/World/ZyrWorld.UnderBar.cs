/*
 * Ties the buttons of the lower bar to pages, windows and features by their layout ids. Buttons in
 * featureMenus ask services.OpenMenu on each click and tell what is missing when it returns false;
 * two others fall back to a party hint or the settings window instead. Pages of the main popup go
 * through TogglePage, which needs the pages feature.
 */
namespace ZyrMobile.Stage.Game;

// The bar at the screen's lower edge. Features open most of its menus; until one is there, the player is told.
public sealed partial class ZyrWorld
{
    // Buttons by their ids in the layout, and what is missing when nobody registered them.
    static readonly (string Control, string Missing)[] featureMenus =
    [
        ("#9", "The item mall"), ("#93", "Party matching"), ("#96", "The guild window"), ("#99", "The academy"), ("#102", "Academy matching"),
        ("#108", "The community window"), ("#114", "Alchemy"), ("#115", "Crafting"), ("#104", "The collection book"),
        ("#120", "The stall network"), ("#123", "Auto potion"),
    ];

    void BindUnderBar()
    {
        // The bar has to exist before this is called; there is no check.
        var bar = underBar!;
        bar.OnClick("#6", () => TogglePage(MainPopupPages.Character, "The character window"));
        bar.OnClick("#7", () => services.MainPopup?.Toggle());
        bar.OnClick("#8", OpenSkills);
        bar.OnClick("#105", () => TogglePage(MainPopupPages.Action, "The action window"));
        bar.OnClick("#111", ToggleQuests);
        bar.OnClick("#117", StallButton);
        bar.OnClick("#83", () =>
        {
            if (!services.OpenMenu("#83"))
                Notice(party.Exists ? "Your party is shown on the left" : "Invite a player from the target window to make a party");
        });
        bar.OnClick("#126", () =>
        {
            if (!services.OpenMenu("#126"))
                settingsWindow?.Toggle();
        });
        // Each button keeps its own pair from the loop. The menu is looked up at the click, so one
        // registered later works without binding again.
        foreach (var (control, missing) in featureMenus)
            bar.OnClick(control, () =>
            {
                if (!services.OpenMenu(control))
                    TellMissing(missing);
            });
        UpdateExperience();
    }

    void OpenSkills()
    {
        // Needs both the switch and the collection feature; if either is missing, the skill page
        // opens.
        if (BrenxSwitches.SkillButtonOpensCollection(ClientSettings) && Feature<ZyrCollectionFeature>() is { } collection)
            collection.ToggleBook();
        else
            TogglePage(MainPopupPages.Skill, "The skill window");
    }

    void ToggleQuests()
    {
        if (Feature<ZyrQuestFeature>() is { } quests)
            quests.ToggleQuestWindow();
        else
            TellMissing("The quest window");
    }

    void TogglePage(char page, string name)
    {
        if (pages != null)
            services.MainPopup?.TogglePage(page);
        else
            TellMissing(name);
    }

    void TellMissing(string what) => Notice($"{what} is not in the app yet");

    /// <summary>
    /// Experience is capped at long.MaxValue before the cast, since a larger number could turn
    /// negative and spoil the fraction.
    /// </summary>
    void UpdateExperience() =>
        underBar?.SetExperience(me.Level, data.Levels.Fraction(me.Level, (long)Math.Min(me.Exp, long.MaxValue)), me.SkillExp, me.SkillPoints);
}
