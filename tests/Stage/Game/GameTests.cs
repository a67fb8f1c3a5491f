using System.Text;
using ZyrMobile.Practice.Files;
using ZyrMobile.Practice.Tables;
using ZyrMobile.Stage.Game.Lobby;
using ZyrMobile.Stage.Game.SystemMenu;
using ZyrMobile.Stage.Game.Updater;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class GameTests
{
    [Fact]
    public void ALostConnectionIsTakenUpWhereThePlayerWas()
    {
        using var stage = new GameStage();

        // In the lobby the player comes back to the characters.
        var first = stage.LostCharacters();
        Assert.True(ZyrLoadingScreen.Current!.ReloginShown);
        var select = stage.Until(() => stage.Screen<CharacterSelectScreen>() is { } next && next != first ? next : null);
        Assert.Null(ZyrLoadingScreen.Current);

        // In the world it is the same character again, until the line has dropped too often.
        select.StartRequested!(Names.Account.Man);
        var world = stage.Until(() => stage.Game.World);
        for (var drop = 0; drop < ReloginRules.MaxRelogins - 1; drop++)
        {
            stage.Servers.Agent.DropAll();
            var last = world;
            world = stage.Until(() => stage.Game.World is { } next && next != last ? next : null);
        }
        stage.Servers.Agent.DropAll();
        stage.Title();
        stage.Until(() => Shows(ZyrGame.ReloginBudgetLine) && Shows("The connection to the server was lost."));
    }

    [Fact]
    public void ARefusedReturnIsToldInTheWordsOfTheGameFiles()
    {
        using var stage = new GameStage(prepare: static folder => File.AppendAllText(
            Directory.GetFiles(folder, "textuisystem.txt", SearchOption.AllDirectories).Single(),
            new TableRow(16).Set(1, "UIO_MSG_ERROR_SERVER_BUSY_CONNECT_IMPOSSIBILE").Set(TextLanguage.ColumnOf(TextLanguage.Current), "No seat is left") + "\r\n", Encoding.Unicode));
        stage.Characters().StartRequested!(Names.Account.Man);
        stage.Until(() => stage.Game.World);
        stage.Servers.Switches.LoginRefusal = (byte)LoginRefusal.ServerFull;
        stage.Servers.Agent.DropAll();
        stage.Until(() => Shows("No seat is left"));
    }

    [Fact]
    public void WhoseCharacterCantBeReadIsBackAtTheTitleAndLogsInAnew()
    {
        using var stage = new GameStage();
        var select = stage.Characters();
        stage.Servers.Agent.On(0x7001, static (client, _) =>
        {
            client.Send(0xB001, 1);
            client.Send(0x34A5);
            client.Send(0x3013, new byte[9]);
            client.Send(0x34A6);
        });
        select.StartRequested!(Names.Account.Man);
        stage.Title();
        stage.Until(() => Shows(LoginErrors.BadAnswer));
        stage.Characters();
    }

    [Fact]
    public void WhoeverIsLeavingIsNotLoggedInAgain()
    {
        using var stage = new GameStage();
        stage.Characters().StartRequested!(Names.Account.Man);
        stage.Until(() => stage.Game.World).Services.LeavesSoon();
        stage.Servers.Agent.DropAll();
        stage.Title();

        // Nor does he come back whose line breaks while the server counts.
        stage.Characters().StartRequested!(Names.Account.Man);
        stage.Until(() => stage.Game.World is { IsReady: true } world ? world : null).Services.Send(LogoutProtocol.Leave(LogoutProtocol.KindRestart));
        stage.Until(static () => ZyrSystemFeature.IsLeaving);
        stage.Servers.Agent.DropAll();
        stage.Title();
    }

    [Theory]
    [InlineData(PatchResult.UpdateNeeded, typeof(ZyrUpdateScreen))]
    [InlineData(PatchResult.TooOld, typeof(ZyrInstallScreen))]
    [InlineData(PatchResult.TooNew, typeof(TitleScreen))]
    public void ARefusedVersionLeadsToItsRemedy(byte code, Type screen)
    {
        using var stage = new GameStage($"VersionRefusal={code}");
        stage.Until(() => Components().Exists(screen.IsInstanceOfType));
    }

    [Fact]
    public void APlayersGameGoesWhereThePublisherSays()
    {
        using var publisher = new Publisher();
        using var stage = new GameStage(prepare: static folder => ClientInfoFiles.WritePort(folder, 1), local: false);
        // Whoever is kept out has something to send.
        publisher.Pages["/second"] = "<html>Gone</html>";
        stage.Until(static () => Shows("can't be used"));
        Assert.Contains("server config rejected (BadFormat)", File.ReadAllText(Path.Combine(ClientFiles.InstallRoot, ZyrUpdateLog.FileName)), StringComparison.Ordinal);
        publisher.Pages["/second"] = publisher.Config(1, stage.Servers.Gateway.Port);
        Press("Try again");
        var title = stage.Title();
        stage.Until(() => title.GatewayTask!() is { IsCompletedSuccessfully: true });
        Assert.Equal(1, Preferences.Current.Get(ZyrServerConfigGate.SerialKey + "second", 0));
    }

    [Theory]
    [InlineData("{ \"cut")]
    [InlineData("""{ "version": 9, "ZyrMobile.GameDataBytes": "many", "ZyrMobile.Region": ["North"], "zyr.device_mac": 12, "ZyrMobile.ClientRoot": "/gone" }""")]
    public void TheGameStartsWhateverItWasLeftWith(string preferences)
    {
        using var stage = new GameStage(prepare: folder =>
        {
            File.WriteAllText(Path.Combine(folder, Preferences.FileName), preferences);
            // Nothing can be saved either, as on a full disk.
            Directory.CreateDirectory(Path.Combine(folder, Preferences.FileName + ".next"));
        });
        var title = stage.Title();
        stage.Until(() => title.GatewayTask!() is { IsCompletedSuccessfully: true });
    }

    [Fact]
    public void AFileThatAVirusScannerHoldsIsReadAMomentLater()
    {
        FileStream? held = null;
        using var stage = new GameStage(prepare: folder =>
            held = new(Directory.GetFiles(folder, "leveldata.txt", SearchOption.AllDirectories).Single(), FileMode.Open, FileAccess.ReadWrite, FileShare.None));
        var release = Clock.Real + 1;
        stage.Until(() => Clock.Real > release);
        held!.Dispose();
        stage.Until(() => stage.Screen<TitleScreen>() != null || stage.Screen<ZyrRepairScreen>() != null);
        Assert.Null(stage.Screen<ZyrRepairScreen>());
    }

    [Fact]
    public void AFileThatDoesNotOpenStaysWhenTheRepairIsDeclined()
    {
        var path = "";
        FileStream? held = null;
        using var stage = new GameStage(prepare: folder =>
        {
            path = Directory.GetFiles(folder, "leveldata.txt", SearchOption.AllDirectories).Single();
            held = new(path, FileMode.Open, FileAccess.ReadWrite, FileShare.None);
        });
        stage.Until(stage.Screen<ZyrRepairScreen>);
        Press("Cancel");
        Assert.True(Shows(path));
        held!.Dispose();
        Press("Check again");
        stage.Title();
        Assert.True(File.Exists(path));
    }

    static void Press(string label) =>
        Components().OfType<Button>().Single(button => button.Owner.GetBelow<Label>()?.Text == label).Click();

    static bool Shows(string text) => Components().OfType<Label>().Any(label => label.Text.Contains(text, StringComparison.Ordinal));

    static List<Component> Components()
    {
        var all = new List<Component>();
        Scene.Current.Collect(all);
        return all;
    }
}
