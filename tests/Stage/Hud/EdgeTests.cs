/*
 * Fills the HUD with quests, messages, alarm icons and banners and compares the screen areas they
 * end up with. Areas are read only after frames have run, since the layout has to settle first.
 * The first test repeats this on wide, narrow and nearly square screens, with few icons and then
 * with many; the second checks that a target and a warning don't disturb the area's name.
 */
namespace ZyrMobile.Tests.Stage.Hud;

/// <summary>What stands at the screen's edges leaves room for the rest.</summary>
[Collection("engine")]
public sealed class EdgeTests
{
    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1280, 1024)]
    [InlineData(960, 1040)]
    [InlineData(3440, 1440)]
    public void QuestsMessagesAndIconsShareTheEdge(int width, int height)
    {
        using var stage = new HudStage(width, height);
        var feature = new ZyrQuestFeature();
        // Each of the three quests gets two tasks in different states, so the tracker has both
        // kinds of line to place.
        for (var id = 1u; id <= 3; id++)
        {
            var quest = new QuestProgress { RefQuestId = id };
            for (byte task = 0; task < 2; task++)
                quest.SetTask(new(task, (byte)(task == 1 ? 1 : 2), "", []));
            feature.Book.Apply(new(QuestUpdate.Added, id, quest));
        }
        var tracker = new ZyrQuestTracker(new() { Root = (UiRect)stage.Hud.Root.Transform, Layouts = ZyrHud.SharedRegistry, Scale = ZyrHud.Scale }, feature);
        stage.Hud.SystemLog!.Write("Hello", 0);
        // The first round adds one alarm, the second goes from the same first id up to the sixth,
        // so the tracker is refreshed and measured again at a fuller edge.
        foreach (var icon in (int[])[1, 6])
        {
            for (var i = 1; i <= icon; i++)
                stage.Hud.Alarms!.Add(AlarmGuideIds.BrenxDynamicFirst + i, @"interface\minimap\mm_window.ddj", null, null);
            tracker.Refresh([1, 2, 3]);
            stage.Frames(3);
            var labels = Labels(tracker.Root);
            // One label per quest starts with '#'. Without this check an empty tracker would pass,
            // as there would be nothing to compare.
            Assert.Equal(3, labels.Count(static label => label.Text.StartsWith('#')));
            UiRect[] others = [.. stage.Hud.Combat!.Controls.Where(static control => control.Owner.IsActive), stage.Hud.SystemLog.Root, .. stage.Hud.Alarms!.Owner.Children.Select(static child => (UiRect)child.Transform), stage.Hud.Minimap!.Root];
            Assert.All(labels, label => Assert.All(others, other => Apart(label.Rect, other)));
            // The log is one of the others itself and is left out here, or it would be found to
            // cover itself.
            Assert.All(others.Where(other => other != stage.Hud.SystemLog.Root), other => Apart(stage.Hud.SystemLog.Root, other));
        }

        // A shared strip counts only if it is wider than one pixel and higher than a 120th of the
        // screen, in whole numbers: 6 pixels at 720, 8 at 1024, 12 at 1440.
        void Apart(UiRect one, UiRect other) => Assert.False(one.ScreenArea.Overlap(other.ScreenArea) is { Width: > 1 } shared && shared.Height > height / 120, $"{one.Owner.Parent!.Name}/{one.Owner.Name} covers {other.Owner.Name}: {one.ScreenArea} {other.ScreenArea}");
    }

    [Fact]
    public void AnAreasNameAndABannerStandApart()
    {
        using var stage = new HudStage();
        var area = RegionBannerView.Build((UiRect)stage.Hud.Root.Transform, ZyrHud.SharedRegistry, ZyrHud.Scale);
        area.Show(new("Reedham", "", ""));
        stage.Hud.ShowWarning("Your bag is full.");
        stage.Frames();
        // The top edge is kept as a number from before the target appears, while the banner's
        // rectangle is read again at the end.
        var (banner, usual) = ((UiRect)stage.Hud.Root.Find("Warning window")!.Find("Box")!.Transform, area.Root.ScreenArea.Top);
        var ann = new SceneObject("Ann").Add<ZyrEntity>();
        ann.Init(5, SpawnKind.Player, "Ann", null, null);
        stage.Hud.ShowTarget(ann);
        stage.Frames(2);
        Assert.Equal(usual, area.Root.ScreenArea.Top);
        Assert.False(area.Root.ScreenArea.Overlap(banner.ScreenArea) is { Width: > 0, Height: > 0 });
    }

    static List<Label> Labels(UiRect root)
    {
        List<Label> labels = [];
        root.Owner.CollectBelow(labels);
        return labels;
    }
}
