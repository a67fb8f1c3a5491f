using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Requests to walk on in a direction, to turn and to stop.</summary>
public static class KeyWalkProtocol
{
    public const ushort StopRequest = 0x7023, TurnRequest = 0x7024;
    public const byte VehicleStop = 3, VehicleTurn = 4;

    /// <summary>Least turns that are worth sending, in radians: one degree, or an eighth of a turn.</summary>
    public const float FineTurn = 0.017453292f, CoarseTurn = 0.7853982f;

    const byte Onward = 0, ByAngle = 1;
    const int AngleBytes = 2;

    public static Packet Forward(float yaw)
    {
        var packet = new Packet(MovementProtocol.MoveRequest);
        packet.WriteUInt8Array([Onward, ByAngle]);
        packet.WriteUInt16(AngleWord(yaw));
        return packet;
    }

    public static Packet Stop(float yaw) => Direction(StopRequest, yaw);
    public static Packet Turn(float yaw) => Direction(TurnRequest, yaw);

    /// <summary>The direction as the server writes it.</summary>
    public static ushort AngleWord(float yaw) => DirectionWord.Of(yaw);

    /// <summary>Whether a turn is large enough to be sent.</summary>
    public static bool TurnGoesOut(float last, float yaw, bool fine) => Math.Abs(yaw - last) >= (fine ? FineTurn : CoarseTurn);

    public static bool IsKeyWalk(ushort opcode) => opcode is StopRequest or TurnRequest;

    /// <summary>The same request for what the player rides. Any but a stop or turn stays as it is.</summary>
    public static Packet ForVehicle(uint vehicleUid, Packet request)
    {
        if (!IsKeyWalk(request.Opcode) || request.GetBytes() is not { Length: >= AngleBytes } angle)
            return request;
        var packet = new Packet(ActionProtocol.PetCommand);
        packet.WriteUInt32(vehicleUid);
        packet.WriteUInt8(request.Opcode == StopRequest ? VehicleStop : VehicleTurn);
        packet.WriteUInt8Array(angle, 0, AngleBytes);
        return packet;
    }

    static Packet Direction(ushort opcode, float yaw)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt16(AngleWord(yaw));
        return packet;
    }
}
