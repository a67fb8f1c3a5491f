using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Requests to walk somewhere, and what the server tells about everybody's walking.</summary>
public static class MovementProtocol
{
    public const ushort MoveRequest = 0x7021, MoveUpdate = 0xB021, StopUpdate = 0xB023, AngleUpdate = 0xB024, SpeedUpdate = 0x30D0;
    /// <summary>Units a second.</summary>
    public const float MaxSpeed = 1000;

    public static Packet MoveTo(ushort region, int x, int y, int z) => new(MoveRequest);
    public static Packet MoveToDungeon(ushort region, int x, int y, int z) => new(MoveRequest);

    public static MovementUpdate Read(Packet packet, bool myRegionIsDungeon) => default;
    public static MovementStop ReadStop(Packet packet) => default;

    public static void ReadAngle(Packet packet, out uint uid, out float yaw) => (uid, yaw) = (0, 0);

    /// <summary>False for speeds above <see cref="MaxSpeed"/>.</summary>
    public static bool ReadSpeed(Packet packet, out uint uid, out float walk, out float run)
    {
        (uid, walk, run) = (0, 0, 0);
        return false;
    }
}
