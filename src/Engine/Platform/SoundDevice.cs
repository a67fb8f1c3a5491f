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

    /// <summary>Seconds between two tries to open a device; a sound server that is started anew is back by then.</summary>
    const double LookEvery = 5;

    /// <summary>Seconds after a device has gone, within which SDL moves the sounds to the next one.</summary>
    const double MoveSeconds = 2;

    /// <summary>The program doesn't end later than that for a sound server that doesn't answer.</summary>
    static readonly TimeSpan LastWait = TimeSpan.FromSeconds(0.5);

    static readonly Vector2[] Buffer = new Vector2[Block];
    static SoundMixer? mixer;
    static SDL_AudioStream* stream;

    /// <summary>Takes the sounds' time while there is no device.</summary>
    static Thread? standIn;
    static volatile bool isPaused;

    /// <summary>A worker's try to open the device, or at the end to close it; 0 when there is none.</summary>
    static Task<nint>? opening;
    static double lookAt, checkAt = double.PositiveInfinity;
    static SDL_AudioDeviceID removed;
    static bool hasWarned;

    /// <summary>A worker still waits for the sound server, within SDL.</summary>
    public static bool IsOpening => opening != null;

    /// <summary>Does nothing when it is open already.</summary>
    public static void Open(SoundMixer sounds, bool paused)
    {
        if (mixer != null)
            return;
        (mixer, isPaused) = (sounds, paused);
        BeginStandIn();
        Look();
    }

    /// <summary>Each frame. A sound server that doesn't answer holds whoever asks it, so a worker does.</summary>
    public static void Look()
    {
        if (opening is { IsCompleted: true } tried)
        {
            opening = null;
            if (tried.Result != 0)
            {
                EndStandIn();
                stream = (SDL_AudioStream*)tried.Result;
                Pause(isPaused);
            }
            else
                SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO); // Not on the worker: events are fetched here, and would use what it frees.
        }
        else if (opening == null && standIn != null && EngineHost.Current is { Window.IsHeadless: false } && Clock.Real >= lookAt)
        {
            lookAt = Clock.Real + LookEvery;
            opening = Task.Run(TryOpen);
        }
        else if (stream != null && Clock.Real >= checkAt)
        {
            checkAt = double.PositiveInfinity;
            // SDL forgets a device that has gone once nothing plays there any more.
            if (SDL_GetAudioDeviceName(removed) != null)
                BeginAnew();
        }
    }

    /// <summary>Linux' sound server may have ended with it. Elsewhere SDL finds the next device by itself, however late that comes.</summary>
    public static void Removed(SDL_AudioDeviceID device)
    {
        // One on which nothing played is forgotten already, and mustn't take the place of ours.
        if (stream != null && OperatingSystem.IsLinux() && SDL_GetAudioDeviceName(device) != null)
            (removed, checkAt) = (device, Clock.Real + MoveSeconds);
    }

    /// <summary>SDL finds a new sound server only so.</summary>
    static void BeginAnew()
    {
        SDL_DestroyAudioStream(stream);
        stream = null;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        // Whoever is faster than a server that starts anew takes the device away from it.
        lookAt = Clock.Real + LookEvery;
        BeginStandIn();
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
        if (opening?.Wait(LastWait) == true)
        {
            stream = (SDL_AudioStream*)opening.Result;
            opening = null;
        }
        if (stream != null)
        {
            var last = (nint)stream;
            // Waits for the device's thread, and that one for the sound server.
            opening = Task.Run(() =>
            {
                SDL_DestroyAudioStream((SDL_AudioStream*)last);
                return (nint)0;
            });
            if (opening.Wait(LastWait))
                opening = null;
        }
        stream = null;
        mixer = null;
    }

    /// <summary>Opens it paused.</summary>
    static nint TryOpen()
    {
        // PulseAudio's own 16 ms are too short for a busy computer.
        if (OperatingSystem.IsLinux())
            SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, "2048"u8);
        SDL_AudioStream* opened = null;
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO) && !(hasWarned && IsBareAlsa()))
        {
            var form = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = Rate };
            opened = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &form, &Feed, 0);
        }
        if (opened == null && !hasWarned)
        {
            Log.Warning($"No sound is heard until a device is connected: {SDL_GetError()}");
            hasWarned = true;
        }
        return (nint)opened;
    }

    /// <summary>ALSA names a default device also where there is no card, and complains on the terminal each time that it is opened.</summary>
    static bool IsBareAlsa() => SDL_GetCurrentAudioDriver() == "alsa" && CountDevices() == 1;

    static int CountDevices()
    {
        int count;
        SDL_free(SDL_GetAudioPlaybackDevices(&count));
        return count;
    }

    static void BeginStandIn()
    {
        standIn = new(PassTime) { IsBackground = true, Name = "silent sounds" };
        standIn.Start();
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
        {
            // A computer that slept doesn't play the night afterwards.
            next = Math.Max(next, Stopwatch.GetTimestamp() - Stopwatch.Frequency);
            for (; Stopwatch.GetElapsedTime(next) >= block; next += (long)(block.TotalSeconds * Stopwatch.Frequency))
                if (!isPaused)
                    Mix();
        }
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
