using ZyrMobile.Practice.Servers;
using ZyrMobile.Tests.Stage.World;

namespace ZyrMobile.Tests.Stage.Game;

// What depends on the order in which somebody comes into sight, or on what he sits on.
public sealed partial class WorldPacketTests
{
    [Fact]
    public void WhoeverComesIntoSightWearsHisSidesUniform()
    {
        const int enemys = 3;

        world.Services.Data!.VisualChanges = LookTests.Uniforms(enemys);
        world.Services.Me!.PkFlag = 0;
        var record = SpawnRecords.Single(Person()).GetBytes();
        record[^2] = 0; // the team that he is in
        world.Handle(Locked(SpawnReader.SingleSpawn, record));
        Assert.Single(See(Linnet).SkillLooks);
        Take(SpawnRecords.Gone(Linnet), SpawnRecords.Single(Person()));
        Assert.Empty(See(Linnet).SkillLooks);
    }

    [Fact]
    public void ARiderIsFasterOnceHeGetsOff()
    {
        const uint horse = 504;

        var linnet = Person();
        var mount = new Mount(horse, linnet) { Walk = new(900, 1000) };
        Take(SpawnRecords.Single(mount), SpawnRecords.Single(linnet));
        world.Handle(Locked(CosProtocol.RideResponse, [1, .. Id(Linnet), 1, .. Id(horse)]));
        Assert.Equal(See(horse), See(Linnet).RidingOn);
        world.Handle(Locked(MovementProtocol.SpeedUpdate, [.. Id(Linnet), .. BitConverter.GetBytes(33f), .. BitConverter.GetBytes(99f)]));
        Assert.Equal((33, 99), (See(Linnet).WalkSpeed, See(Linnet).RunSpeed));
    }

    static PracticeCharacter Person() => new(Linnet, "Linnet", Names.Objects.WomanEast) { Walk = new(900, 1000) };
}
