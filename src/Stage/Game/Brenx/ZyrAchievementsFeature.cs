namespace ZyrMobile.Stage.Game;

/// <summary>What players have achieved.</summary>
public sealed class ZyrAchievementsFeature : WorldFeature, IBrenxMenuWindow
{
    public bool IsOn => false;
    public void Open() { }
}
