namespace ZyrMobile.Tests.Stage.Hud;

/// <summary>What stands at the screen's edges leaves room for the rest.</summary>
[Collection("engine")]
public sealed class EdgeTests
{
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(3440, 1440)]
    public void QuestsInViewAndLinesShareTheEdge(int width, int height)
    {
        using var stage = new HudStage(width, height);
        var feature = new ZyrQuestFeature();
        for (var id = 1u; id <= 3; id++)
        {
            var quest = new QuestProgress { RefQuestId = id };
            for (byte task = 0; task < 12; task++)
                quest.SetTask(new(task, (byte)(task == 11 ? 1 : 2), "", []));
            feature.Book.Apply(new(QuestUpdate.Added, id, quest));
        }
        var tracker = new ZyrQuestTracker(new() { Root = (UiRect)stage.Hud.Root.Transform, Layouts = ZyrHud.SharedRegistry, Scale = ZyrHud.Scale }, feature);
        var (lines, touching) = (stage.Hud.SystemLog!, height / 120);
        lines.Write("Hello", 0);
        foreach (var count in (int[])[1, 3])
        {
            Assert.Equal(count == 1, tracker.PlaceBetween(0, stage.Hud.RightEdgeRoom));
            tracker.Refresh([.. Enumerable.Range(1, count).Select(static id => (uint)id)]);
            lines.PlaceBelowQuests(tracker.Bottom);
            stage.Frames();
            var labels = Labels(tracker.Root);
            Assert.Equal(count, labels.Count(static label => label.Text.StartsWith('#')));
            Assert.Equal(count == 1 || height == 720, labels.Exists(static label => label.Text.StartsWith("[On]", StringComparison.Ordinal)));
            var sleep = ((UiRect)stage.Hud.Combat!.Root.Owner.Find("Sleep")!.Transform).ScreenArea;
            Assert.All(labels, label => Assert.True(label.Rect.ScreenArea.Bottom >= sleep.Top));
            Assert.All(labels, label => Assert.False(label.Rect.ScreenArea.Overlap(lines.Root.ScreenArea) is { Width: > 1 } shared && shared.Height > touching));
            var weapons = ((UiRect)stage.Hud.Combat.WeaponSets!.Root.Owner.Children[0].Find("Frame")!.Transform).ScreenArea;
            Assert.All([sleep, weapons], control => Assert.False(control.Overlap(lines.Root.ScreenArea) is { Width: > 1 } shared && shared.Height > touching));
        }
    }

    [Fact]
    public void BannersGiveWayToATallTarget()
    {
        using var stage = new HudStage();
        var area = RegionBannerView.Build((UiRect)stage.Hud.Root.Transform, ZyrHud.SharedRegistry, ZyrHud.Scale);
        area.Show(new("Reedham", "", ""));
        stage.Hud.ShowWarning("Your bag is full.");
        stage.Frames();
        var (banner, usual) = ((UiRect)stage.Hud.Root.Find("Warning window")!.Transform, area.Root.ScreenArea.Top);
        var apart = usual - banner.ScreenArea.Center.Y;
        var ann = new SceneObject("Ann").Add<ZyrEntity>();
        ann.Init(5, SpawnKind.Player, "Ann", null, null);
        stage.Hud.ShowTarget(ann);
        stage.Frames();
        Assert.Equal(usual, area.Root.ScreenArea.Top);
        stage.Hud.Target!.SetBuffSlots([.. Enumerable.Repeat(new BuffViewerSlotInfo(null, "Haste", false), 255)], []);
        stage.Frames();
        Assert.True(area.Root.ScreenArea.Top <= 720 - stage.Hud.Target.Bottom);
        Assert.Equal(apart, area.Root.ScreenArea.Top - banner.ScreenArea.Center.Y, 1f);
    }

    static List<Label> Labels(UiRect root)
    {
        List<Label> labels = [];
        root.Owner.CollectBelow(labels);
        return labels;
    }
}
