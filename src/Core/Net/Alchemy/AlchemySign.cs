using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>
/// Servers may want elixir requests signed: behind the request follow a tag, a running number and a hash of the request,
/// keyed with a value that the server gave this player.
/// </summary>
public static class AlchemySign
{
    public const ushort SecretRequestOpcode = 0x7465, SecretAnswerOpcode = 0xAAC2;
    public const byte Version = 1;
    public const int TrailerSize = 12, MinFuseSize = 3, MaxFuseSize = 64;

    /// <summary>
    /// The tag and the numbers of <see cref="Mix"/> and <see cref="Sign"/> are no secrets, but the server has to reckon with the
    /// same ones, or it refuses every elixir.
    /// </summary>
    public const uint TrailerMagic = 0x47495341;
    const uint FirstSeed = 0x9E3779B9, LastSeed = 0x7F4A7C15, FirstFactor = 0x85EBCA6B, SecondFactor = 0xC2B2AE35;
    const int FirstShift = 15, SecondShift = 13;

    static uint sequence;

    public static Packet SecretRequest()
    {
        var packet = new Packet(SecretRequestOpcode);
        packet.WriteUInt8(1);
        return packet;
    }

    public static bool ReadSecret(Packet? packet, out uint value)
    {
        value = 0;
        if (packet is not { Opcode: SecretAnswerOpcode } || packet.RemainingRead() < 1 + sizeof(uint) || packet.ReadUInt8() != Version)
            return false;
        value = packet.ReadUInt32();
        return true;
    }

    public static bool IsSignable(Packet? packet) =>
        packet is { Opcode: AlchemyProtocol.ElixirRequest } && packet.GetBytes() is { Length: >= MinFuseSize and <= MaxFuseSize } body
        && body[0] == AlchemyProtocol.ActionFuse && body.Length == body[2] + MinFuseSize;

    /// <summary>The request with its signature; null for one that takes none.</summary>
    public static Packet? Signed(Packet? packet, uint value, uint sequence)
    {
        if (!IsSignable(packet))
            return null;
        var body = packet!.GetBytes();
        var signed = new Packet(packet.Opcode, packet.Encrypted, packet.Massive, body);
        signed.WriteUInt32(TrailerMagic);
        signed.WriteUInt32(sequence);
        signed.WriteUInt32(Sign(value, sequence, body));
        return signed;
    }

    public static uint Sign(uint value, uint sequence, ReadOnlySpan<byte> bytes)
    {
        var hash = Mix(Mix(Mix(value, FirstSeed), sequence), (uint)bytes.Length);
        for (var i = 0; i < bytes.Length; i++)
            hash = Mix(hash, (uint)i << 8 | bytes[i]);
        return Mix(value ^ LastSeed, hash);
    }

    public static uint Mix(uint hash, uint value)
    {
        hash = (hash ^ value) * FirstFactor;
        hash = (hash ^ hash >> FirstShift) * SecondFactor;
        return hash ^ hash >> SecondShift;
    }

    /// <summary>One row of numbers for the whole run, so that no signature comes twice.</summary>
    public static uint NextSeq() => Interlocked.Increment(ref sequence);
}
