using KestravaSecurityApi;
using ZyrMobile.Net;

namespace ZyrMobile.Practice.Servers;

// What goes wrong on purpose, as the switches say.
public sealed partial class PracticeServers
{
    const int FloodPackets = 1000;

    /// <returns>Whether nobody is to answer the request any more.</returns>
    bool Strike(ServerClient client, Packet request)
    {
        var opcode = request.Opcode;
        if (Ignores(client, request) || locks.Refuses(client, request))
            return true;
        if (opcode == Switches.Flood)
            for (var i = 0; i < FloodPackets; i++)
                client.Send(0x3027, 0, 0, 12, 0); // the clock of the world
        if (opcode == Switches.Damage)
            client.SendRaw([1, 0, 0x0D, 0x60, 0, 0, 0]); // the middle of a message that never began
        if (opcode == Switches.Oversize)
            client.Send(new Packet(0x3013, false, true, new byte[Security.MaxMassiveBytes + 1]));
        if (opcode == Switches.Kick)
        {
            var notice = new Packet(0xAA6A);
            notice.WriteAscii("PC_LIMIT_ERROR");
            notice.WriteUInt8Array([0, 0, 1]);
            notice.WriteUInt32(99); // no colour of its own
            notice.WriteUInt8(0);
            client.Send(notice);
        }
        if (opcode == Switches.Kick || opcode == Switches.Drop)
            client.HangUp();
        return opcode == Switches.Silence || opcode == Switches.Kick || opcode == Switches.Drop;
    }

    /// <summary>Refuses or ignores what somebody who plays asks for.</summary>
    bool Ignores(ServerClient client, Packet request)
    {
        // An answer's opcode stands so far behind its request's.
        const ushort answers = 0x4000, requests = 0x7000, someReason = 3;
        const byte refused = 2;

        var opcode = request.Opcode;
        if (client.Sees == null || !(Switches.RefusesAll || Switches.AnswersNothing) || opcode < requests)
            return false;
        if (Switches.RefusesAll && opcode is not (MovementProtocol.MoveRequest or KeyWalkProtocol.StopRequest or KeyWalkProtocol.TurnRequest)) // whoever may not walk hears nothing
        {
            if (opcode == ActionProtocol.PetCommand && request.GetBytes() is { Length: > sizeof(uint) } order)
                client.Send((ushort)(opcode + answers), refused, order[sizeof(uint)], (byte)someReason, 0); // says which order it means
            else if (opcode == ActionProtocol.ActionRequest)
                client.Send((ushort)(opcode + answers), ActionAnswers.ActionRefused, ActionAnswers.Idle, (byte)someReason, 0);
            else
                client.Send((ushort)(opcode + answers), refused, (byte)someReason, 0);
        }
        return true;
    }
}
