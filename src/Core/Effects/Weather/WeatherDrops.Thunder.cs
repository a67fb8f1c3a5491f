using System.Numerics;
using ZyrMobile.Formats;

namespace ZyrMobile.Effects;

// Thunder: a sound, and flashes over the whole picture.
public sealed partial class WeatherDrops
{
    /// <summary>One frame in so many begins a thunder, at sixty frames a second; on other screens it comes as often.</summary>
    public const int ThunderOdds = 3000;
    const int UsualFrames = 60;
    /// <summary>A flash rises for so long, and falls for as long.</summary>
    public const float FlashSeconds = 0.1f;

    public static readonly string[] ThunderSounds =
        [@"prim\snd\etc\lightning1.wav", @"prim\snd\etc\lightning2.wav", @"prim\snd\etc\lightning3.wav"];
    public static readonly Vector4 FlashPeak = new(156, 156, 156, 128);

    // When the two flashes of a thunder are due; −1 for none.
    readonly long[] flashes = [-1, -1];

    public bool ThunderOff { get; set; }
    /// <summary>The sound that starts now, −1 for none.</summary>
    public int ThunderThisFrame { get; private set; } = -1;
    public ScreenFade Fade { get; } = new();

    /// <summary>A thunder with one flash or two.</summary>
    /// <param name="sound">Index into <see cref="ThunderSounds"/>.</param>
    public void Thunder(int sound)
    {
        StartFlash(0, sound == 1 ? 1000 : 1);
        if (sound != 1)
            StartFlash(1, sound == 0 ? 1000 : 500);
        ThunderThisFrame = sound;
    }

    void StepFlashes(float seconds)
    {
        ThunderThisFrame = -1;
        for (var i = 0; i < flashes.Length; i++)
            if (flashes[i] >= 0 && NowMs >= flashes[i])
            {
                flashes[i] = -1;
                Fade.To(FlashPeak, FlashSeconds);
            }
        Fade.Step(seconds);
    }

    void MaybeThunder(float seconds)
    {
        if (Fade.Done && random.Next() < MsvcRand.Max * seconds * UsualFrames / ThunderOdds && !ThunderOff)
            Thunder(random.Next() % ThunderSounds.Length);
    }

    void StartFlash(int flash, int ms)
    {
        if (flashes[flash] < 0)
            flashes[flash] = NowMs + ms;
    }
}
