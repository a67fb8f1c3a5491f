namespace ZyrMobile.Engine;

/// <summary>
/// Something to hear: samples, or an Ogg Vorbis file that is decoded while it plays. Any number of sources may play
/// the same clip; it can be made on any thread.
/// </summary>
public sealed class SoundClip : EngineObject
{
    // No device plays faster; a damaged file may say anything, and the mixer makes room for what it says.
    const int HighestRate = 384_000;

    readonly float[]? samples;
    readonly VorbisSource? file;

    /// <param name="samples">From −1 to 1, the channels of each moment side by side; not copied.</param>
    public SoundClip(string name, float[] samples, int channels, int sampleRate)
    {
        ArgumentOutOfRangeException.ThrowIfLessThan(channels, 1);
        ArgumentOutOfRangeException.ThrowIfLessThan(sampleRate, 1);
        (Name, this.samples, Channels, SampleRate) = (name, samples, channels, Math.Min(sampleRate, HighestRate));
    }

    SoundClip(string name, VorbisSource file) =>
        (Name, this.file, Channels, SampleRate) = (name, file, file.Channels, Math.Clamp(file.SampleRate, 1, HighestRate));

    public int Channels { get; }
    public int SampleRate { get; }

    /// <summary>Takes in an Ogg Vorbis file, still packed.</summary>
    /// <param name="path">Names the clip.</param>
    /// <exception cref="FormatException">The file can't be decoded; the message names it.</exception>
    public static SoundClip OpenVorbis(string path, byte[] file)
    {
        try
        {
            return new(Path.GetFileNameWithoutExtension(path), new VorbisSource(file));
        }
        // The decoder tells damage in many ways.
        catch (Exception damage)
        {
            throw new FormatException($"{path} is no Ogg Vorbis sound that can be played: {damage.Message}", damage);
        }
    }

    /// <summary>A way through the clip from its beginning.</summary>
    internal SampleFeed Feed() => samples != null ? new HeldSamples(samples, Channels) : new VorbisSamples(file!, Channels);
}
