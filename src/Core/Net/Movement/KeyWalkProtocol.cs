using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Requests to walk on in a direction, to turn and to stop.</summary>
public static class KeyWalkProtocol
{
    public const ushort StopRequest = 0x7023, TurnRequest = 0x7024, VehicleRequest = 0x70C5;
    public const byte VehicleStop = 3, VehicleTurn = 4;
    /// <summary>The least turns worth telling, in radians: one degree, or 45 while a key turns on.</summary>
    public const float FineTurn = 0.017453292f, CoarseTurn = 0.7853982f;

    const float HalfPi = 1.5707964f, TwoPi = 6.2831855f, Degrees = 57.29578f;
    const int WordBytes = 2;

    public static Packet Forward(float yaw)
    {
        var packet = new Packet(MovementProtocol.MoveRequest);
        // No destination, but an angle.
        packet.WriteUInt8(0);
        packet.WriteUInt8(1);
        packet.WriteUInt16(AngleWord(yaw));
        return packet;
    }

    public static Packet Stop(float yaw) => WithAngle(StopRequest, yaw);
    public static Packet Turn(float yaw) => WithAngle(TurnRequest, yaw);

    /// <summary>The direction as the server writes it: 0 is +x, 65535 a full turn.</summary>
    public static ushort AngleWord(float yaw)
    {
        if (!float.IsFinite(yaw))
            return 0;
        var angle = yaw - HalfPi;
        if (angle < 0)
            angle = (float)(angle + Math.Ceiling(angle / -(double)TwoPi) * TwoPi);
        var word = angle * Degrees / 360.0 * 65535;
        return word < int.MaxValue ? (ushort)(int)word : (ushort)0;
    }

    /// <summary>Whether a turn is large enough to be sent.</summary>
    public static bool TurnGoesOut(float last, float yaw, bool fine) => MathF.Abs(yaw - last) >= (fine ? FineTurn : CoarseTurn);

    public static bool IsKeyWalk(ushort opcode) => opcode is StopRequest or TurnRequest;

    /// <summary>The same request for what the player rides.</summary>
    public static Packet ForVehicle(uint vehicleUid, Packet request)
    {
        if (!IsKeyWalk(request.Opcode) || request.GetBytes() is not { Length: >= WordBytes } body)
            return request;
        var packet = new Packet(VehicleRequest);
        packet.WriteUInt32(vehicleUid);
        packet.WriteUInt8(request.Opcode == StopRequest ? VehicleStop : VehicleTurn);
        packet.WriteUInt8Array(body[..WordBytes]);
        return packet;
    }

    static Packet WithAngle(ushort opcode, float yaw)
    {
        var packet = new Packet(opcode);
        packet.WriteUInt16(AngleWord(yaw));
        return packet;
    }
}
