using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Joins the packets of a group of spawns.</summary>
public sealed class SpawnGroupCollector
{
    /// <summary>A longer group is dropped: a server that never ends one must not fill the memory.</summary>
    public const int MaxGroupBytes = 4_194_304;

    const int HeadBytes = 3;

    MemoryStream? group;

    /// <summary>Groups that were too long.</summary>
    public int Dropped { get; private set; }

    /// <summary>The whole group once its last packet is here, else null.</summary>
    public byte[]? Feed(Packet packet)
    {
        switch (packet.Opcode)
        {
            case SpawnReader.GroupBegin:
                group = new();
                group.Write(packet.GetBytes().AsSpan(0, Math.Min(HeadBytes, packet.GetBytes().Length)));
                break;
            case SpawnReader.GroupData when group != null:
                var piece = packet.GetBytes();
                if (group.Length + piece.Length > MaxGroupBytes)
                {
                    group = null;
                    Dropped++;
                }
                else
                    group.Write(piece);
                break;
            case SpawnReader.GroupEnd when group != null:
                var whole = group.ToArray();
                group = null;
                return whole;
        }
        return null;
    }
}
