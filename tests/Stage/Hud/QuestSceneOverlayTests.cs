namespace ZyrMobile.Tests.Stage.Hud;

[Collection("engine")]
public sealed class QuestSceneOverlayTests
{
    [Fact]
    public void OnlyWhileThePlayerLooksOnAreTouchesKeptFromTheWindowsBelow()
    {
        using var stage = new HudStage();
        using var overlay = QuestSceneOverlay.Above((UiRect)stage.Hud.Root.Transform, 1);
        var button = stage.Hud.Minimap!.Root.ScreenArea.Center;
        overlay.Add(new QsLighting(5, 255, 0, 0, 0, Mode: 2));
        stage.Frames();
        var below = UiInput.TopAt(button)?.Object;
        Assert.NotNull(below);
        Assert.NotEqual("Ground", below.Name);
        overlay.TakeTouches();
        stage.Frames();
        Assert.Equal("Ground", UiInput.TopAt(button)?.Object.Name);
        overlay.Clear();
        stage.Frames();
        Assert.Equal(below, UiInput.TopAt(button)?.Object);
    }
}
