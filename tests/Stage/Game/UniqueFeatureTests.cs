using KestravaSecurityApi;
using ZyrMobile.Tests.Stage.Hud;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>Great monsters: the board of those who hurt them, their history, and the choices that go with them.</summary>
[Collection("engine")]
public sealed class UniqueFeatureTests : IDisposable
{
    const uint King = 50;

    readonly HudStage stage = new();
    readonly PacketRouter router = new();
    readonly List<ZyrEntity> all = [];
    readonly List<Packet> sent = [];
    readonly WorldServices world;
    uint selected;

    public UniqueFeatureTests()
    {
        foreach (var key in new[] { ZyrDamageCounterWindow.FoldKey, ZyrDamageCounterWindow.PlaceKeyX, ZyrDamageCounterWindow.PlaceKeyY })
            Preferences.Current.Delete(key);
        var me = Somebody(1, SpawnKind.Player, 0);
        world = new()
        {
            HudRoot = (UiRect)stage.Hud.Root.Transform, HudScale = ZyrHud.Scale, Data = GameData.Load(ClientFiles.Files), Ui = ZyrHud.SharedRegistry,
            Me = new() { UniqueId = 1, Name = "Rowan" }, Player = me, FindEntity = uid => all.Find(one => one.UniqueId == uid), EntitiesSource = () => all,
            SendPacket = sent.Add, ServerConfig = new(), ClientSettings = new([]), SelectSink = uid => (selected = uid) != 0,
        };
        router.Failed += static (_, failure) => throw new InvalidOperationException("a handler failed", failure);
    }

    public void Dispose() => stage.Dispose();

    [Fact]
    public void ATapOnTheWorldClosesTheBoardAfterTheFight()
    {
        var feature = new ZyrDamageCounterFeature();
        feature.Attach(world, router);
        Assert.False(Shows("Damage counter"));
        Hurt(King, 9);
        Assert.True(Shows("Damage counter"));
        Assert.True(Reads("Ann") && Reads("9"));

        // Who fights by mouse keeps the board, and his clicks.
        Assert.False(ZyrCameraRig.TapTaken!());
        Assert.True(Shows("Damage counter"));
        Hurt(King, 11, dead: true);
        Assert.True(Shows("Damage counter"));
        Assert.True(ZyrCameraRig.TapTaken!());
        Assert.False(Shows("Damage counter"));
        Hurt(King + 1, 1);
        Assert.True(Shows("Damage counter"));
        world.RaiseTargetChanged(Somebody(King, SpawnKind.Monster, Names.Objects.BoarKing));
        Assert.False(Shows("Damage counter"));
        Hurt(King, 12);
        feature.Detach();
        Assert.Null(ZyrCameraRig.TapTaken);
    }

    [Fact]
    public void WhileTheInterfaceIsHiddenTheBoardIsToo()
    {
        var (feature, f12) = (new ZyrDamageCounterFeature(), new HiddenInterface(world, stage.Hud));
        feature.Attach(world, router);
        f12.Toggle();
        Hurt(King, 9);
        Hurt(King, 11, dead: true);
        Assert.False(Shows("Damage counter"));
        Assert.False(ZyrCameraRig.TapTaken!());
        f12.Toggle();
        Assert.True(Shows("Damage counter"));
        feature.Detach();
    }

    [Fact]
    public void TheButtonFoldsTheBoardOfTheTarget()
    {
        var feature = new ZyrDamageCounterFeature();
        feature.Attach(world, router);
        var king = Somebody(King, SpawnKind.Monster, Names.Objects.BoarKing);
        stage.Hud.Target!.Show(king, 1);
        world.RaiseTargetChanged(king);
        Hurt(King, 9);
        Step();
        var button = Find("Damage counter button")!;
        Assert.True(button.ScreenArea.Left >= Find("Damage counter")!.ScreenArea.Right);
        stage.Tap(button);
        Step();
        Assert.False(Shows("Damage counter"));
        Assert.True(button.ScreenArea.Left >= stage.Hud.Target.Root.ScreenArea.Right);
        Hurt(King, 10);
        Assert.False(Shows("Damage counter"));
        Assert.True(FoldPill.Kept(ZyrDamageCounterWindow.FoldKey));
        stage.Tap(button);
        Assert.True(Shows("Damage counter"));

        // Where the player puts it, it comes back.
        var drag = Find("Damage counter")!.ScreenArea;
        stage.Drag(new(drag.Center.X, drag.Top - 4), new(drag.Center.X, drag.Top - 104), new(drag.Center.X - 200, drag.Top - 104));
        var moved = Find("Damage counter")!.ScreenArea;
        Assert.NotEqual(drag.Left, moved.Left);
        Hurt(King, 11, dead: true);
        Assert.Equal(moved.Left, Find("Damage counter")!.ScreenArea.Left, 1f);
        stage.Hud.Target.Hide();
        Step();
        Assert.False(Shows("Damage counter button"));
        feature.Detach();

        void Step()
        {
            feature.Tick(0);
            stage.Frames();
        }
    }

    [Fact]
    public void TheHistoryLeadsToWhoHurtTheDead()
    {
        var damage = new ZyrDamageCounterFeature();
        var history = new ZyrUniqueHistoryFeature(static () => null, () => damage);
        damage.Attach(world, router);
        history.Attach(world, router);
        byte[] king = BitConverter.GetBytes(Names.Objects.BoarKing), ann = [3, 0, .. "Ann"u8];
        Receive(UniqueHistoryProtocol.Opcode, [1, .. BitConverter.GetBytes(Names.Objects.Robber)]);
        Receive(UniqueHistoryProtocol.Opcode, [2, .. king, .. ann, .. new byte[14]]);
        Receive(UniqueHistoryProtocol.Opcode, [3, .. king, 1, .. ann, 77, 0, 0, 0, .. new byte[12]]);
        history.Open();
        stage.Frames(2);
        Assert.True(Reads("Old Bristleback") && Reads("Mounted Robber") && Reads("0h 0m ago"));
        var row = Find("Row 1", Find("Unique history"))!;
        var before = BarPicture();
        stage.Tap(row);
        stage.Frames();
        Assert.NotEqual(before, BarPicture());
        stage.Tap(Find("Tab 1")!);
        stage.Frames();
        Assert.False(Reads("Old Bristleback"));
        stage.Tap(Find("Tab 2")!);
        stage.Frames();
        Assert.False(Reads("Mounted Robber"));
        stage.Tap(Find("Damage 0")!);
        stage.Frames();
        Assert.True(Shows("Damage counter") && Reads("77"));
        history.Detach();
        damage.Detach();

        string? BarPicture() => Find("Bar left", row)!.Owner.Get<Picture>()!.Texture?.Name;
    }

    [Fact]
    public void ChoicesCountAtOnceAndAreKeptWhenSaved()
    {
        var history = new ZyrUniqueHistoryFeature(static () => null, static () => null);
        var feature = new ZyrGameSettingsFeature(() => history, static () => null);
        var friends = new ZyrCommunityFeature(() => feature.BlockFriendRequests);
        Assert.True(feature.PageOn(ZyrGameSettingsFeature.IgnoreNotices) && feature.PageOn(ZyrGameSettingsFeature.CriticalNotices));
        feature.Attach(world, router);
        friends.Attach(world, router);
        Receive(ClientConfigProtocol.ListOpcode, [2, 0, 0, 0, 6, 7, 1, 0, 0, 0, 0, 6, 1, 1, 1, 0, 0, 0]);
        Assert.False(feature.PageOn(ZyrGameSettingsFeature.CriticalNotices));

        Assert.True(world.OpenMenu(ZyrGameSettingsFeature.MenuId));
        stage.Frames(2);
        Assert.Equal((false, false, true), (Check("Option 7").On, Check("Option 1").Interactable, Check("Option 0").On));
        Tick("Option 3");
        Tick("Option 5");
        Assert.Empty(sent);
        Assert.True(feature.PageOn(GameSettingsValues.KeepUniqueSelected));

        // The nearest king is chosen, and whoever asks to be a friend is refused.
        ZyrEntity far = Somebody(King, SpawnKind.Monster, Names.Objects.BoarKing), near = Somebody(King + 1, SpawnKind.Monster, Names.Objects.BoarKing);
        (far.Rarity, near.Rarity) = (MonsterRarity.Unique, MonsterRarity.Unique);
        (far.Owner.Transform.Position, near.Owner.Transform.Position) = (new(90, 0, 0), new(0, 0, 50));
        all.AddRange([far, near, Somebody(King + 2, SpawnKind.Monster, Names.Objects.Wolf)]);
        feature.Tick(0);
        Assert.Equal(near.UniqueId, selected);
        Receive(CommunityProtocol.FriendInvite, [1, 0, 0, 0, 2, 0, 0, 0, 3, 0, .. "Ann"u8]);
        Assert.Equal(0x3303, Assert.Single(sent).Opcode);
        sent.Clear();

        // An earlier run may have kept him.
        ZyrGameSettingsFeature.UniqueFilter.Set(Names.Objects.BoarKing, false);
        feature.UniqueSpawned(Names.Objects.BoarKing);
        stage.Tap(Find("Tab Alerts")!);
        stage.Tap(Find("Alert 2 filter")!);
        stage.Frames(2);
        var uniques = Find("CIFPGameSettingUniquesFilter")!;
        stage.Tap(Find("Touch", Find($"Row {ZyrGameSettingsFeature.UniqueFilter.Seen.ToList().IndexOf(Names.Objects.BoarKing)}", uniques))!);
        Assert.True(ZyrGameSettingsFeature.UniqueFilter.In(Names.Objects.BoarKing));
        stage.Tap(Find("Close", uniques)!);
        stage.Tap(Find("Save")!);
        Assert.Equal((16, false), (sent.Count, Shows("CIFPGameSettings")));
        Assert.Equal(ZyrGameSettingsFeature.UniqueFilter.Save(), File.ReadAllBytes(ZyrGameSettingsFeature.FilterPath));

        friends.Detach();
        feature.Detach();
        Assert.False(feature.PageOn(GameSettingsValues.KeepUniqueSelected) || world.HasMenu(ZyrGameSettingsFeature.MenuId));

        PcCheck Check(string name) => Find(name)!.Owner.GetBelow<PcCheck>()!;
        void Tick(string name) => stage.Tap((UiRect)Check(name).Transform);
    }

    [Fact]
    public void AGreatMonsterStaysSelectedUnlessItIsFarOrThePlayerTalks()
    {
        var feature = new ZyrGameSettingsFeature(static () => null, static () => null);
        var king = Somebody(King, SpawnKind.Monster, Names.Objects.BoarKing);
        king.Rarity = MonsterRarity.Unique;
        all.Add(king);
        feature.Attach(world, router);
        feature.SetPage(GameSettingsValues.KeepUniqueSelected, true);
        Clock.FollowFrames();
        try
        {
            king.Owner.Transform.Position = new(TargetRange.Keep + 1, 0, 0);
            Assert.Equal(0u, SelectedNow());
            king.Owner.Transform.Position = new(TargetRange.Keep - 1, 0, 0);
            using (world.Hold(HeldBy.Talk, static () => true))
                Assert.Equal(0u, SelectedNow());
            Assert.Equal(King, SelectedNow());
        }
        finally
        {
            Clock.FollowComputer();
            feature.Detach();
        }

        uint SelectedNow()
        {
            stage.Host.Frame(1.1f);
            feature.Tick(0);
            return selected;
        }
    }

    static ZyrEntity Somebody(uint uid, SpawnKind kind, uint refObjId)
    {
        var one = new SceneObject("somebody").Add<ZyrEntity>();
        one.Init(uid, kind, "Somebody", null, null);
        one.RefObjId = refObjId;
        return one;
    }

    void Hurt(uint monster, uint damage, bool dead = false)
    {
        byte[] ann = [3, 0, .. "Ann"u8, .. BitConverter.GetBytes(damage), .. new byte[8]];
        Receive(DamageCounterProtocol.Opcode, [dead ? (byte)1 : (byte)0, .. BitConverter.GetBytes(monster), .. new byte[4], .. BitConverter.GetBytes(dead ? 9000 : 0), 1, .. ann]);
        stage.Frames();
    }

    void Receive(ushort opcode, byte[] bytes)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt8Array(bytes);
        packet.Lock();
        router.Dispatch(packet);
    }

    UiRect? Find(string name, UiRect? inside = null)
    {
        return Below((inside ?? world.HudRoot!).Owner);

        UiRect? Below(SceneObject one) => one is not { Gone: false, IsActive: true } ? null : one.Name == name ? (UiRect)one.Transform
            : one.Children.Select(Below).FirstOrDefault(static found => found != null);
    }

    bool Shows(string name) => Find(name) != null;

    static bool Reads(string text)
    {
        var all = new List<PcText>();
        Scene.Current.Collect(all);
        return all.Exists(label => label.Text == text && label.Owner.IsActive);
    }
}
