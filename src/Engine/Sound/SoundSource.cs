namespace ZyrMobile.Engine;

/// <summary>Plays one clip at a time. It falls silent when it is disabled.</summary>
public sealed class SoundSource : Component
{
    Voice? voice;
    int run;
    SoundClip? clip;
    float volume = 1, pan;
    bool loops;

    /// <summary>Another clip ends the one that plays.</summary>
    public SoundClip? Clip
    {
        get => clip;
        set
        {
            if (clip == value)
                return;
            Stop();
            clip = value;
        }
    }

    /// <summary>A factor on the samples, from 0.</summary>
    public float Volume
    {
        get => volume;
        set
        {
            volume = float.IsFinite(value) ? Math.Max(value, 0) : 0;
            Steer();
        }
    }

    /// <summary>From −1, only left, to 1, only right: the other side gets weaker.</summary>
    public float Pan
    {
        get => pan;
        set
        {
            pan = float.IsFinite(value) ? Math.Clamp(value, -1, 1) : 0;
            Steer();
        }
    }

    public bool Loops
    {
        get => loops;
        set
        {
            loops = value;
            if (Own is { } playing)
                playing.Loops = value;
        }
    }

    public bool IsPlaying => Own is { HasEnded: false };

    Voice? Own => voice?.Run == run ? voice : null;

    /// <summary>Plays the clip from its beginning.</summary>
    public void Play()
    {
        Stop();
        if (clip == null || !Runs)
            return;
        voice = Sounds.Take();
        voice.Begin(clip, loops);
        run = voice.Run;
        Steer();
        Sounds.Start(voice);
    }

    public void Stop()
    {
        Own?.Stop();
        voice = null;
    }

    protected override void Disabled() => Stop();

    protected internal override void CopyFrom(Component source, CopyMap map)
    {
        base.CopyFrom(source, map);
        var other = (SoundSource)source;
        (clip, volume, pan, loops) = (other.clip, other.volume, other.pan, other.loops);
    }

    void Steer() => Own?.SetVolume(volume * Math.Min(1 - pan, 1), volume * Math.Min(1 + pan, 1));
}
