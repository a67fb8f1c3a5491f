using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Formats;
using ZyrMobile.Net;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// Walks that find their way by themselves.
public sealed partial class ZyrWorld
{
    void UpdateAutoPath()
    {
    }

    void AutoPathTo(int region, float x, float z, string? name, float y = float.NaN)
    {
    }

    void AutoPathArrive(AutoPathGoal goal)
    {
    }

    void QuestNextGoal()
    {
    }

    /// <summary>Walks to the quest's goal or giver.</summary>
    bool QuestGo(QuestProgress? quest, string? code, string? name) => false;
    bool GuideQuestGo(uint questId) => false;

    ZyrEntity? AutoPathGateOf(TeleportPoint point, out float distance)
    {
        distance = default;
        return null;
    }

    ZyrEntity? AutoPathGoalEntity(AutoPathGoal goal, float reach) => null;

    /// <summary>-1 while there is no land.</summary>
    (int Region, Vector3 Local) AutoPathRegionOf(Vector3 scene) => (-1, scene);
    NavLandmass? AutoPathLands() => null;
    TeleportZones AutoPathZones() => TeleportZones.Empty;
    AutoPathTraveller AutoPathTraveller() => new();

    /// <summary>Walks up to a gate, then asks it.</summary>
    ZyrAutoPath.TeleportAsk AutoPathTeleport(TeleportPoint from, uint to) => default;
    ZyrAutoPath.TeleportAsk AutoPathEnterLiveGate(uint uid) => default;
    List<ZyrAutoPath.LiveGate> AutoPathLiveGates() => [];
    float? AutoPathTransportDistance() => null;
}
