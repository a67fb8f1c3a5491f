using System.Numerics;
using ZyrMobile.Engine;

namespace ZyrMobile.Stage.Rendering;

/// <summary>An effect that plays in the scene.</summary>
public sealed class ZyrEffect : Component
{
    /// <summary>Effects that show only then are drawn now.</summary>
    public static bool Night { get; set; }

    /// <summary>Hidden when what it belongs to is out of view.</summary>
    public SceneObject? DrawOwner { get; set; }
    /// <summary>The box in the world round that.</summary>
    public Bounds? DrawOwnerBox { get; set; }
    public bool Hidden { get; set; }
    public byte Probe { get; set; }
    public bool NightOnly { get; set; }

    /// <summary>Starts an effect of the Particles archive; null when it can't be read.</summary>
    public static ZyrEffect? Play(string path, SceneObject? parent, Vector3 localPosition, float scale, bool loop, bool loopFromRoot) => null;
}
