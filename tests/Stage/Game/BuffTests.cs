using KestravaSecurityApi;
using ZyrMobile.Effects;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Tests.Stage.Rendering;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>Buffs, bad states and rage: what they show on bodies, and what the player's board has.</summary>
[Collection("engine")]
public sealed class BuffTests : IDisposable
{
    const uint Rowan = 1, Wolf = 2, Token = 70;

    readonly ModelStage stage = new();
    readonly GameData data = GameData.Load(ClientFiles.Files);
    readonly Dictionary<uint, ZyrEntity> all = [];
    readonly PacketRouter router = new();
    readonly ZyrBerserkFeature rage = new();
    readonly ZyrBuffs buffs;
    readonly WorldServices world;
    readonly List<uint> changed = [];
    readonly List<Packet> sent = [];

    public BuffTests()
    {
        Appear(Rowan, SpawnKind.Player, Names.Objects.ManEast).IsMe = true;
        Appear(Wolf, SpawnKind.Monster, Names.Objects.Wolf);
        var hud = UiRect.New("hud");
        hud.Owner.Add<Canvas>();
        buffs = new(hud, data, all.GetValueOrDefault, () => Rowan) { Send = sent.Add };
        buffs.Changed += changed.Add;
        world = new() { Data = data, Me = new() { UniqueId = Rowan }, Player = all[Rowan], FindEntity = all.GetValueOrDefault, EntitiesSource = () => [all[Wolf]] };
        rage.Attach(world, router);
    }

    public void Dispose()
    {
        rage.Detach();
        buffs.Dispose();
        stage.Dispose();
    }

    [Fact]
    public void ABuffShowsItsAuraAndIconUntilItEnds()
    {
        Add(Names.Skills.Haste, Token);
        Frames(10);
        Assert.Equal((1, 1), (Auras(), buffs.Board!.Count));
        Assert.Equal([Names.Skills.Haste], Shown(Rowan));
        Assert.Equal(Names.Skills.Haste, buffs.SkillOfToken(Token));

        // Another body has the same aura; the beginning doesn't show again.
        all[Rowan].ReplaceModel(ZyrActors.BuildCharacter(data, Names.Objects.ManEast));
        Frames(1);
        Assert.Equal(1, Auras());

        buffs.Ended(Token);
        Assert.Equal((0u, Names.Skills.Haste), (buffs.SkillOfToken(Token), Shown(Rowan).Single()));
        // Icons fade in real time.
        for (var end = Clock.Real + 60; buffs.Board.Count > 0 && Clock.Real < end; Thread.Sleep(20))
            Frames(5);
        Assert.Equal((0, 0), (Auras(), buffs.Board.Count));
        Frames(200);
        Assert.Empty(Shown(Rowan));
        Assert.Equal([Rowan, Rowan], changed);
        Assert.Empty(stage.Warnings);
    }

    [Fact]
    public void ThePlayersOwnBuffsAreKeptInAnyCrowd()
    {
        for (var i = 0u; i < 5000; i++)
            buffs.Add(1000 + i, Names.Skills.Guard, 10_000 + i, 0, 0, false, replay: true);
        Assert.Empty(Skills(1000 + 4999));
        Add(Names.Skills.Guard, Token);
        Assert.Equal([Names.Skills.Guard], Skills(Rowan));

        // The same number again is another buff; one without a number only shows that something happened.
        Add(Names.Skills.Haste, Token);
        Add(Names.Skills.Guard, 0);
        Assert.Equal([Names.Skills.Haste, Names.Skills.Guard], Skills(Rowan));
        Assert.Equal(1, buffs.Board!.Count);

        buffs.Rename(Rowan, 9);
        Assert.Equal(2, Skills(9).Count);
        buffs.Clear();
        Assert.Empty(Skills(9));
        Assert.Equal(0, buffs.Board.Count);
    }

    /// <summary>The server never ends healing and the like, which is over at once.</summary>
    [Fact]
    public void WhatOnlyHappenedDoesNotKeepOthersFromTheirBuffs()
    {
        for (var i = 0; i < 5000; i++)
            buffs.Add(1000, Names.Skills.Guard, 0, 0, 0, false, replay: false);
        buffs.Add(1001, Names.Skills.Guard, Token, 0, 0, false, replay: false);
        Assert.Equal([Names.Skills.Guard], Skills(1001));
    }

    [Fact]
    public void StatesColourAndSlowWhoHasThem()
    {
        States(Wolf, StateLooks.Burn | StateLooks.Frostbite);
        Frames(2);
        Assert.Equal((StateLooks.Burn | StateLooks.Frostbite, 0.5f), (buffs.StatesOf(Wolf), all[Wolf].TimeScale));
        Assert.True(IsColoured(Wolf));
        List<BuffViewerSlotInfo> upper = [], lower = [];
        buffs.Add(Wolf, Names.Skills.Guard, 71, 0, 0, false, replay: false);
        buffs.ViewerSlots(Wolf, upper, lower, 1);
        Assert.Equal((1, 1), (upper.Count, lower.Count));
        Assert.Contains("frostbite", lower[0].IconPath);

        // They end on the dead, too.
        all[Wolf].Die(fell: true);
        States(Wolf, 0);
        Frames(2);
        Assert.Equal((0u, 1f, false), (buffs.StatesOf(Wolf), all[Wolf].TimeScale, IsColoured(Wolf)));
        States(12345, StateLooks.Burn);
        Assert.Equal(0u, buffs.StatesOf(12345));
    }

    [Fact]
    public void WhoRagesGrowsAndGlowsUntilItEnds()
    {
        var own = all[Rowan].Model!.Transform.LocalScale.X;
        Body(1);
        Frames(20);
        Assert.True(ZyrBerserkFeature.InBerserk(all[Rowan]) && IsColoured(Rowan));
        Assert.Equal(1.15f, all[Rowan].Model!.Transform.LocalScale.X, 0.001f);
        Assert.Equal(1, Auras());

        // It begins anew, and a new level doesn't keep it from ending.
        Body(1);
        Hear(0x30DF, 1, 0, 0, 0, 3);
        Frames(5);
        Body(0);
        Frames(100);
        Assert.False(ZyrBerserkFeature.InBerserk(all[Rowan]) || IsColoured(Rowan));
        Assert.Equal((own, 0), (all[Rowan].Model!.Transform.LocalScale.X, Auras()));

        Body(4);
        Assert.Equal(80 / 255f, ZyrModelAlpha.Of(all[Rowan].Model), 0.001f);
        Body(0);
        Assert.Equal(1, ZyrModelAlpha.Of(all[Rowan].Model));
        Assert.Empty(stage.Warnings);
    }

    [Fact]
    public void ARageLeavesTheSizeThatASkillGave()
    {
        var (man, own) = (all[Rowan], all[Rowan].Model!.Transform.LocalScale.X);
        var larger = new SkillEffectRow { Script = SkillScriptFlags.CharScale, CharScale = 1.5f };
        ZyrBerserkFeature.RowLooks(man, larger);
        Assert.Equal(1.5f, Size());
        Body(1);
        Assert.Equal(1.15f, Size());
        Body(0);
        Assert.Equal(1.5f, Size());
        ZyrBerserkFeature.ScaleBack(man, larger);
        Assert.Equal(own, Size());

        // Whoever leaves for another place arrives without the end of his rage.
        Body(1);
        world.RaiseTeleportStarted();
        Assert.Equal(0, ZyrBerserkFeature.BodyState(man));

        float Size()
        {
            Frames(40);
            return MathF.Round(man.Model!.Transform.LocalScale.X, 3);
        }
    }

    [Fact]
    public void ASkillThatEndsTakesOnlyItsOwnColourAlong()
    {
        var man = all[Rowan];
        var first = Colour();
        var renewed = Colour();
        End(first);
        Assert.True(IsColoured(Rowan));
        End(renewed);
        Assert.False(IsColoured(Rowan));

        var buff = Colour();
        Body(1);
        End(buff);
        Assert.True(IsColoured(Rowan));

        ZyrSystemDeco Colour() => ZyrSystemDeco.Start(data, man,
            [new() { Phase = DecoLists.Loop(0), Script = SkillScriptFlags.Mat, MatFrom = 0xFF0000, MatTo = 0x800000, MatMs = 1000 }],
            creator: false, startList: false, endAtOnce: false, null)!;

        void End(ZyrSystemDeco deco)
        {
            Frames(3);
            deco.End(endList: false);
            Frames(3);
        }
    }

    [Fact]
    public void WhatLastsOnSomebodyIsPutRightOnceHeHasABody()
    {
        var late = new SceneObject("late").Add<ZyrEntity>();
        late.Init(3, SpawnKind.Monster, "3", null, null);
        var aura = new SkillEffectRow { Phase = DecoLists.Loop(0), ActType = SkillAttach.Loop, StartBone = Names.Bones.Head, Effect = Names.Effects.Lantern };
        var thing = new SkillEffectRow { Phase = DecoLists.Loop(0), ActType = SkillAttach.Loop, StartBone = Names.Bones.Head, Model = Names.Models.Sack };
        ZyrSystemDeco.Start(data, late, [aura, thing], creator: false, startList: false, endAtOnce: false, null);
        // Another one later, too.
        for (var bodies = 0; bodies < 2; bodies++)
        {
            late.ReplaceModel(ZyrActors.BuildCharacter(data, Names.Objects.ManEast));
            Frames(2);
            Assert.Equal((1, 1), (Count<ZyrEffect>(late.Owner), Count<ZyrEffect>(CombatPresenter.Bone(late, Names.Bones.Head)!)));
            Assert.Equal((2, 1), (Count<ZyrModel>(late.Owner), Count<ZyrModel>(CombatPresenter.Bone(late, Names.Bones.Head)!)));
        }

        static int Count<T>(SceneObject below) where T : Component
        {
            var found = new List<T>();
            below.CollectBelow(found);
            return found.Count;
        }
    }

    void Add(uint skill, uint token) => buffs.Add(Rowan, skill, token, 0, 0, creator: false, replay: false);
    void Body(byte state) => Hear(0x30BF, 1, 0, 0, 0, 4, state);

    void States(uint uid, uint bits)
    {
        var packet = new Packet(CombatProtocol.Vitals);
        packet.WriteUInt32(uid);
        packet.WriteUInt16(1);
        packet.WriteUInt8(4);
        packet.WriteUInt32(bits);
        packet.Lock();
        buffs.OnVitals(packet);
    }

    List<uint> Skills(uint owner)
    {
        var skills = new List<SkillInfo>();
        buffs.SkillsOf(owner, skills, 64);
        return skills.ConvertAll(static skill => skill.Id);
    }

    List<uint> Shown(uint owner)
    {
        var skills = new List<SkillInfo>();
        buffs.DecoSkillsOf(owner, skills, 64);
        return skills.ConvertAll(static skill => skill.Id);
    }

    /// <summary>Effects that go on and on.</summary>
    static int Auras()
    {
        var effects = new List<ZyrEffect>();
        Scene.Current.Collect(effects);
        return effects.Count(static effect => effect.Loop);
    }

    bool IsColoured(uint uid)
    {
        var renderers = new List<Renderer>();
        all[uid].Model!.Owner.CollectBelow(renderers);
        return renderers.Exists(static each => each.Properties!.GetVector("_ZyrTint").W > 0);
    }

    ZyrEntity Appear(uint uid, SpawnKind kind, uint body)
    {
        var entity = new SceneObject($"{kind} {uid}").Add<ZyrEntity>();
        entity.RefObjId = body;
        entity.Init(uid, kind, $"{uid}", null, ZyrActors.BuildCharacter(data, body));
        return all[uid] = entity;
    }

    void Frames(int count)
    {
        for (var i = 0; i < count; i++)
        {
            ZyrSystemDeco.Tick();
            buffs.Tick();
            stage.Frames();
        }
    }

    void Hear(ushort opcode, params byte[] bytes)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt8Array(bytes);
        packet.Lock();
        router.Notify(packet);
    }
}
