using ZyrMobile.Practice.Servers;

namespace ZyrMobile.Tests.Stage.Game;

// What goes wrong while somebody comes into sight.
public sealed partial class WorldPacketTests
{
    [Fact]
    public void WhoComesIntoSightIsPlacedOrNotThereAtAll()
    {
        using (world.Services.OnSpawn(SpawnStep.Sides, static (_, _) => throw new InvalidOperationException("no side")))
            Take(SpawnRecords.Single(Beast(Wolf)));
        Take(SpawnRecords.Single(Beast(Boar)));
        Assert.Equal(See(Boar).Position, See(Wolf).Position);

        using (world.Services.OnSpawn(SpawnStep.Place, static (_, _) => throw new InvalidOperationException("no place")))
            Take(SpawnRecords.Single(Beast(Wolf)));
        Assert.Null(world.Find(Wolf));
    }
}
