using System.Diagnostics;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.UI;

namespace ZyrMobile.Practice.Play;

/// <summary>What a journey can do: look, tap, type, wait, take a picture. Each step prints a line.</summary>
public sealed class Player(EngineHost host, string? shots, PracticeRun? practice = null)
{
    /// <summary>A window takes so long to fade in, in seconds.</summary>
    const double FadeSeconds = 0.5;

    /// <summary>How long something that should appear is waited for, in seconds.</summary>
    public const double Patience = 20;

    /// <summary>A frame counts for so many seconds at most while something is waited for: a slow machine gets more time.</summary>
    const float LongestFrame = 0.1f;

    /// <summary>In this time whatever blinks has shown all that it shows.</summary>
    const double BlinkSeconds = 1;

    int pictures;

    public EngineHost Host { get; } = host;

    /// <summary>The world that the game runs on, for what happens to it on the way.</summary>
    public PracticeRun Practice => practice ?? throw new InvalidOperationException("This player has no practice world");

    /// <summary>The game ends by the player's wish from now on: then the journey has arrived.</summary>
    public bool HasQuit { get; set; }

    /// <summary>Time follows the frames from now on, for runs that are faster than life.</summary>
    internal SteppedTime? Steps { get; set; }

    /// <summary>What a run at random begins with, and how many minutes of the game it lasts.</summary>
    public int Seed { get; init; } = 1;
    public int Minutes { get; init; } = 1;

    /// <summary>A step at which the program is killed, as if the power had gone.</summary>
    public string? DiesAt { get; init; }

    /// <summary>Real seconds are the point of this run.</summary>
    public bool TakesItsTime { get; init; }

    /// <summary>Where nobody looks on, the game and its servers live as fast as the machine can from now on.</summary>
    public void Hurry()
    {
        if (Host.Window.IsHeadless && !TakesItsTime && !Practice.IsGuest)
            Steps ??= new(Host, Practice.Servers);
    }

    public void Say(string step)
    {
        Console.WriteLine($"{Clock.Real,7:0.0} s  {step}");
        if (step == DiesAt)
            Process.GetCurrentProcess().Kill();
    }

    /// <summary>Says a step at the very moment when something is so, even if that is over before the next frame.</summary>
    public void SayWhen(Func<bool> holds, string step) => new Thread(() =>
    {
        while (!holds())
            Thread.Sleep(1);
        Say(step);
    })
    { IsBackground = true }.Start();

    /// <summary>Waits until a condition holds.</summary>
    /// <exception cref="TimeoutException">It did not hold in time; the message names it, and what shows instead.</exception>
    public async Task Until(Func<bool> holds, string what, double seconds = Patience)
    {
        var began = Stopwatch.GetTimestamp();
        for (var left = seconds; !holds(); left -= Waited)
        {
            // However fast the game's time passes, workers take theirs.
            if (left < 0 && Stopwatch.GetElapsedTime(began).TotalSeconds >= seconds)
                throw new TimeoutException($"waited {seconds:0} s for {what}\nThese texts show: {string.Join(" | ", Finder.Texts())}");
            await MainThread.NextFrame();
        }
        Say(what);
    }

    static float Waited => Math.Min(Clock.UnscaledDelta, LongestFrame);

    public async Task Drag(Vector2 from, Vector2 to, int frames = 10)
    {
        Host.Window.Script.MouseButton(from, down: true);
        for (var i = 1; i <= frames; i++)
        {
            await Frames(1);
            Host.Window.Script.MoveMouse(Vector2.Lerp(from, to, (float)i / frames));
        }
        await Frames(1);
        Host.Window.Script.MouseButton(to, down: false);
        await Frames(2);
    }

    /// <summary>Drags one thing onto another.</summary>
    public async Task Drag(string from, string to) => await Drag((await See(from)).ScreenArea.Center, (await See(to)).ScreenArea.Center);

    /// <summary>Looks on for a while, as long as that takes on a slow machine.</summary>
    /// <param name="unless">Ends it before its time.</param>
    public async Task Pause(double seconds, Func<bool>? unless = null)
    {
        for (var left = seconds; left > 0 && unless?.Invoke() != true; left -= Waited)
            await MainThread.NextFrame();
    }

    public async Task Frames(int count)
    {
        for (var i = 0; i < count; i++)
            await MainThread.NextFrame();
    }

    /// <summary>Waits until something shows: a text, or a part of a window by its name.</summary>
    public async Task<UiRect> See(string what, double seconds = Patience)
    {
        UiRect? found = null;
        await Until(() => (found = Finder.Find(what)) != null, $"see \"{what}\"", seconds);
        return found!;
    }

    /// <summary>Waits until it shows no more.</summary>
    public Task Miss(string what, double seconds = Patience) =>
        Until(() => Finder.Find(what) == null, $"\"{what}\" is gone", seconds);

    /// <summary>Waits until it can be tapped, and taps it.</summary>
    public async Task Tap(string what, double seconds = Patience)
    {
        Vector2? place = null;
        await Until(() => !IsReading && (place = Finder.Find(what) is { } found ? Finder.TapPoint(found) : null) != null, $"tap \"{what}\"", seconds);
        await Tap(place!.Value);
    }

    /// <summary>Says yes to the uppermost box: with Enter, or with a finger.</summary>
    public async Task Agree()
    {
        if (!EngineHost.Options.Phone)
        {
            await Press(Key.Enter);
            return;
        }
        Vector2? place = null;
        await Until(() => (place = Finder.Uppermost("Confirm", "Yes")) != null, "tap yes");
        await Tap(place!.Value);
    }

    /// <summary>Taps a field and types into it.</summary>
    public async Task Fill(string field, string text)
    {
        await Tap(field);
        await Until(() => IsTyping, $"type into \"{field}\"");
        await Type(text);
    }

    public async Task Tap(Vector2 point, int button = Input.LeftButton)
    {
        Host.Window.Script.MouseButton(point, down: true, button);
        await Frames(2);
        Host.Window.Script.MouseButton(point, down: false, button);
        await Frames(2);
    }

    /// <summary>Rests the mouse on something until it explains itself.</summary>
    public async Task AskAbout(string what)
    {
        var place = (await See(what)).ScreenArea.Center;
        Host.Window.Script.MoveMouse(place);
        await Until(() => ControlTip.IsOpen && ControlTip.Control!.Contains(place), $"read about \"{what}\"");
    }

    /// <summary>Waits until it can be tapped, and taps it twice.</summary>
    public async Task TapTwice(string what)
    {
        Vector2? place = null;
        await Until(() => !IsReading && (place = Finder.Find(what) is { } found ? Finder.TapPoint(found) : null) != null, $"tap \"{what}\" twice");
        await TapTwice(place!.Value);
    }

    /// <summary>Two taps as fast as a hand gives them, however slow the machine is.</summary>
    public async Task TapTwice(Vector2 point)
    {
        const double between = 0.15;

        var script = Host.Window.Script;
        foreach (var ago in (ReadOnlySpan<double>)[between, 0])
        {
            script.Ago = ago;
            script.MouseButton(point, down: true);
            script.MouseButton(point, down: false);
        }
        await Frames(2);
    }

    public async Task Type(string text)
    {
        Host.Window.Script.Type(text);
        await Frames(2);
    }

    public async Task Press(Key key, KeyModifiers modifiers = KeyModifiers.None)
    {
        while (IsReading)
            await Frames(1);
        // Enter answers what he has read.
        if (key == Key.Enter)
            await Pause(2 * OpenWindow.ReadSeconds, unless: static () => !OpenWindows.IsSecondEnter && OpenWindows.Uppermost is not { IsUnread: true });
        Host.Window.Script.Press(key, modifiers);
        await Frames(2);
    }

    /// <summary>What he types goes into a field.</summary>
    public bool IsTyping => UiInput.Selected?.Get<InputField>() is { IsTyping: true };

    /// <summary>A person reads what has just come before he answers.</summary>
    static bool IsReading => OpenWindows.Uppermost is { IsGuarded: true };

    /// <summary>Keeps what was heard beside the pictures, where the run keeps any.</summary>
    public void Keep(SoundRecorder recorder)
    {
        if (shots != null)
            recorder.Save(Path.Combine(Directory.CreateDirectory(shots).FullName, "heard.wav"));
    }

    /// <summary>Draws what shows now, where few frames are drawn.</summary>
    public async Task Draw()
    {
        var usual = Host.DrawEvery;
        Host.DrawEvery = 1;
        await Frames(1);
        Host.DrawEvery = usual;
    }

    /// <summary>What a control shows, with all that lies over it, but without the world behind it.</summary>
    /// <param name="seconds">Goes on looking for so long, to learn what moves by itself.</param>
    public async Task<Glimpse> Look(string control, double seconds = 0) => await Look(await See(control), seconds);

    public Task<Glimpse> Look(UiRect control, double seconds = 0) => Look(() => control.ScreenArea, seconds, withWorld: false);

    /// <summary>What a part of the screen shows.</summary>
    public Task<Glimpse> Look(Area part, double seconds = 0, bool withWorld = true) => Look(() => part, seconds, withWorld);

    async Task<Glimpse> Look(Func<Area> part, double seconds, bool withWorld)
    {
        Glimpse? seen = null;
        var hidden = new List<Camera>();
        if (!withWorld)
            Host.LayingOut += Hide;
        Host.Rendered += Take;
        try
        {
            // What has just appeared stands right in the second frame.
            await Draw();
            seen = null;
            for (var end = Clock.UnscaledTime + seconds; seen == null || Clock.UnscaledTime < end;)
                await Draw();
            return seen;
        }
        finally
        {
            Host.LayingOut -= Hide;
            Host.Rendered -= Take;
        }

        void Hide()
        {
            Scene.Current.Collect(hidden);
            hidden.RemoveAll(static camera => !camera.IsEnabled || camera.Target != null);
            hidden.ForEach(static camera => camera.IsEnabled = false);
        }

        void Take()
        {
            hidden.ForEach(static camera => camera.IsEnabled = true);
            hidden.Clear();
            var screen = part().Overlap(new(0, 0, Host.Window.Width, Host.Window.Height));
            var (x, y) = ((int)screen.Left, (int)screen.Bottom);
            var (width, height) = ((int)MathF.Ceiling(screen.Right) - x, (int)MathF.Ceiling(screen.Top) - y);
            var now = new Glimpse(width, height, Host.Window.ReadPixels(x, y, width, height));
            if (seen == null)
                seen = now;
            else
                seen.Add(now);
        }
    }

    /// <summary>Does something and waits until a control looks plainly different, with the mouse elsewhere, so that it lights nothing up.</summary>
    /// <param name="least">The share of its pixels that must have changed.</param>
    public async Task SeeChange(string control, Func<Task> act, string what, float least = 0.05f)
    {
        var place = await See(control);
        Host.Window.Script.MoveMouse(default);
        var before = await Look(place, BlinkSeconds);
        await act();
        Host.Window.Script.MoveMouse(default);
        for (var left = Patience; (await Look(place)).ChangeFrom(before) < least; left -= Waited)
            if (left < 0)
                throw new TimeoutException($"\"{control}\" looks as before: {what}");
        Say($"see that {what}");
    }

    /// <summary>Makes sure that a mark is drawn and that nothing hides it: its place looks different without it.</summary>
    /// <param name="least">The share of its pixels that it changes.</param>
    public async Task SeeDrawn(string control, string what, float least = 0.2f)
    {
        var mark = await See(control);
        var place = mark.ScreenArea;
        Host.Window.Script.MoveMouse(default);
        var with = await Look(place, BlinkSeconds, withWorld: false);
        mark.Owner.ActiveSelf = false;
        var change = (await Look(place, withWorld: false)).ChangeFrom(with);
        mark.Owner.ActiveSelf = true;
        if (change < least)
            throw new InvalidOperationException($"\"{control}\" is there but can't be seen: {what}");
        Say($"see that {what}");
    }

    /// <summary>Keeps a picture of what shows once all windows have faded in, where the run keeps pictures.</summary>
    public async Task Picture(string name)
    {
        if (shots == null)
            return;
        await Pause(FadeSeconds);
        // Whoever came into sight since the last drawn frame stands right in the next.
        await Draw();
        void Take() => Host.Window.SavePicture(Path.Combine(shots, $"{++pictures:00}-{name}.png"));
        Host.Rendered += Take;
        await Draw();
        Host.Rendered -= Take;
        Say($"picture {pictures:00}-{name}.png");
    }
}
