namespace ZyrMobile.Stage.Game;

/// <summary>Titles that players earn, and the window that chooses one.</summary>
public sealed class ZyrVuveTitlesFeature : WorldFeature, IBrenxMenuWindow
{
    public bool IsOn => false;
    public void Open() { }
}
