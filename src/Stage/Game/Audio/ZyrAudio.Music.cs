using ZyrMobile.IO;

namespace ZyrMobile.Stage.Game.Audio;

// One track plays at a time. Another one is read while the last fades out.
public sealed partial class ZyrAudio
{
    SoundSource music = null!, fading = null!;
    string? zoneTrack, wanted;
    SoundClip? next;
    bool isHeld;
    int fadeStep;
    float fadeTime;

    /// <summary>What plays in place of the zone's music.</summary>
    public MusicChannels Channels { get; } = new();

    /// <summary>Sets the zone's music; null for none.</summary>
    public void PlayMusic(string? file)
    {
        zoneTrack = file;
        ChooseMusic();
    }

    /// <summary>Puts a file of the Music archive on a channel, 0 to 3; the highest one is heard, from the beginning.</summary>
    public void PlayChannel(string? file, int channel)
    {
        if (Channels.Play(file, channel))
            ChooseMusic(again: true);
    }

    public void StopChannel(int channel)
    {
        if (Channels.Stop(channel))
            ChooseMusic();
    }

    /// <summary>Each frame.</summary>
    public void FortressWarMusic(bool on)
    {
        if (Channels.FortressWar(on))
            ChooseMusic(again: on);
    }

    // Entering and leaving the world are silent, and so is a teleport.
    public void OpenWorldMusic()
    {
        Channels.Loading();
        Silence();
    }

    public void CloseWorldMusic()
    {
        isHeld = false;
        Silence();
    }

    /// <summary>No music until <see cref="ReleaseMusic"/>.</summary>
    public void HoldMusic()
    {
        isHeld = true;
        OpenWorldMusic();
    }

    public void ReleaseMusic() => isHeld = false;

    public string MusicState() => $"music {wanted ?? "(none)"}{(isHeld ? " held" : "")}, " +
        $"{(music.IsPlaying ? 1 : 0) + (fading.IsPlaying ? 1 : 0)} playing{(Channels.On ? $", channel {Channels.Top}" : "")}";

    void ChooseMusic(bool again = false)
    {
        var track = Channels.Track(zoneTrack);
        if (isHeld || !again && string.Equals(track, wanted, StringComparison.OrdinalIgnoreCase))
            return;
        (wanted, next) = (track, null);
        if (music.IsPlaying)
        {
            (music, fading) = (fading, music);
            (fadeStep, fadeTime) = (1, 0);
        }
        if (!string.IsNullOrEmpty(track) && TryFiles(out var files))
            ReadMusic(track, files);
    }

    async void ReadMusic(string track, GameFileSystem files)
    {
        try
        {
            var clip = await ZyrLoads.Run("music unpack", () => files.Read("Music", track) is { } bytes ? SoundClip.OpenVorbis(track, bytes) : null);
            if (!Gone && track == wanted)
                next = clip;
        }
        catch (Exception failure)
        {
            Log.Warning($"[ZyrMobile] music {track}: {failure.Message}");
        }
    }

    void StepMusic(float seconds)
    {
        if (fading.IsPlaying)
        {
            fadeTime += seconds;
            if (fadeTime < MusicSwitch.NoticeSeconds(fading.Clip!.SampleRate))
                return;
            fadeTime = 0;
            if (MusicSwitch.FadeMb(MusicSwitch.GainToMb(MusicVolume), fadeStep++) is { } volume)
                fading.Volume = MusicSwitch.MbToGain(volume);
            else
                fading.Clip = null;
        }
        else if (next != null)
        {
            (music.Clip, music.Volume, next) = (next, MusicVolume, null);
            music.Play();
        }
    }

    void Silence()
    {
        (zoneTrack, wanted, next) = (null, null, null);
        (music.Clip, fading.Clip) = (null, null);
    }
}
