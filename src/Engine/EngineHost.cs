using System.Diagnostics;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Engine;

/// <param name="Headless">Draw off screen, without any display.</param>
public sealed record HostOptions(string Title, int Width = 1280, int Height = 720, bool Headless = false);

/// <summary>Owns the window and runs the frames: events, updates, drawing, in one fixed order.</summary>
public sealed class EngineHost : IDisposable
{
    readonly MainThread mainThread = MainThread.Take();
    long lastFrame = Stopwatch.GetTimestamp();

    public EngineHost(HostOptions options)
    {
        Current = this;
        Scene.Begin();
        Window = new(options.Title, options.Width, options.Height, options.Headless);
        Window.FocusChanged += static focused => Scene.Current.Tell(c => c.FocusChanged(focused), "focus change");
        Window.PauseChanged += static paused => Scene.Current.Tell(c => c.PauseChanged(paused), "pause change");
        Interface.InterfaceFrames.Attach(this);
    }

    /// <summary>The running host; there is one a program.</summary>
    public static EngineHost Current { get; private set; } = null!;

    public Window Window { get; }

    /// <summary>Interface events go out, before the first update.</summary>
    public event Action? Interacting;
    /// <summary>The interface lays itself out, after all updates.</summary>
    public event Action? LayingOut;
    /// <summary>The interface draws above the world.</summary>
    public event Action? DrawingInterface;
    /// <summary>All drawing of the frame is done; pictures of it can be taken.</summary>
    public event Action? Rendered;

    public bool IsQuitting { get; private set; }

    /// <summary>Runs frames until the player leaves.</summary>
    public void Run()
    {
        while (!IsQuitting)
            Frame();
        End();
    }

    public void Quit() => IsQuitting = true;

    /// <summary>Tells everyone that the program ends now.</summary>
    public void End() => Scene.Current.Tell(static c => c.Quitting(), "quit");

    /// <summary>Runs one frame; tests and benchmarks may give the seconds that it stands for.</summary>
    public void Frame(float? seconds = null)
    {
        var now = Stopwatch.GetTimestamp();
        Clock.NextFrame(seconds ?? (float)Stopwatch.GetElapsedTime(lastFrame, now).TotalSeconds);
        lastFrame = now;

        if (Window.TakeEvents())
            Quit();
        Interacting?.Invoke();
        mainThread.Resume();
        Scene.Current.Update();
        Scene.Current.LateUpdate();
        LayingOut?.Invoke();
        Cameras.Draw();
        DrawingInterface?.Invoke();
        Rendered?.Invoke();
        Scene.Current.Free();
        Window.Swap();
    }

    public void Dispose()
    {
        Scene.Current.End();
        Interface.InterfaceFrames.Detach();
        Window.Dispose();
    }
}
