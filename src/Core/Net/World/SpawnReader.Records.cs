using KestravaSecurityApi;
using ZyrMobile.Data;

namespace ZyrMobile.Net;

static partial class SpawnReader
{
    /// <param name="single">The packet holds only this one, with the source of a drop.</param>
    public static SpawnedObject Read(Packet packet, GameData data, bool single) =>
        throw new FormatException("Unknown object");

    /// <summary>Reads the joined packets of a group, and keeps what came before a bad record.</summary>
    public static void ReadGroup(byte[] body, GameData data, List<SpawnedObject> spawned, List<uint> despawned) =>
        throw new FormatException("Unknown group");

    /// <summary>A gate or wall changed its state.</summary>
    public static bool ReadRuntimeState(Packet? packet, out uint uid, out byte type, out byte state)
    {
        (uid, type, state) = (0, 0, 0);
        return false;
    }
}
