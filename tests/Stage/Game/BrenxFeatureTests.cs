using ZyrMobile.Stage.Game.Brenx;
using ZyrMobile.Stage.Game.SystemMenu;
using ZyrMobile.Tests.Stage.Hud;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>The extra features that a server may have.</summary>
[Collection("engine")]
public sealed class BrenxFeatureTests : IDisposable
{
    readonly HudStage stage = new();
    readonly PacketRouter router = new();
    readonly WorldServices world;

    public BrenxFeatureTests() => world = new() { HudRoot = (UiRect)stage.Hud.Root.Transform, HudScale = ZyrHud.Scale };

    public void Dispose() => stage.Dispose();

    [Fact]
    public void TheMenuShowsWhatFeaturesOfferAndTheServersPages()
    {
        ZyrUnderBar.Build(world.HudRoot!, static _ => null, ZyrHud.Scale);
        var menu = world.HudRoot!.Owner.GetBelow<ZyrUnderBar.MenuList>(inactiveToo: true)!;
        var feature = new ZyrBrenxMenuFeature();
        world.ClientSettings = Settings(("USER_INTERFACE_ENABLE_WEBSITE_LINK", "https://vale.example"), ("USER_INTERFACE_ENABLE_DISCORD_LINK", "file:///bin"));
        feature.Attach(world, router);
        var opened = 0;
        var isOn = false;
        var row = BrenxMenu.Register(BrenxMenu.Achievements, () => opened++, () => isOn)!;

        Open();
        var column = Column()!;
        Assert.Equal(["#1100"], Parts());
        Open();
        Assert.Same(column, Column());
        isOn = true;
        Open();
        Assert.Equal(["#1000", "#1100"], Parts());
        Assert.True(((UiRect)Column()!.Transform).ScreenArea.Right < ((UiRect)menu.Transform).ScreenArea.Left);
        var button = (UiRect)Column()!.Children.First(static part => part.Name.StartsWith("#1000", StringComparison.Ordinal)).Transform;
        Assert.Equal("Achievements", button.Owner.Children[^1].GetBelow<PcText>()!.Text);
        stage.Tap(button);
        Assert.Equal((1, false), (opened, menu.IsOpen));

        // What goes while the menu is open leaves it at once.
        menu.Owner.ActiveSelf = true;
        row.Dispose();
        stage.Frames();
        Assert.Equal(["#1100"], Parts());
        feature.Detach();
        stage.Frames();
        Assert.Null(Column());

        SceneObject? Column() => menu.Owner.Children.FirstOrDefault(static child => child is { Name: ZyrUnderBar.MenuList.SideColumnName, Gone: false });
        string[] Parts() => [.. Column()!.Children.Select(static part => part.Name.Split(' ')[0]).Where(static name => name.StartsWith("#1", StringComparison.Ordinal))];

        void Open()
        {
            menu.Close();
            menu.Owner.ActiveSelf = true;
            stage.Frames();
        }
    }

    [Fact]
    public void OnlyTheNewestRegistrationCounts()
    {
        var heard = "";
        var older = BrenxMenu.Register("a", () => heard += "older")!;
        using var newer = BrenxMenu.Register("a", () => heard += "newer");
        older.Dispose();
        Assert.True(BrenxMenu.Open("a"));
        Assert.Equal("newer", heard);

        var all = Enumerable.Range(1, BrenxMenu.MaxEntries + 1).Select(static id => BrenxMenu.RegisterWindow(id, static () => throw new InvalidOperationException())).ToList();
        Assert.Null(all[^1]);
        Assert.True(BrenxMenu.ToggleWindow(1));
        Assert.False(BrenxMenu.ToggleWindow(all.Count));
        foreach (var each in all)
            each?.Dispose();
        Assert.False(BrenxMenu.ToggleWindow(1));
    }

    [Fact]
    public void WhoeverGoesBackToTheTitleSeesTheServersPage()
    {
        world.ClientSettings = Settings((WebPageProtocol.LogoutSetting, "https://vale.example/"));
        WorldFeature[] features = [new ZyrSystemFeature(), new ZyrWebPageFeature()];
        foreach (var feature in features)
            feature.Attach(world, router);
        var left = false;
        world.LeaveToTitleSource = () =>
        {
            left = true;
            Array.ForEach(features, static feature => feature.Detach());
        };
        var pages = new List<string>();
        Log.Written += Hear;
        Dispatch(LogoutProtocol.Response, 1, 5, LogoutProtocol.KindRestart);
        // The server may take its time.
        Clock.FollowFrames();
        for (var seconds = 0; seconds < 20; seconds++)
        {
            stage.Host.Frame(1);
            features[0].Tick(1);
        }
        Clock.FollowComputer();
        Dispatch(LogoutProtocol.Done);
        Log.Written -= Hear;
        Assert.EndsWith("https://vale.example/", Assert.Single(pages));
        Assert.True(left);

        void Hear(LogLevel level, string text, Exception? cause)
        {
            if (text.Contains("web page"))
                pages.Add(text);
        }
    }

    [Fact]
    public void SwitchesEndWithTheWorld()
    {
        world.ClientSettings = Settings(("EXCHANGE_MAX_GOLD_LIMIT_4B", "1"), ("FORTRESS_WAR_TAX_MIN_VALUE", "-5"), ("FORTRESS_WAR_TAX_MAX_VALUE", "50"),
            ("CLIENT_PURIFICATION_PILL_COOLDOWN", "5000"), ("ACADEMY_DISABLE_ESTABLISHMENT", "1"), ("JOB_SHOW_GUILD", "TRUE"), ("JOB_HIDE_NAME_ASTERISK", "2"));
        WorldFeature[] features = [new ZyrBrenxSwitchesFeature(), new ZyrJobViewFeature()];
        var before = State();
        foreach (var feature in features)
            feature.Attach(world, router);
        Assert.Equal((4_000_000_000UL, (short)50, 5000, true, true, false), State());
        foreach (var feature in features)
            feature.Detach();
        Assert.Equal((1_000_000_000UL, (short)20, 20_000, false, false, false), State());
        Assert.Equal(before, State());
        Assert.Null(ItemTooltip.NoAdvanced);

        static (ulong, short, int, bool, bool, bool) State() => (MoneyBoxRules.ExchangeMost, FortressTaxRange.Current.Max, PotionCooldowns.PurificationPillMs,
            NoAcademy.EstablishmentOff, BrenxPlate.GuildInJob, JobSuitRules.HideNameMark);
    }

    [Fact]
    public void LooksMayBeOlderWhileTheWorldLasts()
    {
        var data = GameData.Load(ClientFiles.Files);
        var row = data.GetObject(Names.Objects.Sword)!;
        row.Item!.Rarity = 2;
        var item = new ZyrItem { RefItemId = row.Id, Ref = row, Durability = 40, Variance = ulong.MaxValue };
        world.ClientSettings = Settings(("CLIENT_OLD_ITEM_TOOLTIP", "t rue"), ("CLIENT_DISABLE_STATS_PERCENTAGE", "1"), ("CLIENT_ZOOMHACK", "1"), ("CLIENT_DISABLE_THUNDER", "0"));
        var feature = new ZyrClientOptionsFeature();
        feature.Attach(world, router);
        var older = Lines();
        Assert.Equal((true, false), (ZyrClientOptionsFeature.ZoomAllowed, ZyrWeather.ThunderDisabled));
        Assert.Equal((data.Names!.Get("PARAM_RARE_FIRST"), BrenxLookOptions.OldRareColor), (older[^1].Text, older[^1].Color));
        Assert.DoesNotContain(older, static line => line.Text.Contains('%'));
        feature.Detach();
        Assert.False(ZyrClientOptionsFeature.ZoomAllowed);
        Assert.Contains(Lines(), static line => line.Text.EndsWith("(+100%)", StringComparison.Ordinal));

        List<TooltipLine> Lines() => ItemTooltip.Lines(item, data.Names!.Get, data.DisplayName, null, null, data);
    }

    [Fact]
    public void ColoursFollowPlayersIntoSight()
    {
        List<ZyrEntity> all = [];
        var me = Somebody(1);
        world.Me = new() { UniqueId = 1 };
        (world.Player, world.FindEntity, world.EntitiesSource) = (me, uid => uid == 1 ? me : all.Find(one => one.UniqueId == uid), () => all);
        world.ClientSettings = Settings();
        var feature = new ZyrNameColorsFeature();
        feature.Attach(world, router);
        Receive(NameColorProtocol.NameColor, 1, 0x102030);
        Receive(NameColorProtocol.NameColor, 2, 0x405060);
        Receive(NameColorProtocol.GuildSet, 9, 0xFF0000FF);
        Assert.Equal(0x102030u, me.Brenx.OwnColor);

        var other = Somebody(2);
        other.GuildId = 9;
        all.Add(other);
        world.RaiseSpawned(other);
        Assert.Equal((0x405060u, new Vector4(0, 0, 1, 1)), (other.Brenx.OwnColor, other.Brenx.GuildColor));
        Assert.Equal(HudKit.Argb(0xFF405060), BrenxPlate.NameColorRule!(other, Vector4.One));
        Receive(NameColorProtocol.NameColor, 2, 0);
        Receive(NameColorProtocol.GuildErase, 9);
        feature.Tick(0);
        Assert.Equal((0u, null), (other.Brenx.OwnColor, other.Brenx.GuildColor));

        // Elsewhere, others have the old numbers.
        world.Me = new() { UniqueId = 3 };
        world.RaiseTeleported();
        Assert.Equal(0u, me.Brenx.OwnColor);
        feature.Detach();
        Assert.Null(BrenxPlate.NameColorRule);

        static ZyrEntity Somebody(uint uid)
        {
            var one = new SceneObject("somebody").Add<ZyrEntity>();
            one.Init(uid, SpawnKind.Player, "Somebody", null, null);
            return one;
        }
    }

    [Fact]
    public void WhoeverLostTheLineIsAskedBack()
    {
        List<string> heard = [];
        world.SendPacket = packet => heard.Add(Requests.Line(packet));
        world.AskSimpleSink = (title, _, answer) =>
        {
            heard.Add(title!);
            answer!(false);
        };
        world.TitledNoteBoxSink = (_, text, closed) =>
        {
            heard.Add(text);
            closed!();
            return true;
        };
        var feature = new ZyrReEnterFeature();
        feature.Attach(world, router);
        Dispatch(ReEnterProtocol.Opcode, 1, 0);
        Dispatch(ReEnterProtocol.Opcode, 2, 1);
        Dispatch(ReEnterProtocol.Opcode, 2, 9);
        Assert.Equal(["Capture The Flag Re-Enter", "74DA re-entry answer, flags: 00", "You have been disconnected during battle arena event by the AFK system.", "74DB re-entry answer, arena: 01"], heard);

        // Whoever closes the program has answered nothing.
        heard.Clear();
        stage.Host.Quit();
        Dispatch(ReEnterProtocol.Opcode, 1, 0);
        Assert.Equal(["Capture The Flag Re-Enter"], heard);
        feature.Detach();
    }

    void Receive(ushort opcode, params uint[] values) => Dispatch(opcode, [.. values.SelectMany(BitConverter.GetBytes)]);

    void Dispatch(ushort opcode, params byte[] bytes)
    {
        var packet = new KestravaSecurityApi.Packet(opcode);
        packet.WriteUInt8Array(bytes);
        packet.Lock();
        router.Dispatch(packet);
        router.Notify(packet);
    }

    static ClientSettings Settings(params (string Key, string Value)[] rows) => new(rows.Select(static row => KeyValuePair.Create(row.Key, (string?)row.Value)));
}
