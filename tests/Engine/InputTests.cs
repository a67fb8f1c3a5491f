using System.Numerics;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;

namespace ZyrMobile.Tests.Engine;

[Collection("engine")]
public sealed class InputTests
{
    [Fact]
    public void ScriptedActionsArriveAsWindowEvents()
    {
        using var host = new EngineHost(new("test", 320, 200, Headless: true));
        host.Frame(); // the first frame takes in the window's own news
        var script = host.Window.Script;
        script.MouseButton(new(40, 150), down: true);
        script.Type("Żółw 한");
        script.Press(Key.Enter, KeyModifiers.Shortcut);
        script.Touch(new(100, 20), TouchPhase.Began);
        host.Frame();
        Assert.True(Input.ButtonPressed(Input.LeftButton) && Input.ButtonHeld(Input.LeftButton));
        Assert.True(Vector2.Distance(new(40, 150), Input.Mouse) < 0.01f);
        Assert.Equal("Żółw 한", Input.Typed);
        Assert.True(Input.Pressed(Key.Enter) && !Input.Held(Key.Enter));
        Assert.Contains(Input.Events.ToArray(), e => e.Key == new KeyPress(Key.Enter, KeyModifiers.Shortcut, false));
        var touch = Assert.Single(Input.Touches.ToArray());
        Assert.Equal(TouchPhase.Began, touch.Phase);
        Assert.True(Vector2.Distance(new(100, 20), touch.Position) < 0.01f);

        script.Touch(new(110, 20), TouchPhase.Ended);
        script.MouseButton(new(40, 150), down: false);
        host.Frame();
        Assert.Equal(TouchPhase.Ended, Assert.Single(Input.Touches.ToArray()).Phase);
        Assert.False(Input.ButtonHeld(Input.LeftButton));
        host.Frame();
        Assert.Empty(Input.Touches.ToArray());
        Assert.Equal("", Input.Typed);
    }

    [Fact]
    public void AFieldTurnsTheInputMethodOnAndOff()
    {
        using var host = new EngineHost(new("test", 320, 200, Headless: true));
        var canvas = UiRect.New("Canvas");
        canvas.Owner.Add<Canvas>();
        var field = UiRect.New("Field", canvas).Owner.Add<InputField>();
        field.StartTyping();
        host.Frame();
        Assert.True(host.Window.IsTyping);
        host.Window.Script.Type("abc");
        host.Frame();
        Assert.Equal("abc", field.Text);
        field.Caret = 0;
        host.Window.Script.Press(Key.Right, KeyModifiers.Shift);
        host.Window.Script.Press(Key.Right, KeyModifiers.Shift);
        host.Window.Script.Press(Key.X, KeyModifiers.Shortcut);
        host.Frame();
        Assert.Equal(("c", "ab"), (field.Text, host.Window.Clipboard));
        field.StopTyping();
        Assert.False(host.Window.IsTyping);
    }
}
