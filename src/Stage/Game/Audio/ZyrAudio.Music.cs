namespace ZyrMobile.Stage.Game.Audio;

public sealed partial class ZyrAudio
{
    /// <summary>Sets the zone's music; null for none.</summary>
    public void PlayMusic(string? file)
    {
    }

    /// <summary>Puts a file of the Music archive on a channel, 0 to 3; the highest one that has music is heard.</summary>
    public void PlayChannel(string? file, int channel)
    {
    }

    public void StopChannel(int channel)
    {
    }

    /// <summary>Each frame.</summary>
    public void FortressWarMusic(bool on)
    {
    }

    // Entering and leaving the world are silent, and so is a teleport.
    public void OpenWorldMusic()
    {
    }

    public void CloseWorldMusic()
    {
    }

    public void HoldMusic()
    {
    }

    public void ReleaseMusic()
    {
    }
}
