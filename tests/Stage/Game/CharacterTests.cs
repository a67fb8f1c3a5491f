using ZyrMobile.Stage.Game.Brenx;
using ZyrMobile.Stage.Game.Lobby;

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
        Press(stage, Key.Tab);
        stage.Until(() => select.ChosenName != null);
        Click("GDR_BTN_DELETE");
        Press(stage, Key.Enter);
        stage.Until(() => Shows(told));

        // Out of the boxes, back to all characters, and to the title.
        stage.Until(() =>
        {
            Press(stage, Key.Escape);
            return select.ShowsOverview || stage.Screen<TitleScreen>() != null;
        });
        stage.Until(() =>
        {
            Press(stage, Key.Escape);
            return stage.Screen<TitleScreen>();
        });
    }

    [Fact]
    public void ALineCutWhileDeletingLeadsBackToTheCharacters()
    {
        using var stage = new GameStage();
        var select = Characters(stage);
        Press(stage, Key.Tab);
        stage.Until(() => select.ChosenName != null);
        stage.Servers.Switches.Drop = 0x7007;
        Click("GDR_BTN_DELETE");
        Press(stage, Key.Enter);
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
    public void ADeletionWhoseAnswerGetsLostIsFoundOut()
    {
        using var stage = new GameStage();
        var select = Characters(stage);
        Press(stage, Key.Tab);
        stage.Until(() => select.ChosenName != null);
        stage.ExpectSilence();
        stage.Servers.Switches.LostAnswer = true;
        Click("GDR_BTN_DELETE");
        Press(stage, Key.Enter);
        // That the server didn't answer is told for a moment only, until the list tells what it did.
        stage.Until(() => Shows("This character waits to be deleted."));

        stage.Until(() => select.ChosenName != null);
        stage.Servers.Switches.LostAnswer = true;
        Click("GDR_BTN_RECOVERY");
        Press(stage, Key.Enter);
        stage.Until(() => select.ChosenName != null && Find("GDR_BTN_RECOVERY") == null);
        Assert.False(Shows(LoginErrors.Unreachable));
    }

    [Fact]
    public void ADeletionShowsEvenIfTheListIsRefusedAfterIt()
    {
        using var stage = new GameStage();
        var select = Characters(stage);
        Press(stage, Key.Tab);
        stage.Until(() => select.ChosenName != null);
        stage.Servers.Switches.ListRefusal = 1033;
        Click("GDR_BTN_DELETE");
        Press(stage, Key.Enter);
        stage.Until(() => Shows("The world cannot be reached now."));
        stage.Until(() => select.ChosenName != null && Find("GDR_BTN_RECOVERY") != null);
    }

    [Fact]
    public void TheKeyboardReachesTheCharactersOfAllPages()
    {
        using var stage = new GameStage("ManyCharacters");
        var select = Characters(stage);
        var names = new List<string>();
        for (var i = 0; i < 6; i++)
        {
            Press(stage, Key.Tab);
            names.Add(stage.Until(() => select.ChosenName is { } name && name != names.LastOrDefault() ? name : null));
        }
        Assert.Equal(5, names.Distinct().Count());
        Assert.Equal(names[0], names[5]);
    }

    [Fact]
    public void EnterBeginsTheFirstCharacterOfANewAccount()
    {
        using var stage = new GameStage("NoCharacters");
        var select = Characters(stage);
        Press(stage, Key.Enter);
        stage.Until(() => select.ShowsRaces);
    }

    [Fact]
    public void WhoeverWantsANewCharacterDoesNotWaitForTheCamera()
    {
        using var stage = new GameStage("NoCharacters");
        var before = Characters(stage);
        before.CreateRequested!(LobbyCreateCatalog.RaceChina);
        stage.Until(stage.Screen<CharacterCreateScreen>).Cancelled!();
        var select = stage.Until(stage.Screen<CharacterSelectScreen>);
        stage.Until(() => Shows("Nobody is here yet."));
        Assert.False(select.ShowsOverview);
        Click("GDR_BTN_CREATE");
        stage.Until(() => select.ShowsRaces);
    }

    [Fact]
    public void ASlowServerIsAskedForTheCharactersAgain()
    {
        using var stage = new GameStage();
        var before = Characters(stage);
        before.CreateRequested!(LobbyCreateCatalog.RaceChina);
        stage.ExpectSilence();
        stage.Servers.Switches.Silence = 0x7007;
        stage.Until(stage.Screen<CharacterCreateScreen>).Cancelled!();
        stage.Until(() => Shows(LoginErrors.Unreachable));
        stage.Servers.Switches.Silence = 0;
        stage.Until(() =>
        {
            var select = stage.Screen<CharacterSelectScreen>()!;
            if (select.ShowsOverview)
                Press(stage, Key.Tab);
            return select.ChosenName;
        });
    }

    [Fact]
    public void TheAccountsPasscodeIsChangedFromTheOverview()
    {
        using var stage = new GameStage();
        stage.Servers.ClientSettings[SecondaryPasscode.EnableSetting] = "1";
        var select = Characters(stage);
        stage.Until(() => Find("GDR_BTN_START")?.Get<Button>() is { IsUsable: true });
        Click("GDR_BTN_START");
        var window = stage.Until(stage.Screen<ZyrPasscodeWindow>);
        Assert.Equal(SecondaryPasscode.ModeChangeOld, window.Mode);
        Press(stage, Key.Escape);
        Assert.True(window.Gone && select.ShowsOverview);
        Press(stage, Key.Enter);
        stage.Until(() => select.ChosenName);
        Assert.True(Shows("Start"));
    }

    [Fact]
    public void ARefusedEntryLeavesTheCharacterChosen()
    {
        using var stage = new GameStage("EntryRefusal=1044");
        var select = Characters(stage);
        // The second one comes while the camera still flies.
        Press(stage, Key.Enter);
        Press(stage, Key.Enter);
        stage.Until(() => Shows("The server is full."));
        Assert.Null(ZyrLoadingScreen.Current);
        Assert.Equal(Names.Account.Man, select.ChosenName);
        stage.Servers.Switches.EntryRefusal = 0;
        Press(stage, Key.Enter);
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
        Press(stage, Key.Enter);
        stage.Until(() => Shows("Choose a weapon, then clothes."));
        More("GDR_SLI_WEAPON");
        More("GDR_SLI_PROTECTOR");
        foreach (var (name, told) in new[] { ("A", "The name must have 2 to 12 letters."), ("Ro wan", "A name has only letters from A to Z, digits and \"_\", and no rude words."), (Names.Account.Man, "That name is taken.") })
        {
            Press(stage, Key.Tab);
            stage.Host.Window.Script.Type(name);
            stage.Host.Frame();
            Click("GDR_BTN_CHECK");
            stage.Until(() => Shows(told));
        }
        stage.Until(() => Find("GDR_BTN_OK")!.Get<Button>()!.IsUsable);
        Press(stage, Key.Tab);
        stage.Host.Window.Script.Type("Hazel");
        // The server makes her, but its answer never comes.
        stage.ExpectSilence();
        stage.Servers.Switches.LostAnswer = true;
        Press(stage, Key.Enter);
        Press(stage, Key.Enter);
        select = stage.Until(() => stage.Screen<CharacterSelectScreen>() is { ShowsOverview: true } next ? next : null);
        // Those of the lowest level stand last.
        Press(stage, Key.Tab, KeyModifiers.Shift);
        stage.Until(() => select.ChosenName != null);

        void More(string slider) => Find(slider)!.Find("GDR_BTN_NEXT")!.Get<Button>()!.Click();
    }

    /// <summary>Logs in, as after a lost line, to the characters.</summary>
    static CharacterSelectScreen Characters(GameStage stage)
    {
        var first = stage.LostCharacters();
        return stage.Until(() => stage.Screen<CharacterSelectScreen>() is { ShowsOverview: true } next && next != first ? next : null);
    }

    static void Press(GameStage stage, Key key, KeyModifiers modifiers = KeyModifiers.None)
    {
        stage.Host.Window.Script.Press(key, modifiers);
        stage.Host.Frame();
        stage.Host.Frame();
    }

    static void Click(string button) => Find(button)!.Get<Button>()!.Click();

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
