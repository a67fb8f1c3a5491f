using KestravaSecurityApi;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class QuestRewardTests
{
    [Fact]
    public void TheLastQuestionShowsWhatWasPicked()
    {
        using var stage = new KitStage();
        foreach (var picks in new[] { 3, 5 })
        {
            using var window = Show(stage, picks);
            for (var row = 0; row < picks; row++)
                Assert.True(window.Choice.Tap(row, out _));
            Scene.Current.Find("#38")!.Get<Button>()!.Click();
            stage.Frames(2);

            var question = ((UiRect)Scene.Current.Find("#26")!.Transform).ParentRect!;
            var icons = new List<Picture>();
            question.Owner.CollectBelow(icons);
            icons.RemoveAll(static icon => icon.Owner.Name != "Icon" || !icon.Runs || icon.Texture == null);
            Assert.Equal(picks, icons.Count);
            Assert.All(icons, icon => Assert.Equal(question.ScreenArea, question.ScreenArea.With(icon.Rect.ScreenArea)));
        }
    }

    /// <summary>Otherwise the NPC would go on holding him.</summary>
    [Fact]
    public void WhoeverHasNothingToPickTakesHisRewardAndLeaves()
    {
        using var stage = new KitStage();
        using var window = Show(stage, picks: 0);
        var told = new List<string>();
        window.Choose = (quest, items) => told.Add($"takes {items.Count} of {quest}");
        window.ClosedByPlayer = () => told.Add("leaves");
        var quest = window.QuestId;
        Scene.Current.Find("#38")!.Get<Button>()!.Click();
        Assert.Equal([$"takes 0 of {quest}", "leaves"], told);
        Assert.False(window.IsOpen);
    }

    /// <summary>A keeper whose storage is open goes on serving him.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoeverHasPickedHisRewardIsLetGoByItsGiver(bool talks)
    {
        const uint smith = 77;
        const byte talk = 2;

        using var stage = new KitStage();
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        var (sent, router, feature) = (new List<Packet>(), new PacketRouter(), new ZyrQuestFeature());
        var world = new WorldServices
        {
            HudRoot = stage.Canvas, HudScale = 1, Data = GameData.Load(ClientFiles.Files), Ui = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia),
            SendPacket = sent.Add,
        };
        world.NpcWindow = new(world.Windows()!, static _ => { });
        feature.Attach(world, router);
        while (feature.Quests == QuestData.Empty)
            feature.Tick(0);
        if (talks)
        {
            var npc = new SceneObject("Smith").Add<ZyrEntity>();
            npc.Init(smith, SpawnKind.Npc, "Smith", null, null);
            world.NpcWindow.TalkHandler!(npc);
        }
        world.NpcService.OnSent(NpcProtocol.Open(smith, talk));
        world.NpcService.OnOpened(Of(NpcProtocol.OpenResponse, 1, talk), null);
        router.Dispatch(Of(QuestProtocol.RewardOffer, [.. BitConverter.GetBytes(feature.Quests.Ordered.First(static quest => quest.Reward is { HasItemChoice: true }).Id), 0, 0, 0]));
        stage.Wait(0.5f);
        foreach (var name in new[] { "#303", "#304" })
        {
            var place = ((UiRect)Scene.Current.Find(name)!.Transform).ScreenArea.Center;
            stage.Tap(place.X, 720 - place.Y);
        }
        Scene.Current.Find("#38")!.Get<Button>()!.Click();
        stage.Frames();
        Scene.Current.Find("#7")!.Get<Button>()!.Click();
        Assert.Equal(QuestProtocol.RewardChoice, sent[^1].Opcode);

        router.Dispatch(Of(QuestProtocol.RewardChoiceResponse, 1));
        for (var end = Clock.Real + 1; Clock.Real < end; stage.Frames())
            feature.Tick(0);
        Assert.Equal(talks ? [smith] : [], sent.Where(static packet => packet.Opcode == NpcProtocol.CloseRequest).Select(static packet => BitConverter.ToUInt32(packet.GetBytes())));
        feature.Detach();

        static Packet Of(ushort opcode, params byte[] bytes)
        {
            var packet = new Packet(opcode, false, false, bytes);
            packet.Lock();
            return packet;
        }
    }

    static ZyrQuestRewardWindow Show(KitStage stage, int picks)
    {
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        var world = new WorldServices { HudRoot = stage.Canvas, HudScale = 1, Data = GameData.Load(ClientFiles.Files), Ui = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia) };
        var quest = QuestData.Load(ClientFiles.Files).Ordered.First(static quest => quest.Reward is { HasItemChoice: true });
        var potion = world.Data.Items!.Get(Names.Objects.Potion)!;
        var reward = new QuestReward { HasReward = true, HasItemChoice = true, ChoiceFlag = (byte)picks };
        reward.Items.AddRange(Enumerable.Repeat(new QuestRewardItem("", 5), 20));
        var window = new ZyrQuestRewardWindow(world.Windows()!);
        window.Show(new(quest.Id, 0, ""), quest, QuestRewardChoice.Build(reward, _ => potion, -1, -1), static _ => null, null);
        stage.Frames();
        return window;
    }
}
