using ZyrMobile.Data;

namespace ZyrMobile.Stage.Game.Audio;

/// <summary>The sounds of the place where the player is.</summary>
public sealed class EnvSounds
{
    /// <summary>Null until it is loaded.</summary>
    public static EnvSoundTable? Loaded { get; private set; }

    public EnvSounds(WorldServices world, GroundSounds ground)
    {
    }

    public void Tick()
    {
    }

    /// <summary>A teleport begins.</summary>
    public void Leave()
    {
    }

    public void Clear()
    {
    }
}
