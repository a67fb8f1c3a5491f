/*
 * Connects the menu buttons of a ZyrUnderBar to what they open. The constructor registers the
 * click handlers and then sets the optional rows from the server's config; ShowServer can be
 * called again with another config. A click goes to a page of the main popup, to a menu that a
 * feature offers through WorldServices, or straight to an action. Where nothing answers, most
 * buttons end in a notice that names what is missing.
 */
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>What the rows of the menu open. Features open most of its menus; until one is there, the player is told.</summary>
public sealed class MenuBar
{
    // Buttons by their ids in the layout, and what is missing when nobody registered them.
    static readonly (string Control, string Missing)[] Menus =
    [
        (MallMenu, "The item mall"), ("#93", "Party matching"), ("#96", "The guild window"), ("#99", "The academy"), ("#102", "Academy matching"),
        ("#108", "The community window"), ("#114", "Alchemy"), ("#115", "Crafting"), ("#104", "The collection book"),
        ("#120", "The stall network"), ("#123", "Auto potion"),
    ];

    /// <summary>Opens the page of skills, unless a feature takes the button.</summary>
    public const string SkillMenu = "#8";

    const string MallMenu = "#9", PartyMenu = "#83", SystemMenu = "#126";

    readonly WorldServices services;
    readonly ZyrUnderBar bar;

    /// <summary>
    /// Nothing is looked up here but the server's config: popup, pages and menus are asked for at
    /// each click, so they may appear after the bar is built.
    /// </summary>
    public MenuBar(WorldServices services, PlayerActions actions, ZyrUnderBar bar, Action openSettings)
    {
        (this.services, this.bar) = (services, bar);
        bar.OnClick("#6", () => TogglePage(MainPopupPages.Character, "The character window"));
        bar.OnClick("#7", () => services.MainPopup?.Toggle());
        bar.OnClick(SkillMenu, () =>
        {
            // OpenMenu says whether a feature took the button; the popup's own page is the
            // fallback, so the two don't open together.
            if (!services.OpenMenu(SkillMenu))
                TogglePage(MainPopupPages.Skill, "The skill window");
        });
        bar.OnClick("#105", () => TogglePage(MainPopupPages.Action, "The action window"));
        bar.OnClick("#111", () => ToggleQuests(services));
        bar.OnClick("#117", () => actions.PerformAction(ActionProtocol.Stall));
        bar.OnClick(PartyMenu, () =>
        {
            // Without a party menu the click still explains itself, with words that depend on
            // whether the player is in a party.
            if (!services.OpenMenu(PartyMenu))
                services.Notice(services.InParty ? "Your party is shown on the left" : "Invite a player from the target window to make a party");
        });
        bar.OnClick(SystemMenu, () =>
        {
            if (!services.OpenMenu(SystemMenu))
                openSettings();
        });
        foreach (var (control, missing) in Menus)
            bar.OnClick(control, () => Open(services, control, missing));
        ShowServer(services.ServerConfig);
    }

    public static void ToggleQuests(WorldServices services)
    {
        // Goes the way of the quest key, so button and key do the same; false means that nothing
        // handled it.
        if (!services.Press(KeyAction.Quests))
            TellMissing(services, "The quest window");
    }

    public static void OpenMall(WorldServices services) => Open(services, MallMenu, "The item mall");

    /// <summary>Shows only the menus that the server has.</summary>
    public void ShowServer(ServerClientConfig? server)
    {
        // Without a config the stall network row is off and the academy rows are on, since null ==
        // true is false but null != true is true.
        bar.SetStallNetworkRow(server?.EnableStallNetwork == true);
        bar.SetAcademyRows(server?.NoAcademyTab != true);
    }

    static void Open(WorldServices services, string menu, string missing)
    {
        if (!services.OpenMenu(menu))
            TellMissing(services, missing);
    }

    static void TellMissing(WorldServices services, string what) => services.Notice($"{what} is not in the app yet");

    void TogglePage(char page, string name)
    {
        // HasPage is asked first, so a popup that lacks the page gives the notice just as a
        // missing popup does.
        if (services.MainPopup is { } popup && popup.HasPage(page))
            popup.TogglePage(page);
        else
            TellMissing(services, name);
    }
}
