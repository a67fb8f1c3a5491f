using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// The weather, the dungeon that I am in, and the ring on the ground.
public sealed partial class ZyrWorld
{
    readonly ZyrGroundReach groundReach = new();
    ZyrWeather? weather;
    ZyrDungeon? dungeon;
    ZyrGroundDecal? decal;

    void MakeDecal()
    {
        decal = ZyrGroundDecal.Create(Owner, regions.TerrainHeight, regions.IcePicksAt);
        ZyrShadowDetail.TerrainHeight = regions.TerrainHeight;
    }

    void StartWeather()
    {
        weather = Owner.Add<ZyrWeather>(made => (made.Camera, made.WaterFloor) = (camera, regions.WaterFloor));
        ShowSurroundings();
    }

    void OnWeather(Packet packet)
    {
        if (WeatherProtocol.TryRead(packet, out var type, out var intensity) && weather is { Locked: false })
            weather.Set(type, intensity);
    }

    /// <summary>Shows or leaves the dungeon that I am in.</summary>
    void SyncDungeon()
    {
        var region = me.Position.Region;
        if (dungeon != null && !(me.Position.IsDungeon && dungeon.RegionId == region))
        {
            dungeon.Destroy();
            dungeon = null;
            SweepSoon();
        }
        if (me.Position.IsDungeon && dungeon == null)
        {
            land.Clear();
            SweepSoon();
            try
            {
                dungeon = ZyrDungeon.Load(region, Owner);
                Log.Info($"[ZyrMobile] dungeon {region}: {dungeon.Rooms} rooms");
            }
            catch (Exception failure)
            {
                Log.Warning($"[ZyrMobile] dungeon {region}: {failure.Message}");
                Notice($"This dungeon could not be drawn ({failure.Message}).");
            }
        }
        ShowSurroundings();
    }

    void ShowSurroundings()
    {
        if (Environment.Lives())
            Environment.Dungeon = dungeon;
        if (weather.Lives())
            weather.Indoors = dungeon != null;
    }

    bool TakesGround(in RayHit hit) => me.Position.IsDungeon
        ? ZyrGroundReach.TakesDungeon(hit, camera.Transform.Position, ControlledObject)
        : groundReach.TakesField(hit, camera, regions);
}
