namespace ZyrMobile.Tests.Stage.UI;

[Collection("engine")]
public sealed class LoadingScreenTests
{
    [Fact]
    public void OneScreenCoversEverythingUntilItIsClosed()
    {
        string[] names = ["loading_europe_1", "loading_europe_2", "loading_zangan", "gauge_loading"];
        using var stage = new KitStage(pictures: names.ToDictionary(static name => LoadingScreen.Folder + name + ".ddj", static _ => KitStage.Picture(40, 30)));
        Assert.Null(ZyrLoadingScreen.Show(null, LoadingScreen.ModeEnterWorld, 0));
        var (taps, answers) = (0, 0);
        var below = stage.Place("Below", 0, 0, 1280, 720).Owner;
        below.Add<Picture>();
        below.Add<Button>().Clicked += () => taps++;
        below.Add<ZyrEnterKey>(key => key.Enter = () => answers++);

        var screen = ZyrLoadingScreen.Show(stage.Canvas, LoadingScreen.ModeEnterWorld, 0)!;
        var picture = screen.Owner.Find("Picture")!.Get<Picture>()!;
        Shows("loading_europe_");
        var first = picture.Texture;
        Assert.Equal(new Vector2(1280, 960), picture.Rect.Size);
        Assert.Same(screen, ZyrLoadingScreen.Show(stage.Canvas, LoadingScreen.ModeEnterWorld, 0));
        Assert.Same(first, picture.Texture);
        ZyrLoadingScreen.Show(stage.Canvas, LoadingScreen.ModeTeleport, 25000);
        Shows("loading_zangan");
        Assert.True(first!.Gone);

        var fill = screen.Owner.Find("Fill")!.Get<Picture>()!;
        foreach (var (given, share) in ((float, float)[])[(0.5f, 0.5f), (7, 1), (-3, 0), (float.NaN, 0)])
        {
            screen.SetProgress(given);
            Assert.Equal((share > 0, share, MathF.Round(851 * share)), (fill.IsEnabled, fill.Part.Width, fill.Rect.Size.X));
        }

        var back = 0;
        screen.ShowRelogin("Again …", () => back++);
        stage.Frames();
        stage.Tap(640, 720 - 150 - 30);
        stage.Tap(640, 720 - 150 - 30);
        stage.Press(Key.Enter);
        Assert.Equal((1, 0, 0, true), (back, taps, answers, screen.ReloginShown));
        screen.HideRelogin();
        ZyrLoadingScreen.CloseCurrent();
        stage.Frames();
        Assert.Equal((null, true), (ZyrLoadingScreen.Current, picture.Gone));
        stage.Tap(640, 200);
        stage.Wait(0.5f);
        stage.Press(Key.Enter);
        Assert.Equal((1, 1), (taps, answers));

        // A worker decodes it.
        void Shows(string name)
        {
            for (var end = Clock.Real + 60; picture.Texture?.Name.StartsWith(LoadingScreen.Folder + name) != true && Clock.Real < end;)
                stage.Frames();
            Assert.StartsWith(LoadingScreen.Folder + name, picture.Texture?.Name);
        }
    }
}
