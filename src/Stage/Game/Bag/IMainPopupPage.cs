namespace ZyrMobile.Stage.Game;

/// <summary>A page of the main popup beside the bag's.</summary>
public interface IMainPopupPage
{
    /// <summary>One of <see cref="ZyrMobile.Data.MainPopupPages"/>, but not the bag.</summary>
    char PageId { get; }
    string TitleKey { get; }
    string TitleFallback { get; }

    /// <summary>Makes its controls in the popup's frame, once, before it shows for the first time.</summary>
    void Build(UiRect frame, float scale);
    void Show();
    void Hide();
}
