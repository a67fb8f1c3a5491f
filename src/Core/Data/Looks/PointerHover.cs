/*
 * Rules out the dead, broken structures and later kinds.
 */
namespace ZyrMobile.Data;

/// <summary>Whom the pointer can mark.</summary>
public static class PointerHover
{
    /// <summary>
    /// Kinds below Structure ignore structureBroken, so SpawnKind's numeric order matters.
    /// </summary>
    public static bool Hovers(SpawnKind kind, bool dead, bool structureBroken) =>
        !dead && (kind < SpawnKind.Structure || kind == SpawnKind.Structure && !structureBroken);
}
