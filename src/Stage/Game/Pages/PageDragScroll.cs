using ZyrMobile.Stage.UI;

namespace ZyrMobile.Stage.Game;

/// <summary>Moves a scroll bar while the rows beside it are dragged.</summary>
public sealed class PageDragScroll : Component
{
    /// <summary>The distance between two rows tells how far a drag goes.</summary>
    public static PageDragScroll? OnRows(UiRect? first, UiRect? second, PcScrollBar? bar) => null;
}
