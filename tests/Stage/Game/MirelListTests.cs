using ZyrMobile.Stage.Game.Community;
using ZyrMobile.Stage.Game.Mall;
using ZyrMobile.Tests.Stage.UI;

namespace ZyrMobile.Tests.Stage.Game;

[Collection("engine")]
public sealed class MirelListTests
{
    [Fact]
    public void TheServerIsAskedOnceAndItsRowsAreScrolled()
    {
        using var stage = new KitStage();
        ClientFiles.Root = PracticeFolder.Original();
        ZyrUiTextures.ReadFrom(ClientFiles.ReadMedia);
        List<string> sent = [];
        var list = new MallMirelList(new()
        {
            Root = stage.Canvas, Layouts = InterfaceRegistry.Shared(ClientFiles.Files, ClientFiles.ReadMedia),
            Send = packet =>
            {
                sent.Add(Requests.Line(packet));
                return true;
            },
        });
        list.Open(isBought: true);
        stage.Frames();
        var search = (UiRect)Scene.Current.Find("#12")!.Transform;
        var period = Scene.Current.Find("#10")!.Get<PcCombo>()!;
        period.Selected = 3;
        for (var i = 0; i < 2; i++)
            stage.Tap(search.ScreenArea.Center.X, 720 - search.ScreenArea.Center.Y);
        Assert.Equal(["711A mirel list request: 0104"], sent);
        list.Refused();
        stage.Tap(search.ScreenArea.Center.X, 720 - search.ScreenArea.Center.Y);
        Assert.Equal(["711A mirel list request: 0104", "711A mirel list request: 0104"], sent);

        list.Show(MallProtocol.ListBuy, [.. Enumerable.Range(1, 25).Select(static i => new MallProtocol.MirelListRow(uint.MaxValue, 0))]);
        stage.Frames();
        stage.Host.Window.Script.Wheel(((UiRect)Scene.Current.Find("#108")!.Transform).ScreenArea.Center, -99);
        stage.Frames(2);
        Assert.Equal(("015", "025"), (Number("#28"), Number("#144")));
        Assert.Equal("107374182375Mirel", Scene.Current.Find("#401")!.GetBelow<PcText>()!.Text);

        // Behind the mall it can't be seen, and its button brings it back.
        var mall = stage.Place("mall", 0, 0, 800, 600);
        list.Open(isBought: false);
        Assert.Equal((1, "025"), (Scene.Current.Find("Mirel list")!.Index - mall.Owner.Index, Number("#144")));
        stage.Tap(search.ScreenArea.Center.X, 720 - search.ScreenArea.Center.Y);
        list.CloseForMall();
        Assert.Equal("711A mirel list request: 01FF", sent[^1]);
        Assert.False(list.IsOpen);

        // Gifts are told before anybody wants to see them.
        list.Show(MallProtocol.ListBuy + 1, [new(7, 0)]);
        list.Open(isBought: false);
        stage.Frames(2);
        Assert.Equal("7Mirel", Scene.Current.Find("#401")!.GetBelow<PcText>()!.Text);

        static string Number(string row) => CommunityUi.Child((UiRect)Scene.Current.Find(row)!.Transform, 25)!.Owner.GetBelow<PcText>()!.Text;
    }
}
