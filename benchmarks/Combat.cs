using System.Numerics;
using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Net;
using ZyrMobile.Practice;
using ZyrMobile.Practice.Play.Scenes;
using ZyrMobile.Stage;
using ZyrMobile.Stage.Game;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Bench;

/// <summary>A great fight, beside the same people standing still.</summary>
static class Combat
{
    const int People = 300;

    public static void Run()
    {
        var still = World.Measure($"{People} people who stand", static () => new Fight(fights: false).Step);
        var fight = World.Measure($"{People} casts at once, with numbers and effects", static () => new Fight(fights: true).Step);
        Console.WriteLine(FormattableString.Invariant(
            $"a fight of {People}: ours {fight:0.00} ms, peer {still:0.00} ms, ratio {fight / still:0.00}; longest frame {World.Longest / fight:0.0} medians"));
    }

    /// <summary>Each strikes his neighbour, again and again; their blows begin one after the other.</summary>
    sealed class Fight
    {
        const float Apart = 14;
        const int FramesOfBlow = 70;

        readonly Dictionary<uint, ZyrEntity> all = [];
        readonly PacketRouter router = new();
        readonly ZyrCombatFeature combat = new();
        readonly bool fights;
        int frame;
        uint cast;

        public Fight(bool fights)
        {
            this.fights = fights;
            var data = GameData.Load(ClientFiles.Files);
            const int side = 20;
            for (var i = 0u; i < People; i++)
            {
                var entity = new SceneObject($"fighter {i}").Add<ZyrEntity>();
                entity.RefObjId = Names.Objects.ManEast;
                entity.Init(i + 1, SpawnKind.Player, null, null, ZyrActors.BuildCharacter(data, Names.Objects.ManEast, [Names.Objects.Sword], []));
                entity.Teleport(new(((int)(i % side) - side / 2) * Apart, 0, i / side * Apart));
                entity.Hp = entity.MaxHp = uint.MaxValue;
                all.Add(i + 1, entity);
            }
            all[1].IsMe = true;
            var camera = new SceneObject("camera").Add<Camera>();
            camera.Transform.LocalPosition = new(0, 60, -80);
            camera.Transform.LocalRotation = Space.Turn(20, 0, 0);
            camera.Far = 3000;
            new WorldLight().Set(camera, 10);
            combat.Attach(new() { Data = data, Me = new() { UniqueId = 1 }, Player = all[1], FindEntity = all.GetValueOrDefault, EntitiesSource = () => [.. all.Values] }, router);
        }

        public void Step()
        {
            frame++;
            for (var who = 1u; fights && who <= People; who++)
                if ((frame + who * 7) % FramesOfBlow == 0)
                    Strike(who, who % People + 1);
            combat.Tick(1 / 60f);
        }

        void Strike(uint who, uint victim)
        {
            var packet = new Packet(CombatProtocol.SkillBegin);
            packet.WriteUInt8(1);
            packet.WriteUInt16(0x3000);
            packet.WriteUInt32Array<uint>([Names.Skills.Cut, who, ++cast, victim]);
            packet.WriteUInt8Array([1, 1, 1]);
            packet.WriteUInt32(victim);
            packet.WriteUInt8(0);
            packet.WriteUInt32Array<uint>([25 << 8 | 1, 0]);
            packet.Lock();
            router.Dispatch(packet, static _ => { });
        }
    }
}
