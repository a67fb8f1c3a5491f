namespace ZyrMobile.Formats;

/// <summary>The classic linear congruential generator, a number from 0 to <see cref="Max"/> at a time.</summary>
public struct MsvcRand(uint seed)
{
    public const int Max = 32767;

    uint state = seed;

    public int Next()
    {
        state = state * 214013 + 2531011;
        return (int)(state >> 16) & Max;
    }
}
