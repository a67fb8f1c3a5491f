using KestravaSecurityApi;
using ZyrMobile.Stage.Rendering;
using ZyrMobile.Tests.Stage.Hud;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>What pets may pick up, a look at parties, rare finds, and how others look, on servers with extra features.</summary>
[Collection("engine")]
public sealed class PackFeatureTests : IDisposable
{
    readonly HudStage stage = new();
    readonly PacketRouter router = new();
    readonly List<ZyrEntity> all = [];
    readonly List<Packet> sent = [];
    readonly WorldServices world;

    public PackFeatureTests()
    {
        // An earlier run kept its choice.
        if (File.Exists(ZyrPetFilterFeature.FilePath))
            File.Delete(ZyrPetFilterFeature.FilePath);
        world = new()
        {
            HudRoot = (UiRect)stage.Hud.Root.Transform, HudScale = ZyrHud.Scale, Data = GameData.Load(ClientFiles.Files), Ui = ZyrHud.SharedRegistry,
            Me = new() { UniqueId = 1, Name = "Rowan" }, FindEntity = uid => all.Find(one => one.UniqueId == uid), EntitiesSource = () => all, SendPacket = sent.Add,
            ServerConfig = new() { EnableMacroPetFilter = true },
            ClientSettings = new([new(ZyrPetFilterFeature.MaxDegreeSetting, "264"), new(PartyMatchMembersProtocol.SpectateSetting, "1")]),
        };
        router.Failed += static (_, failure) => throw new InvalidOperationException("a handler failed", failure);
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void TicksCountAtOnceAndStayWhenConfirmed()
    {
        var (feature, other) = (new ZyrPetFilterFeature(static () => null), new ZyrPetFilterFeature(static () => null));
        Assert.False(other.Filter[BrenxPetFilter.Grab]);
        feature.Attach(world, router);
        feature.Tick(0);
        Assert.Equal((feature.Filter, 8), (world.PetFilter, world.PetFilterMaxDegree));
        Assert.True(BrenxMenu.ToggleWindow(BrenxMenu.PetFilterWindow));
        stage.Frames(2);
        stage.Tap(Find("Check 0")!);
        stage.Tap(Find("Touch", Find("Option 2")!)!);
        stage.Tap(Find("Tab 1")!);
        stage.Frames();
        Assert.True(Find($"Option {BrenxPetFilter.EquipmentDegree + 8}") != null && Find($"Option {BrenxPetFilter.EquipmentDegree + 9}") == null && Find("Option 0") == null);
        Assert.True(world.PetFilter![BrenxPetFilter.Grab] && world.PetFilter[BrenxPetFilter.Gold] && !File.Exists(ZyrPetFilterFeature.FilePath));
        stage.Tap(Find("Confirm")!);
        stage.Tap(Find("Tab 0")!);
        stage.Tap(Find("Check 2")!);

        // The server takes it back: nobody asks a filter any more.
        world.ServerConfig!.EnableMacroPetFilter = false;
        feature.Tick(0);
        Assert.True(world.PetFilter == null && Find("Pet filter") == null);
        feature.Detach();

        // So does another window of the game, which has read the file before.
        other.SetBox(BrenxPetFilter.Keys, on: true);
        other.Save();

        // Another character finds what was confirmed.
        var next = new ZyrPetFilterFeature(static () => null);
        next.Attach(world, router);
        Assert.True(next.Filter[BrenxPetFilter.Grab] && next.Filter[BrenxPetFilter.Gold] && next.Filter[BrenxPetFilter.Keys]);
        next.Detach();
    }

    [Fact]
    public void AHeldEntryShowsItsMembersUnlessThePlayerWentOn()
    {
        var feature = new ZyrPartyMatchSpectateFeature();
        feature.Attach(world, router);
        var row = ZyrUi.Rect(world.HudRoot!, "row");
        var entry = new PartyMatchEntry { Number = 5, Leader = "Ann" };
        Assert.False(PartyMatchWindow.SpectateHold!(entry, true, row));
        Assert.True(PartyMatchWindow.SpectateHold(entry, false, row));
        Assert.Equal([3, 0, .. "Ann"u8], Assert.Single(sent).GetBytes());
        Answer();
        Assert.True(Find("CIFPPartyMatchPartyMembers") != null);

        PartyMatchWindow.SpectateHide!();
        Answer();
        Assert.Null(Find("CIFPPartyMatchPartyMembers"));

        PartyMatchWindow.SpectateHold(entry, false, row);
        Answer();
        row.Owner.ActiveSelf = false;
        feature.Tick(0);
        Assert.Null(Find("CIFPPartyMatchPartyMembers"));
        feature.Detach();
        Assert.Null(PartyMatchWindow.SpectateHold);

        void Answer() => Receive(PartyMatchMembersProtocol.MembersOpcode, [1, 3, 0, .. "Ann"u8, 0, 9, 1, 1, 0, 0, 0, 0, 0, 0]);
    }

    [Fact]
    public void SomethingRareShinesForAMoment()
    {
        var feature = new ZyrPickupEffectFeature();
        feature.Attach(world, router);
        Receive(PickupEffect.Opcode, BitConverter.GetBytes(Names.Objects.Pelt));
        feature.Tick(0);
        Assert.NotNull(Find("Pickup effect"));
        for (var frames = 0; frames < 100 && Find("Pickup effect") != null; frames++)
        {
            stage.Frames();
            feature.Tick(0);
        }
        Assert.Null(Find("Pickup effect"));
        feature.Detach();
    }

    [Fact]
    public void TheServersOtherNoticesAreTold()
    {
        var notifications = new ZyrTextNotificationFeature();
        var feature = new ZyrBrenxNoticesFeature(() => notifications, static () => null);
        var heard = new List<string>();
        world.SystemLineSource = (text, type) => heard.Add($"{type} {text}");
        world.SystemLineArgbSource = (text, _) => heard.Add(text);
        world.ChatLineSource = (type, text, _, link) => heard.Add($"{type} {text} {link != 0}");
        world.ClearChatLines = heard.Clear;
        notifications.Attach(world, router);
        feature.Attach(world, router);

        Receive(OnlinePlayers.Opcode, [7, 0, 0, 0]);
        byte[] ann = [3, 0, .. "Ann"u8];
        Receive(SoxFoundNotice.Opcode, [.. ann, .. BitConverter.GetBytes(Names.Objects.Sword), .. BitConverter.GetBytes(Names.Objects.Wolf), 0, 0, 1, 0, 0, 0, 0]);
        Receive(SoxFoundNotice.Opcode, [.. ann, 0xFF, 0xFF, 0, 0, 0, 0, 0, 0]);
        Assert.Equal(("0 Players Online: 7.", "4 Failed to retrive item[65535] data."), (heard[0], heard[2]));
        Assert.StartsWith("[Ann] has found a Lv[1]", heard[1]);
        Receive(ChatProtocol.ClearOrder, []);
        Assert.Empty(heard);

        // A pelt, as links carry it: no rent, its kind and how many. Its line in the chat leads to it, and is the only one.
        Receive(AlchemyPlusNotice.Opcode, [.. ann, 5, 0, 2, 0, 0, 0, 0, 0, 0, 0, 0, 0, .. BitConverter.GetBytes(Names.Objects.Pelt), 1, 0]);
        Assert.Equal("2 [Ann] has succeeded in augmenting [Wolf Pelt]'s [5] level. True", Assert.Single(heard));
        feature.Detach();
        notifications.Detach();
    }

    [Fact]
    public void OthersLookAsThePlayerAndTheRegionWant()
    {
        var settings = new ZyrGameSettingsFeature(static () => null, static () => null);
        var looks = new ZyrBrenxLooksFeature(() => settings);
        settings.Attach(world, router);
        looks.Attach(world, router);
        looks.Tick(0);
        Assert.Equal(default, ZyrBrenxLooks.State);
        settings.SetPage(GameSettingsValues.DisableItemEffects, true);
        settings.SetPage(GameSettingsValues.DisableSkillEffects, true);
        looks.Tick(0);
        Assert.True(ZyrBrenxLooks.State is { PlainModels: true, SkillEffectsOff: true } && ZyrEquipment.PlusEffectsOff && !ZyrBrenxLooks.DecoEffectAllowed(mineOrMonster: true));
        looks.Detach();
        settings.Detach();
        Assert.False(ZyrEquipment.PlusEffectsOff || ZyrBrenxLooks.SkillEffectsOff);
    }

    void Receive(ushort opcode, byte[] bytes)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt8Array(bytes);
        packet.Lock();
        router.Dispatch(packet);
        stage.Frames();
    }

    UiRect? Find(string name, UiRect? inside = null)
    {
        return Below((inside ?? world.HudRoot!).Owner);

        UiRect? Below(SceneObject one) => one is not { Gone: false, IsActive: true } ? null : one.Name == name ? (UiRect)one.Transform
            : one.Children.Select(Below).FirstOrDefault(static found => found != null);
    }
}
