using System.Numerics;

namespace ZyrMobile.Stage.Game;

/// <summary>Walks the player to far places, through gates too.</summary>
public sealed partial class ZyrAutoPath
{
    /// <summary>What became of a wish to pass a gate.</summary>
    public enum TeleportAsk
    {
        /// <summary>Nothing was sent yet; ask again.</summary>
        Waiting,
        Sent, Failed,
        /// <summary>No gate to talk to is in sight.</summary>
        NoGate,
    }

    /// <summary>A gate in sight that the game files don't list.</summary>
    public readonly record struct LiveGate(uint UniqueId, int Region, Vector3 Local);
}
