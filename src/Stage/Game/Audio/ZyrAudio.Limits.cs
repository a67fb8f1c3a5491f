namespace ZyrMobile.Stage.Game.Audio;

// How many sounds play and wait, and how much of them is kept.
public sealed partial class ZyrAudio
{
    /// <summary>So many play at the same time: those that end by themselves, and those that go on.</summary>
    public const int MaxVoices = 32, MaxLoops = 16;

    public const int MaxClips = 128, MaxPending = 32, MaxLoads = 4, MaxMissing = 1024;

    /// <summary>Real seconds; a sound that comes later belongs to nothing any more.</summary>
    public const float PendingSeconds = 0.25f;

    const int MaxFileBytes = 32 << 20, MaxClipBytes = 96 << 20;
}
