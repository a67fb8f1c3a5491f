namespace ZyrMobile.Data;

// How long music takes to fade out.
public static partial class MusicSwitch
{
    /// <summary>A fade has so many steps, each a quarter of a second at the usual sample rate, down to a volume that nobody hears.</summary>
    public const int FadeSteps = 10, FloorMb = -3000;

    /// <summary>Steps in a buffer, and what is in one.</summary>
    public const int Notices = 4, BufferFrames = 44_100;

    /// <summary>How long a step lasts.</summary>
    public static float NoticeSeconds(int sampleRate) => (float)BufferFrames / Notices / (sampleRate < 1 ? BufferFrames : sampleRate);
}
