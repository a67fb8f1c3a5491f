using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>How the client proves itself to the agent server and first asks for its characters.</summary>
public static class AgentProtocol
{
    public const ushort AuthRequest = 0x6103, AuthResponse = 0xA103;
    public const ushort CharacterAction = 0x7007, CharacterActionResponse = 0xB007;
    public const byte ActionList = 2;

    internal const byte Accepted = 1;
    internal const int MacLength = 6;

    public static Packet Auth(uint token, string user, string password, byte locale, byte[]? mac)
    {
        if (mac is not { Length: MacLength })
            throw new ArgumentException("MAC must be 6 bytes", nameof(mac));
        var packet = new Packet(AuthRequest, encrypted: true);
        packet.WriteUInt32(token);
        packet.WriteAscii(user.ToLowerInvariant());
        packet.WriteAscii(password);
        packet.WriteUInt8(locale);
        packet.WriteUInt8Array(mac);
        return packet;
    }

    /// <summary>The result, 1 when accepted; a refusal's code may be missing.</summary>
    public static byte ReadAuth(Packet packet, out byte error)
    {
        var result = packet.ReadUInt8();
        error = result != Accepted && packet.RemainingRead() > 0 ? packet.ReadUInt8() : (byte)0;
        return result;
    }

    public static string? AuthErrorText(int code, Func<string, string?>? text) => LoginErrors.Agent(code, text);

    public static Packet RequestCharacterList()
    {
        var packet = new Packet(CharacterAction);
        packet.WriteUInt8(ActionList);
        return packet;
    }

    public static bool TryReadCharacterList(Packet? packet, out CharacterListResult result, out string? malformed)
    {
        var read = LobbyProtocol.TryRead(packet, out var answer, infoStyle: false);
        malformed = answer.Malformed;
        result = new(answer);
        return read;
    }

    public static CharacterListResult ReadCharacterList(Packet? packet) =>
        TryReadCharacterList(packet, out var result, out var malformed)
            ? result
            : throw new FormatException($"Malformed 0x{CharacterActionResponse:X4}: {malformed}");

    /// <summary>A locally administered address for a device that offers none.</summary>
    public static byte[] GenerateDeviceMac()
    {
        var mac = new byte[MacLength];
        Random.Shared.NextBytes(mac);
        mac[0] = (byte)(mac[0] & 0xFC | 0x02);
        return mac;
    }
}
