namespace ZyrMobile.Data;

/// <summary>The pages of the main popup and the buttons at its side.</summary>
public static class MainPopupPages
{
    public const char Inventory = 'F', Party = 'H', Skill = 'I', Action = 'J', Character = 'K', Quest = 'L', Academy = 'M';

    /// <summary>Between a page and the screen's edge, in desktop pixels.</summary>
    public const int SideGap = 80;

    /// <param name="Last">The page's number when the game tells which one was open last.</param>
    /// <param name="Right">Stands at the right edge of the screen, not at the left.</param>
    /// <param name="HasTile">Has a ground of its own, at the tile's place.</param>
    public readonly record struct Page(
        char Letter, int Last, string TitleKey, bool Right, bool HasTile = false, float TileX = 0, float TileY = 0, float TileWidth = 0, float TileHeight = 0);

    /// <param name="Name">The control in the popup's layout.</param>
    /// <param name="RoundHit">Only its circle takes taps.</param>
    public readonly record struct SideButton(int Id, string Name, char Page, string TooltipKey, bool RoundHit);

    public static readonly IReadOnlyList<Page> Pages =
    [
        new(Inventory, 1, "UIIT_STT_INVENTORY", true, true, 189, 68, 9, 292),
        new(Party, 4, "UIIT_STT_PARTY", true),
        new(Skill, 2, "UIIT_STT_SKILL", true),
        new(Action, 3, "UIIT_STT_ACTION", true, true, 40, 154, 308, 124),
        new(Character, 0, "UIIT_STT_CHARACTER", false),
        new(Quest, 5, "UIIT_STT_QUEST", false),
        new(Academy, 6, "UIIT_CTL_TC_TRAININGCAMP", false),
    ];

    public static readonly IReadOnlyList<SideButton> SideButtons =
    [
        new(11, "GDR_BTN_INV", Inventory, "UIIT_STT_TOGGLE_INVENTORY", true),
        new(12, "GDR_BTN_SKILL", Skill, "UIIT_STT_TOGGLE_SKILL", true),
        new(13, "GDR_BTN_ACT", Action, "UIIT_STT_TOGGLE_ACTION", true),
        new(14, "GDR_BTN_PARTY", Party, "UIIT_STT_TOGGLE_PARTY", true),
        new(10, "GDR_BTN_CHAR", Character, "UIIT_STT_TOGGLE_CHARACTER", true),
        new(15, "GDR_BTN_QUEST", Quest, "UIIT_STT_TOGGLE_QUEST", true),
        new(16, "GDR_BTN_APPRENTICE", Academy, "UIIT_CTL_TC_SHORTKEY_L", false),
    ];

    public static bool TryGet(char letter, out Page page)
    {
        foreach (var each in Pages)
            if (each.Letter == letter)
            {
                page = each;
                return true;
            }
        page = default;
        return false;
    }

    /// <summary>The letter of the page with that number, or '\0'.</summary>
    public static char PageOfLast(int last)
    {
        foreach (var each in Pages)
            if (each.Last == last)
                return each.Letter;
        return '\0';
    }

    /// <summary>From the screen's left edge to the page's.</summary>
    /// <param name="now">Where it stands, for pages that may stay there.</param>
    public static float FrameX(char letter, float screen, float frame, float now) =>
        !TryGet(letter, out var page) ? now : page.Right ? screen - frame - SideGap : SideGap;

    public static bool TryGetButton(int id, out SideButton button)
    {
        foreach (var each in SideButtons)
            if (each.Id == id)
            {
                button = each;
                return true;
            }
        button = default;
        return false;
    }
}
