using ZyrMobile.Crypto;

namespace KestravaSecurityApi;

/// <summary>
/// What both ends of a connection must share. It was chosen once for this project; changing any of it parts the client
/// from every server that still has the old one.
/// </summary>
static class WireSettings
{
    // Which low bits of the exchanged values go into each key of the handshake.
    public const uint ExchangeKeyMask = 0x0F, ClientProofMask = 0x1F, ServerProofMask = 0x1F;
    public const byte SessionKeyByte = 0x1D;

    /// <summary>Stands in for a count seed of zero.</summary>
    public const uint DefaultCountSeed = 0x6D2B79F5;

    /// <summary>Bits that feed the count byte's shift register; with these it passes through every state but zero.</summary>
    public const uint CountTaps = 1u << 0 | 1u << 1 | 1u << 14 | 1u << 18 | 1u << 27 | 1u << 30;

    public const byte CountAddend = 0x35;
    public const int CountShift = 3;

    /// <summary>How many check seeds there are.</summary>
    public const int CheckPolynomials = 256;

    /// <summary>The polynomial of a check seed: any will do whose top bit keeps every input bit in the sum.</summary>
    public static uint CheckPolynomial(int seed) => BlowfishTables.S[seed] | 0x80000000;
}
