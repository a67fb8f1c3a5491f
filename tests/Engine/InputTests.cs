using System.Numerics;
using SDL;
using ZyrMobile.Engine;
using ZyrMobile.Engine.Interface;
using ZyrMobile.Engine.Platform;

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
        script.Touch(new(100, 20), TouchPhase.Began);
        script.Press(Key.Home, KeyModifiers.Shortcut);
        host.Frame();
        Assert.True(Input.ButtonPressed(Input.LeftButton) && Input.ButtonHeld(Input.LeftButton));
        Assert.True(Vector2.Distance(new(40, 150), Input.Mouse) < 0.01f);
        Assert.Equal("Żółw 한", Input.Typed);
        Assert.True(Input.Pressed(Key.Home) && Input.Held(Key.Home));
        Assert.Contains(Input.Events.ToArray(), e => e.Key == new KeyPress(Key.Home, KeyModifiers.Shortcut, false));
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
        Assert.True(Input.Typed == "" && !Input.Held(Key.Home));
    }

    [Fact]
    public void WhatClosesUnderAClickHadAllOfIt()
    {
        using var host = new EngineHost(new("test", 320, 200, Headless: true));
        var script = host.Window.Script;
        var canvas = UiRect.New("Canvas");
        canvas.Owner.Add<Canvas>();
        var close = UiRect.New("Close", canvas);
        close.Owner.Add<Picture>();
        close.Owner.Add<Button>().Clicked += () => close.Owner.ActiveSelf = false;
        host.Frame(0.25f);
        var at = close.ScreenArea.Center;
        Click(0.2);
        Click(0.1);
        host.Frame(0.25f);
        Assert.False(close.Owner.ActiveSelf);
        Assert.Equal([true, true], Presses());
        // Later, the same place is the world's.
        host.Frame(0.25f);
        Click(0);
        host.Frame(0.25f);
        Assert.Equal([false], Presses());

        bool[] Presses() => [.. Input.Events.ToArray().Where(static done => done.IsPress).Select(static done => done.IsUsed)];

        void Click(double ago)
        {
            script.Ago = ago;
            script.MouseButton(at, down: true);
            script.MouseButton(at, down: false);
        }
    }

    [Fact]
    public void QuickClicksAllMeanWhatTheFirstWasOn()
    {
        using var host = new EngineHost(new("test", 320, 200, Headless: true));
        var script = host.Window.Script;
        var canvas = UiRect.New("Canvas");
        canvas.Owner.Add<Canvas>();
        int counted = 0, bought = 0;
        var shop = Open("Shop");
        var plus = ButtonIn(shop, () => counted++);
        ButtonIn(shop, () => counted--).AnchoredPosition = new(0, -plus.Size.Y);
        host.Frame(0.25f);
        var at = plus.ScreenArea.Center;
        Click();
        Click();
        Click();
        Assert.Equal(3, counted);

        // The next button is near, but was there before.
        host.Frame(0.6f);
        var middle = at;
        at.Y = plus.ScreenArea.Bottom + 4;
        Click();
        at.Y -= 8;
        Click();
        Click();
        Assert.Equal(2, counted);
        at = middle;
        host.Frame(0.6f);
        Click();

        // It says something else now: whoever clicks on without a pause hasn't read that.
        UiInput.DropTaps(plus.Owner);
        for (var i = 0; i < 20; i++)
            Click();
        Assert.Equal(3, counted);

        // A question opens over it.
        host.Frame(0.6f);
        Click();
        var question = Open("Question");
        ButtonIn(question, () => bought++);
        for (var i = 0; i < 6; i++)
            Click();
        Assert.Equal((4, 0), (counted, bought));
        // By now he sees what he clicks on, though he never paused.
        for (var i = 0; i < 6; i++)
            Click();
        Assert.Equal((4, true), (counted, bought > 0));

        UiRect Open(string name)
        {
            var window = UiRect.New(name, canvas);
            window.Owner.Add<Picture>();
            window.Owner.Add<Window>();
            return window;
        }

        static UiRect ButtonIn(UiRect window, Action clicked)
        {
            var button = UiRect.New("Button", window);
            button.Owner.Add<Picture>();
            button.Owner.Add<Button>().Clicked += clicked;
            return button;
        }

        void Click()
        {
            script.MouseButton(at, down: true);
            script.MouseButton(at, down: false);
            host.Frame(0.1f);
        }
    }

    /// <summary>A press beside an open panel only closes that, and leads on to what the player saw there, but not into the world.</summary>
    [Fact]
    public void WhoeverClicksOnBesideAPanelMeansWhatLiesThere()
    {
        using var host = new EngineHost(new("test", 320, 200, Headless: true));
        var script = host.Window.Script;
        var canvas = UiRect.New("Canvas");
        canvas.Owner.Add<Canvas>();
        var used = 0;
        var bag = UiRect.New("Bag", canvas);
        bag.Owner.Add<Window>();
        var potion = UiRect.New("Potion", bag);
        potion.Owner.Add<Picture>();
        potion.Owner.Add<Button>().Clicked += () => used++;
        var cover = UiRect.New("Cover", canvas);
        cover.Fill();
        cover.Owner.Add<Picture>();
        cover.Owner.Add<Button>().Clicked += () =>
        {
            cover.Owner.ActiveSelf = false;
            UiInput.Uncovered();
        };
        host.Frame(0.25f);
        var at = potion.ScreenArea.Center;
        Assert.Equal([0, 1, 2], new[] { Click(), Click(), Click() }.Select(static click => click.Used));

        at = new(20, 20);
        cover.Owner.ActiveSelf = true;
        host.Frame(0.6f);
        Assert.Equal([true, true], new[] { Click(), Click() }.Select(static click => click.IsOurs));
        host.Frame(0.6f);
        Assert.False(Click().IsOurs);

        (int Used, bool IsOurs) Click()
        {
            script.MouseButton(at, down: true);
            script.MouseButton(at, down: false);
            host.Frame(0.1f);
            return (used, Input.Events.ToArray().First(static done => done.IsPress).IsUsed);
        }
    }

    [Fact]
    public void QuickHandsTypeWhereTheyAre()
    {
        using var host = new EngineHost(new("test", 320, 200, Headless: true));
        var script = host.Window.Script;
        var canvas = UiRect.New("Canvas");
        canvas.Owner.Add<Canvas>();
        canvas.Owner.Add<Window>();
        InputField password = Field(0), name = Field(100);
        host.Frame(0.25f);

        // A click, a name, Tab and a password within a frame or two, with the keys of a real keyboard.
        script.MouseButton(((UiRect)name.Transform).ScreenArea.Center, down: true);
        script.MouseButton(((UiRect)name.Transform).ScreenArea.Center, down: false);
        foreach (var key in (ReadOnlySpan<Key>)[Key.A, Key.D1, Key.Tab, Key.B, Key.D2, Key.Enter, Key.I])
            script.Press(key);
        host.Frame(0.25f);
        host.Frame(0.25f);
        Assert.Equal(("a1", "b2"), (name.Text, password.Text));
        Assert.True(Input.Pressed(Key.Enter) && !Input.Pressed(Key.B) && !Input.Pressed(Key.I));
        // What comes after Enter is for whatever that led to.
        host.Frame(0.25f);
        Assert.True(Input.Pressed(Key.I));

        InputField Field(float y)
        {
            var rect = UiRect.New("Field", canvas);
            rect.AnchoredPosition = new(0, y);
            rect.Owner.Add<Picture>();
            return rect.Owner.Add<InputField>();
        }
    }

    /// <summary>The second half comes down on the field that the first has opened, before the text there.</summary>
    [Theory]
    [InlineData(false, "1237")]
    [InlineData(true, "7")]
    public void ADoubleClickThatOpensAFieldMovesNothingInItUnlessItDrags(bool drags, string expected)
    {
        using var host = new EngineHost(new("test", 320, 200, Headless: true));
        var script = host.Window.Script;
        var canvas = UiRect.New("Canvas");
        canvas.Owner.Add<Canvas>();
        var button = UiRect.New("Button", canvas);
        button.Owner.Add<Picture>();
        var box = UiRect.New("Box", canvas);
        box.Owner.Add<Window>();
        box.Owner.Add<Picture>();
        var text = UiRect.New("Text", box);
        text.Fill();
        var field = box.Owner.Add<InputField>();
        (field.Label, field.Text) = (text.Owner.Add<Label>(), "123");
        box.Owner.ActiveSelf = false;
        button.Owner.Add<Button>().Clicked += () =>
        {
            box.Owner.ActiveSelf = true;
            field.StartTyping(atEnd: true);
        };
        host.Frame(0.25f);
        var at = new Vector2(button.ScreenArea.Left + 1, button.ScreenArea.Center.Y);
        Click(at);
        Click(drags ? at + new Vector2(90, 0) : at);
        script.Type("7");
        host.Frame(0.1f);
        Assert.Equal(expected, field.Text);

        void Click(Vector2 end)
        {
            script.MouseButton(at, down: true);
            script.MoveMouse(end);
            script.MouseButton(end, down: false);
            host.Frame(0.1f);
        }
    }

    [Fact]
    public void AClickAfterAKeyIsForWhatTheKeyOpened()
    {
        using var host = new EngineHost(new("test", 320, 200, Headless: true));
        var script = host.Window.Script;
        host.Frame(0.25f);
        List<(Key Key, bool Clicks)> frames = [];
        // All of it within one frame of a slow computer, in which nothing could open yet.
        script.Ago = 0.2;
        script.Press(Key.I);
        script.Press(Key.D1);
        script.Ago = 0.1;
        script.MouseButton(new(40, 50), down: true);
        script.MouseButton(new(40, 50), down: false);
        script.Press(Key.I);
        for (var i = 0; i < 3; i++)
        {
            host.Frame(0.25f);
            frames.Add((Input.Pressed(Key.I) ? Key.I : Key.None, Input.ButtonPressed(Input.LeftButton)));
            if (i == 1)
                Assert.Equal(Clock.UnscaledTime - 0.35, Input.Events.ToArray().First(static done => done.IsPress).At, 0.05);
        }
        Assert.Equal([(Key.I, false), (Key.I, true), (Key.None, false)], frames);
    }

    [Theory]
    [InlineData((SDL_Keycode)'ı', SDL_Scancode.SDL_SCANCODE_I, Key.I)] // Turkish
    [InlineData((SDL_Keycode)'ă', SDL_Scancode.SDL_SCANCODE_1, Key.D1)] // Vietnamese
    [InlineData((SDL_Keycode)'a', SDL_Scancode.SDL_SCANCODE_Q, Key.A)] // French
    [InlineData(SDL_Keycode.SDLK_KP_8, SDL_Scancode.SDL_SCANCODE_KP_8, Key.Up)] // a laptop's numeric pad
    public unsafe void EveryKeyboardHasTheGamesKeys(SDL_Keycode sign, SDL_Scancode place, Key key)
    {
        using var host = new EngineHost(new("test", 320, 200, Headless: true));
        host.Frame();
        SDL_Event press = default;
        press.type = (uint)SDL_EventType.SDL_EVENT_KEY_DOWN;
        (press.key.key, press.key.scancode, press.key.down) = (sign, place, true);
        SDL3.SDL_PushEvent(&press);
        host.Frame();
        Assert.True(Input.Pressed(key));
        // NumLock has changed meanwhile.
        (press.type, press.key.down, press.key.mod) = ((uint)SDL_EventType.SDL_EVENT_KEY_UP, false, SDL_Keymod.SDL_KMOD_NUM);
        SDL3.SDL_PushEvent(&press);
        host.Frame();
        Assert.False(Input.Held(key));
    }

    sealed class Window : Component, IFieldGroup;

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

    /// <summary>Input methods hand a syllable over once more when its field is left, and sometimes swallow the release of a key.</summary>
    [Fact]
    public void AnInputMethodLeavesNothingBehind()
    {
        using var host = new EngineHost(new("test", 320, 200, Headless: true));
        var canvas = UiRect.New("Canvas");
        canvas.Owner.Add<Canvas>();
        var to = UiRect.New("To", canvas).Owner.Add<InputField>();
        var text = UiRect.New("Text", canvas).Owner.Add<InputField>();
        var script = host.Window.Script;
        to.StartTyping();
        host.Frame();
        script.Type("안");
        host.Frame();
        to.Caret = 0;
        to.Compose("녕");
        to.PointerDown(new()); // would put the caret at the end

        text.StartTyping();
        host.Frame();
        script.Type("녕");
        host.Frame();
        Assert.Equal(("녕안", ""), (to.Text, text.Text));
        script.Type("녕");
        script.Key(Key.Left, down: true);
        host.Frame();
        Assert.Equal("녕", text.Text);
        host.Frame();
        Assert.False(Input.Held(Key.Left));
    }
}
