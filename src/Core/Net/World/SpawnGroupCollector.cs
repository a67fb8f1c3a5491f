using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Joins the packets of a group of objects.</summary>
public sealed class SpawnGroupCollector
{
    /// <summary>The whole group, or null while more is to come.</summary>
    public byte[]? Feed(Packet packet) => null;
}
