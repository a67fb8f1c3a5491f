using ZyrMobile.Practice.Servers;

namespace ZyrMobile.Tests.Stage.Game;

// What NPCs and other players do with the player's things.
public sealed partial class WorldPacketTests
{
    [Fact]
    public void AStallStandsAroundItsOwnerUntilHeClosesIt()
    {
        Take(SpawnRecords.Single(new PracticeCharacter(Linnet, "Linnet", Names.Objects.WomanEast) { Walk = new(900, 1000) }));
        var linnet = See(Linnet);
        world.Handle(Locked(StallProtocol.Opened, [.. Id(Linnet), 4, 0, (byte)'R', (byte)'u', (byte)'g', (byte)'s']));
        Assert.Equal(("Rugs", "[Rugs]", true), (linnet.StallTitle, linnet.Plate!.Stall, linnet.Booth != null));
        world.Handle(Locked(StallProtocol.Renamed, [.. Id(Linnet), 3, 0, (byte)'X', (byte)'\n', (byte)'Y']));
        Assert.Equal("X Y", linnet.StallTitle);
        world.Handle(Locked(StallProtocol.Closed, Id(Linnet)));
        stage.Frames();
        Assert.Equal((null, null), (linnet.StallTitle, linnet.Booth));
    }
}
