using System.Numerics;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Engine;

/// <summary>Everything that is heard.</summary>
public static class Sounds
{
    static readonly Lock Gate = new();
    static readonly List<Voice> Voices = [];
    static Voice[] now = [];

    /// <summary>Holds all sounds where they are.</summary>
    public static bool IsPaused
    {
        get;
        set
        {
            field = value;
            SoundDevice.Pause(value);
        }
    }

    /// <summary>False where not even time can pass for a sound.</summary>
    internal static bool Start(Voice voice)
    {
        if (!SoundDevice.Open(Mix, IsPaused))
            return false;
        lock (Gate)
            Voices.Add(voice);
        return true;
    }

    internal static void Stop()
    {
        SoundDevice.Close();
        lock (Gate)
            Voices.Clear();
    }

    /// <summary>Writes the next moments of everything that plays: called by the device, or by a test in place of a paused one.</summary>
    public static void Mix(Span<Vector2> output, int rate)
    {
        output.Clear();
        int count;
        lock (Gate)
        {
            Voices.RemoveAll(static voice => voice.HasEnded);
            count = Voices.Count;
            if (now.Length < count)
                now = new Voice[count * 2];
            Voices.CopyTo(now);
        }
        for (var i = 0; i < count; i++)
            now[i].Mix(output, rate);
        Array.Clear(now, 0, count);
    }
}
