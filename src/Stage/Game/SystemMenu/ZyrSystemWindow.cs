/*
 * Makes the system menu's window and ties each button to its action. The feature's half supplies
 * the actions, and the window only knows where its buttons stand and that it closes before one
 * runs. Build joins a frame and the layout's controls in one window, where Built finds the buttons
 * by name and stacks them downwards. With server settings an extra button takes the first place,
 * and all the heights grow by one step to hold it.
 */
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.SystemMenu;

// What the buttons do.
public sealed partial class ZyrSystemFeature
{
    const string GameSettingsId = "brenx.gamesettings";

    /// <summary>
    /// HasMenu is asked only when Toggle makes the window. The answer then holds until Detached
    /// disposes of it.
    /// </summary>
    ZyrSystemWindow MakeWindow(WindowContext windows) => new(windows, World.HasMenu(GameSettingsId))
    {
        GameSettings = () => World.OpenRegistered(GameSettingsId),
        Option = () => World.OpenRegistered(ZyrOptionFeature.MenuId),
        Help = () =>
        {
            if (!World.OpenRegistered(HelpMenuId))
                World.Notice("The game guide is not in the app yet");
        },
        Restart = LeaveToTitle,
        Exit = LeaveGame,
    };
}

/// <summary>The system menu's buttons, one below the other. Each closes the menu first.</summary>
/// <param name="hasSettings">The server offers settings of its own, above the rest.</param>
public sealed class ZyrSystemWindow(WindowContext context, bool hasSettings) : GameWindow(context)
{
    const string LayoutName = "ifsystemwnd.txt", FramePicture = @"interface\frame\mframe_wnd_", ButtonPicture = @"interface\system\sys_button.ddj";

    // Desktop pixels.
    const int Width = 214, Height = 212, FrameHeight = 151, GroundHeight = 112, Left = 31, Top = 58, Step = 34, ButtonWidth = 152, ButtonHeight = 24;

    public Action? Option { get; set; }
    public Action? Help { get; set; }
    public Action? Restart { get; set; }
    public Action? Exit { get; set; }
    public Action? GameSettings { get; set; }

    protected override string LayoutFile => LayoutName;

    /// <summary>
    /// Added to the window, frame and ground alike so that they stay in proportion: with the
    /// settings button the window is 212 + 34 = 246 desktop pixels high, without it 212.
    /// </summary>
    int More => hasSettings ? Step : 0;

    protected override PcWindow Build()
    {
        var frame = PcLayoutBuilder.MainFrame(Context.Root, "System window", FramePicture, Width, Height + More, Text("UIIT_PAG_SYSTEM", "System"), Context.Scale);
        var body = Context.BuildPart(frame.Root, LayoutName);
        PcLayoutBuilder.OverFrame(frame, body.Root);
        // Built looks for the layout's controls in the frame's window, so they are entered there.
        // Where both have a name, the frame's own control stays.
        foreach (var (name, control) in body.Controls)
            frame.Controls.TryAdd(name, control);
        return frame;
    }

    protected override void Built(PcWindow window)
    {
        if (window.Find("GDR_SYSTEM_BTN_CAS_HELP") is { } unused)
            unused.Owner.ActiveSelf = false;
        Stretch(window.Find("GDR_SYSTEM_FRAME"), FrameHeight);
        Stretch(window.Find("GDR_SYSTEM_BGTILE"), GroundHeight);

        // Both local functions move this on. Options stands at 58 and the exit at 58 + 3 * 34 =
        // 160; with server settings they stand at 92 and 194.
        var y = Top;
        if (hasSettings)
            AddSettings();
        // The property is read at the click, not here, so an action may be set after the window is
        // built. Without one, the click just closes the menu.
        Place("GDR_SYSTEM_BTN_OPTION", () => Option?.Invoke());
        Place("GDR_SYSTEM_BTN_HELP", () => Help?.Invoke());
        Place("GDR_SYSTEM_BTN_RESTART", () => Restart?.Invoke());
        Place("GDR_SYSTEM_BTN_QUIT", () => Exit?.Invoke());

        void Place(string name, Action run)
        {
            if (window.Button(name) is { } button)
            {
                // The size is divided by the scale because Place takes desktop pixels and the
                // scale apart.
                PcLayoutBuilder.Place((UiRect)button.Transform, Left, y, ((UiRect)button.Transform).Size / Context.Scale, Context.Scale);
                button.Clicked += () => Run(run);
            }
            // Counted even if the layout lacks the button, so that the ones below keep their
            // places.
            y += Step;
        }

        // The layout has no such button.
        void AddSettings()
        {
            var button = PcLayoutBuilder.PictureButton(window.Root, "GDR_SYSTEM_BTN_GAME_SETTINGS", ButtonPicture, Left, y, ButtonWidth, ButtonHeight, Context.Scale);
            PcLayoutBuilder.AddText((UiRect)button.Transform, Text("UIIT_CTL_GAME_SETTINGS", "Game Settings"), 0, 0, ButtonWidth, ButtonHeight, Alignment.MiddleCenter, HudKit.Argb(0xFFFEFBD8), Context.Scale);
            button.Clicked += () => Run(() => GameSettings?.Invoke());
            y += Step;
        }
    }

    /// <summary>
    /// Closing first means that the menu is out of the way when the action opens another window.
    /// </summary>
    void Run(Action action)
    {
        Close();
        action();
    }

    void Stretch(UiRect? part, int height)
    {
        if (part != null)
            part.SizeDelta = part.SizeDelta with { Y = MathF.Round((height + More) * Context.Scale) };
    }

    string Text(string key, string missing) => Context.Text(key) is { Length: > 0 } text ? text : missing;
}
