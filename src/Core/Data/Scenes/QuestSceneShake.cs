/*
 * Works out how far a shaken picture is off its place. Start takes over a shake's values, Frame
 * then adds up the time and draws new offsets once per interval, and these hold until the next
 * draw. Once the duration is over, Stop sets them back to 0.
 */
namespace ZyrMobile.Data;

/// <summary>Shakes the picture of a scene, less and less. Amplitudes are hundredths of a unit.</summary>
public sealed class QuestSceneShake
{
    const int UpAndDown = 1, Sideways = 2;

    int mode, amplitude, duration, interval, elapsed, sinceJolt, lastJolt;

    public float OffsetX { get; private set; }
    public float OffsetY { get; private set; }
    public bool Running { get; private set; }

    public void Start(QsCameraShake? shake)
    {
        Stop();
        if (shake == null)
            return;
        (mode, amplitude, duration, interval) = (shake.Mode, shake.Amplitude, shake.DurationMs, shake.IntervalMs);
        Running = duration > 0;
    }

    public void Stop()
    {
        (Running, OffsetX, OffsetY) = (false, 0, 0);
        (elapsed, sinceJolt, lastJolt) = (0, 0, 0);
    }

    /// <param name="random">Gives 0 to 32767.</param>
    public void Frame(int ms, Func<int> random)
    {
        if (!Running)
            return;
        ms = Math.Max(ms, 0);
        elapsed += ms;
        sinceJolt += ms;
        if (elapsed >= duration)
        {
            Stop();
            return;
        }
        if (interval < 1 || sinceJolt < interval)
            return;
        // The loss is taken off what is left: 100 over 1000 ms with a jolt each 100 ms gives 90,
        // then 81. At least 1 stays, or Draw would divide by 0.
        amplitude = (int)Math.Max(1, amplitude - (long)amplitude * (elapsed - lastJolt) / duration);
        (sinceJolt, lastJolt) = (0, elapsed);
        OffsetX = mode == UpAndDown ? 0 : Draw();
        OffsetY = mode == Sideways ? 0 : Draw();

        // An amplitude of 90 gives -0.90 to 0.89.
        float Draw() => (random() % (2L * amplitude) - amplitude) / 100f;
    }
}
