using System.Numerics;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game.SystemMenu;

/// <param name="hasGameSettings">The server offers settings of its own: one more button.</param>
sealed class ZyrSystemWindow(WindowContext context, bool hasGameSettings) : GameWindow(context)
{
    // Desktop pixels.
    const int Width = 214, Height = 212, FrameHeight = 151, GroundHeight = 112, Left = 31, Top = 58, Step = 34, ButtonWidth = 152, ButtonHeight = 24;
    const string FramePictures = @"interface\frame\mframe_wnd_", ButtonPicture = @"interface\system\sys_button.ddj";

    static readonly Vector4 labelColor = new(254 / 255f, 251 / 255f, 216 / 255f, 1);
    static readonly (string Name, Choice Choice)[] buttons =
    [
        ("GDR_SYSTEM_BTN_OPTION", Choice.Option), ("GDR_SYSTEM_BTN_HELP", Choice.Help), ("GDR_SYSTEM_BTN_RESTART", Choice.Restart), ("GDR_SYSTEM_BTN_QUIT", Choice.Quit),
    ];

    public enum Choice { GameSettings, Option, Help, Restart, Quit }

    public Action<Choice>? Chosen { get; set; }

    protected override bool KeepsPlace => false;

    int Extra => hasGameSettings ? Step : 0;

    protected override PcWindow Build()
    {
        var frame = PcLayoutBuilder.MainFrame(Context.Root, "System window", FramePictures, Width, Height + Extra,
            Context.Text("UIIT_PAG_SYSTEM") is { Length: > 0 } title ? title : "System", Context.Scale);
        var body = PcLayoutBuilder.Build(frame.Root, Context.Layouts, "ifsystemwnd.txt", "Create", Context.Text, Context.Scale);
        body.MoveTo(0, 0);
        foreach (var (name, control) in body.Controls)
            frame.Controls.TryAdd(name, control);
        return frame;
    }

    protected override void Built(PcWindow window)
    {
        window.Show("GDR_SYSTEM_BTN_CAS_HELP", false);
        SetHeight(window, "GDR_SYSTEM_FRAME", FrameHeight);
        SetHeight(window, "GDR_SYSTEM_BGTILE", GroundHeight);
        for (var i = 0; i < buttons.Length; i++)
        {
            var (name, choice) = buttons[i];
            if (window.Find(name) is not { } control)
                continue;
            control.Hang(new(0, 1), Rounded(Left, -(Top + Extra + i * Step)), control.SizeDelta);
            control.Owner.Get<Button>()?.Clicked += () => Chosen?.Invoke(choice);
        }
        if (!hasGameSettings)
            return;
        var settings = PcLayoutBuilder.PictureButton(window.Root, "GDR_SYSTEM_BTN_GAME_SETTINGS", ButtonPicture, Left, Top, ButtonWidth, ButtonHeight, Context.Scale);
        PcLayoutBuilder.AddText((UiRect)settings.Transform, Context.Text("UIIT_CTL_GAME_SETTINGS") is { Length: > 0 } label ? label : "Game Settings",
            0, 0, ButtonWidth, ButtonHeight, Alignment.MiddleCenter, labelColor, Context.Scale);
        settings.Clicked += () => Chosen?.Invoke(Choice.GameSettings);
    }

    void SetHeight(PcWindow window, string name, int height)
    {
        if (window.Find(name) is { } control)
            control.SizeDelta = control.SizeDelta with { Y = Rounded(0, height + Extra).Y };
    }

    Vector2 Rounded(float x, float y) => PcLayoutBuilder.Snap(new(x * Context.Scale, y * Context.Scale));
}
