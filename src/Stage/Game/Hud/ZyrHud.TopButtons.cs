using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

// The buttons at the screen's top right: the bag and the menu, or some plain ones while there is no combat panel. OriginHud.Buttons has their places.
public sealed partial class ZyrHud
{
    const string Pictures = @"interface\underbar\";

    // Canvas units.
    const float IconSize = 64, IconTop = 50, TopRowGap = 6, MenuGap = 4;

    readonly List<(UiRect Button, OriginHud.Place At)> topRow = [];
    float topRowBottom;

    /// <summary>Lower edge of the buttons at the screen's top right, in HUD units.</summary>
    public float TopRowBottom => topRowBottom / Scale;

    /// <summary>Left and upper edge of the same buttons, in canvas units.</summary>
    public float TopRowLeft { get; private set; }
    public float TopRowTop { get; private set; }

    void MakeIcons()
    {
        IconButton(root, "Bag", "ub_new_inventory", -251.25f, on.Bag);
        IconButton(root, "Options", "ub_option_button", -323.25f, on.Settings);
        IconButton(root, "MyStall", "ub_new_icon_stall", -395.25f, on.MyStall);
        IconButton(root, "Guild", "ub_new_icon_guild", -467.25f, on.Guild);
    }

    void MakeTopRow(ZyrUnderBar bar)
    {
        topRow.Add((IconButton(root, "Bag", "ub_new_inventory", 0, () => bar.Click("#7")), OriginHud.TopBag));
        topRow.Add((MenuButton(root, () => bar.Click(ZyrUnderBar.MenuButton)), OriginHud.TopMenu));
        foreach (var (button, _) in topRow)
            Space.Claim(ScreenPlace.TopButtons, button);
    }

    void PlaceTopRow(float unit)
    {
        var minimap = ZyrMinimap.LeftUnits + TopRowGap;
        var (left, bottom, top) = (0f, 0f, float.MaxValue);
        foreach (var (button, at) in topRow)
        {
            if (button.Owner.Gone)
                continue;
            // These are measured from the screen's top.
            var half = at.Size / 2;
            button.Hang(Vector2.One, new(-minimap - unit * (at.FromRight - half), -unit * (at.FromBottom - half)), new(unit * at.Size));
            left = Math.Max(left, minimap + unit * (at.FromRight + half));
            bottom = Math.Max(bottom, unit * (at.FromBottom + half));
            top = Math.Min(top, unit * (at.FromBottom - half));
        }
        (topRowBottom, TopRowLeft, TopRowTop) = (bottom, left, left > 0 ? Math.Max(top, 0) : 0);
        var menu = OriginHud.TopMenu;
        bar?.MoveMenu(root, -minimap - unit * (menu.FromRight - menu.Size / 2), -MenuGap - unit * (menu.FromBottom + menu.Size / 2));
    }

    static UiRect IconButton(UiRect root, string name, string file, float right, Action clicked)
    {
        var rect = ZyrUi.Rect(root, name);
        rect.Hang(Vector2.One, new(right, -IconTop), new(IconSize));
        var path = Pictures + file;
        HudKit.MakeButton(rect, path + ".ddj", clicked);
        if (rect.Owner.Get<SpritePicture>() is { Sprite: null } picture)
            picture.Color = ZyrUi.ButtonColor;
        return rect;
    }

    static UiRect MenuButton(UiRect root, Action clicked)
    {
        var rect = ZyrUi.Rect(root, "Menu");
        var ground = rect.Owner.Add<SpritePicture>(static ground => ground.Sprite = HudSprites.Get("function_button"));
        if (ground.Sprite == null)
            ground.Color = ZyrUi.ButtonColor;
        if (HudSprites.Get("menu") is { } lines)
            ZyrUi.Fill(ZyrUi.Rect(rect, "Icon")).Owner.Add<SpritePicture>(icon => (icon.Sprite, icon.TakesTouches) = (lines, false));
        rect.Owner.Add<Button>(button => (button.Target, button.Transition) = (ground, Transition.None)).Clicked += () => HudKit.Guard(clicked);
        return rect;
    }
}

/// <summary>What the HUD's own buttons do.</summary>
/// <param name="Chat">Gets what the player typed; false when it went nowhere.</param>
public sealed record HudActions(
    Func<string, bool> Chat, Action Bag, Action Settings, Action Whisper, Action Trade, Action Friend, Action Invite, Action Trace,
    Action MyStall, Action Guild);
