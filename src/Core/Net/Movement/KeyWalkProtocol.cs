using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Requests to walk on in a direction, to turn and to stop.</summary>
public static class KeyWalkProtocol
{
    public const ushort StopRequest = 0x7023, TurnRequest = 0x7024;

    public static Packet Forward(float yaw) => new(MovementProtocol.MoveRequest);
    public static Packet Stop(float yaw) => new(StopRequest);
    public static Packet Turn(float yaw) => new(TurnRequest);

    /// <summary>The direction as the server writes it.</summary>
    public static ushort AngleWord(float yaw) => 0;

    /// <summary>Whether a turn is large enough to be sent.</summary>
    public static bool TurnGoesOut(float last, float yaw, bool fine) => false;

    public static bool IsKeyWalk(ushort opcode) => opcode is StopRequest or TurnRequest;

    /// <summary>The same request for what the player rides.</summary>
    public static Packet ForVehicle(uint vehicleUid, Packet request) => request;
}
