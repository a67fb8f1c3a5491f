using ZyrMobile.Engine;
using ZyrMobile.Engine.Drawing;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game.Options;

/// <summary>Shadows below characters, and the sun's lens flare.</summary>
public sealed class ZyrOptionRuntime : Component
{
    /// <summary>Each frame: all three may have changed.</summary>
    public void Bind(Camera? camera, ZyrEntity? player, float hudScale)
    {
    }

    public void OnSpawned(ZyrEntity? entity)
    {
    }

    public void OnDespawned(uint uid)
    {
    }
}
