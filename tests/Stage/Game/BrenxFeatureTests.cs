using ZyrMobile.Stage.Game.Brenx;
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

    static ClientSettings Settings(params (string Key, string Value)[] rows) => new(rows.Select(static row => KeyValuePair.Create(row.Key, (string?)row.Value)));
}
