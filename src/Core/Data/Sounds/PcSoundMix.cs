namespace ZyrMobile.Data;

/// <summary>How loud sounds of the world are, in hundredths of a decibel: 0 is full volume.</summary>
public static partial class PcSoundMix
{
    public const int MinVolume = -3000, MaxVolume = 0, Silent = -10_000;

    /// <summary>From the player's choice, 0 to 100.</summary>
    public static int MasterFromSlider(int value) => Math.Clamp(value, 0, 100) * 20 - 2000;

    /// <summary>Null when nothing is heard.</summary>
    /// <param name="row">The sound's own volume, 0 to 1.</param>
    public static int? PlayVolume(int distance, int master, float row)
    {
        if (master <= Silent)
            return null;
        var volume = (int)((float)(master - MinVolume) / -MinVolume * (distance - MinVolume) * row) + MinVolume;
        return volume > MinVolume ? Math.Min(volume, MaxVolume) : null;
    }

    public static float Amplitude(int volume) => volume <= Silent ? 0 : MathF.Pow(10, Math.Min(volume, 0) / 2000f);

    /// <summary>−1 left to 1 right.</summary>
    /// <param name="sideways">How far to the listener's right, in world units.</param>
    public static float Balance(float sideways)
    {
        if (float.IsNaN(sideways))
            return 0;
        var weaker = 1 - MathF.Pow(10, -Math.Min(Math.Abs(sideways) / Far * -Silent, -Silent) / 2000);
        return sideways < 0 ? -weaker : weaker;
    }
}
