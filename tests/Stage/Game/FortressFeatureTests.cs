using KestravaSecurityApi;
using ZyrMobile.IO;
using ZyrMobile.Tests.Stage.Rendering;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class FortressFeatureTests
{
    const uint Arrows = 5;

    readonly List<string> heard = [];
    readonly PacketRouter router = new();

    [Fact]
    public void AnswersAreToldAndGoodsGoIntoTheBag()
    {
        using var stage = new ModelStage();
        var me = new MyCharacter { Name = "Ada", InventorySize = 20 };
        var items = new RefObjectTable();
        items.AddRow($"1\t{Arrows}\tARROWS\t\t\t\t\t0\t0\t3\t3\t4\t1");
        var world = new WorldServices
        {
            Data = new() { Items = items, Characters = new() }, Me = me, Inventory = new(me),
            SystemLineSource = (text, _) => heard.Add(text), SystemLineArgbSource = (text, _) => heard.Add(text),
        };
        var fortress = new ZyrFortressFeature(static () => null, static () => null);
        fortress.Attach(world, router);
        try
        {
            Answer(FortressNpc.KindTaxChange, 2, 0x08, 0x28);
            Answer(FortressNpc.KindTaxLevy, 1, 0x10, 0x27, 0, 0, 0, 0, 0, 0);
            Answer(FortressNpc.KindTaxLevy, 1, 0x10);
            Assert.Equal(["UIIT_MSG_FORT_MANAGER_TAX_ERROR_01", "[10000] gold was levied as the tax."], heard);

            // What is only begun stays where it is.
            Answer(FortressNpc.KindSmithMake, 1, 3, 0, 0, 0, 5, 0, 0, 0, 9, 0, 60, 0, 0, 0, 0, 0, 0, 0);
            Assert.Empty(world.Inventory.Slots);
            Answer(FortressNpc.KindSmithTake, 1, 3, 0, 0, 0, 5, 0, 0, 0, 9, 0);
            Assert.Equal((Arrows, 9), world.Inventory.Slots.Values.Single() is var made ? (made.Ref!.Id, made.Stack) : default);

            // Without a guild there is no post, and nothing that an item could ask for.
            Assert.Equal((0, false, null), (fortress.MyPost, fortress.ItemFacts.HasGuild, fortress.ItemFacts.Post));
        }
        finally
        {
            fortress.Detach();
        }
        Assert.Null(ZyrFortressFeature.Current);
    }

    [Fact]
    public void OnlyTheCommanderWritesWhatTheGuildSaysOfItself()
    {
        using var stage = new KitStage();
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        var sent = new List<Packet>();
        var world = new WorldServices
        {
            HudRoot = stage.Canvas, HudScale = 1, Ui = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia), Me = new() { Name = "Ada" }, SendPacket = sent.Add,
        };
        var guild = new ZyrGuildFeature();
        guild.Attach(world, new());
        guild.Guild.Exists = true;
        guild.Guild.Members.Add(new() { Name = "Ada", SiegePosition = FortressNpc.PostSubCommander });
        var fortress = new ZyrFortressFeature(static () => null, static () => null);
        fortress.Attach(world, router);
        try
        {
            Answer(FortressNpc.KindIntroduce, 1, 3, 0, 0, 0, 3, 0, (byte)'H', (byte)'\n', (byte)'i');
            Assert.Equal(("H\ni", false, false), (Edit().Text, Edit().Interactable, Confirm().Interactable));

            guild.Guild.Members[0].SiegePosition = FortressNpc.PostCommander;
            Answer(FortressNpc.KindIntroduce, 1, 3, 0, 0, 0, 2, 0, (byte)'H', (byte)'i');
            Edit().Text = " Ho ";
            stage.Frames(1);
            Assert.Contains("(4/120)", Find("#1216").Owner.GetBelow<PcText>(inactiveToo: true)!.Text);
            Confirm().Click();
            Assert.Equal([0, 0, 0, 0, FortressNpc.KindIntroduceChange, 3, 0, 0, 0, 4, 0, .. " Ho "u8], Assert.Single(sent).GetBytes());
            Assert.False(Find("Guild introduction").Owner.IsActive);
        }
        finally
        {
            fortress.Detach();
            guild.Detach();
        }

        UiRect Find(string name) => (UiRect)stage.Canvas.Owner.Find(name)!.Transform;
        PcEdit Edit() => Find("#1215").Owner.Get<PcEdit>()!;
        Button Confirm() => Find("#1228").Owner.Get<Button>()!;
    }

    [Fact]
    public void WhoAsksAgainBeforeTheAnswerPaysOnce()
    {
        using var stage = new ModelStage();
        var sent = new List<Packet>();
        var fortress = new ZyrFortressFeature(static () => null, static () => null);
        fortress.Attach(new() { Me = new(), SendPacket = sent.Add, SystemLineSource = (text, _) => heard.Add(text) }, router);
        try
        {
            var blessing = new FortressRequest { Kind = FortressNpc.KindBuff, Fortress = 3, Buff = 1 };
            fortress.Send(blessing);
            fortress.Send(blessing);
            Assert.Single(sent);
            Answer(FortressNpc.KindBuff, 1);
            fortress.Send(blessing);
            Assert.Equal(2, sent.Count);
        }
        finally
        {
            fortress.Detach();
        }
    }

    [Fact]
    public void OneOfManyWaysIsChosen()
    {
        using var stage = new KitStage();
        var files = GameFileSystem.Open(PracticeFolder.Original());
        ZyrUiTextures.ReadFrom(path => files.Read("Media", path));
        using var window = new UpgradeTypeWindow(new() { Root = stage.Canvas, Layouts = InterfaceRegistry.Shared(files) });
        var chosen = -1;
        window.Ask("Only one", ["Fire"], way => chosen = way);
        Assert.False(window.IsOpen);

        window.Ask("Which way?", ["Fire", "Ice", "Storm", "Night"], way => chosen = way);
        Assert.Equal(250, Find("Upgrade type").Size.Y);
        Assert.True(Check(1).On);
        Check(3).On = true;
        Assert.Equal((false, true), (Check(1).On, Check(3).On));
        Find("GDR_GUILD_POSITION_GRANT_BTN_OK").Owner.Get<Button>()!.Click();
        Assert.Equal((2, false), (chosen, window.IsOpen));

        UiRect Find(string name) => (UiRect)stage.Canvas.Owner.Find(name)!.Transform;
        PcCheck Check(int way) => Find($"GDR_CHECK_CONFIRM_BTN{way}").Owner.Get<PcCheck>()!;
    }

    void Answer(params byte[] body)
    {
        var packet = new Packet(FortressNpc.Answer, false, false, body);
        packet.Lock();
        router.Dispatch(packet);
    }
}
