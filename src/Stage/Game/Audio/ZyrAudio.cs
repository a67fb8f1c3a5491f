namespace ZyrMobile.Stage.Game.Audio;

/// <summary>Plays the game's music and sounds. So far it is silent.</summary>
public sealed class ZyrAudio
{
    static ZyrAudio? instance;

    public static ZyrAudio Instance => instance ??= new();

    /// <summary>Plays a sound of the interface, such as "snd_window_open".</summary>
    /// <returns>Whether one started.</returns>
    public static bool PlayUi(string? handle) => false;

    /// <summary>Puts a file of the Music archive on a channel, 0 to 3; the highest one that has music is heard.</summary>
    public void PlayChannel(string? file, int channel) { }
}
