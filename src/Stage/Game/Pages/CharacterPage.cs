using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The popup's page about the player's stats, vitals and job.</summary>
public sealed class CharacterPage(PagesContext context, WindowContext windows) : IMainPopupPage
{
    const string LayoutFile = "ifplayerinfo_trijob2.txt";

    PcWindow? window;

    public char PageId => MainPopupPages.Character;
    public string TitleKey => "UIIT_STT_CHARACTER";
    public string TitleFallback => "Character";
    public bool IsShown => window is { Root.Owner: { Gone: false, IsActive: true } };

    public void Build(UiRect frame, float scale) => window = PcLayoutBuilder.Build(frame, windows.Layouts, LayoutFile, "Create", windows.Text, scale);

    public void Show()
    {
        window?.Root.Owner.ActiveSelf = true;
        Refresh();
    }

    public void Hide() => window?.Root.Owner.ActiveSelf = false;

    /// <summary>Shows what is true now, while the page shows.</summary>
    public void Refresh()
    {
        if (!IsShown)
            return;
        _ = context.Me;
    }

    public void Destroy() => window?.Root.Owner.Destroy();
}
