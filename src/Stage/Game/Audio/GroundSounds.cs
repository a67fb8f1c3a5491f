using System.Numerics;
using ZyrMobile.Net;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Audio;

/// <summary>What the ground is made of, for steps and footprints.</summary>
public sealed class GroundSounds
{
    /// <summary>Where the scene stands in the world.</summary>
    public void Place(MyCharacter? me, ZyrEntity? player)
    {
    }

    public void Tick()
    {
    }

    /// <summary>An index as <see cref="ZyrMobile.Data.SoundWords.Material"/> has it; −1 when it isn't known.</summary>
    public int MaterialAt(Vector3 at, bool dungeon) => -1;
}
