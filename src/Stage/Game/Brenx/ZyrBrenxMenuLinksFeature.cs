/*
 * Passes the history book's Spawned events on to the alerts while attached; if either feature is
 * null at that moment, nothing is linked.
 */
namespace ZyrMobile.Stage.Game;

/// <summary>Lets the alerts hear of great monsters.</summary>
public sealed class ZyrBrenxMenuLinksFeature(Func<ZyrUniqueHistoryFeature?> history, Func<ZyrGameSettingsFeature?> settings) : WorldFeature
{
    protected override void Attached()
    {
        if (history() is { } known && settings() is { } alerts)
            Listen(() => known.Book.Spawned += alerts.UniqueSpawned, () => known.Book.Spawned -= alerts.UniqueSpawned);
    }
}
