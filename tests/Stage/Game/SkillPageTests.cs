using KestravaSecurityApi;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>Learning by the page of skills, with the practice world's files.</summary>
[Collection("engine")]
public sealed class SkillPageTests : IDisposable
{
    const uint Slash = Names.Skills.Slash, Whirl = Names.Skills.Whirl;
    const byte QuickPlace = 53;

    readonly KitStage stage = new();
    readonly PacketRouter router = new();
    readonly List<string> sent = [], told = [];
    readonly WorldServices world;
    readonly ZyrPagesFeature feature = new();

    public SkillPageTests()
    {
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        world = new()
        {
            HudRoot = stage.Canvas, HudScale = 1, Data = GameData.Load(ClientFiles.Files), Ui = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia),
            Inventory = new(new() { InventorySize = 45 }), ShowNotice = told.Add,
            Me = new()
            {
                Level = 5, SkillPoints = 100, Masteries = { [Names.Masteries.Blades] = 4 }, Skills = { Slash, Whirl },
                Hotkeys = { new(QuickPlace, HotkeyProtocol.KindSkill, Slash) },
            },
            SendPacket = packet => sent.Add(Requests.Line(packet)),
        };
        world.MainPopup = new(world.Windows()!, world.Inventory, told.Add, static (_, _) => { });
        feature.Attach(world, router);
        world.MainPopup.OpenPage(MainPopupPages.Skill);
        stage.Frames(2);
    }

    public void Dispose()
    {
        feature.Detach();
        stage.Dispose();
    }

    [Fact]
    public void OneRequestGoesAtATimeAndQuickPlacesFollowTheSkill()
    {
        Learn(line: 0);
        Tap("GDR_SKLPB_BTN_PRACTICE");
        Assert.Equal($"70A1 learn a skill: {Hex(Slash + 1)}", sent.Single());
        Learn(line: 1);
        Assert.False(Box.IsActive);

        Receive(SkillLearnProtocol.LearnSkillResponse, [1, .. BitConverter.GetBytes(Slash + 1)]);
        Assert.Equal([Whirl, Slash + 1], world.Me!.Skills);
        Assert.Equal(new(QuickPlace, HotkeyProtocol.KindSkill, Slash + 1), world.Me.Hotkeys.Single());
        Assert.StartsWith("7158 quick place: ", sent[^1]);
        Learn(line: 1);
        Assert.True(Box.IsActive);

        // Points that went elsewhere while he read.
        world.Me.SkillPoints = 1;
        Tap("GDR_SKLPB_BTN_PRACTICE");
        Assert.Equal(2, sent.Count);
        var texts = new List<PcText>();
        Scene.Current.Collect(texts);
        Assert.Contains(texts, static text => text.Text.Contains("insufficient skill points") && text.Owner.IsActive);

        Receive(SkillLearnProtocol.LearnSkillResponse, 2, 0x03, 0x34);
        Assert.Equal("You need more strength for this skill.", told[^1]);
    }

    [Fact]
    public void TheQuestionGoesWithThePopupAndComesBackAfterF12()
    {
        Learn(line: 0);
        Hide(true);
        Hide(false);
        Assert.True(Box.IsActive);
        // What he opens meanwhile shows.
        Hide(true);
        world.MainPopup!.OpenPage(MainPopupPages.Skill);
        Learn(line: 0);
        world.MainPopup.Close();
        feature.Tick(0);
        Assert.False(Box.IsActive);

        void Hide(bool on)
        {
            world.InterfaceHidden = on;
            foreach (var panel in stage.Canvas.Owner.Children)
                panel.Veiled = on && panel.ActiveSelf;
            feature.Tick(0);
        }
    }

    [Fact]
    public void TheWheelLeadsToLaterLines()
    {
        var board = (UiRect)stage.Canvas.Owner.Find("Line 1")!.Transform;
        board.Owner.Find("Place 0")!.Find("Tap")!.Get<Button>()!.Click();
        // Beside what the skill's tooltip covers.
        stage.Host.Window.Script.Wheel(((UiRect)board.Owner.Find("Group icon")!.Transform).ScreenArea.Center, -1);
        stage.Frames();
        // The chosen skill moves up with its line, and stays chosen.
        Assert.Equal((true, false), (IsChosen(0), IsChosen(1)));
        Learn(line: 0);
        Tap("GDR_SKLPB_BTN_PRACTICE");
        Assert.Equal($"70A1 learn a skill: {Hex(Whirl + 1)}", sent.Single());
    }

    [Fact]
    public void TheWindowForUnlearningGoesWithWhoHelpsAlsoAfterADraughtOpenedIt()
    {
        var items = new ZyrBagItemsFeature(static () => default, static () => false);
        items.Attach(world, router);
        var draught = world.Data!.ObjectByCodeName(SkillWithdrawal.NpcPotion)!;
        items.Open(13, new() { RefItemId = draught.Id, Ref = draught }, BagUse.SkillEdit);
        var window = stage.Canvas.Owner.Find("Skill edit")!;
        // Somebody else's service, which goes on.
        world.NpcService.OnOpened(WorldPacketTests.Locked(NpcProtocol.OpenResponse, 1, 1), null);
        Assert.True(window.IsActive && items.EscClose());
        Assert.False(window.IsActive);

        items.Open(13, new() { RefItemId = draught.Id, Ref = draught }, BagUse.SkillEdit);
        foreach (var end in (Action[])[world.RaiseServiceEnded, world.RaiseTeleportStarted])
        {
            Receive(SkillWithdrawal.NpcOpen);
            Assert.True(window.IsActive);
            end();
            Assert.False(window.IsActive);
        }
        items.Detach();
    }

    [Fact]
    public void WhatThePlayerGivesBackIsNotBoughtAgainAtOnce()
    {
        world.Player = new SceneObject("player").Add<ZyrEntity>();
        world.ServerConfig = new() { AutoUpFlags = 2 };
        world.TrySendPacket = packet =>
        {
            world.Send(packet);
            return true;
        };
        WaitForRaising();
        stage.Canvas.Owner.Find("Auto Mastery #300")!.Get<PcCheck>()!.On = true;
        WaitForRaising();
        Assert.StartsWith("70A2", sent.Single());
        Receive(SkillLearnProtocol.RaiseMasteryResponse, [1, .. BitConverter.GetBytes(Names.Masteries.Blades), 5]);

        var items = new ZyrBagItemsFeature(static () => default, static () => false);
        items.Attach(world, router);
        var draught = world.Data!.ObjectByCodeName(SkillWithdrawal.NpcPotion)!;
        world.Inventory!.Slots[13] = new() { RefItemId = draught.Id, Ref = draught, Stack = 3 };
        items.Open(13, world.Inventory.Slots[13], BagUse.SkillEdit);
        stage.Frames();
        stage.Canvas.Owner.Find("Skill edit")!.Find("GDR_SKILLBOARD_BTNLEVUP")!.Get<Button>()!.Click();
        foreach (var button in (string[])["DOWNGRADE", "OK"])
        {
            stage.Frames();
            stage.Canvas.Owner.Find("Skill removal box")!.Find($"GDR_SKLRB_BTN_{button}")!.Get<Button>()!.Click();
        }
        Assert.StartsWith("7203", sent[^1]);

        // The points may come before the level is gone.
        world.Me!.SkillPoints++;
        WaitForRaising();
        Receive(SkillEditProtocol.WithdrawMasteryResponse, [1, .. BitConverter.GetBytes(Names.Masteries.Blades), 4]);
        WaitForRaising();
        Assert.Equal(4, world.Me.Masteries[Names.Masteries.Blades]);
        Assert.StartsWith("7203", sent[^1]);
        items.Detach();

        void WaitForRaising()
        {
            stage.Wait(0.2f);
            feature.Tick(0.2f);
        }
    }

    bool IsChosen(int line) => stage.Canvas.Owner.Find($"Line {line}")!.Find("Place 0")!.Find("Select")!.Get<Picture>()!.IsEnabled;

    SceneObject Box => stage.Canvas.Owner.Find("Skill practice box")!;

    void Learn(int line)
    {
        var slot = stage.Canvas.Owner.Find($"Line {line}")!.Find("Place 0")!;
        slot.Find("GDR_STMS_BTN_LEVELUP")!.Get<Button>()!.Click();
        stage.Frames();
    }

    void Tap(string control)
    {
        Box.Find(control)!.Get<Button>()!.Click();
        stage.Frames();
    }

    static string Hex(uint id) => Convert.ToHexString(BitConverter.GetBytes(id));

    void Receive(ushort opcode, params byte[] payload)
    {
        var packet = new Packet(opcode, encrypted: false, massive: false, payload);
        packet.Lock();
        router.Dispatch(packet);
        router.Notify(packet);
        stage.Frames();
    }
}
