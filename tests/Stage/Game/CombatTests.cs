using KestravaSecurityApi;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Tests.Stage.Rendering;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>What fights look like: each blow counts when it lands, and nobody falls before.</summary>
[Collection("engine")]
public sealed class CombatTests : IDisposable
{
    const uint Rowan = 1, Wolf = 2, Boar = 3, Cast = 50;
    const byte Kills = 0x80;

    readonly ModelStage stage = new();
    readonly GameData data = GameData.Load(ClientFiles.Files);
    readonly Dictionary<uint, ZyrEntity> all = [];
    readonly PacketRouter router = new();
    readonly ZyrCombatFeature combat = new();
    readonly WorldServices world;

    public CombatTests()
    {
        Appear(Rowan, SpawnKind.Player, Names.Objects.ManEast, 0).IsMe = true;
        Appear(Wolf, SpawnKind.Monster, Names.Objects.Wolf, 10);
        Appear(Boar, SpawnKind.Monster, Names.Objects.Boar, 12);
        world = new() { Data = data, Me = new() { UniqueId = Rowan }, Player = all[Rowan], FindEntity = all.GetValueOrDefault };
        combat.Attach(world, router);
    }

    public void Dispose()
    {
        combat.Detach();
        stage.Dispose();
    }

    [Fact]
    public void ABlowCountsWhenItLands()
    {
        Begin(Names.Skills.Cut, (Wolf, 0, 25));
        Assert.True(ZyrCombatFeature.InAttackState(Rowan));
        Frames(2);
        Assert.Equal((80u, 0), (all[Wolf].Hp, ZyrFloatingText.ShownCount));
        Frames(20);
        Assert.Equal((55u, 1), (all[Wolf].Hp, ZyrFloatingText.ShownCount));
        Frames(20);
        Assert.False(ZyrCombatFeature.InAttackState(Rowan));
        Assert.Empty(stage.Warnings);
    }

    [Fact]
    public void NobodyFallsBeforeTheBlowOrArrowThatKillsHim()
    {
        foreach (var skill in new[] { Names.Skills.Cut, Names.Skills.Loose })
        {
            var prey = skill == Names.Skills.Cut ? Wolf : Boar;
            Begin(skill, (prey, Kills, 200));
            Hear(CombatProtocol.Vitals, packet => Write(packet, prey, (ushort)2, (byte)1, 0u));
            Hear(PkRules.State, packet => Write(packet, prey, (byte)0, (byte)2));
            Frames(3);
            Assert.False(all[prey].Dead);
            Frames(40);
            Assert.True(all[prey].Dead);
        }
        // What no hit brings kills at once.
        Hear(CombatProtocol.Vitals, packet => Write(packet, Rowan, (ushort)1, (byte)1, 0u));
        Assert.False(all[Rowan].Dead);
        Hear(CombatProtocol.Vitals, packet => Write(packet, Rowan, (ushort)2, (byte)1, 0u));
        Assert.True(all[Rowan].Dead);
        Hear(PkRules.State, packet => Write(packet, Rowan, (byte)0, (byte)1));
        Assert.False(all[Rowan].Dead);
    }

    [Fact]
    public void AnArrowThatWasToKillLeavesWhoRoseMeanwhileAlive()
    {
        Begin(Names.Skills.Loose, (Boar, Kills, 25));
        Frames(3);
        foreach (var life in new byte[] { 2, 1 })
            Hear(PkRules.State, packet => Write(packet, Boar, (byte)0, life));
        Frames(40);
        Assert.Equal((false, all[Boar].MaxHp - 25), (all[Boar].Dead, all[Boar].Hp));
    }

    [Fact]
    public void WhatFallsFromNoHeightHitsOnce()
    {
        foreach (var row in data.Effects.SetFor(Names.Skills.Loose)!.Rows)
            (row.ActType, row.StartOffset, row.TargetOffset) = (SkillAttach.Target, default, default);
        Begin(Names.Skills.Loose, (Wolf, 0, 25));
        Frames(40);
        Assert.Equal(55u, all[Wolf].Hp);
    }

    [Fact]
    public void ACastThatBreaksOffStillShowsItsHits()
    {
        Begin(Names.Skills.Cut, (Wolf, 0, 10));
        world.RaiseDespawned(Rowan);
        Assert.Equal(70u, all[Wolf].Hp);

        // Hits of casts, casters and targets that nobody knows cost nothing.
        Begin(99_999, (777, Kills, 1));
        Hear(CombatProtocol.SkillEnd, packet => Write(packet, (byte)1, 12345u, Wolf, (byte)1, (byte)1, (byte)1, Wolf, (byte)0, 5u << 8, 0u));
        Assert.Equal(65u, all[Wolf].Hp);

        // A teleport takes away what is under way.
        Begin(Names.Skills.Loose, (Boar, Kills, 200));
        Frames(16);
        world.RaiseTeleportStarted();
        Frames(40);
        Assert.False(all[Boar].Dead);
        Assert.Equal((0, 0), (ZyrProjectile.LiveCount, ZyrFloatingText.ShownCount));
    }

    [Fact]
    public void TheLastBlowOfTheDeadCountsAndSoDoManyAtOnce()
    {
        Begin(Names.Skills.Cut, (Wolf, 0, 10));
        Hear(CombatProtocol.Vitals, packet => Write(packet, Rowan, (ushort)2, (byte)1, 0u));
        Frames(40);
        Assert.Equal((true, false, 70u), (all[Rowan].Dead, ZyrCombatFeature.InAttackState(Rowan), all[Wolf].Hp));

        // Four hits on each of 128 victims, most of whom nobody sees.
        Hear(CombatProtocol.SkillBegin, packet =>
        {
            Write(packet, (byte)1, (ushort)0x3000, Names.Skills.Cut, Boar, Cast + 1, Wolf, (byte)1, (byte)4, (byte)128);
            for (var victim = 0u; victim < 128; victim++)
            {
                Write(packet, victim == 99 ? Wolf : 1000 + victim);
                for (var hit = 0; hit < 4; hit++)
                    Write(packet, (byte)0, 5u << 8 | 1, 0u);
            }
        });
        Frames(60);
        Assert.Equal(50u, all[Wolf].Hp);
        Assert.Empty(stage.Warnings);
    }

    [Fact]
    public void WhoLiesOnTheGroundFinishesHisCastWhenHeStands()
    {
        ZyrKnockdown.Hit(all[Rowan], KnockdownRules.KindKnockdown, all[Rowan].Position, 2500);
        Begin(Names.Skills.Cut, (Wolf, 0, 25));
        Frames(3);
        Assert.True(all[Rowan].IsDown && !ZyrCombatFeature.InAttackState(Rowan));
        Assert.Equal(80u, all[Wolf].Hp);
        for (var end = Clock.Real + 60; all[Rowan].IsDown && Clock.Real < end; Thread.Sleep(20))
            Frames(1);
        Frames(30);
        Assert.Equal(55u, all[Wolf].Hp);
    }

    [Fact]
    public void AHawkStrikesAndComesBack()
    {
        var hawk = ZyrHawk.Make(data, new() { Model = Names.Models.Wolf }, all[Rowan], null)!;
        hawk.Attack(Wolf, 25);
        Frames(60);
        Assert.NotEqual(80u, all[Wolf].Hp);
        Frames(200);
        Assert.InRange(Vector3.Distance(hawk.Transform.Position, all[Rowan].Position), 0, 40);
        Assert.NotEqual(HawkMover.Attacking, hawk.Mover.State);
    }

    [Fact]
    public void AnInstantCastLeavesTheOthersAsTheyAre()
    {
        Begin(Names.Skills.Cut, (Wolf, 0, 10));
        Frames(3);
        var trail = all[Rowan].Model!.Owner.GetBelow<ZyrWeaponTrail>();
        Begin(99_998, (Wolf, 0, 5));
        Assert.Equal(75u, all[Wolf].Hp);
        Frames(1);
        Assert.Same(trail, all[Rowan].Model!.Owner.GetBelow<ZyrWeaponTrail>());
    }

    ZyrEntity Appear(uint uid, SpawnKind kind, uint body, float z)
    {
        var entity = new SceneObject($"{kind} {uid}").Add<ZyrEntity>();
        entity.RefObjId = body;
        entity.Init(uid, kind, $"{uid}", null, ZyrActors.BuildCharacter(data, body));
        entity.Teleport(new(0, 0, z));
        entity.Hp = entity.MaxHp = data.GetObject(body)!.MaxHp;
        return all[uid] = entity;
    }

    void Frames(int count)
    {
        for (var i = 0; i < count; i++)
        {
            combat.Tick(0.05f);
            stage.Frames();
        }
    }

    void Begin(uint skill, (uint Victim, byte Kind, uint Damage) hit) => Hear(CombatProtocol.SkillBegin, packet =>
        Write(packet, (byte)1, (ushort)0x3000, skill, Rowan, Cast, hit.Victim, (byte)1, (byte)1, (byte)1, hit.Victim, hit.Kind, hit.Damage << 8 | 1, 0u));

    void Hear(ushort opcode, Action<Packet> write)
    {
        var packet = new Packet(opcode);
        write(packet);
        packet.Lock();
        router.Dispatch(packet);
        router.Notify(packet);
    }

    static void Write(Packet packet, params object[] values)
    {
        foreach (var value in values)
            packet.WriteUInt8Array(value switch
            {
                byte one => [one],
                ushort two => BitConverter.GetBytes(two),
                _ => BitConverter.GetBytes((uint)value),
            });
    }
}
