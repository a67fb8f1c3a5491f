using System.Diagnostics;
using System.Numerics;
using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Net;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Play.Scenes;
using ZyrMobile.Practice.Servers;
using ZyrMobile.Stage;
using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Stage.UI;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Bench;

/// <summary>The village as the game's own world makes it of packets, beside the bare work that it can't do without.</summary>
static class Village
{
    const int Crowd = 300;
    const uint MyId = 77, FirstId = 1000;
    const float Reach = 40; // units to each side of where somebody lives

    static readonly Vector2 Square = new(960, 1000);

    /// <summary>300 people, beasts and things who never rest, beside the same models without a world around them.</summary>
    public static void Frames()
    {
        List<(uint Body, uint[] Worn, Vector3 Place)> seen = [];
        (Vector3 Place, Quaternion Turn, float Angle) eye = default;
        var ours = World.Measure($"the village with {Crowd} people, beasts and things, all moving", () =>
        {
            var world = Enter();
            Run(world, Settled);
            var crowd = new MovingCrowd(world);
            Run(world, () => crowd.IsDressed);
            seen.AddRange(crowd.Bodies());
            var camera = Cameras.Main!;
            eye = (camera.Transform.Position, camera.Transform.Rotation, camera.FieldOfView);
            return crowd.Step;
        });
        var peer = World.Measure($"the same {seen.Count} models without a world", () =>
        {
            var camera = new SceneObject("camera").Add<Camera>();
            (camera.Transform.Position, camera.Transform.Rotation, camera.FieldOfView, camera.Far) = (eye.Place, eye.Turn, eye.Angle, 6000);
            new WorldLight().Set(camera, 10);
            var data = GameData.Load(ClientFiles.Files);
            var models = seen.Select(one =>
            {
                var model = ZyrActors.BuildCharacter(data, one.Body, one.Worn, []);
                model.Transform.Position = one.Place;
                model.Play(Names.Motions.Walk, true);
                return model;
            }).ToArray();
            var frame = 0;
            return () =>
            {
                var step = new Vector3(++frame / 120 % 2 == 0 ? 0.2f : -0.2f, 0, 0);
                foreach (var model in models)
                    model.Transform.LocalPosition += step;
            };
        });
        Console.WriteLine(FormattableString.Invariant($"a frame's own work in the village: ours {ours:0.00} ms, peer {peer:0.00} ms, ratio {ours / peer:0.00}"));
    }

    public static ZyrWorld Enter()
    {
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        var data = GameData.Load(ClientFiles.Files);
        var rowan = new PracticeCharacter(MyId, Names.Account.Man, Names.Objects.ManEast)
        {
            Worn = PracticeCharacter.Dressed(Names.Objects.ClothesOf(west: false, woman: false), Names.Objects.Sword),
            Walk = new(Square.X, Square.Y),
        };
        var block = new Packet(WorldProtocol.CharacterData, false, false, CharacterRecords.World(rowan));
        block.Lock();
        var world = new SceneObject("World").Add<ZyrWorld>();
        world.Begin(null, data, CharacterDataReader.Read(block, data, rowan.Name), (UiRect)ZyrUi.CreateCanvas("UI").Transform,
            static reason => throw new InvalidOperationException($"The world ended: {reason}"));
        return world;
    }

    /// <summary>Runs frames until something holds.</summary>
    public static void Run(ZyrWorld world, Func<bool> holds)
    {
        for (var end = Clock.Real + 60; !holds(); EngineHost.Current.Frame(1 / 60f))
            if (Clock.Real > end)
                throw new TimeoutException("The village isn't ready");
    }

    public static bool Settled() => Scene.Current.First<ZyrWorld>() is { IsReady: true } && ZyrLoadingScreen.Current == null;

    /// <summary>They came by packets, and packets send them on whenever they have arrived.</summary>
    sealed class MovingCrowd
    {
        readonly ZyrWorld world;
        readonly List<Mover> movers = [];

        public MovingCrowd(ZyrWorld world)
        {
            this.world = world;
            var all = Enumerable.Range(0, Crowd).Select(Resident).ToArray();
            foreach (var packet in SpawnRecords.Group(all))
                Take(packet);
            movers.AddRange(all.Where(static one => one is not Drop).Select(one => new Mover(one, world.Find(one.Id)!)));
        }

        public bool IsDressed => movers.TrueForAll(static one => one.Entity.Model.Lives());

        public IEnumerable<(uint, uint[], Vector3)> Bodies() =>
            movers.Select(static one => (one.Entity.RefObjId, one.Entity.Equipment.ToArray(), one.Entity.Position));

        public void Step()
        {
            foreach (var one in movers)
                if (!one.Entity.IsMoving)
                    world.Handle(one.Next());
        }

        void Take(Packet packet)
        {
            packet.Lock();
            world.Handle(packet);
        }

        static Inhabitant Resident(int number)
        {
            var (sin, cos) = MathF.SinCos(number * 2.4f);
            var home = Square + new Vector2(sin, cos) * (20 + 12 * MathF.Sqrt(number));
            var id = FirstId + (uint)number;
            if (number % 15 == 14)
                return new Drop(id, new(Names.Objects.Potion)) { Walk = new(home.X, home.Y) };
            if (number % 3 == 2)
                return new Creature(id, number % 2 == 0 ? Names.Objects.Wolf : Names.Objects.Boar) { Walk = new(home.X, home.Y), Rarity = 0 };
            var woman = number % 2 == 1;
            return new PracticeCharacter(id, $"Visitor{number}", woman ? Names.Objects.WomanEast : Names.Objects.ManEast)
            {
                Worn = PracticeCharacter.Dressed(Names.Objects.ClothesOf(west: false, woman), number % 4 < 2 ? Names.Objects.Sword : Names.Objects.Bow),
                Walk = new(home.X, home.Y),
            };
        }
    }

    /// <summary>Goes to and fro between two points; the packets are made once, so that only their taking up counts.</summary>
    sealed class Mover(Inhabitant who, ZyrEntity entity)
    {
        readonly Packet[] ways = [WayTo(who, Reach), WayTo(who, -Reach)];
        int next;

        public ZyrEntity Entity => entity;

        public Packet Next()
        {
            var way = ways[next++ % ways.Length];
            way.SeekRead(0, SeekOrigin.Begin);
            return way;
        }

        static Packet WayTo(Inhabitant who, float aside)
        {
            var place = who.Walk.Place;
            var packet = new Packet(MovementProtocol.MoveUpdate);
            packet.WriteUInt32(who.Id);
            packet.WriteUInt8(1);
            packet.WriteUInt16(place.Region);
            packet.WriteInt16Array<short>([(short)(place.X + (who.Id % 2 == 0 ? aside : 0)), (short)place.Y, (short)(place.Z + (who.Id % 2 == 0 ? 0 : aside))]);
            packet.WriteUInt8(0);
            packet.Lock();
            return packet;
        }
    }
}
