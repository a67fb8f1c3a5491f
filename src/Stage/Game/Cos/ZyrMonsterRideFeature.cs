using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

/// <summary>Seats the monsters whose kind rides on mounts of their own.</summary>
public sealed class ZyrMonsterRideFeature : WorldFeature
{
    protected override void Attached() => Listen(() => World.Spawned += OnSpawned, () => World.Spawned -= OnSpawned);

    void OnSpawned(ZyrEntity entity) => ZyrMonsterRide.Spawned(World.Data, entity);
}
