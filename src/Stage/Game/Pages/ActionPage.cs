using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>The popup's page of actions, such as sitting down, which can be dragged to a bar.</summary>
public sealed class ActionPage(PagesContext context, WindowContext windows) : IMainPopupPage
{
    const string LayoutFile = "ifaction.txt";

    PcWindow? window;

    public char PageId => MainPopupPages.Action;
    public string TitleKey => "UIIT_STT_ACTION";
    public string TitleFallback => "Action";
    public bool IsShown => window is { Root.Owner: { Gone: false, IsActive: true } };

    /// <summary>Does what the page doesn't do itself.</summary>
    public Func<uint, bool>? ExternalAction { get; set; }

    public void Build(UiRect frame, float scale) => window = PcLayoutBuilder.Build(frame, windows.Layouts, LayoutFile, "Create", windows.Text, scale);
    public void Show() => window?.Root.Owner.ActiveSelf = true;
    public void Hide() => window?.Root.Owner.ActiveSelf = false;

    public void Perform(uint id)
    {
        if (context.World != null)
            ExternalAction?.Invoke(id);
    }

    public void Tick()
    {
    }

    public void Destroy() => window?.Root.Owner.Destroy();
}
