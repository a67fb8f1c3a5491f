/*
 * Checks how quest scenes get along with the rest of the screen. The first test lays an overlay
 * above the HUD and asks which object a touch would meet and whether a message box hears the keys,
 * before, during and after TakeTouches. The second plays a scene behind the loading picture and
 * follows it by the world's ScriptMode.
 */
namespace ZyrMobile.Tests.Stage.Hud;

[Collection("engine")]
public sealed class QuestSceneOverlayTests
{
    [Fact]
    public void OnlyWhileThePlayerLooksOnAreTouchesAndKeysKeptFromTheWindowsBelow()
    {
        using var stage = new HudStage();
        using var overlay = QuestSceneOverlay.Above((UiRect)stage.Hud.Root.Transform, 1);
        var button = stage.Hud.Minimap!.Root.ScreenArea.Center;
        // A lighting effect alone leaves touches to the minimap; only TakeTouches puts "Ground" on
        // top.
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

        using var box = new ZyrMessageBox((UiRect)stage.Hud.Root.Transform, null, null, 1);
        var answers = new List<bool>();
        box.Ask("Will you follow her?", null, null, answers.Add);
        overlay.TakeTouches();
        Press(Key.Enter);
        Press(Key.Escape);
        Assert.Empty(answers);
        overlay.Clear();
        // Half a second of frames passes before Enter is tried again. The single answer also shows
        // that the keys pressed earlier weren't kept for later.
        stage.Frames(30);
        Press(Key.Enter);
        Assert.Equal([true], answers);

        void Press(Key key)
        {
            stage.Host.Window.Script.Press(key);
            stage.Frames(2);
        }
    }

    [Fact]
    public void AStoryWaitsUntilTheLoadingPictureHasGone()
    {
        using var stage = new HudStage();
        var world = new WorldServices { HudRoot = (UiRect)stage.Hud.Root.Transform, Data = GameData.Load(ClientFiles.Files), EntitiesSource = static () => [] };
        var scenes = new ZyrQuestSceneFeature(static () => null);
        scenes.Attach(world, new());
        ZyrLoadingScreen.Show(stage.Canvas, LoadingScreen.ModeTeleport, 0);
        Assert.True(scenes.Play(Names.Scenes.Homecoming));
        PassAMinute();
        // A whole minute wasn't enough to end the scene behind the loading picture; once that is
        // closed, the same time is.
        Assert.True(world.ScriptMode);
        ZyrLoadingScreen.CloseCurrent();
        PassAMinute();
        Assert.False(world.ScriptMode);
        scenes.Detach();

        // The feature was attached by hand, so the test ticks it along with each frame, one second
        // at a time.
        void PassAMinute()
        {
            for (var second = 0; second < 60; second++)
            {
                stage.Host.Frame(1);
                scenes.Tick(1);
            }
        }
    }
}
