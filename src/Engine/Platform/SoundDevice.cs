using System.Diagnostics;
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace ZyrMobile.Engine.Platform;

/// <summary>Writes the next moments to hear, left and right side by side; called on the device's own thread.</summary>
delegate void SoundMixer(Span<Vector2> output, int rate);

/// <summary>
/// The loudspeakers. Until there are any, and when nothing is to be heard or seen of the program, time passes for the
/// sounds all the same.
/// </summary>
static unsafe class SoundDevice
{
    const int Rate = 48000, Block = 480;

    static readonly Vector2[] Buffer = new Vector2[Block];
    static SoundMixer? mixer;
    static SDL_AudioStream* stream;

    /// <summary>Takes the sounds' time while there is no device.</summary>
    static Thread? standIn;
    static volatile bool isPaused;

    /// <summary>Does nothing when it is open already.</summary>
    public static void Open(SoundMixer sounds, bool paused)
    {
        if (mixer != null)
            return;
        (mixer, isPaused) = (sounds, paused);
        if (EngineHost.Current is { Window.IsHeadless: false } && !TryOpen())
            Log.Warning($"No sound is heard until a device is connected: {SDL_GetError()}");
        if (stream == null)
        {
            standIn = new(PassTime) { IsBackground = true, Name = "silent sounds" };
            standIn.Start();
        }
        else
            Pause(paused);
    }

    /// <summary>There is a new device to play on; one that plays already changes by itself.</summary>
    public static void Connected()
    {
        if (standIn == null || EngineHost.Current is not { Window.IsHeadless: false } || !TryOpen())
            return;
        EndStandIn();
        Pause(isPaused);
    }

    public static void Pause(bool paused)
    {
        isPaused = paused;
        if (stream == null)
            return;
        if (paused)
            SDL_PauseAudioStreamDevice(stream);
        else
            SDL_ResumeAudioStreamDevice(stream);
    }

    public static void Close()
    {
        EndStandIn();
        if (stream != null)
            SDL_DestroyAudioStream(stream); // Waits for the device's thread.
        stream = null;
        mixer = null;
    }

    /// <summary>Opens it paused.</summary>
    static bool TryOpen()
    {
        // It stays on without a device, or it would never tell of one.
        if (SDL_WasInit(SDL_InitFlags.SDL_INIT_AUDIO) == 0 && !SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            return false;
        var form = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = Rate };
        stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &form, &Feed, 0);
        return stream != null;
    }

    static void EndStandIn()
    {
        var ending = standIn;
        standIn = null;
        ending?.Join();
    }

    static void PassTime()
    {
        var block = TimeSpan.FromSeconds((double)Block / Rate);
        for (var next = Stopwatch.GetTimestamp(); standIn == Thread.CurrentThread; Thread.Sleep(block))
            for (; Stopwatch.GetElapsedTime(next) >= block; next += (long)(block.TotalSeconds * Stopwatch.Frequency))
                if (!isPaused)
                    Mix();
    }

    static void Mix()
    {
        try
        {
            mixer?.Invoke(Buffer, Rate);
        }
        catch (Exception failure)
        {
            Log.Error("Mixing the sounds failed", failure);
        }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Feed(nint _, SDL_AudioStream* stream, int bytes, int total)
    {
        for (var left = bytes; left > 0; left -= Block * sizeof(Vector2))
        {
            Mix();
            fixed (Vector2* samples = Buffer)
                SDL_PutAudioStreamData(stream, (nint)samples, Block * sizeof(Vector2));
        }
    }
}
