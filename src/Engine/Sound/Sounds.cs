using System.Numerics;
using ZyrMobile.Engine.Platform;

namespace ZyrMobile.Engine;

/// <summary>Everything that is heard.</summary>
public static class Sounds
{
    // After something too loud, the rest comes back to its own volume within about a third of a second.
    const float Recovery = 10;

    static readonly Lock Gate = new();
    static readonly List<Voice> Voices = [];
    static readonly Stack<Voice> Resting = [];
    static Voice[] now = [];

    /// <summary>One for each sample rate that is heard.</summary>
    static readonly List<RateSum> Sums = [];

    /// <summary>What everything is multiplied with, so that many sounds together stay within full strength.</summary>
    static float limit = 1;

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

    /// <summary>Nothing is heard, but time passes for all sounds.</summary>
    public static bool IsSilent { get; set; }

    /// <summary>Opens the device ahead of the first sound, which may take a moment.</summary>
    public static void Open() => SoundDevice.Open(Mix, IsPaused);

    /// <summary>A voice for another clip: a crowd makes some sounds in every frame.</summary>
    internal static Voice Take()
    {
        lock (Gate)
            return Resting.TryPop(out var voice) ? voice : new();
    }

    internal static void Start(Voice voice)
    {
        Open();
        lock (Gate)
            Voices.Add(voice);
    }

    internal static void Stop()
    {
        SoundDevice.Close();
        lock (Gate)
            Voices.Clear();
        Sums.Clear();
        limit = 1;
    }

    /// <summary>Writes the next moments of everything that plays: called by the device, or by a test in place of a paused one.</summary>
    public static void Mix(Span<Vector2> output, int rate)
    {
        output.Clear();
        int count;
        lock (Gate)
        {
            Voices.RemoveAll(static voice => voice.HasEnded && Rests(voice));
            count = Voices.Count;
            if (now.Length < count)
                now = new Voice[count * 2];
            Voices.CopyTo(now);
        }
        foreach (var sum in Sums)
            sum.Begin(output.Length, rate);
        for (var i = 0; i < count; i++)
            SumOf(now[i].SampleRate, output.Length, rate).Add(now[i]);
        Array.Clear(now, 0, count);
        foreach (var sum in Sums)
            sum.AddTo(output);
        Sums.RemoveAll(static sum => !sum.IsUsed);
        Limit(output, rate);
        if (IsSilent)
            output.Clear();
    }

    static bool Rests(Voice voice)
    {
        voice.Rest();
        Resting.Push(voice);
        return true;
    }

    static RateSum SumOf(int sampleRate, int moments, int rate)
    {
        foreach (var sum in Sums)
            if (sum.SampleRate == sampleRate)
                return sum;
        var made = new RateSum(sampleRate);
        made.Begin(moments, rate);
        Sums.Add(made);
        return made;
    }

    /// <summary>Turns everything down at once where the sum exceeds full strength: cut off peaks crackle.</summary>
    static void Limit(Span<Vector2> output, int rate)
    {
        var back = Recovery / rate;
        foreach (ref var sample in output)
        {
            var loud = Math.Max(Math.Abs(sample.X), Math.Abs(sample.Y));
            limit += (1 - limit) * back;
            if (loud * limit > 1)
                limit = 1 / loud;
            sample *= limit;
        }
    }
}
