using NVorbis;

namespace ZyrMobile.Engine;

/// <summary>Hands out the samples of a clip block by block.</summary>
abstract class SampleFeed(float[] block, int channels) : IDisposable
{
    public float[] Block { get; } = block;
    public int Channels { get; } = channels;

    /// <summary>Fills the block with what comes next; returns how many samples a channel, 0 at the end.</summary>
    public abstract int Next();

    public abstract void Rewind();

    public virtual void Dispose() { }
}

sealed class HeldSamples(float[] samples, int channels) : SampleFeed(samples, channels)
{
    bool given;

    public override int Next()
    {
        if (given)
            return 0;
        given = true;
        return Block.Length / Channels;
    }

    public override void Rewind() => given = false;
}

sealed class VorbisSamples(VorbisSource source, int channels) : SampleFeed(new float[BlockSize * channels], channels)
{
    const int BlockSize = 1024;

    VorbisReader reader = source.Take();

    public override int Next() => reader.ReadSamples(Block, 0, Block.Length) / Channels;

    // Seeking back to the start loses samples of the first packets, which is heard as a leap.
    public override void Rewind()
    {
        reader.Dispose();
        reader = source.Take();
    }

    public override void Dispose() => reader.Dispose();
}

/// <summary>
/// A packed file. The next decoder is always ready before it is needed: making one takes longer than the sound thread has.
/// </summary>
sealed class VorbisSource
{
    readonly byte[] file;
    // What follows a damaged page isn't heard.
    readonly int length;
    Task<VorbisReader> next;

    /// <exception cref="FormatException">It doesn't begin like an Ogg file.</exception>
    public VorbisSource(byte[] file)
    {
        (this.file, length) = (file, OggPages.SoundLength(file));
        if (length == 0)
            throw new FormatException("its first page is damaged");
        var first = Open();
        (Channels, SampleRate, next) = (first.Channels, first.SampleRate, Task.FromResult(first));
    }

    public int Channels { get; }
    public int SampleRate { get; }

    public VorbisReader Take() => Interlocked.Exchange(ref next, Task.Run(Open)).GetAwaiter().GetResult();

    VorbisReader Open() => new(new MemoryStream(file, 0, length));
}
