namespace ZyrMobile.Stage.Game;

/// <summary>Who is the best at what.</summary>
public sealed class ZyrRankingsFeature : WorldFeature, IBrenxMenuWindow
{
    public bool IsOn => false;
    public void Open() { }
}
