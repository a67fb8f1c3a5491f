using System.Diagnostics;
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Entering the world.</summary>
public static class WorldProtocol
{
    public const ushort SelectCharacterRequest = 0x7001, SelectCharacterResponse = 0xB001;

    /// <summary>The player's character comes in one or more pieces between a begin and an end.</summary>
    public const ushort CharacterDataBegin = 0x34A5, CharacterData = 0x3013, CharacterDataEnd = 0x34A6;

    /// <summary>The player will be in another region, whose character data follows.</summary>
    public const ushort TeleportBegins = 0x34B5;
    public const ushort LoadingDone = 0x3012, LoadingDoneExtra = 0x750E;

    /// <summary>Far more than any character has: a server that never ends the data must not fill the memory.</summary>
    public const int MaxCharacterData = 1_048_576;

    public static Packet SelectCharacter(string name)
    {
        var packet = new Packet(SelectCharacterRequest);
        packet.WriteAscii(name);
        return packet;
    }

    /// <summary>Tells the server, with the next one, that the player can see the world.</summary>
    public static Packet LoadingFinished() => new(LoadingDone);
    public static Packet LoadingFinishedExtra() => new(LoadingDoneExtra);

    /// <summary>Waits for the pieces of the character's data and joins them.</summary>
    /// <param name="timeout">For all of them together: a server that goes on sending must not hold the entry for ever.</param>
    public static async Task<byte[]> ReceiveCharacterData(ZyrConnection connection, TimeSpan timeout)
    {
        var start = Stopwatch.GetTimestamp();
        await connection.ReceiveAsync(CharacterDataBegin, timeout);
        var data = new MemoryStream();
        while (true)
        {
            var left = timeout - Stopwatch.GetElapsedTime(start);
            if (left <= TimeSpan.Zero)
                throw new TimeoutException($"The character's data was not complete within {timeout.TotalSeconds:0}s");
            var packet = await connection.ReceiveAsync(left);
            if (packet.Opcode == CharacterDataEnd)
                return data.ToArray();
            if (packet.Opcode != CharacterData)
                continue;
            data.Write(packet.GetBytes());
            if (data.Length > MaxCharacterData)
                throw new ZyrLoginException($"The character's data is longer than {MaxCharacterData} bytes") { Unreadable = true };
        }
    }

    /// <summary>What a packet of the world is for, in logs; empty for an unknown one.</summary>
    public static string Describe(ushort opcode) => Opcodes.NameOf(opcode);
}
