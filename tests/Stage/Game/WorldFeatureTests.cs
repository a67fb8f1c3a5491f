using KestravaSecurityApi;

namespace ZyrMobile.Tests.Stage.Game;

public sealed class WorldFeatureTests
{
    const ushort Owned = 0x3026, Watched = 0x3057;

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // an attach that fails half-way leaves nothing behind either
    public void LeavesNoTrace(bool attachFails)
    {
        var (world, router) = (new WorldServices { HudScale = 2 }, new PacketRouter());
        var feature = new Probe { AttachFails = attachFails };

        for (var stay = 1; stay <= 3; stay++)
        {
            if (attachFails)
                Assert.Throws<InvalidOperationException>(() => feature.Attach(world, router));
            else
                feature.Attach(world, router);
            Happen();
            Assert.Equal((3 * stay, 2f), (feature.Heard, feature.Scale));

            feature.Detach();
            feature.Detach();
            Happen();
            Assert.Equal((3 * stay, 1f, stay), (feature.Heard, feature.Scale, feature.Detaches));
            Assert.False(router.Owns(Owned));
        }

        void Happen()
        {
            router.Dispatch(new(Owned));
            router.Notify(Received(Watched));
            world.RaiseTeleported();
        }
    }

    [Fact]
    public void OneFailingListenerDoesNotStopTheNext()
    {
        var world = new WorldServices();
        var heard = 0u;
        world.Despawned += _ => throw new InvalidOperationException("a listener's fault");
        world.Despawned += uid => heard = uid;
        world.RaiseDespawned(7);
        Assert.Equal(7u, heard);
    }

    static Packet Received(ushort opcode)
    {
        var packet = new Packet(opcode, false, false, [1]);
        packet.Lock();
        return packet;
    }

    sealed class Probe : WorldFeature
    {
        public bool AttachFails { get; init; }
        public int Heard { get; private set; }
        public int Detaches { get; private set; }
        public float Scale => World.HudScale;

        protected override void Attached()
        {
            On(Owned, _ => Heard++);
            Observe(Watched, _ => Heard++);
            Listen(() => World.Teleported += OnTeleported, () => World.Teleported -= OnTeleported);
            if (AttachFails)
                throw new InvalidOperationException("no layout");
        }

        protected override void Detached() => Detaches++;

        void OnTeleported() => Heard++;
    }
}
