/*
 * Shows a small box with the icon and name of one achievement and closes it again by the clock.
 * Show stores what to draw and the time to hide, then opens the window; Build makes the empty
 * controls and Redraw fills them from the stored fields. The owner has to keep calling Tick, since
 * that is where the time runs out.
 */
using ZyrMobile.Formats;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Names an achievement for some seconds after the player has completed it.</summary>
public sealed class ZyrAchievementCompleteBox(WindowContext context) : GameWindow(context)
{
    public const int Width = 269, Height = 91, FromRight = 300;
    public const double ShowSeconds = 3;

    const string Folder = @"interface\achievements\";

    Picture icon = null!;
    PcText name = null!;
    int type;
    string achievement = "";
    /// <summary>
    /// On the scale of Clock.Real; a Show during the wait starts the full time again.
    /// </summary>
    double hideAt;

    /// <summary>
    /// No centring, because Opened places the box itself.
    /// </summary>
    protected override WindowFit? Centred => null;

    public void Show(int type, string achievement)
    {
        (this.type, this.achievement, hideAt) = (type, achievement, Clock.Real + ShowSeconds);
        Open();
    }

    public void Tick()
    {
        // Nobody reads it behind the loading picture.
        if (ZyrLoadingScreen.Current != null)
            hideAt = Clock.Real + ShowSeconds;
        else if (Clock.Real >= hideAt)
            Close();
    }

    protected override PcWindow Build()
    {
        var scale = Context.Scale;
        var frame = PcLayoutBuilder.MainFrame(Context.Root, "Achievement complete", Folder + "mframe_wnd_", Width, Height,
            Context.Say("BRENX_UI_ACHIEVEMENTS_ACHIEVEMENT_COMPLETE", "Achievement Complete"), scale);
        var content = PcLayoutBuilder.Place(frame.Root, "Content", 0, 0, Width, Height, scale);
        BrenxTitleUi.Picture(content, "Icon box", Folder + "achiev_iconbox.ddj", 16, 41, 38, 38, scale);
        icon = BrenxTitleUi.Picture(content, "Icon", null, 23, 47, 24, 24, scale);
        name = BrenxTitleUi.Text(content, "", Alignment.MiddleCenter, 34, 44, 223, 21, Vector4.One, scale);
        PcLayoutBuilder.OverFrame(frame, content);
        return frame;
    }

    /// <summary>
    /// Centres the box by height: a HUD 691 high gives (691 - 91) / 2 = 300. Max keeps the top at 0
    /// when the HUD is lower than the box.
    /// </summary>
    protected override void Opened() =>
        BrenxUi.PlaceFromRight(Window!.Root, FromRight, Math.Max(0, (BrenxUi.HudHeight(Context.Root, Context.Scale) - Height) / 2), Context.Scale);

    protected override void Redraw(PcWindow window)
    {
        BrenxTitleUi.SetPicture(icon, AchievementProtocol.TypeIcon(type, colored: true));
        name.Text = achievement;
    }

    // It goes by itself: Escape is for what the player opened.
    protected override bool TakeEscape() => false;
}
