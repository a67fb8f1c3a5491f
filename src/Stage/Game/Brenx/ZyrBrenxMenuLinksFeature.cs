namespace ZyrMobile.Stage.Game;

/// <summary>Puts windows of other features into the server's menu, and lets the alerts hear of great monsters.</summary>
/// <param name="windows">By their rows in the menu.</param>
public sealed class ZyrBrenxMenuLinksFeature(
    IReadOnlyList<(string Key, Func<IBrenxMenuWindow?> Window)> windows, Func<ZyrUniqueHistoryFeature?> history, Func<ZyrGameSettingsFeature?> settings) : WorldFeature
{
    protected override void Attached()
    {
        foreach (var (key, window) in windows)
            Keep(BrenxMenu.Register(key, () => window()?.Open(), () => window() is { IsOn: true }));
        if (history() is { } known && settings() is { } alerts)
            Listen(() => known.Book.Spawned += alerts.UniqueSpawned, () => known.Book.Spawned -= alerts.UniqueSpawned);
    }
}
