using ZyrMobile.Stage.Game.Brenx;
using ZyrMobile.Stage.Game.Lobby;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

/// <summary>Choosing and making characters while the server doesn't play along.</summary>
[Collection("engine")]
public sealed class CharacterTests
{
    [Theory]
    [InlineData("LobbyRefusal=1033", "The world cannot be reached now.")]
    [InlineData("LobbyRefusal=1040", "That name is taken.")]
    [InlineData("LobbyRefusal=4711", "(S4711)")]
    public void ARefusedDeletionIsToldAndLeavesAWayOn(string switches, string told)
    {
        using var stage = new GameStage(switches);
        var select = Characters(stage);
        Choose(stage, select);
        Click(stage, "GDR_BTN_DELETE");
        Click(stage, "GDR_BTN_WACCEPT");
        stage.Until(() => Shows(told));

        // Out of the boxes, back to all characters, and to the title.
        foreach (var (name, isPassed) in new (string, Func<bool>)[]
        {
            ("GDR_BTN_NDOK", static () => true), ("GDR_BTN_WCANCEL", static () => true), ("GDR_BTN_OVERVIEW", () => select.ShowsOverview),
            ("GDR_BTN_BACK", () => stage.Screen<TitleScreen>() != null),
        })
        {
            if (Find(name) != null)
                Click(stage, name);
            stage.Until(isPassed);
        }
    }

    [Fact]
    public void ALineCutWhileDeletingLeadsBackToTheCharacters()
    {
        using var stage = new GameStage();
        var select = Characters(stage);
        Choose(stage, select);
        stage.Servers.Switches.Drop = 0x7007;
        Click(stage, "GDR_BTN_DELETE");
        Click(stage, "GDR_BTN_WACCEPT");
        stage.Until(() => select.Gone);
        stage.Servers.Switches.Drop = 0;
        stage.Until(() => stage.Screen<CharacterSelectScreen>() is { ShowsOverview: true }, seconds: 60);
    }

    [Fact]
    public void ALineThatDiesBetweenTwoScreensIsNoticedByTheSecond()
    {
        using var stage = new GameStage("Drop=0x7007");
        using var login = new ZyrLogin(new()
        {
            Version = 7,
            GatewayPort = (ushort)stage.Servers.Gateway.Port,
            Divisions = [new() { Name = "Practice", Gateways = ["127.0.0.1"] }],
        });
        var lost = login.LoginAsync(Names.Account.User, Names.Account.Password, 64);
        stage.Until(() => lost.IsFaulted && !login.Agent!.IsConnected);
        Assert.True(new LobbyAgentWatch().Dropped(login));
    }

    [Fact]
    public void ADeletionShowsEvenIfTheListIsRefusedAfterIt()
    {
        using var stage = new GameStage();
        var select = Characters(stage);
        Choose(stage, select);
        stage.Servers.Switches.ListRefusal = 1033;
        Click(stage, "GDR_BTN_DELETE");
        Click(stage, "GDR_BTN_WACCEPT");
        stage.Until(() => Shows("The world cannot be reached now."));
        stage.Until(() => select.ChosenName != null && Find("GDR_BTN_RECOVERY") != null);
    }

    [Fact]
    public void TheAccountsPasscodeIsChangedFromTheOverview()
    {
        using var stage = new GameStage();
        stage.Servers.ClientSettings[SecondaryPasscode.EnableSetting] = "1";
        var select = Characters(stage);
        stage.Until(() => Find("GDR_BTN_START")?.Get<Button>() is { IsUsable: true });
        Click(stage, "GDR_BTN_START");
        var window = stage.Until(stage.Screen<ZyrPasscodeWindow>);
        Assert.Equal(SecondaryPasscode.ModeChangeOld, window.Mode);
        Press(stage, Key.Escape);
        Assert.True(window.Gone && select.ShowsOverview);
        Choose(stage, select);
        Assert.True(Shows("Start"));
    }

    [Fact]
    public void ARefusedEntryLeavesTheCharacterChosen()
    {
        using var stage = new GameStage("EntryRefusal=1044");
        var select = Characters(stage);
        Choose(stage, select);
        Click(stage, "GDR_BTN_START");
        stage.Until(() => Shows("The server is full."));
        Assert.Null(ZyrLoadingScreen.Current);
        Assert.Equal(Names.Account.Man, select.ChosenName);
        stage.Servers.Switches.EntryRefusal = 0;
        Click(stage, "GDR_BTN_START");
        stage.Until(() => stage.Game.World);
    }

    [Fact]
    public void ANewCharacterNeedsWeaponArmourAndAFreeName()
    {
        using var stage = new GameStage();
        var select = Characters(stage);
        select.CreateRequested!(LobbyCreateCatalog.RaceEurope);
        stage.Until(stage.Screen<CharacterCreateScreen>);
        stage.Until(() => Find("Loading") == null);
        Click(stage, "GDR_BTN_OK");
        stage.Until(() => Shows("Choose a weapon, then clothes."));
        More("GDR_SLI_WEAPON");
        More("GDR_SLI_PROTECTOR");
        foreach (var (name, told) in new[] { ("A", "The name must have 2 to 12 letters."), ("Ro wan", "A name has only letters from A to Z, digits and \"_\", and no rude words."), (Names.Account.Man, "That name is taken.") })
        {
            NameField.Text = name;
            Click(stage, "GDR_BTN_CHECK");
            stage.Until(() => Shows(told));
        }
        stage.Until(() => Find("GDR_BTN_OK")!.Get<Button>()!.IsUsable);
        NameField.Text = "Hazel";
        Click(stage, "GDR_BTN_OK");
        Click(stage, "GDR_BTN_WCREATE");
        select = stage.Until(() => stage.Screen<CharacterSelectScreen>() is { ShowsOverview: true } next ? next : null);
        Choose(stage, select, LobbyPages.Order(stage.Game.Login!.Characters!.Characters).FindIndex(static character => character.Name == "Hazel"));
        Assert.Equal("Hazel", select.ChosenName);

        void More(string slider) => Find(slider)!.Find("GDR_BTN_NEXT")!.Get<Button>()!.Click();
    }

    /// <summary>Logs in, as after a lost line, to the characters.</summary>
    static CharacterSelectScreen Characters(GameStage stage)
    {
        var first = stage.LostCharacters();
        return stage.Until(() => stage.Screen<CharacterSelectScreen>() is { ShowsOverview: true } next && next != first ? next : null);
    }

    static PcEdit NameField => Find("GDR_EDIT_NAME")!.GetBelow<PcEdit>(inactiveToo: true)!;

    /// <summary>Chooses somebody, and waits for the camera.</summary>
    static void Choose(GameStage stage, CharacterSelectScreen select, int index = 0)
    {
        stage.Until(() =>
        {
            if (select.ShowsOverview)
                select.Select(index);
            return select.ChosenName != null;
        });
    }

    static void Press(GameStage stage, Key key)
    {
        stage.Host.Window.Script.Press(key);
        stage.Host.Frame();
        stage.Host.Frame();
    }

    /// <summary>Clicks a button as soon as it can be used.</summary>
    static void Click(GameStage stage, string button) => stage.Until(() => Find(button)?.Get<Button>() is { IsUsable: true } found ? found : null).Click();

    static SceneObject? Find(string name) => All<Graphic>().Select(graphic => graphic.Owner).SelectMany(Above).FirstOrDefault(node => node.Name == name);

    static IEnumerable<SceneObject> Above(SceneObject? node)
    {
        for (; node != null; node = node.Parent)
            yield return node;
    }

    static bool Shows(string text) => All<Label>().Exists(label => label.Text.Contains(text, StringComparison.Ordinal));

    static List<T> All<T>() where T : class
    {
        var all = new List<T>();
        Scene.Current.Collect(all);
        return all;
    }
}
