using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace ZyrMobile.Engine.Platform;

/// <summary>Writes the next moments to hear, left and right side by side; called on the device's own thread.</summary>
delegate void SoundMixer(Span<Vector2> output, int rate);

/// <summary>
/// The loudspeakers. Without any, or when nothing is to be heard or seen of the program, time passes for the sounds
/// all the same.
/// </summary>
static unsafe class SoundDevice
{
    const int Rate = 48000, Block = 480;

    static readonly Vector2[] Buffer = new Vector2[Block];
    static SoundMixer? mixer;
    static SDL_AudioStream* stream;

    /// <summary>Opens the device unless that was tried before; false when there is none, nor one to stand in.</summary>
    public static bool Open(SoundMixer sounds, bool paused)
    {
        if (mixer != null)
            return stream != null;
        mixer = sounds;
        if (EngineHost.Current is { Window.IsHeadless: true } || !TryOpen())
        {
            SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "dummy");
            if (!TryOpen())
                Log.Warning($"No sound can be played: {SDL_GetError()}");
        }
        Pause(paused);
        return stream != null;
    }

    public static void Pause(bool paused)
    {
        if (stream == null)
            return;
        if (paused)
            SDL_PauseAudioStreamDevice(stream);
        else
            SDL_ResumeAudioStreamDevice(stream);
    }

    public static void Close()
    {
        if (stream != null)
        {
            SDL_DestroyAudioStream(stream); // Waits for the device's thread.
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        }
        stream = null;
        mixer = null;
    }

    static bool TryOpen()
    {
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            return false;
        var form = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = Rate };
        stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &form, &Feed, 0);
        if (stream == null)
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        return stream != null;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Feed(nint _, SDL_AudioStream* stream, int bytes, int total)
    {
        try
        {
            for (var left = bytes; left > 0; left -= Block * sizeof(Vector2))
            {
                mixer?.Invoke(Buffer, Rate);
                fixed (Vector2* samples = Buffer)
                    SDL_PutAudioStreamData(stream, (nint)samples, Block * sizeof(Vector2));
            }
        }
        catch (Exception failure)
        {
            Log.Error("Mixing the sounds failed", failure);
        }
    }
}
