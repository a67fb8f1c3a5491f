using KestravaSecurityApi;

namespace ZyrMobile.Net;

/// <summary>Something that the player asks of a fortress's people. Each kind sends a few of these.</summary>
public sealed record FortressRequest
{
    /// <summary>Whom the player talks to.</summary>
    public uint Npc { get; set; }

    /// <summary>One of <see cref="FortressNpc"/>.</summary>
    public byte Kind { get; set; }
    public uint Fortress { get; set; }

    /// <summary>Percent.</summary>
    public short NewTax { get; set; }

    /// <summary>Gold.</summary>
    public ulong Levy { get; set; }

    /// <summary>Who is hired, as one bit.</summary>
    public byte Hire { get; set; }

    /// <summary>0 to take the fortress, 1 to help a guild of the union.</summary>
    public byte ApplyType { get; set; }

    /// <summary>Which way a structure is upgraded.</summary>
    public byte Value152 { get; set; }
    public uint Item { get; set; }
    public ushort Count { get; set; }

    /// <summary>As many things as one slot of the bag holds; 0 when that doesn't matter.</summary>
    public int MaxStack { get; set; }

    /// <summary>Where a structure stands.</summary>
    public uint Zone { get; set; }

    /// <summary>0 shuts a gate, 2 opens it.</summary>
    public ushort Gate { get; set; }
    public string Text { get; set; } = "";
    public uint Buff { get; set; }

    public Packet ToPacket()
    {
        var packet = new Packet(FortressNpc.Request);
        // Those who build don't talk to anybody.
        if (Kind != FortressNpc.KindBuild)
            packet.WriteUInt32(Npc);
        packet.WriteUInt8(Kind);
        if (Kind != FortressNpc.KindWarInfo)
            packet.WriteUInt32(Fortress);
        switch (Kind)
        {
            case FortressNpc.KindTaxChange:
                packet.WriteUInt16((ushort)NewTax);
                break;
            case FortressNpc.KindTaxLevy:
                packet.WriteUInt64(Levy);
                break;
            case FortressNpc.KindHire:
                packet.WriteUInt8(Hire);
                break;
            case FortressNpc.KindWarApply or FortressNpc.KindWarCancel:
                packet.WriteUInt8(ApplyType);
                break;
            case FortressNpc.KindBuild or FortressNpc.KindRepair:
                packet.WriteUInt32(Zone);
                break;
            case FortressNpc.KindUpgrade:
                packet.WriteUInt32(Zone);
                packet.WriteUInt8(Value152);
                break;
            case FortressNpc.KindSmithMake or FortressNpc.KindTrainerMake:
                packet.WriteUInt32(Item);
                packet.WriteUInt16(Count);
                break;
            case FortressNpc.KindSmithCancel or FortressNpc.KindTrainerCancel:
                packet.WriteUInt32(Item);
                break;
            case FortressNpc.KindSmithTake or FortressNpc.KindTrainerTake:
                packet.WriteUInt32(Item);
                packet.WriteUInt16(MaxStack > 0 ? (ushort)Math.Min(Count, MaxStack) : Count);
                break;
            case FortressNpc.KindGate:
                packet.WriteUInt16(Gate);
                break;
            case FortressNpc.KindIntroduceChange:
                packet.WriteAscii(Text);
                break;
            case FortressNpc.KindBuff:
                packet.WriteUInt32(Buff);
                break;
        }
        return packet;
    }
}
