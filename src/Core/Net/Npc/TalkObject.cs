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

    /// <summary>With whom a talk has to be closed; 0 when he isn't there any more.</summary>
    /// <param name="talking">Who began to talk, if it is known: meanwhile the player may have selected somebody else, who can't end it.</param>
    public uint CloseTarget(uint talking, Func<uint, bool> exists) =>
        (talking != 0 ? talking : Uid) is not 0 and var uid && exists(uid) ? uid : 0;
}
