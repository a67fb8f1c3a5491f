namespace KestravaSecurityApi;

/// <summary>What a server asks of a connection, as the first byte of its handshake packets.</summary>
[Flags]
enum SecurityFlags : byte
{
    None = 1 << 0,
    /// <summary>Frames may be enciphered.</summary>
    Blowfish = 1 << 1,
    /// <summary>The client numbers and sums its frames.</summary>
    SecurityBytes = 1 << 2,
    /// <summary>Keys are exchanged and proved.</summary>
    Handshake = 1 << 3,
    /// <summary>This packet carries the server's proof.</summary>
    HandshakeResponse = 1 << 4,
}
