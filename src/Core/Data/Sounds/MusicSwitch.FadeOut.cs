namespace ZyrMobile.Data;

/// <summary>How music fades out, in steps that sound even. Volumes are hundredths of a decibel.</summary>
public static class MusicSwitch
{
    /// <summary>A fade has so many steps, each a quarter of a second at the usual sample rate, down to a volume that nobody hears.</summary>
    public const int FadeSteps = 10, FloorMb = -3000;

    /// <summary>Steps in a buffer, and what is in one.</summary>
    public const int Notices = 4, BufferFrames = 44_100;

    /// <summary>How long a step lasts.</summary>
    public static float NoticeSeconds(int sampleRate) => (float)BufferFrames / Notices / (sampleRate < 1 ? BufferFrames : sampleRate);

    /// <summary>The volume after so many steps; null when the fade is over.</summary>
    public static int? FadeMb(int volume, int step)
    {
        if (step < 1)
            return volume;
        // Below this nothing is left to fade.
        if (volume <= FloorMb)
            return null;
        var left = 1f;
        for (var i = 0; i < step && left > 0; i++)
            left -= 1f / FadeSteps;
        return left > 0 ? (int)((volume - FloorMb) * (double)left) + FloorMb : null;
    }

    public static int GainToMb(float gain) =>
        gain > 0 ? (int)Math.Clamp(Math.Round(2000 * Math.Log10(gain)), PcSoundMix.Silent, 0) : PcSoundMix.Silent;

    public static float MbToGain(int volume) => PcSoundMix.Amplitude(volume);
}
