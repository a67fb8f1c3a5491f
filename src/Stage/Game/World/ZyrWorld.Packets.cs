using KestravaSecurityApi;
using ZyrMobile.Stage.World;

namespace ZyrMobile.Stage.Game;

// What the server says, by opcode.
public sealed partial class ZyrWorld
{
    void Handle(Packet packet)
    {
    }

    void OnReadFailed(Packet packet, Exception failure)
    {
    }

    /// <summary>Who has this id, me included.</summary>
    ZyrEntity? Find(uint uid) => null;
}
