using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>What is known of the fortresses: who holds them, what they take, and when they are fought for.</summary>
public sealed partial class FortressBook
{
    public const ushort Notice = 0x385F;

    public const byte WarBegins = 2, WarEnds = 6;

    /// <summary>The fortress that the player's guild fights for, 0 for none.</summary>
    public uint MyGuildWarFortress { get; private set; }

    /// <summary>Takes a notice over; false for one that was cut short.</summary>
    public bool Read(Packet packet, out byte kind)
    {
        kind = 0;
        if (packet.RemainingRead() == 0)
            return false;
        kind = packet.ReadUInt8();
        return true;
    }

    public bool IsWarRunning(uint fortress) => false;

    /// <summary>The fortress that a guild holds, 0 for none.</summary>
    public uint FortressOfGuild(string? guild) => 0;

    /// <summary>What stands on a place of a fortress: 0 for what it was built as.</summary>
    public ushort ZoneState(uint zone) => 0;

    /// <summary>Forgets what concerned the player's character.</summary>
    public void ClearCharacter() => MyGuildWarFortress = 0;

    /// <summary>A notice about the tax; false for one about something else.</summary>
    /// <param name="rate">Percent.</param>
    public static bool TryReadTaxChange(Packet? packet, out uint fortressId, out short rate)
    {
        const byte taxChanged = 7;
        const int length = 7;

        (fortressId, rate) = (0, 0);
        if (packet == null || packet.RemainingRead() < length || packet.ReadUInt8() != taxChanged)
            return false;
        (fortressId, rate) = (packet.ReadUInt32(), (short)packet.ReadUInt16());
        return true;
    }
}
