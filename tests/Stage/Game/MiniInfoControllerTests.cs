using KestravaSecurityApi;
using ZyrMobile.Stage.Game.Options;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>What the player's own panel follows.</summary>
[Collection("engine")]
public sealed class MiniInfoControllerTests : IDisposable
{
    const uint MyUid = 7, WolfUid = 9;

    readonly KitStage stage = new();
    readonly PacketRouter router = new();
    readonly MyCharacter me = new() { UniqueId = MyUid, Level = 5, VuveCount = 2, VuveLevel = 1 };
    readonly ZyrEntity player, wolf;
    readonly List<Packet> sent = [];
    readonly PlayerMiniInfo panel;
    readonly MiniInfoController controller;

    public MiniInfoControllerTests()
    {
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        var data = GameData.Load(ClientFiles.Files);
        (player, wolf) = (Somebody(MyUid, SpawnKind.Player), Somebody(WolfUid, SpawnKind.Monster));
        ZyrEntity? Find(uint uid) => uid == MyUid ? player : uid == WolfUid ? wolf : null;
        var world = new WorldServices { Data = data, Me = me, Player = player, FindEntity = Find, SendPacket = sent.Add };
        panel = new(stage.Canvas, new(1, InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia)));
        controller = new(panel, new(stage.Canvas, data, Find, static () => MyUid));
        controller.Attach(world, router);
        controller.CharacterLoaded();
    }

    public void Dispose()
    {
        controller.Detach();
        ZyrOptions.EffectQuality = OptionSet.EffectsAll;
        stage.Dispose();
    }

    [Fact]
    public void PointsFlyFromTheVictimAndCountOnceTheyArrive()
    {
        Assert.Equal((2, 2), (Orbs(), MiniInfoController.OrbsShown));
        // A title for raging has orbs of its own.
        Assert.Equal(ZyrUiTextures.Get(@"interface\playerminiinfo\pmi_jahwan_02.ddj"), Find("GDR_PMI_ORB1")!.Get<Picture>()!.Texture);
        Points(4, 5, WolfUid);
        controller.Tick(5);
        Assert.Equal((2, 5), (Orbs(), me.VuveCount));
        controller.EntityLeaving(wolf, worldClearing: false);
        Assert.Equal(2, Orbs());
        for (var i = 0; i < 5 * 60; i++)
        {
            stage.Host.Frame(1 / 60f);
            controller.Tick(1 / 60f);
        }
        Assert.Equal(5, Orbs());

        // Spent on going berserk, they burn down instead of vanishing.
        Find("Berserk face button")!.Get<Button>()!.Click();
        Assert.Equal(StateProtocol.BerserkRequest, Assert.Single(sent).Opcode);
        Body(1);
        Points(4, 0, 0);
        Assert.Equal((5, 0), (Orbs(), MiniInfoController.OrbsShown));

        // The server ends the rage before its time: the rest goes at once.
        Body(0);
        Points(4, 0, 0);
        Assert.Equal(0, Orbs());

        void Body(byte state) => Receive(0x30BF, packet =>
        {
            packet.WriteUInt32(MyUid);
            packet.WriteUInt8Array([4, state]);
        });
    }

    [Fact]
    public void WithoutFlyingEffectsPointsCountAtTheDeath()
    {
        ZyrOptions.EffectQuality = OptionSet.EffectsHitsOnly;
        Points(4, 4, WolfUid);
        Assert.Equal(2, Orbs());
        controller.EntityLeaving(wolf, worldClearing: false);
        Assert.Equal(4, Orbs());
        // Points without somebody who gave them show at once.
        Points(4, 1, 0);
        Assert.Equal(1, Orbs());
    }

    [Fact]
    public void MarksFollowTheCharacter()
    {
        controller.Tick(0);
        Assert.Equal((false, false), (Shows("GDR_PMI_BTN_STATUP"), Shows("GDR_PMI_PK")));
        Receive(0x304E, static packet => packet.WriteUInt8Array([3, 4, 0]));
        Receive(0x30CE, static packet => packet.WriteUInt8(2));
        Receive(0x30D3, static packet => packet.WriteUInt16(300));
        Receive(0x30CD, static packet => packet.WriteUInt8(1)); // cut short
        controller.Tick(0);
        Assert.Equal((4, 2, 300, 0u), (me.StatPoints, me.DailyPk, me.TotalPk, me.PkPenalty));
        Assert.Equal((true, true), (Shows("GDR_PMI_BTN_STATUP"), Shows("GDR_PMI_PK")));
    }

    void Points(byte kind, byte value, uint source) => Receive(0x304E, packet =>
    {
        packet.WriteUInt8Array([kind, value]);
        packet.WriteUInt32(source);
    });

    void Receive(ushort opcode, Action<Packet> write)
    {
        var packet = new Packet(opcode);
        write(packet);
        packet.Lock();
        router.Dispatch(packet);
        router.Notify(packet);
    }

    int Orbs() => Enumerable.Range(1, 5).Count(number => Shows($"GDR_PMI_ORB{number}"));

    bool Shows(string control) => Find(control)?.IsActive == true;

    SceneObject? Find(string name) => Below(panel.Root.Owner, name);

    static SceneObject? Below(SceneObject owner, string name) =>
        owner.Name == name ? owner : owner.Children.Select(child => Below(child, name)).FirstOrDefault(static found => found != null);

    static ZyrEntity Somebody(uint uid, SpawnKind kind)
    {
        var entity = new SceneObject("somebody").Add<ZyrEntity>();
        entity.Init(uid, kind, "somebody", null, null);
        return entity;
    }
}
