using System.Numerics;
using KestravaSecurityApi;
using ZyrMobile.Data;
using ZyrMobile.Net;

namespace ZyrMobile.Stage.Game;

// Requests, and what keeps them back.
public sealed partial class ZyrWorld
{
    bool TrySend(Packet packet) => false;
    void Send(Packet packet) => TrySend(packet);

    /// <summary>A move in the bag; done at once when playing offline.</summary>
    void SendInventory(Packet packet)
    {
    }

    /// <summary>True when no item may be used now, which the player is told.</summary>
    bool RefuseUseWhileTrading() => false;
    Dictionary<byte, ZyrItem> SnapshotInventory() => [];

    void TrackItems(ItemAction action, Dictionary<byte, ZyrItem>? before)
    {
    }

    /// <summary>False when there is more than a message may have.</summary>
    bool AppendChunk(ref MemoryStream? joined, Packet packet) => false;

    /// <summary>Turns a region's point into one of the scene.</summary>
    Vector3 ServerPoint(int region, float x, float y, float z) => new(x, y, z);
}
