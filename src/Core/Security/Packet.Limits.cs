namespace KestravaSecurityApi;

// How large a packet may be. Both ends must agree on it.
public sealed partial class Packet
{
    /// <summary>The longest payload of one frame, and of a packet that is put together from several.</summary>
    internal const int MaxPayload = 0x7FFF, MaxMassiveBytes = 4_194_304;
}
