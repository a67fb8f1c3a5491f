using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Leaving the world: the server counts some seconds first, and the player may change their mind.</summary>
public static class LogoutProtocol
{
    public const ushort Request = 0x7005, Response = 0xB005;
    public const ushort CancelRequest = 0x7006, CancelResponse = 0xB006;

    /// <summary>The server's notice that the logout has taken effect.</summary>
    public const ushort Done = 0x300A;

    /// <summary>Quit the game, or go back to the character selection.</summary>
    public const byte KindExit = 1, KindRestart = 2;
    public const int TickMs = 1000;
    public const string RemainKey = "UIIT_MSG_LOGOUT_REMAIN_TIME", CancelledKey = "UIIT_MSG_LOGOUT_REMAIN_TIME_CANCLE";

    const byte Accepted = 1, Refused = 2;
    const ushort InBattle = 0x0801, Teleporting = 0x0802;

    public static Packet Leave(byte kind)
    {
        var packet = new Packet(Request);
        packet.WriteUInt8(kind);
        return packet;
    }

    public static Packet Cancel() => new(CancelRequest);

    public static bool ReadResponse(Packet packet, out byte seconds, out byte kind, out ushort error)
    {
        (seconds, kind, error) = (0, 0, 0);
        switch (packet.ReadUInt8())
        {
            case Accepted:
                seconds = packet.ReadUInt8();
                kind = packet.ReadUInt8();
                return true;
            case Refused:
                error = packet.ReadUInt16();
                return false;
            default:
                return false;
        }
    }

    public static bool ReadCancelResponse(Packet packet, out ushort error)
    {
        var result = packet.ReadUInt8();
        error = result == Refused ? packet.ReadUInt16() : (ushort)0;
        return result == Accepted;
    }

    /// <summary>The text of a refusal, or null for one that is not shown.</summary>
    public static string? ErrorKey(ushort error, out bool alsoSystemLine)
    {
        alsoSystemLine = error == Teleporting;
        return error switch
        {
            InBattle => "UIIT_MSG_LOGOUT_ERR_CANT_LOGOUT_IN_BATTLE_STATE",
            Teleporting => "UIIT_MSG_LOGOUT_ERR_CANT_LOGOUT_WHILE_TELEPORT_WORKING",
            _ => null,
        };
    }
}
