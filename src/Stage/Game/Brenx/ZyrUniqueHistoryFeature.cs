namespace ZyrMobile.Stage.Game;

/// <summary>When the great monsters came and who killed them.</summary>
public sealed class ZyrUniqueHistoryFeature : WorldFeature, IBrenxMenuWindow
{
    public bool IsOn => false;

    /// <summary>Told the kind of each one that comes.</summary>
    public Action<uint>? UniqueSpawned { get; set; }

    public void Open() { }
}
