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

    [Fact]
    public void AFeatureThatFailsGoesAlone()
    {
        var log = new List<string>();
        var host = new FeatureHost(new(), new());
        for (var steps = host.Attach([new Fragile("a", "", log), new Fragile("b", "on", log), null, new Fragile("c", "tick", log), new Fragile("d", "off", log)]); steps.MoveNext();)
        {
        }
        host.Tick();
        host.Tick();
        host.Detach();
        Assert.Equal("on a, on b, off b, on c, on d, tick a, tick c, off c, tick d, tick a, tick d, off d, off a", string.Join(", ", log));
        Assert.Null(host.Find<Fragile>());
    }

    static Packet Received(ushort opcode)
    {
        var packet = new Packet(opcode, false, false, [1]);
        packet.Lock();
        return packet;
    }

    sealed class Fragile(string name, string failsAt, List<string> log) : IWorldFeature
    {
        public void Attach(WorldServices world, PacketRouter router) => Do("on");
        public void Tick(float deltaTime) => Do("tick");
        public void Detach() => Do("off");

        void Do(string what)
        {
            log.Add($"{what} {name}");
            if (what == failsAt)
                throw new InvalidOperationException(what);
        }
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
