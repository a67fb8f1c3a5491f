using KestravaSecurityApi;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Tests.Stage.Rendering;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class FortressTargetsTests : IDisposable
{
    const uint Uid = 7;

    readonly ModelStage stage = new();
    readonly GameData data = GameData.Load(ClientFiles.Files);
    readonly PacketRouter router = new();
    readonly WorldServices world;
    readonly ZyrFortressTargetsFeature targets = new();
    ZyrEntity? structure;

    public FortressTargetsTests()
    {
        world = new() { Data = data, FindEntity = uid => uid == Uid ? structure : null };
        targets.Attach(world, router);
    }

    public void Dispose()
    {
        targets.Detach();
        stage.Dispose();
    }

    [Fact]
    public void AGateStandsOpenUntilItIsShut()
    {
        // Nothing that is built here moves; people have those motions, too.
        var gate = Appear(Names.Objects.ManEast, FortressAttackRules.StateOpen);
        Assert.True(Plays(StructureMotions.Open));
        Assert.False(ZyrFortressTargetsFeature.Clickable(Uid));

        Tell(0);
        stage.Frames(10);
        Assert.True(Plays(StructureMotions.Closing) && Plays(StructureMotions.Still) && !Plays(StructureMotions.Open));
        Assert.True(ZyrFortressTargetsFeature.Clickable(Uid));

        bool Plays(uint motion) => gate.Model!.Animator!.IsPlaying(gate.Model!.FindClip(motion, ZyrModel.DefaultGroup));
    }

    [Fact]
    public void ATowerLooksAsItIs()
    {
        var heard = new List<string>();
        StructureLooksPlayer.PlaySound = (_, sound) => heard.Add(sound);
        try
        {
            var tower = Appear(Names.Objects.Tower, 0);
            tower.Hp = tower.MaxHp / 2;
            Becomes(Names.Models.Towers[1]);
            tower.Hp = tower.MaxHp;
            Becomes(null);
            heard.Clear();
            tower.Hp = tower.MaxHp / 2;
            Becomes(Names.Models.Towers[1]);
            Tell(FortressAttackRules.StateDestroyed);
            Becomes(Names.Models.Towers[2]);
            Assert.Equal(["snd_damaged", "snd_destroyed"], heard);

            // Its table and its models are read on workers.
            void Becomes(string? model)
            {
                var before = tower.Model;
                for (var end = Clock.Real + 60; tower.FormModelPath != model?["res\\".Length..] || tower.Model == before; Thread.Sleep(1))
                {
                    Assert.True(Clock.Real < end, $"The tower never becomes {model ?? "whole"}");
                    stage.Frames();
                    targets.Tick(0.05f);
                }
            }
        }
        finally
        {
            StructureLooksPlayer.PlaySound = null;
        }
    }

    ZyrEntity Appear(uint kind, ushort state)
    {
        var row = data.GetObject(kind)!;
        structure = new SceneObject("structure").Add<ZyrEntity>();
        (structure.RefObjId, structure.MaxHp, structure.Hp) = (kind, row.MaxHp, row.MaxHp);
        structure.Init(Uid, SpawnKind.Structure, row.CodeName, null, ZyrActors.BuildCharacter(data, kind));
        targets.Spawned(structure, new() { Kind = SpawnKind.Structure, UniqueId = Uid, Ref = row, StructureState = state });
        return structure;
    }

    void Tell(ushort state)
    {
        var notice = new Packet(FortressBook.Opcode);
        notice.WriteUInt8(FortressBook.StructureChanged);
        notice.WriteUInt32Array<uint>([1, Uid, 1]);
        notice.WriteUInt16(state);
        notice.Lock();
        router.Notify(notice);
    }
}
