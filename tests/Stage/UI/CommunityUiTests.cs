using ZyrMobile.Stage.Game.Alchemy;
using ZyrMobile.Stage.Game.Community;

namespace ZyrMobile.Tests.Stage.UI;

[Collection("engine")]
public sealed class CommunityUiTests
{
    [Fact]
    public void ControlsAreFoundByNumberAndClass()
    {
        using var stage = new KitStage();
        Ui2dtControl Record(int id, int parent, int y, string kind = "") =>
            new() { Id = id, ParentId = parent, Y = y, Width = 10, Height = 10, Class = kind, KindCode = (int)Ui2dtKind.Static };
        var window = PcLayoutBuilder.BuildNif(stage.Canvas,
        [
            new() { Id = 1, Width = 300, Height = 200 }, Record(123, 1, 0), Record(3, 1, 5), Record(40, 3, 70, "CIFButton"), Record(12, 3, 10, "CIFButton"),
            Record(41, 3, 40, "CIFButton"), Record(12, 1, 90),
        ], null, 1);
        Assert.Equal(-90, CommunityUi.Child(window.Root, 12)!.AnchoredPosition.Y);
        var box = CommunityUi.Child(window.Root, 3);
        Assert.Equal(-5, CommunityUi.Child(box, 12)!.AnchoredPosition.Y);
        Assert.Same(CommunityUi.Child(box, 40), CommunityUi.Find(window.Root, 40));
        Assert.Null(CommunityUi.Find(window.Root, 4));
        Assert.Equal([-5, -35, -65], CommunityUi.ChildrenOfClass(box, "CIFButton").Select(static rect => rect.AnchoredPosition.Y));

        var closed = 0;
        CommunityUi.DecorateFrame(window, "Friends", 1).Clicked += () => closed++;
        stage.Tap(300 - 26 + 8, 18);
        Assert.Equal((1, "Friends"), (closed, window.Text("Title")!.Text));
    }

    [Fact]
    public void TheLogNamesWhatALayoutLacksOnce()
    {
        using var stage = new KitStage();
        var window = PcLayoutBuilder.BuildNif(stage.Canvas,
        [
            new() { Id = 1, Width = 300, Height = 200, Class = "CNIFGaps" }, new() { Id = 2, ParentId = 1, Width = 10, Height = 10, KindCode = (int)Ui2dtKind.Edit },
        ], null, 1);
        var told = new List<string>();
        void Hear(LogLevel level, string text, Exception? cause) => told.Add(text);
        Log.Written += Hear;
        for (var i = 0; i < 2; i++)
        {
            Assert.Null(CommunityUi.Child(window.Root, 7) ?? CommunityUi.Find(window.Root, 8) ?? window.Find("#9"));
            Assert.Null(window.TextList("#2"));
        }
        Log.Written -= Hear;
        Assert.Equal(["[ZyrMobile] CNIFGaps has no control #7; " + LayoutGaps.Outcome, "[ZyrMobile] CNIFGaps #2 is a PcEdit, not a PcTextList; " + LayoutGaps.Outcome], told);
    }

    [Theory]
    [InlineData(CommunityUi.BarNormal + "_left.ddj", CommunityUi.BarNormal)]
    [InlineData("bar_MID", "bar")]
    [InlineData("bar_up.ddj", null)]
    [InlineData("", null)]
    public void BarsAreNamedByAnyOfTheirPictures(string picture, string? prefix) => Assert.Equal(prefix, CommunityUi.BarPrefix(picture));

    [Fact]
    public void PicturesAndTextsChange()
    {
        using var stage = new KitStage(pictures: new()
        {
            ["tab_off.ddj"] = KitStage.Picture(4, 4), ["tab_on.ddj"] = KitStage.Picture(4, 4), ["gem.ddj"] = KitStage.Picture(4, 4), ["gem_press.ddj"] = KitStage.Picture(4, 4),
        });
        var tab = PcLayoutBuilder.PictureButton(stage.Canvas, "Tab", "tab_off.ddj", 0, 0, 10, 10, 1);
        CommunityUi.SetTab((UiRect)tab.Transform, "tab_off.ddj", on: true);
        Assert.Equal(("tab_on.ddj", Transition.None), (((SpritePicture)tab.Target!).Sprite!.Texture.Name, tab.Transition));
        AlchemyUi.SetButtonPicture(tab, "gem.ddj");
        Assert.Equal((Transition.SpriteSwap, "gem_press.ddj", "gem.ddj"),
            (tab.Transition, tab.StateSprites.Pressed!.Texture.Name, tab.StateSprites.Selected!.Texture.Name));
        AlchemyUi.SetButtonPicture(tab, null);
        Assert.Equal((Transition.None, Vector4.Zero), (tab.Transition, tab.Target!.Color));

        var list = PcLayoutBuilder.AddTextList(stage.Canvas, "List", 0, 0, 200, 100, 1, Alignment.UpperLeft);
        list.AddLine("old");
        AlchemyUi.ShowSml(list, "<font color=255,255,0,0>red</font><br>white", uint.MaxValue, new List<QuestTextLine>());
        Assert.Equal((2, "red", "white"), (list.LineCount, list.LineText(0), list.LineText(1)));
    }
}
