using KestravaSecurityApi;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>The league's talk and windows, and what the character's page shows of it, with the practice world's files.</summary>
[Collection("engine")]
public sealed class JobFeatureTests : IDisposable
{
    const byte Hunter = JobProtocol.Hunter;

    readonly KitStage stage = new();
    readonly PacketRouter router = new();
    readonly List<string> sent = [], told = [];
    readonly WorldServices world;
    readonly ZyrPagesFeature pages = new();
    readonly ZyrJobFeature feature;
    readonly ZyrEntity warden = new SceneObject("warden").Add<ZyrEntity>();

    public JobFeatureTests()
    {
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        world = new()
        {
            HudRoot = stage.Canvas, HudScale = 1, Data = GameData.Load(ClientFiles.Files), Ui = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia),
            Inventory = new(new() { InventorySize = 45 }), Me = new() { UniqueId = 7, Name = "Rowan", Level = 5, StatPoints = 2 },
            SendPacket = packet => sent.Add(Requests.Line(packet)),
            SystemLineSource = (text, _) => told.Add(text!), SystemLineArgbSource = (text, _) => told.Add(text!),
        };
        var windows = world.Windows()!;
        world.MainPopup = new(windows, world.Inventory, told.Add, static (_, _) => { });
        world.NpcWindow = new(windows, told.Add);
        warden.Init(9, SpawnKind.Npc, "Warden", null, null);
        world.NpcWindow.Open(warden);
        feature = new(() => pages);
        pages.Attach(world, router);
        feature.Attach(world, router);
    }

    public void Dispose()
    {
        feature.Detach();
        pages.Detach();
        stage.Dispose();
    }

    [Fact]
    public void WhatTheLeagueAnswersChangesTheCharacter()
    {
        Choose("Work for the hunters.");
        stage.Press(Key.Enter);
        Assert.Equal("70E1 join the league: 0900000003", sent.Single());
        Receive(JobProtocol.JoinAnswer, 2, 0x20, 0x48);
        Assert.Equal((0, "One job is enough."), (world.Me!.JobType, told.Single()));
        Receive(JobProtocol.JoinAnswer, 1, Hunter, 2, 44, 1, 0, 0);
        Assert.Equal((Hunter, 2, 300u), (world.Me.JobType, world.Me.JobLevel, world.Me.JobExp));
        Assert.DoesNotContain(Options(), static option => option == "Work for the hunters.");

        world.MainPopup!.OpenPage(MainPopupPages.Character);
        Receive(JobProtocol.Update, 1, 2, 0xE8, 3, 0, 0);
        Assert.Equal((Hunter, "50% (1000)"), (world.Me.JobType, Page("GDR_PI_JOB_EXP")));
    }

    [Fact]
    public void ARankingIsAskedForOnce()
    {
        Choose("Who are the best hunters?");
        Receive(JobProtocol.RankingAnswer, 1, Hunter, 0, 1, 1, 2, 0, (byte)'A', (byte)'l', 3, 9, 0, 0, 0, 0);
        Assert.True(IsShown("Job ranking"));
        world.RaiseTeleported();
        Assert.False(IsShown("Job ranking"));
        Choose("Who are the best hunters?");
        Assert.True(IsShown("Job ranking"));
        Assert.Single(sent);
    }

    [Fact]
    public void AnAliasIsSentAsThePlayerConfirmedIt()
    {
        (world.Me!.JobType, world.Me.JobAlias) = (Hunter, "Old");
        Confirm(closes: true);
        Assert.Empty(sent);
        Confirm(closes: false);
        Assert.Equal("70E3 job alias: 09000000010200416C", sent.Single());

        Choose("Choose another name for the work.");
        feature.Tick(0);
        Assert.True(IsShown("Job alias"));
        world.NpcWindow!.Hide();
        feature.Tick(0);
        Assert.False(IsShown("Job alias"));

        void Confirm(bool closes)
        {
            Choose("Choose another name for the work.");
            feature.CheckAlias("x", null); // too short to ask for
            var window = stage.Canvas.Owner.Find("Job alias")!;
            window.Find("GDR_JOB_ALIAS_EDIT_NAME")!.Get<PcEdit>()!.Text = "Al";
            Receive(JobProtocol.AliasAnswer, 1, JobProtocol.AliasCheck, 2, 0, (byte)'A', (byte)'l');
            // It came before he typed on, and is about another name.
            Receive(JobProtocol.AliasAnswer, 1, JobProtocol.AliasCheck, 1, 0, (byte)'A');
            stage.Frames();
            window.Find("GDR_JOB_ALIAS_BTN_OK")!.Get<Button>()!.Click();
            if (closes)
                window.ActiveSelf = false;
            stage.Press(Key.Enter);
            stage.Wait(0.5f);
        }
    }

    [Fact]
    public void TwoQuickTapsSpendOneStatPoint()
    {
        world.MainPopup!.OpenPage(MainPopupPages.Character);
        var page = stage.Canvas.Owner.Find("GDR_PI_BTN_ADDHP")!.Get<Button>()!;
        page.Click();
        page.Click();
        stage.Wait(0.5f);
        pages.Tick(0);
        Assert.Equal("7050 more strength: ", sent.Single());
        Receive(StatProtocol.StrengthResponse, 1);
        Assert.Equal("1", Page("GDR_PI_TEXT_STAT2"));
        Receive(StatProtocol.StrengthResponse, 1);
        Assert.False(page.Interactable);
    }

    IEnumerable<string> Options() => world.NpcWindow!.JobHandler!(warden, Hunter)!.Select(static option => option.Item1);
    void Choose(string option) => world.NpcWindow!.JobHandler!(warden, Hunter)!.First(each => each.Item1 == option).Item2!();
    bool IsShown(string window) => stage.Canvas.Owner.Find(window) is { IsActive: true };
    string Page(string control) => stage.Canvas.Owner.Find(control)!.GetBelow<PcText>(inactiveToo: true)!.Text;

    void Receive(ushort opcode, params byte[] payload)
    {
        var packet = new Packet(opcode, encrypted: false, massive: false, payload);
        packet.Lock();
        router.Dispatch(packet);
        router.Notify(packet);
    }
}
