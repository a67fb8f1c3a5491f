using System.Collections;
using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Which services an NPC has open for the player. While there are some, he can do nothing else.</summary>
public sealed class NpcTalkLock
{
    // These open together with any other.
    const byte AlsoLocked1 = 13, AlsoLocked2 = 11;

    readonly BitArray modes = new(256);

    public int Count { get; private set; }
    public bool Held => Count > 0;

    public bool Has(byte mode) => modes[mode];

    public void Add(byte mode)
    {
        if (modes[mode])
            return;
        modes[mode] = true;
        Count++;
    }

    /// <param name="talkModes">What the NPC offers.</param>
    public void Opened(byte mode, IReadOnlyList<byte>? talkModes)
    {
        Add(mode);
        foreach (var offered in talkModes ?? [])
            if (offered is AlsoLocked1 or AlsoLocked2)
                Add(offered);
    }

    /// <returns>False for a refusal.</returns>
    public bool OnOpenAnswer(Packet packet, IReadOnlyList<byte>? talkModes)
    {
        if (packet.RemainingRead() < 2 || packet.ReadUInt8() != 1)
            return false;
        Opened(packet.ReadUInt8(), talkModes);
        return true;
    }

    public void Clear()
    {
        modes.SetAll(false);
        Count = 0;
    }
}
