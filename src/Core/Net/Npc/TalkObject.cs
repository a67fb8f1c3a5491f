using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>With whom the player talks about quests: whomever the server let him select last.</summary>
public sealed class TalkObject
{
    const int LeastAnswer = 1 + sizeof(uint);

    /// <summary>0 for nobody.</summary>
    public uint Uid { get; private set; }

    /// <summary>Takes the answer to a selection; false for a refusal.</summary>
    public bool Answered(Packet packet)
    {
        if (!TryReadAnswered(packet, out var uid))
            return false;
        Uid = uid;
        return true;
    }

    public static bool TryReadAnswered(Packet? packet, out uint uid)
    {
        uid = 0;
        if (packet == null)
            return false;
        packet.SeekRead(0, SeekOrigin.Begin);
        if (packet.RemainingRead() >= LeastAnswer && packet.ReadUInt8() == 1)
            uid = packet.ReadUInt32();
        return uid != 0;
    }

    public void Gone(uint uid)
    {
        if (uid == Uid)
            Clear();
    }

    public void Clear() => Uid = 0;
}
