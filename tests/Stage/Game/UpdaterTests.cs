using ZyrMobile.IO;
using ZyrMobile.Practice.Servers;
using ZyrMobile.Release;
using ZyrMobile.Stage.Game.Updater;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class UpdaterTests
{
    [Fact]
    public void ALongFailureIsShownWholeAndPushesTheButtonsDown()
    {
        using var stage = new KitStage();
        var view = new ZyrUpdaterView(ZyrUi.Fill(ZyrUi.Rect(stage.Canvas, "Screen")));
        var detail = $"http://mirror.example/{new string('x', 300)}/Data.zip: the response ended, and what came is kept";
        view.ShowDialog(920, [new("It has not finished.", 28), new(detail, 19), new("Try again later.", 21, ZyrUpdaterView.Grey)], ("Try again", static () => { }));
        stage.Frames();

        var dialog = (UiRect)stage.Canvas.Owner.Find("Dialog")!.Transform;
        var labels = new List<Label>();
        dialog.Owner.CollectBelow(labels);
        Assert.Equal(["It has not finished.", detail, "Try again later.", "Try again"], labels.Select(static label => label.Text));
        Assert.InRange(dialog.ScreenArea.Height, 200, 700);
        for (var i = 0; i < labels.Count; i++)
        {
            var area = labels[i].Rect.ScreenArea;
            Assert.True(area.Min.X >= dialog.ScreenArea.Min.X && area.Max.X <= dialog.ScreenArea.Max.X);
            if (i > 0)
                Assert.True(area.Max.Y <= labels[i - 1].Rect.ScreenArea.Max.Y - labels[i - 1].PreferredHeight + 1, $"{labels[i].Text} lies over the line above");
        }
    }

    [Theory]
    [InlineData(-1, "?", "?")]
    [InlineData(0, "0.0 MB", "0 s")]
    [InlineData(3_000, "0.0 MB", "50 min")]
    [InlineData(104_857_600, "100 MB", "29127.1 h")]
    [InlineData(1_073_741_824, "1.0 GB", "298261.6 h")]
    public void SizesAndTimesAreShort(long number, string size, string time) =>
        Assert.Equal((size, time), (ZyrUpdaterView.Size(number), ZyrUpdaterView.Eta(number)));

    [Fact]
    public void HalfAGameOnTheServerIsNotInstalledWithoutEnd()
    {
        var site = Directory.CreateTempSubdirectory("kestrava-site-").FullName;
        Directory.CreateDirectory(Path.Combine(site, "download"));
        File.WriteAllText(Path.Combine(site, "download", GameManifest.FileName), new GameManifest { Version = 5 }.Write());
        var usual = UpdateServer.BaseUrl;
        using var mirror = new MirrorServer(site);
        UpdateServer.BaseUrl = mirror.Url;
        try
        {
            using var publisher = new Publisher();
            using var stage = new GameStage(prepare: static folder => Directory.Delete(Path.Combine(folder, "Map")), local: false);
            publisher.Pages["/second"] = publisher.Config(1, stage.Servers.Gateway.Port);
            stage.Until(static () => Labels().Any(static text => text.Contains("does not offer the whole game")));
        }
        finally
        {
            UpdateServer.BaseUrl = usual;
            Directory.Delete(site, recursive: true);
        }
    }

    [Fact]
    public void AGatewayThatGoesInCirclesIsNotFollowedWithoutEnd()
    {
        var game = Directory.CreateTempSubdirectory("kestrava-circles-").FullName;
        using (var stage = new KitStage())
        using (var even = new DownloadServer())
        using (var odd = new DownloadServer())
        {
            var asked = 0;
            foreach (var server in (DownloadServer[])[even, odd])
            {
                server.Add("Data", "news.txt", [1]);
                server.Update.Version = server == even ? 188u : 189u;
            }
            ZyrUpdateScreen.Show(stage.Canvas, game, writable: true, 187, Refusal(), () => Task.FromResult<PatchResult?>(Refusal()),
                static () => Assert.Fail("accepted"), static () => Assert.Fail("installed anew"));
            for (var until = Clock.Real + 60; !Labels().Contains("Try again"); Thread.Sleep(5))
            {
                Assert.True(Clock.Real < until, string.Join('\n', Labels()));
                stage.Frames();
            }
            Assert.Contains("Patching has not finished. Please try again. [Error Code(3)]", Labels());
            Assert.Equal(3, asked);

            PatchResult Refusal() => new() { ErrorCode = PatchResult.UpdateNeeded, Update = (asked++ % 2 == 0 ? even : odd).Update };
        }
        Directory.Delete(game, recursive: true);
    }

    [Fact]
    public void ANoticeWaitsWhileThePlayerThinksAboutARepair()
    {
        using var publisher = new Publisher();
        using var stage = new GameStage(local: false);
        publisher.Pages["/second"] = publisher.Config(1, stage.Servers.Gateway.Port);
        var title = stage.Title();
        stage.Until(() => title.WindowsShown && title.GatewayTask!() is { IsCompletedSuccessfully: true });
        title.RepairRequested!();
        stage.Servers.Gateway.GoAway();
        stage.Servers.Gateway.DropAll();
        var end = Clock.Real + 3;
        stage.Until(() => Clock.Real > end);
        Assert.False(IsTold());
        List<Button> buttons = [];
        Scene.Current.Find("Repair screen")!.CollectBelow(buttons);
        buttons.Single(static button => button.Owner.GetBelow<Label>()?.Text == "Cancel").Click();
        stage.Until(IsTold);

        static bool IsTold() => Labels().Contains("Cannot connect to the server.");
    }

    static IEnumerable<string> Labels()
    {
        var all = new List<Label>();
        Scene.Current.Collect(all);
        return all.Select(static label => label.Text);
    }
}
