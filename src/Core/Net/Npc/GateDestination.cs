namespace ZyrMobile.Net;

/// <summary>Where a gate leads: to a place with a name, or to a position.</summary>
/// <param name="Kind"><see cref="Named"/>, <see cref="Place"/> or something that tells nothing more.</param>
public readonly record struct GateDestination(byte Kind, string TextKey, ushort Region, int X, int Y, int Z)
{
    public const byte Named = 1, Place = 2;
}
