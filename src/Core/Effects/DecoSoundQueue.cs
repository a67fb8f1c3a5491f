using System.Numerics;

namespace ZyrMobile.Effects;

/// <summary>Sounds of a decoration that wait for their moment.</summary>
public sealed class DecoSoundQueue
{
    const int Most = 64, LongestFrameMs = 3000;

    readonly List<(string File, Vector3 At, int LeftMs)> waiting = [];

    public int Count => waiting.Count;

    public void Add(string? file, Vector3 at, int delayMs)
    {
        if (!string.IsNullOrEmpty(file) && delayMs > 0 && waiting.Count < Most)
            waiting.Add((file, at, delayMs));
    }

    public void Step(int frameMs, Action<string, Vector3> play)
    {
        frameMs = Math.Clamp(frameMs, 0, LongestFrameMs);
        // A sound that is played may end the decoration and with it this queue.
        for (var i = 0; i < waiting.Count;)
        {
            var (file, at, leftMs) = waiting[i];
            if (leftMs > frameMs)
            {
                waiting[i++] = (file, at, leftMs - frameMs);
                continue;
            }
            waiting.RemoveAt(i);
            play(file, at);
        }
    }

    public void Clear() => waiting.Clear();
}
