using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Practice.Play;

/// <summary>Acts at a person's pace, each thing at its millisecond, on a computer that draws so many frames a second.</summary>
sealed class QuickHands
{
    /// <summary>So long is a key or a button down, and so long after it comes the next.</summary>
    const double Down = 60, Between = 20;

    readonly Player player;
    readonly SteppedTime time;

    /// <summary>Where the hands are, on <see cref="Clock.UnscaledTime"/>.</summary>
    double now;

    public QuickHands(Player player, int framesPerSecond)
    {
        (this.player, time) = (player, player.Steps!);
        time.Step = 1f / framesPerSecond;
        now = Clock.UnscaledTime;
    }

    public void Wait(double ms) => now += ms / 1000;

    public async Task Do(Action<ScriptedInput> act)
    {
        while (now > Clock.UnscaledTime + time.Step)
            await player.Frames(1);
        var script = player.Host.Window.Script;
        script.Ago = Clock.UnscaledTime + time.Step - now;
        act(script);
        script.Ago = 0;
    }

    public async Task Click(Vector2 at, double ms = Down)
    {
        await Do(script => script.MouseButton(at, down: true));
        Wait(ms);
        await Do(script => script.MouseButton(at, down: false));
    }

    /// <summary>Presses somewhere, pulls and lets go.</summary>
    public async Task Pull(Vector2 from, Vector2 to, double ms)
    {
        const int Moves = 20;
        await Do(script => script.MouseButton(from, down: true));
        for (var i = 1; i <= Moves; i++)
        {
            Wait(ms / Moves);
            await Do(script => script.MoveMouse(Vector2.Lerp(from, to, (float)i / Moves)));
        }
        await Do(script => script.MouseButton(to, down: false));
    }

    public async Task Press(Key key, double ms = Down)
    {
        await Do(script => script.Key(key, down: true));
        Wait(ms);
        await Do(script => script.Key(key, down: false));
        Wait(Between);
    }

    /// <summary>Types small letters, digits and blanks by their keys.</summary>
    public async Task Type(string text)
    {
        foreach (var c in text)
            await Press(c == ' ' ? Key.Space : char.IsAsciiDigit(c) ? Key.D0 + (c - '0') : Key.A + (c - 'a'));
    }

    /// <summary>Looks on until all that was done has had its effect.</summary>
    public async Task Rest(double ms = 700)
    {
        now = Math.Max(now, Clock.UnscaledTime);
        Wait(ms);
        await player.Pause(now - Clock.UnscaledTime);
        now = Math.Max(now, Clock.UnscaledTime);
    }
}
