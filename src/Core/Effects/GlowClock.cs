using ZyrMobile.Data;

namespace ZyrMobile.Effects;

/// <summary>Time of one glow: where its texture has moved to, and its colour between two.</summary>
public struct GlowClock()
{
    /// <summary>Scrolling is given for so many milliseconds.</summary>
    const float ScrollMs = 20;

    int passed;
    bool goesBack;

    public float U { get; private set; }
    public float V { get; private set; }
    public float R { get; private set; } = 1;
    public float G { get; private set; } = 1;
    public float B { get; private set; } = 1;

    /// <summary>Frame time at the pace of the owner.</summary>
    public static int ObjectMs(int frameMs, float pace) => frameMs > 0 && pace > 0 ? (int)Math.Min((double)frameMs * pace, int.MaxValue) : 0;

    public void Step(int ms, ItemGlowRow row)
    {
        if (ms <= 0)
            return;
        if (row.PeriodMs > 0)
        {
            passed = (int)Math.Min((long)passed + ms, row.PeriodMs);
            var way = passed / (float)row.PeriodMs;
            Tint(row, goesBack ? 1 - way : way);
            if (passed == row.PeriodMs)
                (passed, goesBack) = (0, !goesBack);
        }
        // Whole rounds of the texture don't show; without them it never loses its evenness.
        U = (U + row.ScrollU * ms / ScrollMs) % 1;
        V = (V + row.ScrollV * ms / ScrollMs) % 1;
    }

    void Tint(ItemGlowRow row, float share)
    {
        R = Mix(row.AR, row.BR);
        G = Mix(row.AG, row.BG);
        B = Mix(row.AB, row.BB);

        // The game's colours are bytes.
        float Mix(float a, float b) => (byte)(int)((a + (b - a) * share) * 255) / 255f;
    }
}
