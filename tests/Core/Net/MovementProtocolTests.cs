/*
 * Pins the bytes of movement requests and the reading of movement messages from the server.
 * Requests are compared byte for byte, and received messages are built by hand through Received.Of
 * and then parsed. Field maps use 16-bit coordinates and dungeons 32-bit ones, so both widths are
 * covered in both directions. Malformed speeds and positions must be refused rather than passed
 * on.
 */
using KestravaSecurityApi;

namespace ZyrMobile.Tests.Core.Net;

public sealed class MovementProtocolTests
{
    [Fact]
    public void RequestsSayWhereToOrWhichWay()
    {
        // Bodies are compared as hex text, so a failure shows the differing bytes.
        static void Is(Packet packet, ushort opcode, params byte[] body) => Assert.Equal((opcode, Convert.ToHexString(body)), (packet.Opcode, Convert.ToHexString(packet.GetBytes())));

        // 1919 is 0x077F and goes out as 7F 07; -5 is two's complement, FB FF.
        Is(MovementProtocol.MoveTo(0x60A8, 1919, -5, 2), 0x7021, 1, 0xA8, 0x60, 0x7F, 7, 0xFB, 0xFF, 2, 0);
        // The same fields take four bytes each in a dungeon, which lets 70000 (0x11170) fit.
        Is(MovementProtocol.MoveToDungeon(0x8001, 70000, -5, 2), 0x7021, 1, 1, 0x80, 0x70, 0x11, 1, 0, 0xFB, 0xFF, 0xFF, 0xFF, 2, 0, 0, 0);
        // A full turn spans 65535 steps and the word is zero at a yaw of π/2. A yaw of π is thus a
        // quarter turn on, 16383.75, cut to 0x3FFF.
        Is(KeyWalkProtocol.Forward(MathF.PI), 0x7021, 0, 1, 0xFF, 0x3F);
        Is(KeyWalkProtocol.ForVehicle(7, KeyWalkProtocol.Stop(MathF.PI / 2)), 0x70C5, 7, 0, 0, 0, 3, 0, 0);
        Is(KeyWalkProtocol.ForVehicle(7, KeyWalkProtocol.Turn(MathF.PI * 1.5f)), 0x70C5, 7, 0, 0, 0, 4, 0xFF, 0x7F);
        var forward = KeyWalkProtocol.Forward(0);
        // Walking forward is not rewritten for a vehicle: the very same packet comes back.
        Assert.Same(forward, KeyWalkProtocol.ForVehicle(7, forward));
    }

    [Fact]
    public void DirectionsGoRoundAndBack()
    {
        Assert.Equal((49151, 0), (KeyWalkProtocol.AngleWord(0), KeyWalkProtocol.AngleWord(float.NaN)));
        // The loop stays inside one turn, since a word cannot tell 0 from 2π. One step is about
        // 0.0001 radians, so the tolerance allows two.
        for (var yaw = 0.05f; yaw < 6.28f; yaw += 0.1f)
        {
            MovementProtocol.ReadAngle(Received.Of(0xB024, p => { p.WriteUInt32(9); p.WriteUInt16(KeyWalkProtocol.AngleWord(yaw)); }), out var uid, out var back);
            Assert.Equal(9u, uid);
            Assert.Equal(yaw, back, 0.0002f);
        }
    }

    [Fact]
    public void AMoveMayTellWhereItBegan()
    {
        // The destination's region, 0x60A8, keeps its coordinates 16 bits wide, even in the later
        // read where the player's own region is a dungeon.
        byte[] walk = [9, 0, 0, 0, 1, 0xA8, 0x60, 10, 0, 0, 0, 0xFE, 0xFF];
        // Source x and z are in tenths: 0x2710 is 10000, read as 1000. The height between them is
        // a plain float.
        byte[] field = [1, 0xA8, 0x60, 0x10, 0x27, 0, 0, 0x80, 0x3F, 20, 0];
        byte[] dungeon = [1, 1, 0x80, 0xF0, 0xD8, 0xFF, 0xFF, 0, 0, 0x80, 0x3F, 20, 0, 0, 0];

        var move = MovementProtocol.Read(Received.Of(0xB021, [.. walk, .. field]), myRegionIsDungeon: false);
        Assert.Equal((9u, 10, -2), (move.UniqueId, move.Movement.DestX, move.Movement.DestZ));
        Assert.Equal((true, 0x60A8, 1000f, 1f, 2f), (move.HasSource, move.SourceRegion, move.SourceX, move.SourceY, move.SourceZ));
        move = MovementProtocol.Read(Received.Of(0xB021, [.. walk, .. dungeon]), myRegionIsDungeon: true);
        Assert.Equal((0x8001, -1000f, 2f), (move.SourceRegion, move.SourceX, move.SourceZ));
        // A missing source is no error; the move is still returned, only without HasSource.
        Assert.False(MovementProtocol.Read(Received.Of(0xB021, walk), false).HasSource);
        Assert.False(MovementProtocol.Read(Received.Of(0xB021, [.. walk, 2]), false).HasSource);
    }

    [Fact]
    public void SpeedsAndPlacesAreChecked()
    {
        static bool Speeds(float walk, float run) =>
            MovementProtocol.ReadSpeed(Received.Of(0x30D0, p => { p.WriteUInt32(9); p.WriteSingleArray<float>([walk, run]); }), out _, out _, out _);
        // Both ends of the range, 0 and 1000, are allowed. NaN needs its own case because it fails
        // every ordered comparison.
        Assert.Equal([true, false, false, false], [Speeds(0, 1000), Speeds(-1, 50), Speeds(16, 1001), Speeds(16, float.NaN)]);

        static bool Placed(float x, out uint uid) => MovementNav.ReadPlaced(Received.Of(0x3028, p =>
        {
            p.WriteUInt16(0x60A8);
            p.WriteSingleArray<float>([x, 0, 5]);
            p.WriteUInt16(0);
            p.WriteUInt32(9);
        }), out uid, out _, out _, out _, out _);
        Assert.True(Placed(1, out var uid));
        Assert.Equal(9u, uid);
        Assert.False(Placed(float.NaN, out _));
        // A whole message has 20 bytes (2 + 12 + 2 + 4), so 19 is one short.
        Assert.False(MovementNav.ReadPlaced(Received.Of(0x3028, new byte[19]), out _, out _, out _, out _, out _));
    }
}
