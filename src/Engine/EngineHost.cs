using System.Diagnostics;
using System.Runtime.InteropServices;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Engine;

/// <summary>Owns the window and runs the frames: events, updates, drawing, in one fixed order.</summary>
public sealed class EngineHost : IDisposable
{
    readonly SynchronizationContext? before = SynchronizationContext.Current;
    readonly MainThread mainThread = MainThread.Take();
    readonly FramePace pace = new();
    long lastFrame = Stopwatch.GetTimestamp();

    /// <summary>The frame has yet to be played and waits for the system's events; never where somebody sets the time himself.</summary>
    bool waitsForEvents;

    GraphicsLostException? lost;

    /// <exception cref="PlatformNotSupportedException">There is no display or no OpenGL 3.3; the message says which.</exception>
    public EngineHost(HostOptions options)
    {
        Options = options;
        Scene.Begin();
        Window = new(options);
        Current = this;
        Window.FocusChanged += static focused => Scene.Current.Tell(c => c.FocusChanged(focused), "focus change");
        Window.PauseChanged += static paused => Scene.Current.Tell(c => c.PauseChanged(paused), "pause change");
        Interface.InterfaceFrames.Attach(this);
    }

    /// <summary>The running host; there is one a program, and none in tests of what needs no window.</summary>
    public static EngineHost Current { get; private set; } = null!;

    public static HostOptions Options { get; set; } = new("");

    public Window Window { get; }

    /// <summary>Interface events go out, before the first update.</summary>
    public event Action? Interacting;
    /// <summary>The interface lays itself out, after all updates.</summary>
    public event Action? LayingOut;
    /// <summary>The interface draws above the world.</summary>
    public event Action? DrawingInterface;
    /// <summary>All drawing of the frame is done; pictures of it can be taken.</summary>
    public event Action? Rendered;

    /// <summary>Frames a second to aim for; 0 follows the display, or runs freely without one.</summary>
    public int TargetFrameRate { get; set; }

    /// <summary>Frames a second that are due where nothing takes too long.</summary>
    public int FrameRate => TargetFrameRate > 0 ? TargetFrameRate : Window.RefreshRate;

    /// <summary>The most while nobody sees the window; 0 for no such limit.</summary>
    public int HiddenFrameRate { get; set; }

    /// <summary>Draws only every so many frames; updates go on in all of them.</summary>
    public int DrawEvery { get; set; } = 1;

    public bool IsQuitting { get; private set; }

    /// <summary>
    /// Fills the scene: steps before it, the scene itself, steps after it, in their order. One that fails is
    /// logged and the rest go on.
    /// </summary>
    public static void Load(IEnumerable<Action> before, Action scene, IEnumerable<Action> after)
    {
        foreach (var step in before.Append(scene).Concat(after))
            Handlers.Run(step, $"in {step.Method.DeclaringType?.Name}.{step.Method.Name}");
    }

    /// <summary>Runs frames until the player leaves.</summary>
    public void Run()
    {
        // Who ends the program so, or the whole computer, has what is saved last, too.
        using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Asked);
        using var hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Asked);
        try
        {
            while (!IsQuitting)
                Frame();
        }
        finally
        {
            // Also a driver's reset ends the program: what is saved last isn't lost by it.
            End();
        }

        void Asked(PosixSignalContext signal)
        {
            signal.Cancel = true;
            Quit();
        }
    }

    public void Quit() => IsQuitting = true;

    /// <summary>Tells everyone that the program ends now.</summary>
    public void End() => Scene.Current.Tell(static c => c.Quitting(), "quit");

    /// <summary>Runs one frame; tests and benchmarks may give the seconds that it stands for.</summary>
    public void Frame(float? seconds = null)
    {
        // A test runner puts its own context in place, and would wait for ever for what resumes between frames.
        SynchronizationContext.SetSynchronizationContext(mainThread);
        Begin(seconds);
        waitsForEvents = seconds == null;
        var leaving = Window.TakeEvents();
        waitsForEvents = false;
        if (lost != null)
            throw lost;
        if (leaving)
            Quit();
        Play(waits: seconds == null);
    }

    /// <summary>
    /// The system keeps the program inside its events, as Windows does while somebody holds the window. The frame that waits for
    /// them is played without them, and the next one begins.
    /// </summary>
    internal void FrameWhileHeld()
    {
        if (!waitsForEvents || IsQuitting)
            return;
        waitsForEvents = false;
        // Only afterwards the system tells how large the window is, and which keys go up now.
        Window.Measure();
        Input.LetGo();
        try
        {
            Play(waits: true);
        }
        catch (GraphicsLostException failure)
        {
            // It can't pass through the system's events.
            lost = failure;
            return;
        }
        Begin(null);
        Input.Begin();
        waitsForEvents = true;
    }

    public void Dispose()
    {
        Scene.Current.End();
        Interface.InterfaceFrames.Detach();
        Sounds.Stop();
        Window.Dispose();
        if (Current == this)
            Current = null!;
        // Without frames nothing would resume: what this thread awaits from now on must not wait for them.
        if (SynchronizationContext.Current == mainThread)
            SynchronizationContext.SetSynchronizationContext(before);
    }

    void Begin(float? seconds)
    {
        var now = Stopwatch.GetTimestamp();
        Clock.NextFrame(seconds ?? (float)Stopwatch.GetElapsedTime(lastFrame, now).TotalSeconds);
        lastFrame = now;
    }

    void Play(bool waits)
    {
        Handlers.Tell(Interacting, "in interface events");
        mainThread.Resume();
        Scene.Current.Update();
        Scene.Current.LateUpdate();

        // Of a window that nobody sees, a picture a second is enough for what waits for one.
        var draws = Clock.Frame % Math.Max(Math.Max(DrawEvery, 1), Window.IsHidden ? HiddenFrameRate : 0) == 0;
        if (draws)
        {
            Handlers.Tell(LayingOut, "in layout");
            Handlers.Run(Cameras.Draw, "in drawing the world");
            Handlers.Tell(DrawingInterface, "in drawing the interface");
            Handlers.Tell(Rendered, "at the end of drawing");
        }
        else
            Cameras.Skip();
        Scene.Current.Free();
        Preferences.SaveDue();
        pace.Wait(Window, TargetFrameRate, HiddenFrameRate, draws);
        if (!draws)
            return;
        Window.Swap();
        // Whoever sets the time himself wants his frames as fast as they come.
        pace.Shown(Window, waits);
    }
}
