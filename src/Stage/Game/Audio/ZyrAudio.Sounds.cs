using System.Numerics;

namespace ZyrMobile.Stage.Game.Audio;

public sealed partial class ZyrAudio
{
    /// <summary>Plays one of a key's sounds.</summary>
    public bool PlayNamed(string? key, Vector3? at = null) => false;

    /// <summary>The same at a character's place, who may be tall.</summary>
    public bool PlayCharacter(string? key, Vector3 at, float height) => false;

    /// <summary>Plays a file of the folder of sounds.</summary>
    public void PlaySound(string? file, Vector3? at = null, float volume = 1)
    {
    }

    /// <summary>Plays a file of the Data archive.</summary>
    /// <param name="live">Follows the volume that the player sets meanwhile.</param>
    public void PlayPath(string? path, Vector3? at = null, float volume = 1, bool live = false)
    {
    }

    /// <summary>The same without a place.</summary>
    public void PlayFlatLive(string? path, float volume)
    {
    }

    public void PlayFlat(string path, int millibels)
    {
    }

    /// <summary>Plays again and again.</summary>
    /// <returns>Its number; 0 when it can't be played.</returns>
    public int StartLoop(string path, int millibels) => 0;

    public void StopLoop(int id)
    {
    }

    public void SetLoopVolume(int id, int millibels)
    {
    }
}
