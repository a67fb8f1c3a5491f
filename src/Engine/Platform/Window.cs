using System.Diagnostics;
using System.Numerics;
using System.Runtime.InteropServices;
using SDL;
using Silk.NET.OpenGL;
using SkiaSharp;
using static SDL.SDL3;

namespace ZyrMobile.Engine.Platform;

/// <summary>The program's window with its OpenGL context, or an invisible one that needs no display.</summary>
public sealed unsafe partial class Window : IDisposable
{
    const int MajorVersion = 3, MinorVersion = 3;

    /// <summary>A player can't make the window smaller; on smaller ones nothing could be read.</summary>
    const int LeastWidth = 960, LeastHeight = 540;

    SDL_Window* handle;
    SDL_GLContextState* context;

    readonly bool isOffscreen;

    long swapped = Stopwatch.GetTimestamp();

    /// <summary>Not 0 once the driver has thrown the context away; null where drivers never tell.</summary>
    readonly delegate* unmanaged<uint> resetStatus;

    internal Window(HostOptions options)
    {
        // Without it the first text would fail, when nobody expects the system to be at fault.
        if (OperatingSystem.IsLinux() && !NativeLibrary.TryLoad("libfontconfig.so.1", out _))
            throw new PlatformNotSupportedException("fontconfig is missing; on Debian and Ubuntu its package is libfontconfig1");
        // Without it .NET would end the program with the first thing to encrypt. Of other versions it learns by this variable.
        string?[] versions = [Environment.GetEnvironmentVariable("DOTNET_OPENSSL_VERSION_OVERRIDE"), "3", "1.1"];
        if (OperatingSystem.IsLinux() && !Array.Exists(versions, static version => NativeLibrary.TryLoad($"libssl.so.{version}", out _)))
            throw new PlatformNotSupportedException("OpenSSL is missing; on Debian and Ubuntu its package is libssl3");
        IsHeadless = options.Headless;
        mouseIsFinger = options.Phone;
        // Drawing without any display works on Linux; elsewhere the window stays hidden.
        isOffscreen = IsHeadless && OperatingSystem.IsLinux();
        if (isOffscreen)
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen");
        // SDL tells some clicks twice: on X11 from the device and from the common pointer, and a pen's as a mouse's and as a finger's.
        SDL_SetHint("SDL_VIDEO_X11_XINPUT2", "0");
        SDL_SetHint(SDL_HINT_PEN_TOUCH_EVENTS, "0");
        // Fields show what an input method still puts together; else they never hear of it on Windows and X11.
        SDL_SetHint(SDL_HINT_IME_IMPLEMENTED_UI, "composition");
        Check(SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO | SDL_InitFlags.SDL_INIT_EVENTS), "No display can be used");
        X11.Start();

        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, MajorVersion);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, MinorVersion);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 24);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DOUBLEBUFFER, 1);

        var flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE |
            SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        if (IsHeadless && !isOffscreen)
            flags |= SDL_WindowFlags.SDL_WINDOW_HIDDEN;
        if (!IsHeadless)
            flags |= FirstMode switch
            {
                FullScreen => SDL_WindowFlags.SDL_WINDOW_FULLSCREEN,
                Maximized => SDL_WindowFlags.SDL_WINDOW_MAXIMIZED,
                _ => 0,
            };
        var (width, height) = IsHeadless ? (options.Width, options.Height) : FirstSize(options.Width, options.Height);
        handle = SDL_CreateWindow(options.Title, width, height, flags);
        Check(handle != null, "No window could be opened");
        if (!IsHeadless)
            SDL_SetWindowMinimumSize(handle, LeastWidth, LeastHeight);
        if (!IsHeadless && options.Icon is { } icon)
            SetIcon(icon);
        context = OpenContext();
        // Without a driver, Windows gives OpenGL 1.1 whatever it is asked for.
        Check(context != null && SDL_GL_GetProcAddress("glVertexAttribDivisor") != 0, $"This computer offers no OpenGL {MajorVersion}.{MinorVersion}");
        Gl = GL.GetApi(name => SDL_GL_GetProcAddress(name));
        Gpu.Start(Gl);
        if (SDL_GL_ExtensionSupported("GL_ARB_robustness"))
            resetStatus = (delegate* unmanaged<uint>)SDL_GL_GetProcAddress("glGetGraphicsResetStatusARB");
        // On macOS the display's signal, for which swapping would wait, may never come again after the screen has slept.
        FollowsDisplay = !IsHeadless && !OperatingSystem.IsMacOS() && SDL_GL_SetSwapInterval(1);
        Script = new(this);
        Measure();
        // macOS does the same while the size changes; nobody has tried a frame there.
        if (!OperatingSystem.IsMacOS())
            SDL_AddEventWatch(&Watch, 0);
    }

    public bool IsHeadless { get; }

    /// <summary>The graphics calls; only this folder uses them.</summary>
    public GL Gl { get; }

    /// <summary>Size in real pixels.</summary>
    public int Width { get; private set; }
    public int Height { get; private set; }

    /// <summary>Pixels per window unit, and how large the display wants its contents.</summary>
    public float PixelDensity { get; private set; } = 1;
    public float DisplayScale { get; private set; } = 1;

    /// <summary>Acts for a player, for journeys and tests.</summary>
    public ScriptedInput Script { get; }

    internal SDL_Window* Handle => handle;

    public void Resize(int width, int height)
    {
        if (isOffscreen && (width != Width || height != Height))
            Reopen(width, height);
        SDL_SetWindowSize(handle, width, height);
        SDL_SyncWindow(handle);
        Measure();
    }

    /// <summary>Saves what the window shows; call it before the frame is swapped away.</summary>
    public void SavePicture(string path) => PictureFile.Save(path, Width, Height, ReadPixels(0, 0, Width, Height), SKAlphaType.Opaque);

    /// <summary>Red, green, blue, alpha bytes of a part of what the window shows, bottom row first; call it before the frame is swapped away.</summary>
    public byte[] ReadPixels(int x, int y, int width, int height)
    {
        var pixels = new byte[width * height * 4];
        GpuTarget.BindWindow();
        GpuTarget.Read(x, y, width, height, pixels);
        return pixels;
    }

    /// <summary>Shows the finished picture.</summary>
    /// <exception cref="GraphicsLostException">The driver has thrown away everything that was drawn with.</exception>
    public void Swap()
    {
        SDL_GL_SwapWindow(handle);
        // Some drivers wait for the display here, others when the next picture is begun.
        var now = Stopwatch.GetTimestamp();
        LeaveDisplay(Stopwatch.GetElapsedTime(swapped, now).TotalSeconds);
        swapped = now;
        GpuFences.Hold();
        // No display holds unseen frames back: their drawing would pile up in memory.
        if (IsHeadless)
            Gl.Finish();
        if (resetStatus != null && resetStatus() != 0)
            throw new GraphicsLostException();
    }

    /// <summary>Waits more exactly than the system's own sleep.</summary>
    public static void Wait(TimeSpan time) => SDL_DelayPrecise((ulong)time.TotalNanoseconds);

    /// <summary>Reads the size anew, after the window changed or moved to another display.</summary>
    public void Measure()
    {
        int width, height;
        SDL_GetWindowSizeInPixels(handle, &width, &height);
        Input.MoveBottom(Math.Max(height, 1) - Height);
        (Width, Height) = (Math.Max(width, 1), Math.Max(height, 1));
        GpuState.Window = (Width, Height);
        PixelDensity = SDL_GetWindowPixelDensity(handle);
        DisplayScale = SDL_GetWindowDisplayScale(handle) is > 0 and var scale ? scale : 1;
        MeasureDisplay();
    }

    public void Dispose()
    {
        if (handle == null)
            return;
        Gpu.Stop();
        Gl.Dispose();
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(handle);
        handle = null;
        context = null;
        // The system ends what a worker still waits for.
        if (!SoundDevice.IsOpening)
            SDL_Quit();
    }

    /// <summary>Without any display, what is drawn on keeps the size that its window was opened with.</summary>
    void Reopen(int width, int height)
    {
        var old = handle;
        handle = SDL_CreateWindow("", width, height, SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE);
        Check(handle != null && SDL_GL_MakeCurrent(handle, context), "The window keeps its size");
        if (SDL_TextInputActive(old))
            SDL_StartTextInput(handle);
        SDL_DestroyWindow(old);
    }

    SDL_GLContextState* OpenContext()
    {
        // Drivers that can tell about a reset do so only when asked from the start.
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_RESET_NOTIFICATION, 1);
        var opened = SDL_GL_CreateContext(handle);
        if (opened != null)
            return opened;
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_RESET_NOTIFICATION, 0);
        return SDL_GL_CreateContext(handle);
    }

    static void Check(bool good, string failure)
    {
        if (!good)
            throw new PlatformNotSupportedException($"{failure}: {SDL_GetError()}");
    }
}
