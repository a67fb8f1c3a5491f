using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Net;

namespace ZyrMobile.Stage.Game;

/// <summary>The map of the whole world.</summary>
public sealed class ZyrWorldMapFeature : WorldFeature
{
    /// <summary>Whom a quest of the player concerns; null for one that he doesn't have.</summary>
    public Func<uint, IReadOnlyList<uint>?>? QuestNpcsOf { get; set; }

    /// <summary>Null until the tables are read.</summary>
    public WorldMapData? MapData { get; private set; }

    protected override void Attached() => _ = Load();

    async Task Load()
    {
        try
        {
            MapData = await ZyrLoads.Run("world map", static () => WorldMapData.Load(ClientFiles.Files));
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] world map data: {failure.Message}");
        }
    }

    public void Toggle() { }
    public void ShowQuest(QuestProgress quest, string? code) { }
    public bool IsStandingBarricade(uint zone) => false;

    public bool IsOpen => false;
    public void Close() { }
    public void GroundClicked() { }
}
