using System.Numerics;
using ZyrMobile.Data;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.Game.Options;

namespace ZyrMobile.Stage.Game.Audio;

/// <summary>Plays the game's music and sounds. So far it is silent.</summary>
public sealed partial class ZyrAudio
{
    public static ZyrAudio Instance => Existing ??= new();

    /// <summary>The player, if anybody has needed it yet.</summary>
    public static ZyrAudio? Existing { get; private set; }

    /// <summary>0 to 1.</summary>
    public static float MusicVolume { get; set => field = Math.Clamp(value, 0, 1); } = 0.5f;
    public static float SoundVolume { get; set => field = Math.Clamp(value, 0, 1); } = 0.8f;

    /// <summary>Volume of all sounds in hundredths of a decibel.</summary>
    public static int Master => 0;
    public static int EnvironmentVolume => ZyrOptions.EnvironmentVolume;

    /// <summary>The sounds of keys; null until they are loaded.</summary>
    public static EffectSoundTable? Table { get; private set; }

    /// <summary>Begins to load them.</summary>
    public static void EnsureTable()
    {
    }

    /// <summary>Plays a sound of the interface, such as "snd_window_open".</summary>
    /// <returns>Whether one started.</returns>
    public static bool PlayUi(string? handle) => false;

    /// <summary>Where the player hears from.</summary>
    public static bool TryListener(out Vector3 at, out Vector3 right)
    {
        var camera = Cameras.Main?.Transform;
        (at, right) = camera == null ? (default, Vector3.UnitX) : (camera.Position, camera.Right);
        return camera != null;
    }

    /// <summary>How loud something is at a place; false when it can't be heard.</summary>
    /// <param name="millibels">Hundredths of a decibel.</param>
    /// <param name="pan">−1 left to 1 right.</param>
    public static bool Mix(Vector3? at, float volume, out int millibels, out float pan)
    {
        (millibels, pan) = (0, 0);
        return false;
    }
}
