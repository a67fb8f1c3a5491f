using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

/// <summary>Requests to walk somewhere, and what the server tells about everybody's walking.</summary>
public static class MovementProtocol
{
    public const ushort MoveRequest = 0x7021, MoveUpdate = 0xB021, StopUpdate = 0xB023, AngleUpdate = 0xB024, SpeedUpdate = 0x30D0;
    /// <summary>Units a second.</summary>
    public const float MaxSpeed = 1000;

    const byte ToPoint = 1, WithSource = 1;

    // Where somebody is comes in tenths of a unit.
    const float SourceScale = 10;

    /// <param name="x">Whole units inside the region, as are the others.</param>
    public static Packet MoveTo(ushort region, int x, int y, int z)
    {
        var packet = ToRegion(region);
        packet.WriteInt16Array<int>([x, y, z]);
        return packet;
    }

    public static Packet MoveToDungeon(ushort region, int x, int y, int z)
    {
        var packet = ToRegion(region);
        packet.WriteInt32Array<int>([x, y, z]);
        return packet;
    }

    /// <param name="myRegionIsDungeon">Decides how the place is written, whichever region it names.</param>
    public static MovementUpdate Read(Packet packet, bool myRegionIsDungeon)
    {
        var uid = packet.ReadUInt32();
        var movement = CharacterDataReader.ReadMovement(packet, withWalkFlag: false);
        if (packet.RemainingRead() == 0 || packet.ReadUInt8() != WithSource)
            return new(uid, movement, false, 0, 0, 0, 0);
        var region = packet.ReadUInt16();
        var x = Horizontal();
        var y = packet.ReadSingle();
        return new(uid, movement, true, region, x, y, Horizontal());

        float Horizontal() => (myRegionIsDungeon ? packet.ReadInt32() : packet.ReadUInt16()) / SourceScale;
    }

    public static MovementStop ReadStop(Packet packet) => new(packet.ReadUInt32(), packet.ReadUInt16(),
        packet.ReadSingle(), packet.ReadSingle(), packet.ReadSingle(), packet.ReadUInt16());

    public static void ReadAngle(Packet packet, out uint uid, out float yaw) =>
        (uid, yaw) = (packet.ReadUInt32(), DirectionWord.ToYaw(packet.ReadUInt16()));

    /// <summary>False for speeds below 0 or above <see cref="MaxSpeed"/>.</summary>
    public static bool ReadSpeed(Packet packet, out uint uid, out float walk, out float run)
    {
        (uid, walk, run) = (packet.ReadUInt32(), packet.ReadSingle(), packet.ReadSingle());
        return IsSpeed(walk) && IsSpeed(run);
    }

    public static bool IsSpeed(float speed) => speed is >= 0 and <= MaxSpeed;

    static Packet ToRegion(ushort region)
    {
        var packet = new Packet(MoveRequest);
        packet.WriteUInt8(ToPoint);
        packet.WriteUInt16(region);
        return packet;
    }
}
