using ZyrMobile.Client;
using ZyrMobile.Practice.Files;
using ZyrMobile.Practice.Layouts;
using ZyrMobile.Stage.Game.Lobby;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class TitleTests
{
    const ushort LogIn = 0x6102;

    /// <summary>Whatever the server does to a login, the player can try again and gets in.</summary>
    [Theory]
    [InlineData("LoginRefusal=3", "logged in already")]
    [InlineData("AgentRefusal=4", "full")]
    [InlineData("Drop=0x6102", "not answering")]
    [InlineData("Damage=0x6102", "")]
    [InlineData("Silence=0x6102", null)]
    [InlineData("Drop=0x6103", "not answering")]
    [InlineData("Silence=0x6103", null)]
    public void EveryTroubleLeavesAWayOn(string trouble, string? told)
    {
        using var stage = new GameStage(trouble);
        var title = Ready(stage);
        Enter(stage, "mistyped");
        stage.Until(() => title.KeepsSession);
        if (told == null)
        {
            // The server says nothing: the player gives up.
            stage.Host.Window.Script.Press(Key.Escape);
            stage.Host.Frame();
        }
        stage.Until(() => !title.KeepsSession);
        if (told != null)
        {
            stage.Until(() => Find<PcTextList>("GDR_TEXT_MESSAGE").LineText(0)?.Contains(told, StringComparison.OrdinalIgnoreCase));
            Assert.Equal("", Find<InputField>("GDR_EDIT_PASS").Text);
        }

        var switches = stage.Servers.Switches;
        (switches.LoginRefusal, switches.AgentRefusal, switches.Drop, switches.Damage, switches.Silence) = (0, 0, 0, 0, 0);
        Rest(stage);
        Enter(stage, Names.Account.Password);
        stage.Until(stage.Screen<CharacterSelectScreen>);
        Assert.Equal(Names.Account.User, Preferences.Current.Get(TitleScreen.LastUserKey, ""));
    }

    [Fact]
    public void WhatWentWrongCanStillBeReadOnceTheServersAnswerAgain()
    {
        using var stage = new GameStage($"Drop={LogIn},Identifies");
        Ready(stage);
        Enter(stage, "a");
        stage.Until(() => Messages(1));
        Assert.Equal(LoginErrors.Unreachable, Messages(0));
    }

    [Fact]
    public void APasswordIsNeverTypedWhereItCanBeRead()
    {
        using var stage = new GameStage("LoginRefusal=3");
        var title = Ready(stage);
        var (user, password) = (Find<InputField>("GDR_EDIT_ID"), Find<InputField>("GDR_EDIT_PASS"));
        stage.Until(() => user.IsTyping);
        Enter(stage, "mistyped");
        stage.Until(() => !title.KeepsSession && password.IsTyping);
        // Enter without a password does nothing, and leaves the cursor where it is.
        Rest(stage);
        stage.Host.Window.Script.Press(Key.Enter);
        stage.Host.Frame();
        stage.Host.Frame();
        stage.Host.Window.Script.Type("secret");
        stage.Until(() => password.Text == "secret");
        Assert.Equal(Names.Account.User, user.Text.Trim());

        // While a login runs, Tab leads nowhere.
        stage.Servers.Switches.Silence = LogIn;
        Enter(stage, "mistyped");
        stage.Host.Window.Script.Press(Key.Tab);
        stage.Host.Frame();
        stage.Host.Frame();
        Assert.True(title.KeepsSession && !user.IsTyping);
    }

    [Fact]
    public void WhoeverTypesHisNameGoesOnWithIt()
    {
        using var stage = new GameStage($"Silence={LogIn}");
        var title = Ready(stage);
        var user = Find<InputField>("GDR_EDIT_ID");
        stage.Until(() => user.IsTyping);
        Type("Li");
        // A box that comes by itself.
        Find<Button>("GDR_BTN_CANCEL").Click();
        stage.Host.Frame();
        Assert.False(user.IsTyping);
        stage.Host.Window.Script.Press(Key.Escape);
        stage.Until(() => user.IsTyping);
        Type("nn");

        // The end of a login during which he puts his name right.
        Find<InputField>("GDR_EDIT_PASS").SetSilently("a");
        Find<Button>("GDR_BTN_OK").Click();
        Assert.True(title.KeepsSession);
        Find<Button>("GDR_BTN_CANCEL").Click();
        stage.Until(() => !title.KeepsSession);
        stage.Host.Frame();
        Type("et");
        Assert.Equal("Linnet", user.Text);

        void Type(string text)
        {
            stage.Host.Window.Script.Type(text);
            stage.Host.Frame();
            stage.Host.Frame();
        }
    }

    [Fact]
    public void OneLoginRunsAtATimeAndKnowsItsServer()
    {
        using var stage = new GameStage($"Silence={LogIn}");
        Ready(stage);
        Enter(stage, "a");
        stage.Until(() => !Find<Button>("GDR_BTN_OK").IsUsable);
        Assert.False(Find<Button>("GDR_BTN_SERVER").IsUsable);
        Find<Button>("GDR_BTN_CANCEL").Click();
        Rest(stage);

        // A server that was closed for good: the player chooses another one.
        Scene.Current.Find("GDR_STA_SERVER")!.GetBelow<Label>()!.Text = "Gone";
        Enter(stage, "a");
        stage.Until(() => Scene.Current.Find("GDR_LIST_SERVER") is { IsActive: true });
    }

    [Fact]
    public void NobodyLogsInBehindAQuestion()
    {
        using var stage = new GameStage($"Silence={LogIn}");
        var title = Ready(stage);
        Find<Button>("GDR_BTN_CANCEL").Click();
        Find<InputField>("GDR_EDIT_ID").SetSilently(Names.Account.User);
        Find<InputField>("GDR_EDIT_PASS").SetSilently("a");
        Find<InputField>("GDR_EDIT_PASS").Submit();
        Assert.False(title.KeepsSession);
        stage.Host.Window.Script.Press(Key.Escape);
        stage.Host.Frame();
        Find<InputField>("GDR_EDIT_PASS").Submit();
        Assert.True(title.KeepsSession);
    }

    [Fact]
    public void TheLinkOfABlockedAccountCanBeTapped()
    {
        using var stage = new GameStage("Blocked");
        Ready(stage);
        Enter(stage, "a");
        var link = stage.Until(() => Scene.Current.Find("BlockDetail"));
        stage.Host.Frame();
        Assert.True(UiInput.TopAt(((UiRect)link.Transform).ScreenArea.Center)?.Object.IsBelow(link));
    }

    [Fact]
    public void AStallThatNoGatewayCanEndIsToldOf()
    {
        using var stage = new GameStage();
        var title = Ready(stage);
        // No gateway is left that could end a stall.
        title.ShowOfflineStallDialog();
        title.AnswerOfflineStall(yes: true);
        Assert.Equal(LoginErrors.Other, Messages(0));
    }

    [Fact]
    public void AnotherRegionEndsTheQuestionsOfTheLast()
    {
        using var stage = new GameStage("OfflineStall", static folder => ClientInfoFiles.WriteRegions(new(folder), true));
        var title = Ready(stage);
        Enter(stage, "a");
        stage.Until(() => Scene.Current.Find("Offline Stall"));
        var chosen = ZyrRegions.Saved;
        Scene.Current.Find("RegionDropList")!.Find("Box")!.Get<Button>()!.Click();
        // The quickest was chosen, which may be either of those that answer.
        Scene.Current.Find("RegionDropList")!.Find(chosen == Names.Account.Farm ? "Row 1" : "Row 0")!.Get<Button>()!.Click();
        Assert.NotEqual(chosen, ZyrRegions.Saved);
        stage.Host.Frame();
        Assert.False(title.KeepsSession);
    }

    [Fact]
    public void RegionsShowHowQuicklyTheyAnswer()
    {
        using var stage = new KitStage();
        var info = new ClientInfo { Divisions = [new() { Name = "North" }, new() { Name = "Far South" }, new() { Name = "East" }] };
        Assert.Null(RegionDropList.Build(stage.Canvas, new() { Divisions = [new()] }, 1));
        var regions = RegionDropList.Build(stage.Canvas, info, 1)!;
        var picked = new List<int>();
        regions.Picked = picked.Add;
        regions.Fader.Set(1);
        regions.Place(400, 100);
        regions.Show(0, [40, null, 250]);
        regions.Open();
        stage.Frames();
        Assert.Equal(["Region", "North", "40 ms", "North", "40 ms", "Far South", "Closed", "East", "250 ms"], Texts());

        regions.Pick(1);
        regions.Pick(0);
        regions.Pick(2);
        Assert.Equal([2], picked);
        Assert.False(regions.IsOpen);
        regions.Locked = static () => true;
        regions.Open();
        Assert.False(regions.IsOpen);

        static List<string> Texts()
        {
            var labels = new List<Label>();
            Scene.Current.Collect(labels);
            return [.. labels.Select(label => label.Text)];
        }
    }

    [Fact]
    public void TheGatewaysTroubleIsNoLongerToldOnceItAnswers()
    {
        using var stage = new GameStage("Identifies");
        var title = Ready(stage);
        title.AddTrouble("dropped");
        var attempt = Task.FromException(new IOException("gone"));
        title.GatewayTask = () => attempt;
        stage.Host.Frame();
        Assert.Equal(LoginErrors.Unreachable, Messages(0));
        // What the servers say of the player's computer may be why: it stands below.
        title.ReconnectGateway!();
        stage.Until(() => Messages(1));
        attempt = Task.FromResult(1);
        stage.Host.Frame();
        Assert.Null(Messages(0));
        title.AddTrouble("dropped");
        attempt = Task.FromResult(2);
        stage.Host.Frame();
        Assert.Null(Messages(0));
    }

    [Fact]
    public void TheLoginWindowStaysAboveTheKeyboard()
    {
        var folder = Directory.CreateTempSubdirectory("kestrava-title-");
        LayoutFiles.Write(new(folder.FullName));
        using var stage = new KitStage(phone: true);
        var context = new LobbyContext
        {
            Canvas = stage.Canvas,
            Registry = new(path => File.ReadAllBytes(Path.Combine(folder.FullName, "Media", path.Replace('\\', '/')))),
        };
        Preferences.Current.Set(TitleScreen.RecentServerKey, "any");
        TitleScreen.Show(context, flight: false);
        stage.Frames();
        var (window, version) = ((UiRect)Scene.Current.Find("GDR_STA_LOGINWINDOW")!.Transform, (UiRect)Scene.Current.Find("Version")!.Transform);
        var (home, kept) = (window.ScreenArea, version.ScreenArea);

        SoftKeyboard.Measure = static () => 250;
        Find<InputField>("GDR_EDIT_PASS").StartTyping();
        stage.Wait(2);
        Assert.Equal(250 + TitleScreen.KeyboardGapPx, window.ScreenArea.Bottom, 1f);
        Assert.Equal(kept.Bottom, version.ScreenArea.Bottom, 0.1f);

        // Never beyond the top.
        SoftKeyboard.Measure = static () => 650;
        stage.Wait(2);
        Assert.Equal(720, window.ScreenArea.Top, 1f);
        SoftKeyboard.Measure = static () => 0;
        stage.Wait(2);
        Assert.Equal(home, window.ScreenArea);
        folder.Delete(recursive: true);
    }

    static TitleScreen Ready(GameStage stage)
    {
        var title = stage.Title();
        stage.Until(() => title.GatewayTask!() is { IsCompletedSuccessfully: true });
        stage.Until(() =>
        {
            Find<LobbyTapArea>("Scene").Tap(new PointerEvent());
            return title.WindowsShown;
        });
        stage.Until(() => Find<Button>("GDR_BTN_SACCEPT").IsUsable);
        Find<Button>("GDR_BTN_SACCEPT").Click();
        stage.Until(() => Find<Button>("GDR_BTN_OK").IsUsable);
        return title;
    }

    static void Enter(GameStage stage, string password)
    {
        Find<InputField>("GDR_EDIT_ID").SetSilently($" {Names.Account.User} ");
        Find<InputField>("GDR_EDIT_PASS").SetSilently(password);
        // A real click takes the cursor out of the fields first.
        UiInput.Select(null);
        Find<Button>("GDR_BTN_OK").Click();
        stage.Host.Frame();
    }

    /// <summary>Between two logins the title rests a little.</summary>
    static void Rest(GameStage stage)
    {
        var until = Clock.UnscaledTime + TitleScreen.ConnectCooldown;
        stage.Until(() => Clock.UnscaledTime > until && Find<Button>("GDR_BTN_OK").IsUsable);
    }

    static string? Messages(int line) => Find<PcTextList>("GDR_TEXT_MESSAGE").LineText(line);

    static T Find<T>(string name) where T : Component => Scene.Current.Find(name)!.Get<T>()!;
}
