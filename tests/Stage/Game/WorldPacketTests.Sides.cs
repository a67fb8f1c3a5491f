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

    [Fact]
    public void WhoeverLeavesHisGuildInSightHasNone()
    {
        Take(SpawnRecords.Single(Person()));
        world.Handle(Locked(GuildProtocol.PlayerGuild, [.. Id(Linnet), 9, 0, 0, 0, 4, 0, .. "Owls"u8, 0, 0, .. new byte[14]]));
        Assert.Equal((9u, "Owls", true), Guild());
        world.Handle(Locked(GuildProtocol.GuildLineCleared, Id(Linnet)));
        Assert.Equal((0u, null, false), Guild());

        (uint, string?, bool) Guild() => (See(Linnet).GuildId, See(Linnet).GuildName, ZyrOptimizeCloth.InputsOf!(See(Linnet))!.TheyHaveGuild);
    }

    static PracticeCharacter Person() => new(Linnet, "Linnet", Names.Objects.WomanEast) { Walk = new(900, 1000) };
}
