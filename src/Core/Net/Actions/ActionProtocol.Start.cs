using KestravaSecurityApi;

namespace ZyrMobile.Net;

// The request with which attacks, skills and others begin. What follows its kind is told by whoever asks.
public static partial class ActionProtocol
{
    internal enum ActionKind : byte { Attack = 1, PickUp = 2, Trace = 3, Skill = 4, Dispel = 5 }

    /// <summary>How a request tells its target.</summary>
    internal const byte NoTarget = 0, TargetObject = 1, TargetPoint = 2;

    const byte Begin = 1, Cancel = 2;

    internal static Packet Start(ActionKind kind)
    {
        var packet = new Packet(ActionRequest);
        packet.WriteUInt8Array([Begin, (byte)kind]);
        return packet;
    }

    /// <summary>Ends the action that runs.</summary>
    internal static Packet CancelAction()
    {
        var packet = new Packet(ActionRequest);
        packet.WriteUInt8(Cancel);
        return packet;
    }
}
